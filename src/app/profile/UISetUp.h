#pragma once
#include "frame/ui_base.h"

// The settings of the offline mode. Nothing opens it: those of the game are UISpaceSetUp.
class UISetUp : public UIBase {
public:
    // Its layout has no buttons for these two.
    void showService();
    void swithFunc();  // to another account

private:
    void onInit() override;
    void drawUI() override;
};
