#include "app/towers/floors.h"
#include "cache/TowerPurgatoryCache.h"
#include "cache/fight.h"
#include "frame/frame.h"
#include "frame/gains.h"
#include "kit/attempts.h"
#include "kit/stand.h"
#include "tables/fight.h"
#include "tables/monster.h"
#include "tables/tower.h"

using namespace tower;

// One floor of the purgatory tower, where it is fought and swept. Opened with `data`: its `id`, and its `star`s.
class UITowerPurMass : public UIBase {
    const int64_t layer = _args["data"]["id"].toInt();
    const bool perfect = _args["data"]["star"].toInt() >= TowerPurgatoryState::ALL_STARS;
    std::optional<MSG_TOWER_PURGATORY_INFO_RESP> info;

    void onInit() override {
        submit(MSG_TOWER_PURGATORY_INFO_REQ{.layer = layer}, [this](const MSG_TOWER_PURGATORY_INFO_RESP& answer) {
            info = answer;
            drawUI();
        });
        nodes["Button_challenge"].onTap([this] { challenge(); });
        nodes["Button_mopping"].onTap([this] { sweep(); });
        nodes["Button_raiding_cost"].onTap([this] { sweepPaid(); });
        nodes["Button_video"].onTap([this] { openReplays(); });
        drawOn<MSG_TOWER_PURGATORY_OPEN_RESP, MSG_TOWER_PURGATORY_AUTO_RESP, MSG_TOWER_PURGATORY_BUY_RESP>();
        drawFloor();
        drawUI();
    }

    bool isCleared() const { return layer <= TowerPurgatoryCache->curlayer; }

    void drawFloor() {
        const auto floor = g_tab<TAB_PurgatoryTower>(layer);
        nodes["Text_floor"].setText(floor->s_Name);
        nodes["BitmapFontLabel_1"].setText(g_getStrById(360 /*第%s层*/, {layer}));
        nodes["Text_recommend"].setText(g_getStrById(472 /*推荐战力：*/));
        nodes["Text_power"].setText(floor->recommendation);
        nodes["Text_raiding_cost_num"].setText(g_getStrById(355 /*扫荡*/));
        if (const auto first = g_tab<TAB_Monster>(floor->u_Monster[0][0]))
            standBody(nodes["Panel_character"], first->RoleShapesID, .5f);
        showFloorRewards(nodes["ListView_item"], floor->FirstDrop, floor->ResDrop, isCleared());
    }

    void drawUI() override {
        const Attempts attempts = TowerPurgatoryCache->attempts();
        nodes["Button_mopping"].setVisible(perfect && attempts.left > 0);
        nodes["Button_raiding_cost"].setVisible(perfect && attempts.left <= 0);
        nodes["Text_raiding_cost"].setText(attempts.price());
        drawConditions(nodes, layer, info ? info->startype : std::vector<int64_t>());
        for (int star = 1; star <= 3; star++) nodes[{"Image_star_dark_", star}].setOpacity(info ? 1 : 0);

        const size_t clears = info ? info->loglist.size() : 0;
        const std::string nobody = g_getStrById(1924 /*暂无*/);
        nodes["Text_name_speed"].setText(clears > 0 ? info->loglist[0].name : nobody);
        if (clears > 1)
            nodes["Text_11"].setText(info->loglist[1].name);
        else
            nodes["Text_11"].setText(clears ? g_getStrById(473) + nobody : nobody);
    }

    static std::string offer(TextId text) {
        const Attempts attempts = TowerPurgatoryCache->attempts();
        return g_getStrById(text, {Attempts::CURRENCY, attempts.price(), attempts.buyable});
    }

    // Only a floor that is cleared already takes an attempt.
    void challenge() {
        if (!isCleared() || TowerPurgatoryCache->count > 0) return openLine();
        const auto buy = [this] {
            if (TowerPurgatoryCache->buycount <= 0) return g_showTipsById(887 /*购买次数已用完*/);
            submit(MSG_TOWER_PURGATORY_BUY_REQ{.layer = 0}, [this] { openLine(); }, {.costs = true});
        };
        confirm(offer(3157 /*次数不足，是否花费%s%s购买…*/), buy, {.rich = true});
    }

    void openLine() {
        openScene({{"_type", FIGHT_TYPE_2001},
                   {"line_type", TOWER_LINEUP},
                   {"uifrom", "UITowerPurgatory"},
                   {"uifromZOrder", int(DlgManager::_ui)},
                   {"layer", layer}});
        close();
    }

    void sweepPaid() {
        offerAttempt(
            *this, TowerPurgatoryCache->attempts(), offer(908 /*是否花费%s%s购买1次挑战？…*/), 887 /*购买次数已用完*/,
            [this] { submit(MSG_TOWER_PURGATORY_BUY_REQ{.layer = layer}, [this] { sweep(); }, {.costs = true}); });
    }

    void sweep() const {
        g_submit(MSG_TOWER_PURGATORY_AUTO_REQ{.layer = layer},
                 [](const MSG_TOWER_PURGATORY_AUTO_RESP& answer) { g_award(answer.award); }, {.costs = true});
    }

    void openReplays() {
        if (!info) return;
        const Value args{{"loglist", std::make_shared<std::vector<ClearLog>>(info->loglist)}};
        if (info->loglist.size() <= 2)
            g_openDlgWithName("UITowerVideo", DlgManager::_ui, args);
        else
            g_openDlgWithName("UITowerPurVideo", DlgManager::_ui, args.with("layer", layer));
    }
};
SAMPLE(UITowerPurMass, {{"data", {{"id", 1}, {"star", 3}}}})
SCREEN(UITowerPurMass)
