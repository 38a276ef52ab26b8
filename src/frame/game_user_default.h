#pragma once
#include "frame/value.h"

// Data that the device stores between two starts, by key. They aren't encrypted, so don't store secrets here.
struct GameUserDefault {
    static void init();  // the settings "music", "effect" and "sound" are on until the player switches them off
    static std::string getString(std::string_view key);  // "" when there is none
    static void setString(std::string_view key, std::string_view text);
    static int64_t getInteger(std::string_view key);  // 0 when there is none
    static void setInteger(std::string_view key, int64_t number);
    static Value getLocalData(std::string_view key);  // an empty Value when there is none
    static void saveLocalData(std::string_view key, const Value& record);
    static void setDayCache(std::string_view key, const Value& record);  // adds the record to those of today
    static Value getDayCache(std::string_view key);  // {value = today's records}; an empty Value when there are none

    static bool isOpen(std::string_view setting);                          // "music", "effect" or "sound"
    static void setMusicSetting(), setEffectSetting(), setSoundSetting();  // switch it on or off
};
