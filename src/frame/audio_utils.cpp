#include "frame/audio_utils.h"

#include "frame/game_user_default.h"
#include "platform/device/files.h"
#include "platform/device/score.h"
#include "platform/device/sound.h"
#include "tables/device.h"

static std::string current;  // the requested music, also while music is switched off
static double volume = 1;

// The ending of `name` is ignored: sound files have one of these three endings, scores have none.
static std::string fileOf(std::string_view folder, std::string_view name) {
    const std::string path = std::string(folder) + std::string(name.substr(0, name.rfind('.')));
    for (const char* ending : {".ogg", ".mp3", ".wav"})
        if (!g_getdecode(path + ending).empty()) return path + ending;
    return scores().count(path) ? path : "";
}

// Returns one of the scores of this kind, such as "HitSound": always the same one for the same number.
static std::string scoreOfKind(std::string_view kind, int64_t number) {
    const auto take = [&](int64_t index) { return Words{"res/music/effect/", kind, "_", index}.text; };
    int64_t takes = 0;
    while (scores().count(take(takes + 1))) takes++;
    return takes && number > 0 ? take((number - 1) % takes + 1) : "";
}

static int play(const std::string& file, const char* setting) {
    return file.empty() || !GameUserDefault::isOpen(setting) ? 0 : sound->play(file);
}

void AudioUtils::init() { settingsChanged(); }

void AudioUtils::playMusic(std::string_view name) {
    name.remove_prefix(name.rfind('/') + 1);  // npos + 1 is 0
    if (current == name) return;
    current = name;
    settingsChanged();
}

void AudioUtils::settingsChanged() {
    sound->stopMusic();
    if (current.empty() || !GameUserDefault::isOpen("music")) return;
    const auto rows = g_tabSrc<TAB_MusicLoad>([](const TAB_MusicLoad& row) { return row.s_Name == current; });
    if (const std::string file = fileOf("res/music/bgm/", current); !file.empty())
        sound->playMusic(file, rows.empty() || rows[0]->Loop == 1);
}

void AudioUtils::stopMusic() {
    current.clear();
    sound->stopMusic();
}

void AudioUtils::setMusicVolume(double part) { sound->setMusicVolume(volume = part); }
double AudioUtils::musicVolume() { return volume; }

int AudioUtils::playEffect(std::string_view name, bool isVoice) {
    if (name.compare(0, 3, "ui/") == 0) name.remove_prefix(3);
    return play(fileOf("res/music/ui/", name), isVoice ? "sound" : "effect");
}

void AudioUtils::stopEffect() { sound->stopAll(); }
void AudioUtils::playButtonEffect() { playEffect("click"); }

int AudioUtils::playFightEffect(const Words& name) {
    const std::string_view text = name.text;
    const size_t mark = text.rfind('_');
    const std::string number(text.substr(mark + 1)), file = fileOf("res/music/effect/", number);
    const std::string_view kind = mark == text.npos ? "BigSound" : text.substr(0, mark);
    return play(file.empty() ? scoreOfKind(kind, atoll(number.c_str())) : file, "effect");
}

void AudioUtils::stopFightEffect(int number) { sound->stop(number); }
void AudioUtils::playGuideEffect(int64_t id) { playEffect("guide_" + std::to_string(id), true); }
