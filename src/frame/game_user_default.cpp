#include "frame/game_user_default.h"

#include "frame/audio_utils.h"
#include "frame/time.h"
#include "platform/device/store.h"

static constexpr const char* SETTINGS[] = {"music", "effect", "sound"};

void GameUserDefault::init() {
    for (const char* setting : SETTINGS)
        if (getString(setting).empty()) setString(setting, "open");
}

std::string GameUserDefault::getString(std::string_view key) { return store->get(key); }
void GameUserDefault::setString(std::string_view key, std::string_view text) { store->set(key, text); }
int64_t GameUserDefault::getInteger(std::string_view key) { return strtoll(getString(key).c_str(), nullptr, 10); }
void GameUserDefault::setInteger(std::string_view key, int64_t number) { setString(key, std::to_string(number)); }
Value GameUserDefault::getLocalData(std::string_view key) { return strToTable(getString(key)); }
void GameUserDefault::saveLocalData(std::string_view key, const Value& record) { setString(key, tableToStr(record)); }

static int64_t today() { return daysBetween(0, deviceTime()); }

Value GameUserDefault::getDayCache(std::string_view key) {
    const Value kept = getLocalData(key);
    return kept["date"].toInt(-1) == today() ? kept : Value();
}

void GameUserDefault::setDayCache(std::string_view key, const Value& record) {
    saveLocalData(key, {{"date", today()}, {"value", getDayCache(key)["value"].with(record)}});
}

bool GameUserDefault::isOpen(std::string_view setting) { return getString(setting) == "open"; }

static void toggle(const char* setting) {
    GameUserDefault::setString(setting, GameUserDefault::isOpen(setting) ? "close" : "open");
}

void GameUserDefault::setMusicSetting() {
    toggle("music");
    AudioUtils::settingsChanged();
}

void GameUserDefault::setEffectSetting() { toggle("effect"); }
void GameUserDefault::setSoundSetting() { toggle("sound"); }
