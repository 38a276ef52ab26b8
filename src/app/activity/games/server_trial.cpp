// The cross-server trial: its page, the screen of its three bosses, and its boxes.
#include "app/activity/games/server_trial.h"

#include "cache/fight.h"
#include "cache/player_card.h"
#include "kit/amount.h"
#include "kit/popups.h"
#include "kit/skill_icon.h"
#include "kit/tabs.h"
#include "tables/attribute.h"
#include "tables/fight.h"
#include "tables/hero.h"
#include "tables/skill.h"

using namespace activity;

RowOf<TAB_Trial> nextLevelOf(int64_t group, int64_t beaten) {
    for (const TAB_Trial& row : g_tabSrc<TAB_Trial>())
        if (row.GroupId == group && row.Difficulty == beaten + 1) return RowOf(&row);
    return g_tab<TAB_Trial>(-1);
}

RowOf<TAB_Monster> bossOf(const TAB_Trial& row) { return g_tab<TAB_Monster>(row.u_MonsterId[0][0]); }
std::string levelName(int64_t difficulty) { return g_getStrById(2141 /*简单*/ + difficulty - 1); }

std::vector<ActivityRankRewardData> rankBands() {
    std::vector<ActivityRankRewardData> bands = serverTrial().rankreward;
    std::stable_sort(bands.begin(), bands.end(), g_sort_table_min(&ActivityRankRewardData::rankmax));
    return bands;
}

void fightTrialBoss(int64_t group, int64_t beaten, const Value& aviewbase) {
    openScene({{"_type", FIGHT_TYPE_10000},
               {"line_type", MAIN_LINEUP},
               {"trialact", Value{{"difficulty", beaten}, {"groupid", group}}},
               {"argback", Value{{"groupid", group}}},
               {"aviewbase", aviewbase}});
    g_closeDlgWithName("UIActivityTitleFighting");
    g_closeActivityView();
}

namespace {
constexpr size_t BOSSES = 3;

TRIAL bossAt(size_t place) {
    return place <= serverTrial().bosslist.size() ? serverTrial().bosslist[place - 1] : TRIAL{};
}

RowOf<TAB_Trial> displayRowOf(const TRIAL& boss) {
    for (const TAB_Trial& row : g_tabSrc<TAB_Trial>())
        if (row.GroupId == boss.groupid && row.u_WorldLevelAverage[0] <= boss.worldlv &&
            boss.worldlv <= row.u_WorldLevelAverage[1])
            return RowOf(&row);
    return g_tab<TAB_Trial>(-1);
}

RowOf<TAB_Monster> monsterAt(size_t place) { return bossOf(*displayRowOf(bossAt(place))); }

void drawPortrait(Node& image, const char* family, RowOf<TAB_Monster> boss) {
    if (boss) image.setPicture({family, boss->PictureID, g_tab<TAB_Skin>(boss->SkinId)->s_ModelId, ".png"});
}

void drawTitlePicture(Node& title) {
    if (const auto boss = monsterAt(BOSSES))
        title.setPicture({"res/icon/UIActivity/activity_fight_", boss->PictureID, ".png"});
}

int64_t challengesLeft() { return serverTrial().count - serverTrial().remaincount; }

void drawStanding(Node& layout) {
    const RankData& own = serverTrial().myrank;
    layout["Text_des_num_1"].setText(own.value);
    layout["Text_des_num_2"].setText(own.rank > 0 ? Words{own.rank, "%"} : Words(g_getStrById(624 /*未上榜*/)));
    layout["Text_last_num"].setText(challengesLeft());
    std::vector<item::Award> earned;
    for (const ActivityRankRewardData& band : rankBands())
        if (earned.empty() && own.rank > 0 && own.rank <= band.rankmax) earned = {firstAward(band.award)};
    showRewards(layout["ListView_item"].setVisible(!earned.empty()), earned);
    layout["Text_no_reward"].setVisible(earned.empty());
}

std::vector<Goal> trialBoxes() {
    std::vector<Goal> boxes;
    for (const TrialBox& box : serverTrial().boxlist)
        boxes.push_back({box.pos, g_getStrById(2148 /*累计挑战%s次*/, {box.score}), serverTrial().totalcount, box.score,
                         g_isFinishByIndex(serverTrial().boxmark, box.pos), awardsOf(box.award)});
    return boxes;
}

void claimBox(const Goal& box) {
    g_submit(MSG_ACTIVITY_TRIAL_BOX_REQ{.pos = box.key},
             [](const MSG_ACTIVITY_TRIAL_BOX_RESP& answer) { g_award(answer.award); });
}

void openRanking() { g_openDlgWithName("UIActivityTitleFightRank", DlgManager::_window, {{"type", 1}, {"index", 1}}); }

// The page of the trial, which leads to the bosses.
class UIActivityTitleFight : public GamePage {
    Value argback = oriargs["argback"];  // after a battle: the boss to come back to

