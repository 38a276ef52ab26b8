#pragma once
#include <cstdint>
#include <string_view>

#include "platform/words.h"

// Plays music and sounds by name, if the player's settings allow it. A sound without a file is made from its score, a
// description in res/sounds/. A name that has neither plays nothing.
struct AudioUtils {
    static void init();
    static void playMusic(std::string_view name);  // "login", "fight", "afk"; goes on if it plays already
    static void stopMusic();
    static void setMusicVolume(double part);  // 0 to 1
    static double musicVolume();
    static int playEffect(std::string_view name, bool isVoice = false);  // "win", "ui_11407"; gives its number
    static void stopEffect();                                            // all but the music
    static void playButtonEffect();
    static int playFightEffect(const Words& name);  // "HitSound_114071", or a number alone; 0 when nothing plays
    static void stopFightEffect(int number);
    static void playGuideEffect(int64_t id);
    static void settingsChanged();
};
