#pragma once
#include "frame/ui_base.h"

// Base class for popups that celebrate an upgrade. An effect plays once and stays, and a tap beside it closes the
// popup. The layout may have the decoration of kit/celebrate.h. Copy res/ccs/UISkillActivate.xml.
class Splash : public UIBase {
public:
    void closeUI() override;

protected:
    // Plays an interface effect in the middle of the widget `holder`.
    void celebrate(const char* holder, int64_t effect, std::string_view clip = "animation_1");
    virtual void after() {}  // called once when the player has closed it
};