    void uiInit() override {
        hide();
        nodes["Button_tips"].onTap([this] { showRules(28 /*金币收获*/, true); });
        nodes["Button_rank"].onTap(openRanking);
        nodes["Button_challenge"].onTap([this] { openBosses(); });
        addReddot(nodes["Button_challenge"], [this] { return ActivityCache->reddotSgmdata(*reader); },
                  {.dx = -2, .dy = -2});
        on([this](const MSG_ACTIVITY_TRIAL_RESP&) {
            show();
            backendUpdate();
            if (argback) openBosses();
        });
        on([](const MSG_ACTIVITY_TRIAL_SAVE_RESP&) { send(MSG_ACTIVITY_TRIAL_REQ{}); });
        drawOn<MSG_ACTIVITY_TRIAL_BOX_RESP>();
        submit(MSG_ACTIVITY_TRIAL_REQ{});
    }

    void onTuichu() override { g_closeDlgWithName("UIActivityTitleFighting"); }

    void openBosses() {
        g_openDlgWithName("UIActivityTitleFighting", DlgManager::_ui,
                          {{"aviewbase", aviewbase}, {"argback", std::exchange(argback, {})}}, ABOVE_ALL);
    }

    void drawUI() override {
        nodes["Text_title"].setText(reader->activityname);
        nodes["Text_times"].setText(datesText());
        drawStanding(nodes);
        drawPortrait(nodes["Image_hero_show"], "res/icon/HeroSee/herosee_", monsterAt(BOSSES));
        drawTitlePicture(nodes["Text_title"]);
        showRewards(nodes["ListView_reward"], awardsOf(serverTrial().previewreward));
    }
};
SCREEN(UIActivityTitleFight)

// Opened with `aviewbase`, and after a battle with `argback` {groupid}.
class UIActivityTitleFighting : public UIBase {
    enum Tab { FirstClear = 1, BossData };
    static constexpr int64_t REWARDED_LEVELS = 4, SETTLING = 3600;
    const Value aviewbase = _args["aviewbase"];
    const int64_t fought = _args["argback"]["groupid"].toInt();
    size_t selected = 1;
    Tabs tabs{nodes, [this](int64_t page) {
                  nodes["Panel_boss_reward"].setVisible(page == FirstClear);
                  nodes["Panel_means"].setVisible(page == BossData);
              }};

    int64_t ranktype() const { return int64_t(selected) + 1; }
    static int64_t end() { return serverTrial().sinfo.endimte; }

    void onInit() override {
        nodes["Button_rank_look"].onTap(openRanking);
        nodes["Button_bosshurt_rank"].onTap([this] {
            g_openDlgWithName("UIActivityTitleFightHurt", DlgManager::_window, {{"index", ranktype()}});
        });
        nodes["Button_reward_box"].onTap([] { g_openDlgWithName("UIActivityTitleFightBox"); });
        nodes["Button_challenge"].onTap([this] { challenge(bossAt(selected)); });
        const auto mayFight = [] { return challengesLeft() > 0 && g_server_time < end() - SETTLING; };
        addReddot(nodes["Button_challenge"], mayFight, {.dx = -2, .dy = -2});
        on([this](const MSG_ACTIVITY_TRIAL_RANK_RESP& answer) {
            if (answer.ranktype == ranktype()) drawOwnScore(answer.ranklist);
        });
        drawOn<MSG_ACTIVITY_TRIAL_RESP, MSG_ACTIVITY_TRIAL_BOX_RESP>();
        size_t first = std::clamp<size_t>(serverTrial().bosslist.size(), 1, BOSSES);
        while (first > 1 && bossAt(first).groupid != fought) first--;
        select(first);
    }

    void select(size_t place) {
        selected = place;
        tabs.select(bossAt(place).difficulty >= REWARDED_LEVELS ? BossData : FirstClear);
        nodes["Text_hurt_num"].setText("-");
        drawUI();
        send(MSG_ACTIVITY_TRIAL_RANK_REQ{.ranktype = ranktype()});
    }

    void drawOwnScore(const std::vector<RankData>& ranks) {
        const auto own =
            std::find_if(ranks.begin(), ranks.end(), [](const RankData& row) { return isMe(readPlayer(row)); });
        nodes["Text_hurt_num"].setText(own == ranks.end() ? 0 : own->value);
    }

