#pragma once
#include <string_view>

#include "tables/table.h"

class UIBase;

// What the steps of the strong guide (TAB_Guide) and of the weak one (TAB_GuideTask) have in common.
struct GuideStep {
    enum Operation : int64_t { TapWidget = 1, Dialogue, TapInScene, TapHero, TapItem };
    // When the step is done. With `Opens` and no screen name, the guided tap completes it.
    enum Ending : int64_t { Opens = 1, CityButton = 4, Claim = 11, Closes = 12, SpeechCloses = 13 };

    int64_t id = 0;  // 0: there is no such step
    bool weak = false;
    int64_t JumpId = 0, Fight = 0, Operate = 0, Type = 0, BubbleText = 0, Mask = 0, Abscissa = 0;
    bool locked = false;
    List u_InitialScript, u_ExecuteScript, u_TypeParameter, u_Other, u_Dialogue, u_Sound;

    explicit operator bool() const { return id != 0; }
    std::string_view screenName() const;  // in which the player acts
    UIBase* screen() const;               // null if it isn't open; finds screens with a key, too
    std::string_view widgetName() const;  // "" if the step means a list cell
    std::string_view awaitedScreen() const { return u_TypeParameter[0][0].text(); }
    bool endsWithTap() const { return Type == Opens && awaitedScreen().empty(); }
    bool claimsTask() const { return widgetName() == "Panel_guide_get" && awaitedScreen() == "UIReward"; }
    bool pointsAtHero() const;  // in the roster or in the line-up scene
};

GuideStep strongStep(int64_t id);
GuideStep weakStep(int64_t id);
bool fitsLevel(int64_t strongId);  // the player's level is one of those that the step names
