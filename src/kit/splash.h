#pragma once
#include "frame/ui_base.h"

// A popup that celebrates a step of growth: an effect plays once and stays, and a tap beside it closes it. Its layout
// may have the lights of kit/celebrate.h; res/ccs/UISkillActivate.xml is one to copy.
class Splash : public UIBase {
public:
    void closeUI() override;

protected:
    // Plays an interface effect in the middle of the widget `holder`, then the clip `thenLoop` over and over.
    void celebrate(const char* holder, int64_t effect, std::string_view clip = "animation_1",
                   std::string_view thenLoop = "");
    virtual void after() {}  // once, when the player has tapped it away
};
