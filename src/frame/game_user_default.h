#pragma once
#include "frame/value.h"

// What the device keeps between two starts, by key. Nothing secret belongs here: it lies in the clear.
struct GameUserDefault {
    static void init();  // the settings "music", "effect" and "sound" are on until the player switches them off
    static std::string getString(std::string_view key);  // "" when there is none
    static void setString(std::string_view key, std::string_view text);
    static int64_t getInteger(std::string_view key);  // 0 when there is none
    static void setInteger(std::string_view key, int64_t number);
    static Value getLocalData(std::string_view key);  // nothing when there is none, which reads as an empty record
    static void saveLocalData(std::string_view key, const Value& record);
    static void setDayCache(std::string_view key, const Value& record);  // adds it to the records of today
    static Value getDayCache(std::string_view key);  // {value = the records of today}; nothing when there are none

    static bool isOpen(std::string_view setting);                          // "music", "effect" or "sound"
    static void setMusicSetting(), setEffectSetting(), setSoundSetting();  // on to off and back
};