    void drawUI() override {
        countdown(nodes["Text_times_num"], end(), {.over = 1841 /*活动已结束*/});
        drawStanding(nodes);
        drawTitlePicture(nodes["Image_9"]);
        for (size_t place = 1; place <= BOSSES; place++) drawPanel(nodes[{"Panel_fighthero_", place}], place);
        drawBoss(bossAt(selected));
        drawNextBox(trialBoxes());
    }

    void drawPanel(Node& panel, size_t place) {
        const auto monster = monsterAt(place);
        panel.setVisible(bool(monster)).onTap([this, place] { select(place); });
        showIcon(panel["Panel_hero"], itemIcon(monster->id, {.star = monster->InitialStar, .monster = true}));
        panel["Text_des_1"].setText(monster->s_Name);
        panel["Image_select"].setVisible(place == selected);
    }

    void drawBoss(const TRIAL& boss) {
        const auto row = displayRowOf(boss);
        const auto monster = bossOf(*row);
        const bool allBeaten = !nextLevelOf(boss.groupid, boss.difficulty);
        drawPortrait(nodes["Image_hero_show"], "res/icon/HeroDraw/herodraw_", monster);
        nodes["Text_title"].setText({monster->s_Name, "·", levelName(boss.difficulty + !allBeaten)});
        nodes["Button_reward"].setVisible(boss.difficulty < REWARDED_LEVELS);
        const bool rewarded = size_t(boss.difficulty) < boss.rewardlist.size();
        showRewards(nodes["ListView_reward"],
                    rewarded ? awardsOf(boss.rewardlist[size_t(boss.difficulty)].reward) : std::vector<item::Award>());
        std::vector<List> features;
        for (const List feature : row->u_Features) features.push_back(feature);
        nodes["ListView_result"].fill(features, drawFeature);
        std::vector<int64_t> skills;
        for (const int64_t skill : monster->u_SkillID) skills.push_back(skill);
        nodes["ListView_skill"].fill(skills, [](Node& cell, int64_t id) {
            const auto skill = g_tab<TAB_Skill>(id);
            showIcon(cell, skillIcon(skill->GroupID, {.lv = skill->Level, .untold = true}));
        });
    }

    static void drawFeature(Node& row, const List& feature) {
        enum Trend { Up = 1, Down };
        row["Text_feature"].setText(feature[0].text());
        row["Image_attribute"].setPicture(
            {"res/icon/UIAttribute/attribute_", g_tab<TAB_Attribute>(feature[1])->Icon, ".png"});
        row["Image_up"].setVisible(int64_t(feature[2]) == Up);
        row["Image_down"].setVisible(int64_t(feature[2]) == Down);
    }

    void drawNextBox(const std::vector<Goal>& boxes) {
        const auto ready = std::find_if(boxes.begin(), boxes.end(), [](const Goal& box) { return box.claimable(); });
        Node& glow = nodes["Panel_box_effect"].setVisible(ready != boxes.end());
        nodes["Button_reward_box"].setVisible(!glow.visible());
        glow.clear();
        if (boxes.empty()) return;
        const auto next = std::find_if(boxes.begin(), boxes.end() - 1,
                                       [](const Goal& box) { return !box.claimed || !box.reached(); });
        nodes["Text_reward_num"].setText(progressText(next->have, next->need));
        if (!glow.visible()) return;
        loopEffect(glow, BOX_READY, "box_3");
        glow.onTap([box = *ready] { claimBox(box); });
    }

    void challenge(const TRIAL& boss) {
        if (challengesLeft() <= 0) return g_showTipsById(1991 /*挑战次数已用完*/);
        if (g_server_time >= end()) return g_showTipsById(1841 /*活动已结束*/);
        if (!nextLevelOf(boss.groupid, boss.difficulty)) return g_showTipsById(1785 /*这个首领已经被击败了*/);
        fightTrialBoss(boss.groupid, boss.difficulty, aviewbase);
    }
};
SCREEN(UIActivityTitleFighting)

// All boxes. They are sorted only when the window opens, so a claim moves no row.
class UIActivityTitleFightBox : public UIBase {
    std::vector<Goal> boxes = trialBoxes();

    void onInit() override {
        std::sort(boxes.begin(), boxes.end(), g_sort_table_min(&Goal::key));
        boxes = byState(boxes);
        drawOn<MSG_ACTIVITY_TRIAL_BOX_RESP>();
        drawUI();
    }

    void drawUI() override {
        for (Goal& box : boxes) box.claimed = g_isFinishByIndex(serverTrial().boxmark, box.key);
        drawGoals(*this, boxes, claimBox, claimBox);
    }
};
SCREEN(UIActivityTitleFightBox)
}  // namespace
