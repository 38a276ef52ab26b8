#pragma once
#include "frame/ui_base.h"
#include "kit/jump.h"

class ClipPlayer;

// The bar at the bottom: each button closes what is open and shows its own screen.
class UIMainHome : public UIBase, public MainBar {
public:
    bool touchBtnFunc(std::string_view button) override;
    void removeGuildWeek() override;

private:
    struct Entrance {
        Node* button;
        const TAB_OpenShow* row;
        Node* glow;  // null at the idle stage
    };

    std::vector<Entrance> _btnFuncs;
    ClipPlayer* _hookeffect = nullptr;

    void onInit() override;
    void drawUI() override;  // shows which buttons are unlocked
    void update() override;
    void select(const Entrance&);
    void followPage();
    bool touch(Node& button);
    void addGuildWeek();
};
