#include "platform/device/sound.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <future>
#include <list>

#include "platform/device/files.h"
#include "platform/device/score.h"
#include "platform/words.h"

std::unique_ptr<Sound> sound = std::make_unique<Sound>();

namespace {
class SoundDevice : public Sound {
    enum class State { Closed, Open, Missing } state = State::Closed;
    Mix_Music* music = nullptr;
    struct Effect {
        std::string path;
        Mix_Chunk* sound;
    };
    std::list<Effect> effects;  // decoded, the last used first
    static constexpr size_t KEPT = 48;

    // Scores are made on threads of their own: the short ones when the device opens, music when it is first wanted.
    std::atomic<bool> ends = false;
    std::map<const Score*, std::shared_future<std::string>> waves;
    const Score* awaitedMusic = nullptr;
    bool loops = false, paused = false;

    static const Score* scoreOf(const std::string& path) {
        const auto found = scores().find(path);
        return found == scores().end() ? nullptr : &found->second;
    }
    // To be read by the mixer; null while it is being made.
    SDL_RWops* waveOf(const Score& score) {
        std::shared_future<std::string>& wave = make(score);
        if (wave.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return nullptr;
        return SDL_RWFromConstMem(wave.get().data(), int(wave.get().size()));
    }
    std::shared_future<std::string>& make(const Score& score) {
        std::shared_future<std::string>& wave = waves[&score];
        if (!wave.valid())
            wave = std::async(std::launch::async, [this, &score] { return waveFile(render(score, ends)); });
        return wave;
    }

    bool ready() {
        if (state == State::Closed) {
            const bool works = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 &&
                               Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, MIX_DEFAULT_CHANNELS, 1024) == 0;
            if (!works) report({"no sound: ", SDL_GetError()});
            state = works ? State::Open : State::Missing;
            if (works) Mix_AllocateChannels(24);
            for (const auto& [path, score] : scores())
                if (works && !score.loop) make(score);
        }
        return state == State::Open;
    }
    static bool playing(const Mix_Chunk* sound) {
        for (int channel = Mix_AllocateChannels(-1) - 1; channel >= 0; channel--)
            if (Mix_Playing(channel) && Mix_GetChunk(channel) == sound) return true;
        return false;
    }
    Mix_Chunk* effect(const std::string& path, const std::string& file) {
        auto known = std::find_if(effects.begin(), effects.end(), [&](const Effect& e) { return e.path == path; });
        if (known == effects.end()) {
            SDL_RWops* const source = file.empty() ? waveOf(*scoreOf(path)) : SDL_RWFromFile(file.c_str(), "rb");
            if (file.empty() && !source) return nullptr;
            effects.push_front({path, Mix_LoadWAV_RW(source, 1)});  // null when it cannot be read: silence, said once
            if (!effects.front().sound) report({path, " is no sound: ", Mix_GetError()});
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
        ends = true;
        if (state != State::Open) return;
        Mix_HaltChannel(-1);
        Mix_FreeMusic(music);
        for (const Effect& effect : effects) Mix_FreeChunk(effect.sound);
        Mix_CloseAudio();
    }
    void playMusic(const std::string& path, bool loop) override {
        stopMusic();
        const std::string file = g_getdecode(path);
        if ((file.empty() && !scoreOf(path)) || !ready()) return;
        if (file.empty()) {
            awaitedMusic = scoreOf(path);
            loops = loop;
            return poll();
        }
        music = Mix_LoadMUS(file.c_str());
        if (!music || Mix_PlayMusic(music, loop ? -1 : 0) != 0) report({path, " is no music: ", Mix_GetError()});
    }
    void poll() override {
        SDL_RWops* const wave = awaitedMusic && !paused ? waveOf(*awaitedMusic) : nullptr;
        if (!wave) return;
        awaitedMusic = nullptr;
        music = Mix_LoadMUS_RW(wave, 1);
        if (!music || Mix_FadeInMusic(music, loops ? -1 : 0, 400) != 0) report({"no music: ", Mix_GetError()});
    }
    void stopMusic() override {
        awaitedMusic = nullptr;
        Mix_FreeMusic(music);  // ends it
        music = nullptr;
    }
    void setMusicVolume(double part) override {
        if (ready()) Mix_VolumeMusic(int(std::clamp(part, 0., 1.) * MIX_MAX_VOLUME));
    }
    int play(const std::string& path) override {
        const std::string file = g_getdecode(path);
        if ((file.empty() && !scoreOf(path)) || !ready()) return 0;
        Mix_Chunk* const sound = effect(path, file);
        return sound ? Mix_PlayChannel(-1, sound, 0) + 1 : 0;
    }
    void stop(int channel) override {
        if (state == State::Open && channel > 0) Mix_HaltChannel(channel - 1);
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
