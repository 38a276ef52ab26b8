#include "app/contest/contest_words.h"
#include "cache/ContestCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/team.h"

using namespace compet;

// The teams of the player's server on one road, and the player's choice of a road. Opened with `road`.
class UIContestCamp : public UIBase {
    const int64_t road = _args["road"].toInt();
    const MSG_COMPET_INIT_RESP& info = ContestCache->info;

    bool marching() const { return info.stage == cs_running; }

    void onInit() override {
        drawRoadTitle(nodes["Image_title"], road);
        nodes["Button_add"].onTap([this] { choose(road); });
        nodes["Button_change"].onTap([this] {
            if (marching()) return g_showTipsById(2626 /*行军中，不能更换路线*/);
            nodes["Panel_change"].setVisible(!nodes["Panel_change"].visible());
        });
        offerRoad(nodes["Button_manage"], road == 1 ? 2 : 1);
        offerRoad(nodes["Button_click"], road == 3 ? 2 : 3);
        onAny([this](const MSG_COMPET_SELECT_ROUND_RESP&) { refresh(); });
        refresh();
    }

    void refresh() {
        submit(MSG_COMPET_ROUND_ACTOR_REQ{.round = road},
               [this](const MSG_COMPET_ROUND_ACTOR_RESP& answer) { drawTeams(answer.actor); });
        drawUI();
    }

    void offerRoad(Node& button, int64_t other) {
        button["Text_des_btn"].setText(roadName(other));
        button.onTap([this, other] {
            nodes["Panel_change"].setVisible(false);
            choose(other);
        });
    }

    void choose(int64_t chosen) {
        if (marching()) return g_showTipsById(2626 /*行军中，不能更换路线*/);
        if (!ContestCache->isEnrolled()) return g_showTipsById(2542 /*你本周没有报名*/);
        submit(MSG_COMPET_SELECT_ROUND_REQ{.round = chosen}, {.alone = true});
    }

    void drawUI() override {
        const int64_t own = info.self_way;
        nodes["Panel_no_team"].setVisible(!own);
        nodes["Panel_my_team"].setVisible(own && own == road);
        nodes["Panel_already"].setVisible(own && own != road);
        nodes["Text_already"].setText(g_getStrById(own == 1   ? 2573 /*你的队伍已加入左路军*/
                                                   : own == 2 ? 2575 /*你的队伍已加入中路军*/
                                                              : 2574 /*你的队伍已加入右路军*/));
        const bool enrolled = ContestCache->isEnrolled();
        nodes["Text_no_team"].setText(enrolled ? "你还没有选择路线，越早加入越先出战"
                                               : g_getStrById(2542 /*你本周没有报名*/));
        nodes["Button_add"].setVisible(enrolled);
        for (const char* button : {"Button_add", "Button_change"}) nodes[button].setGrey(marching());
    }

    static hero::Hero heroOf(const HeroShow& shown) {
        hero::Hero hero{.configid = shown.configid};
        hero.lv = shown.lv;
        hero.fight = shown.fight;
        hero.star = shown.star;
        hero.skinid = shown.skinid;
        return hero;
    }

    static void drawEntry(Node& panel, const RoundActor& entry) {
        Team team{.who = readPlayer(entry.actor), .reliefer = heroOf(entry.reliefer)};
        for (const HeroShow& shown : entry.hero) team.heroes.push_back(heroOf(shown));
        drawTeam(panel, team, [](const hero::Hero&) {});
    }

    void drawTeams(std::vector<RoundActor> teams) {
        std::stable_sort(teams.begin(), teams.end(),
                         [](auto& a, auto& b) { return a.actor.enrolltime < b.actor.enrolltime; });
        nodes["Text_wait"].setText(g_getStrById(2530 /*共%s支队伍*/, {teams.size()}));
        for (const RoundActor& entry : teams)
            if (entry.actor.playerid == g_player.id) drawEntry(nodes["Panel_my_team"], entry);
        nodes["ListView_team"].fill(std::move(teams), [](Node& row, const RoundActor& entry) {
            drawEntry(row, entry);
            row["Text_spirit_num"].setText(entry.actor.tp);
            row["Image_my_bg"].setVisible(entry.actor.playerid == g_player.id);
        });
    }
};
SAMPLE(UIContestCamp, {{"road", 2}})
SCREEN(UIContestCamp)
