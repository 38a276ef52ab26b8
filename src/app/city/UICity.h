#pragma once
#include "app/city/task_bar.h"
#include "app/city/town_guide.h"
#include "app/city/town_layers.h"
#include "cache/player.h"
#include "frame/game_user_default.h"
#include "frame/ui_base.h"
#include "tables/source.h"

// The town: its buildings and the buttons at its side are the doors to most features. drawUI() shows what has opened.
class UICity : public UIBase {
public:
    void guideBgMove(const std::vector<int64_t>& positions);  // moves each layer to its position
    void bringIntoView(std::string_view building);            // unless it is in view already
    bool guideEffect() const { return taskBar.guideEffect(); }
    void remGuideEffect() { taskBar.remGuideEffect(); }
    void drawTask() { taskBar.drawTask(true); }
    void drawUI() override;
    void closeUI() override {}  // Button_back is a building here, and closes nothing

    TaskBar taskBar{nodes["Panel_task"], [this](int64_t task) { claimTask(task); }, [this] { foldSides(); }};

private:
    TownLayers _layers{_root};
    TownGuide _guide{nodes, [this](const std::string& building) { bringIntoView(building); }};
    const std::string _stateKey = Words{"action_ui_state_", g_player.id}.text;
    bool _unfolded = GameUserDefault::getString(_stateKey) == "2";  // the buttons at the side
    std::vector<const TAB_OpenShow*> _sideButtons;
    size_t _effectaddindex = 0;
    size_t _placesAhead = 0;  // so many places have been painted ahead

    // For the touch on a building
    double _lastPos = 0, _pressed = 0;
    bool _notOpen = false;  // the touch has become a drag

    void onInit() override;
    void update() override;
    void paintPlaceAhead();
    void updateBtns();
    void drawBuilding(const TAB_OpenShow&);
    void drawSideButton(Node& cell, const TAB_OpenShow&);
    void addDots();
    bool hasSideDot() const;
    void dragTown(const Touch&);
    void touchBuilding(Node&, const Touch&);
    void glideTo(const Layers&);
    void touchBtnFunc(const TAB_OpenShow&);
    void uiAction();
    void foldSides();
    void listenToNews();
    void claimTask(int64_t configid);
    bool guideHoldsTown();
};
