#include "app/activity/games/game_page.h"
#include "cache/activity_rules.h"
#include "cache/fight.h"
#include "tables/fight.h"
#include "tables/monster.h"

// The monsters and rewards of a building on the dice board. Opened with `gmid`, `data` (the square's rule), `worldLv`
// and `aviewbase`.
class UIActivityArtifactFight : public UIBase {
    static constexpr int64_t BIG_FIGHT = 7, LAST_SQUARE = 30;
    const int64_t gmid = _args["gmid"].toInt(), worldLv = _args["worldLv"].toInt();
    const Rule square = *_args["data"].to<Rule>();
    const Value aviewbase = _args["aviewbase"];
    const std::vector<List::Pair> monsters = level().u_Monster.pairs();

    const TAB_ActivityChess& level() const {
        const int64_t listed = conditionOf(square, diceBoard::BUILDING), building = listed ? listed : BIG_FIGHT;
        for (const TAB_ActivityChess& row : g_tabSrc<TAB_ActivityChess>())
            if (row.BuildingType == building && row.u_WorldLevel[0] <= worldLv && worldLv <= row.u_WorldLevel[1])
                return row;
        return *g_tab<TAB_ActivityChess>(-1);
    }

    void onInit() override {
        seedLineup(ARTIFACT_LINEUP);
        const bool big = square.index > LAST_SQUARE;
        nodes["Text_title_1"].setVisible(!big).setText(square.describe);
        nodes["Text_title_2"].setVisible(big).setText(g_getStrById(2453 /*首领战：%s*/, {square.describe}));
        int64_t power = 0;
        for (const List::Pair& monster : monsters) power += g_tab<TAB_Monster>(monster.id)->MonsterFightValue;
        nodes["Text_power_num"].setText(power);
        nodes["ListView_hero"].fill(monsters, [](Node& cell, const List::Pair& monster) {
            showIcon(cell,
                     itemIcon(monster.id, {.star = g_tab<TAB_Monster>(monster.id)->InitialStar, .monster = true}));
        });
        showRewards(nodes["ListView_reward"], awardsOf(square.award));
        if (square.rewardstatus) nodes["Text_challenge"].setText(g_getStrById(1261 /*已攻克*/));
        nodes["Text_locked"].setVisible(!square.progress);
        nodes["Button_challenge"].setGrey(!square.progress || square.rewardstatus).onTap([this] { challenge(); });
    }

    void challenge() {
        std::vector<Value> foes;
        for (const auto& [id, slot] : monsters) foes.push_back(Value::list({id, slot}));
        openScene({{"_type", FIGHT_TYPE_10001},
                   {"line_type", ARTIFACT_LINEUP},
                   {"rightname", square.describe},
                   {"activeData", Value{{"gmid", gmid}, {"index", square.index}}},
                   {"levelData", Value{{"u_Monster", Value::list(foes)}}},
                   {"aviewbase", aviewbase}});
        close();
        g_closeActivityView();
    }
};
SCREEN(UIActivityArtifactFight)
SAMPLE(UIActivityArtifactFight, {{"worldLv", 60},
                                 {"data", std::make_shared<Rule>(Rule{.condition = {1, 0, 0, 2},
                                                                      .progress = 1,
                                                                      .describe = "锻造工坊",
                                                                      .award = {{.configid = 1011, .count = 10},
                                                                                {.configid = 1012, .count = 200},
                                                                                {.configid = 1072, .count = 2}}})}})
