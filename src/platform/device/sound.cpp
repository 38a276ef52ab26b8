#include "platform/device/sound.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <future>
#include <list>

#include "platform/device/files.h"
#include "platform/device/from_files.h"
#include "platform/device/score.h"
#include "platform/words.h"

std::unique_ptr<Sound> sound = std::make_unique<Sound>();

namespace {
class SoundDevice : public Sound {
    enum class State { Closed, Open, Missing } state = State::Closed;
    Mix_Music* music = nullptr;
    using Wave = std::shared_future<std::string>;
    Wave played;  // the memory that the current music is read from
    std::string awaitedMusic;
    bool loops = false, paused = false;
    int plays = 0;  // numbers the sounds, because the mixer soon uses a channel again

    struct Effect {
        std::string path;
        Mix_Chunk* sound;
    };

    static constexpr size_t KEPT = 48;

    // Scores are made on threads of their own: the short ones at first, music when it is wanted.
    struct Made {
        std::list<Effect> effects;  // decoded, the last used first
        std::atomic<bool> ends = false;
        std::map<std::string, Wave> waves;

        Made() {
            for (const auto& [path, score] : scores())
                if (!score.loop) make(path);
        }

        ~Made() {
            ends = true;
            for (const Effect& effect : effects) Mix_FreeChunk(effect.sound);
        }

        Wave& make(const std::string& path) {
            Wave& wave = waves[path];
            if (!wave.valid())
                wave = std::async(std::launch::async,
                                  [this, score = scoreOf(path)] { return waveFile(render(score, ends)); });
            return wave;
        }
    };

    std::unique_ptr<FromFiles<Made>> made;  // exists while the device is open

    static Score scoreOf(const std::string& path) {
        const auto found = scores().find(path);
        return found == scores().end() ? Score() : found->second;
    }

    static bool isSound(const std::string& path, const std::string& file) {
        return !file.empty() || scores().count(path) > 0;
    }

    // A reader for the mixer. Null while the sound is still being made.
    static SDL_RWops* readerOf(const Wave& wave) {
        if (wave.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return nullptr;
        return SDL_RWFromConstMem(wave.get().data(), int(wave.get().size()));
    }

    // If an update's file is damaged, the installed one is used. Null when neither can be read.
    template <class Load>
    static auto loaded(std::string file, const Load& load) {
        decltype(load("")) sound = nullptr;
        for (; !file.empty() && !sound; file = installedInstead(file)) {
            sound = load(file.c_str());
            if (!sound) report({file, " is no sound: ", Mix_GetError()});
        }
        return sound;
    }

    bool ready() {
        if (state == State::Closed) {
            const bool works = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 &&
                               Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, MIX_DEFAULT_CHANNELS, 1024) == 0;
            if (!works) report({"no sound: ", SDL_GetError()});
            state = works ? State::Open : State::Missing;
            if (!works) return false;
            Mix_AllocateChannels(24);
            made = std::make_unique<FromFiles<Made>>();
            made->hold();
        }
        return state == State::Open;
    }

    static bool playing(const Mix_Chunk* sound) {
        for (int channel = Mix_AllocateChannels(-1) - 1; channel >= 0; channel--)
            if (Mix_Playing(channel) && Mix_GetChunk(channel) == sound) return true;
        return false;
    }

    Mix_Chunk* effect(const std::string& path, const std::string& file) {
        std::list<Effect>& effects = (*made)->effects;
        auto known = std::find_if(effects.begin(), effects.end(), [&](const Effect& e) { return e.path == path; });
        if (known == effects.end()) {
            Mix_Chunk* sound = loaded(file, [](const char* name) { return Mix_LoadWAV(name); });
            if (!sound && scores().count(path)) {
                SDL_RWops* const wave = readerOf((*made)->make(path));
                if (!wave) return nullptr;
                sound = Mix_LoadWAV_RW(wave, 1);
            }
            effects.push_front({path, sound});  // null: it stays silent
            if (effects.size() > KEPT && !playing(effects.back().sound)) {
                Mix_FreeChunk(effects.back().sound);
                effects.pop_back();
            }
        } else {
            effects.splice(effects.begin(), effects, known);
        }
        return effects.front().sound;
    }

public:
    ~SoundDevice() override {
        if (state != State::Open) return;
        Mix_HaltChannel(-1);
        Mix_FreeMusic(music);
        made.reset();
        Mix_CloseAudio();
    }

    void playMusic(const std::string& path, bool loop) override {
        stopMusic();
        const std::string file = g_getdecode(path);
        if (!isSound(path, file) || !ready()) return;
        music = loaded(file, [](const char* name) { return Mix_LoadMUS(name); });
        if (music && Mix_PlayMusic(music, loop ? -1 : 0) != 0) report({path, " is no music: ", Mix_GetError()});
        if (music || !scores().count(path)) return;
        awaitedMusic = path;
        loops = loop;
        poll();
    }

    void poll() override {
        if (awaitedMusic.empty() || paused) return;
        const Wave& wave = (*made)->make(awaitedMusic);
        SDL_RWops* const reader = readerOf(wave);
        if (!reader) return;
        played = wave;  // only now: until then the wave must be dropped together with the other scores
        awaitedMusic.clear();
        music = Mix_LoadMUS_RW(reader, 1);
        if (!music || Mix_FadeInMusic(music, loops ? -1 : 0, 400) != 0) report({"no music: ", Mix_GetError()});
    }

    void stopMusic() override {
        awaitedMusic.clear();
        Mix_FreeMusic(music);  // stops it, too
        music = nullptr;
    }

    void setMusicVolume(double part) override {
        if (ready()) Mix_VolumeMusic(int(std::clamp(part, 0., 1.) * MIX_MAX_VOLUME));
    }

    int play(const std::string& path) override {
        const std::string file = g_getdecode(path);
        if (!isSound(path, file) || !ready()) return 0;
        Mix_Chunk* const sound = effect(path, file);
        const int channel = sound ? Mix_PlayChannel(-1, sound, 0) : -1;
        return channel >= 0 && Mix_GroupChannel(channel, ++plays) ? plays : 0;
    }

    void stop(int number) override {
        if (state == State::Open && number > 0) Mix_HaltGroup(number);
    }

    void stopAll() override {
        if (state == State::Open) Mix_HaltChannel(-1);
    }

    void pause() override {
        paused = true;
        if (state == State::Open) {
            Mix_Pause(-1);
            Mix_PauseMusic();
        }
    }

    void resume() override {
        paused = false;
        if (state == State::Open) {
            Mix_Resume(-1);
            Mix_ResumeMusic();
        }
    }
};
}  // namespace

std::unique_ptr<Sound> soundDevice() { return std::make_unique<SoundDevice>(); }
