#include "app/towers/floors.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "proto/tower.h"
#include "tables/fight.h"
#include "tables/tower.h"

// The floor `layer` of the climb tower: what it gives, who has cleared it, and its challenge or sweep.
class UITowerMessage : public UIBase {
    using Clears = std::vector<tower::ClearLog>;
    const int64_t layer = _args["layer"].toInt();
    const std::shared_ptr<Clears> loglist =
        std::make_shared<Clears>();  // the clear with the lowest power, then the latest

    void onInit() override {
        submit(tower::MSG_TOWER_INFO_REQ{.layer = layer}, [this](const tower::MSG_TOWER_INFO_RESP& answer) {
            *loglist = answer.loglist;
            drawPlayerName();
        });
        nodes["Button_video"].onTap([this] {
            g_openDlgWithName("UITowerVideo", DlgManager::_window, {{"loglist", loglist}});
        });
        drawOn<tower::MSG_TOWER_FASTCHALLENGE_RESP>();
        drawUI();
    }

    void midnightRefresh() override { drawUI(); }

    void drawUI() override {
        const auto floor = g_tab<TAB_ClimbTower>(layer);
        nodes["Text_floor"].setText(floor->s_Name);
        nodes["Text_rec_fight_num"].setText(floor->FightValueRecommend);
        nodes["Text_tips"].setVisible(layer > g_player.tower_process + 1);
        showFloorRewards(nodes["ListView_goods"], floor->FirstDrop, floor->ResDrop, layer <= g_player.tower_process);
        drawClimbButtons(*this, nodes, layer, [this] { openLine(); });
    }

    void drawPlayerName() {
        nodes["Text_low_name"].setText(loglist->size() > 0 ? loglist->at(0).name : g_getStrById(517 /*无*/));
        nodes["Text_fast_name"].setText(loglist->size() > 1 ? loglist->at(1).name : g_getStrById(517 /*无*/));
    }

    void openLine() {
        openScene({{"_type", FIGHT_TYPE_2000}, {"line_type", TOWER_LINEUP}});
        close();
    }
};
SAMPLE(UITowerMessage, {{"layer", 1}})
SCREEN(UITowerMessage)
