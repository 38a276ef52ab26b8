#include "app/island/treasure_war.h"
#include "cache/fight.h"
#include "cache/star_conditions.h"
#include "kit/goals.h"
#include "kit/items.h"
#include "kit/popups.h"
#include "kit/rewards.h"
#include "tables/fight.h"

// One `stage` of the treasure war: its forts, the chosen level's conditions and rewards, and the star boxes.
class UIWarMain : public UIBase {
    int64_t stage = _args["stage"].toInt(), level = 0;
    bool changenext = false;  // the last level has been won: the next state of the war may have a new stage

    void onInit() override {
        nodes["Button_details"].onTap([] { g_openRule(WAR_RULE); });
        nodes["Button_challenge"].onTap([this] { challenge(); });
        nodes["Button_mop"].onTap([this] { sweep(); });
        nodes["Button_left"].onTap([this] { selectStage(stage - 1); });
        nodes["Button_right"].onTap([this] { selectStage(stage + 1); });
        for (int64_t number = 1; number <= LAST_WAR_LEVEL; number++) {
            fort(number).onTap([this, number] { tapFort(number); });
            fort(number)["Panel_float"].after(0, [this, number] { startFloating(fort(number)["Panel_float"]); });
        }
        drawOn<treasure::MSG_TREASURE_GETBOXREWARD_RESP, treasure::MSG_TREASURE_AUTO_RESP,
               treasure::MSG_TREASURE_BUY_RESP>();
        on([this](const treasure::MSG_TREASURE_CHALLENGE_RESP& answer) {
            const bool won = !answer.datalist.empty() && answer.datalist.back().returncode == 1;
            if (won && answer.level == LAST_WAR_LEVEL) changenext = true;
        });
        on([this](const treasure::MSG_TREASURE_INFO_RESP&) {
            const bool moveOn = std::exchange(changenext, false) && TreasureCache->hasStarsFor(lastListed());
            selectStage(moveOn ? lastListed() : stage);
        });
        selectStage(stage);
    }

    void openedAgain(DlgManager::Layer, const Value& args, int) override { selectStage(args["stage"].toInt()); }

    static void startFloating(Node& body) {
        body.run(sequence({moveBy({0, -7}, .6), repeat(sequence({moveBy({0, 14}, 1.2), moveBy({0, -14}, 1.2)}))}));
    }

    static int64_t lastListed() { return int64_t(TreasureCache->maplist.size()); }
    Node& fort(int64_t number) { return nodes[{"Panel_forts_", number}]; }
    const treasure::Hold* holdOf(int64_t number) const { return orEmpty(TreasureCache->mapdata(stage)).hold(number); }
    bool isPerfect(int64_t number) const { return orEmpty(holdOf(number)).startype.size() >= MOST_STARS; }

    int64_t foremostLevel() const {  // the next one to fight, or the last of a cleared stage
        int64_t foremost = 0;
        for (const TAB_TreasureLevel* row : treasureLevels(stage)) {
            foremost = row->Level;
            if (!holdOf(foremost)) break;
        }
        return foremost;
    }

    void selectStage(int64_t number) {
        stage = number;
        level = foremostLevel();
        drawUI();
    }

    void drawUI() override {
        const auto row = g_tab<TAB_TreasureStagel>(stage);
        nodes["Text_chapter"].setText(row->s_Name);
        nodes["Image_map_bg"].setPicture({"res/icon/", row->Background, ".png"});
        nodes["Button_left"].setVisible(stage > 1);
        nodes["Button_right"].setVisible(stage < lastListed() && TreasureCache->hasStarsFor(stage + 1));
        for (int64_t number = 1; number <= LAST_WAR_LEVEL; number++) drawFort(number);
        drawLevel();
        drawStarBoxes();
        drawWarAttempts(*this);
    }

    void drawFort(int64_t number) {
        const TAB_TreasureLevel& row = treasureLevel(stage, number);
        const treasure::Hold* const hold = holdOf(number);
        Node& panel = fort(number).setVisible(hold || number == foremostLevel());
        panel["Text_num"].setText(row.Boss ? "首领" : row.s_Name);
        panel["Image_arrow"].setVisible(number == level);
        for (size_t star = 1; star <= MOST_STARS; star++)
            panel[{"Image_star_light_", star}].setVisible(star <= orEmpty(hold).startype.size());
    }

    void drawLevel() {
        const TAB_TreasureLevel& row = treasureLevel(stage, level);
        const treasure::Hold* const holddata = holdOf(level);
        Node& panel = nodes["Panel_inform"];
        panel["Text_level"].setText(g_getStrById(614 /*第%s关*/, {level}));
        panel["Text_fight"].setText({g_getStrById(472 /*推荐战力：*/), row.recommend});
        panel["Image_character"].setPicture({"res/icon/UIWarMain/warmain_", row.LevelPicture, ".png"});
        int number = 0;
        for (const ConditionLine& line : conditionLines(row.u_StarType, orEmpty(holddata).startype)) {
            panel[{"Text_condition_", ++number}].setText(line.text);
            panel[{"Image_star_dark_", number}].setVisible(!line.met);
        }
        panel["Text_first"].setText(holddata ? g_getStrById(534 /*通关奖励*/) : "首次通关奖励");
        showRewards(panel["ListView_first"], dropRewards(holddata ? row.ResDrop : row.FirstDrop));
        nodes["Button_mop"].setVisible(isPerfect(level));
        nodes["Button_challenge"].setVisible(!isPerfect(level));
    }

    void drawStarBoxes() {
        const std::vector<Goal> boxes = TreasureCache->starBoxes(stage);
        const Goal last = boxes.empty() ? Goal() : boxes.back();
        nodes["Text_star_num"].setText(g_getStrById(1218 /*%s/%s*/, {last.have, last.need}));
        drawBoxes(*this, boxes, [this](const Goal& box) { claimStarBox(stage, box.key); });
    }

    void tapFort(int64_t number) {
        if (number == level) return isPerfect(level) ? g_showTipsById(2533 /*这一关已经完美通关*/) : challenge();
        level = number;
        drawUI();
    }

    void challenge() {
        if (!TreasureCache->mapdata(stage))
            return g_showTipsById(2772 /*通关上一章且累计获得%s星…*/, {g_tab<TAB_TreasureStagel>(stage)->Progress});
        if (resumeBattle(FIGHT_TYPE_12000, TREASURE_WAR_LINEUP)) return;
        const Value battle{{"_type", FIGHT_TYPE_12000},
                           {"line_type", TREASURE_WAR_LINEUP},
                           {"stage", stage},
                           {"level", level},
                           {"thefirst", !holdOf(level)}};
        withWarAttempt(*this, 2032 /*次数不足，是否花费%s%s购买…*/, [battle] { openScene(battle); });
    }

    void sweep() {
        if (g_isPending<treasure::MSG_TREASURE_AUTO_REQ>()) return;
        withWarAttempt(*this, 2780 /*次数不足，是否花费%s%s购买…*/,
                       [request = treasure::MSG_TREASURE_AUTO_REQ{.stage = stage, .level = level}] {
                           g_submit(request,
                                    [](const treasure::MSG_TREASURE_AUTO_RESP& answer) { g_award(answer.award); },
                                    {.alone = true, .costs = true});
                       });
    }
};
SAMPLE(UIWarMain, {{"stage", 2}})
SCREEN(UIWarMain)
