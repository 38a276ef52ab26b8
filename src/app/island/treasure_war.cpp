#include "app/island/treasure_war.h"

#include "battle/battle_table.h"
#include "battle/make_battle.h"
#include "cache/player.h"
#include "kit/attempts.h"
#include "kit/items.h"
#include "kit/rewards.h"
#include "tables/fight.h"

static constexpr TextId NO_PURCHASE_LEFT = 1731 /*购买次数已用完*/;

static std::string offerText(TextId id) {
    return g_getStrById(id, {Attempts::CURRENCY, TreasureCache->attempts().price(), 1});
}

static void buyAttempt() { g_submit(treasure::MSG_TREASURE_BUY_REQ{}, {.costs = true}); }

void openWarStage(int64_t stage) { g_openDlgWithName("UIWarMain", DlgManager::_ui, {{"stage", stage}}); }

void drawWarAttempts(UIBase& screen) {
    Node& panel = screen.root()["Panel_attempts"];
    panel["Text_item_num"].setText(g_getStrById(1218 /*%s/%s*/, {TreasureCache->count, TreasureState::attemptCap()}));
    panel["Text_num"].setText(TreasureCache->buycount);
    panel["Button_add"].onTap([&screen] {
        if (TreasureCache->count >= TreasureState::attemptCap())
            return g_showTipsById(1739 /*还有挑战次数，不需要购买*/);
        offerAttempt(screen, TreasureCache->attempts(), offerText(543 /*是否花费%s%s，购买%s次挑战…*/),
                     NO_PURCHASE_LEFT, buyAttempt);
    });
}

void withWarAttempt(UIBase& screen, TextId offer, Fn act) {
    withAttempt(screen, TreasureCache->attempts(), offerText(offer), NO_PURCHASE_LEFT, buyAttempt, std::move(act));
}

void claimStarBox(int64_t stage, int64_t pos) {
    g_submit(treasure::MSG_TREASURE_GETBOXREWARD_REQ{.stage = stage, .pos = pos},
             [](const treasure::MSG_TREASURE_GETBOXREWARD_RESP& answer) { g_award(answer.award); });
}

Statistics warStatistics(const battle::BattleData& battle, const TAB_TreasureLevel& level) {
    return {battle.notes, g_player.name, std::string(level.s_Name)};
}

Value sampleWarRecord() {
    const TAB_TreasureLevel& level = treasureLevel(1, LAST_WAR_LEVEL);
    battle::BattleData won = makeBattle(7, {FIGHT_TYPE_12000, 4, AllFeatures});
    won.returncode = 1;
    const Value record{{"stage", level.Stage},
                       {"level", level.Level},
                       {"award", std::make_shared<std::vector<item::Award>>(dropRewards(level.FirstDrop))},
                       {"startype", Value::list({int64_t(level.u_StarType[0]), int64_t(level.u_StarType[2])})},
                       {"createtime", g_server_time},
                       {"thefirst", true},
                       {"datalist", Value::list({getBattleData(won), getBattleData(won)})}};
    return record.offered();
}
