#include "app/league/league_widgets.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/popups.h"

using namespace league;

// The league's week: its phase, the player's team, the ranking, and the ways to all else of it.
class UIHeroRaceMain : public UIBase {
    const TeamState::OwnTeam& own = TeamCache->myTeamInfo;
    Period state = periodAt(g_server_time);
    int64_t shownSecond = 0;

    void onInit() override {
        g_team_can_ready = false;
        wireButtons();
        addReddot(nodes["Button_reword"], [] { return TeamCache->haveRewardPush(); });
        addReddot(nodes["Button_hall"], [] { return TeamCache->teamDatingPush(); });
        addReddot(nodes["Button_challenge"], [] { return TeamCache->canFightPush(); });
        addReddot(nodes["Button_report"], [] { return TeamCache->reportPush(); });
        drawOn<team::MSG_TEAM_QUIT_RESP, team::MSG_TEAM_UPDATE_RESP, team::MSG_TEAM_CREATE_RESP,
               team::MSG_TEAM_EXIT_RESP, team::MSG_TEAM_ENTER_RESP>();
        on([this](const team::MSG_TEAM_OPEN_RESP&) {
            drawUI();
            if (state != Forming) drawRanking();
        });
        on([this](const team::MSG_TEAM_SCOREUPDATE_RESP&) {
            drawUI();
            send(team::MSG_TEAM_OPEN_REQ{});
        });
        seedLineup(LEAGUE_LINEUP);
        nodes["Image_close"].setVisible(state == Forming);  // in other phases the answer decides
        drawUI();
        submit(team::MSG_TEAM_OPEN_REQ{});
    }

    void wireButtons() {
        static constexpr std::pair<const char*, const char*> POPUPS[] = {
            {"Button_hall", "UIHeroRaceHall"},          {"Button_form", "UIHeroRaceHall"},
            {"Button_reword", "UIHeroRaceFightReward"}, {"Button_rank_reward", "UIHeroRaceRankReward"},
            {"Button_shop", "UIHeroRaceShop"},          {"Button_report", "UIHeroRaceVideo"}};
        for (const auto& [button, popup] : POPUPS) nodes[button].onTap([name = popup] { g_openDlgWithName(name); });
        nodes["Button_details"].onTap([] { g_openRule(69 /*组队联赛*/); });
        nodes["Button_array"].onTap([] {
            if (!TeamCache->hasTeam()) return editLineup(LEAGUE_LINEUP, "UIHeroRaceMain");
            g_openDlgWithName("UIHeroRaceArray", DlgManager::_ui);
        });
        nodes["Button_challenge"].onTap([] {
            if (checkAttempts()) g_openDlgWithName("UIHeroRaceChoose");
        });
        nodes["Panel_check_box"].onTap([this] {  // the server doesn't answer this request
            if (!TeamCache->isCaptain()) return g_showTipsById(2317 /*只有队长可以操作*/);
            TeamCache->myTeamInfo.trusteeship = own.trusteeship != 1;
            send(team::MSG_TEAM_TRUSTEESHIP_REQ{.status = own.trusteeship});
            drawUI();
        });
    }

    void update() override {
        if (shownSecond == g_server_time) return;
        const Period lastState = std::exchange(state, periodAt(g_server_time));
        if (lastState == state) return drawClocks();
        send(team::MSG_TEAM_OPEN_REQ{});
        drawUI();
        if (lastState == Forming) drawRanking();  // the ranking may have come just before the phase ended
    }

    static std::string shortened(int64_t seconds) {  // without the hours and minutes that are over: 29:59, then 59
        const std::string text = g_getLeaveTimeH(seconds);
        return seconds <= 0 || seconds >= 60 * 60 ? text : text.substr(seconds >= 60 ? 3 : 6);
    }

    void drawClocks() {
        shownSecond = g_server_time;
        nodes["Text_func_time"].setText(shortened(league::phaseAt(g_server_time).end - g_server_time));
        const int64_t wait = own.restoretime + recoverySeconds() - g_server_time;
        nodes["Panel_recovery"].setVisible(own.fightcount > 0);
        nodes["Text_time"].setText(g_getLeaveTimeH(std::max<int64_t>(wait, 0)));
    }

    void drawUI() override {
        const bool showsTeam = TeamCache->hasTeam() && state != Rest;
        nodes["Panel_my_team"].setVisible(showsTeam);
        nodes["Image_no_list"].setVisible(!showsTeam);
        drawPhase();
        drawClocks();
        drawCounts();
        drawOwnTeam(nodes["Panel_my_team"]);
    }

    void drawPhase() {
        static constexpr TextId NAMES[] = {2311 /*休战阶段*/, 2312 /*组队阶段*/, 2313 /*挑战阶段*/, 2344 /*结算阶段*/};
        const bool competes = state == Challenge && TeamCache->hasTeam() && TeamCache->isSignedUp();
        const bool forms = state == Forming || (state == Challenge && !competes);
        nodes["Image_close_bg"].setPicture(
            {"res/icon/UIHeroRaceMain/ui_heroracemain_", state == Forming ? 2 : 1, ".png"});
        nodes["Text_state"].setText(g_getStrById(NAMES[state - 1]));
        nodes["Text_no_list_des"].setText(g_getStrById(forms      ? 2307 /*三人组队，队长报名后即可…*/
                                                       : competes ? 2316 /*选择对手，为队伍赢得积分*/
                                                                  : 2315 /*本轮赛事已结束，下一轮再…*/));
        nodes["Text_no_team"].setText(state == Rest ? "组队阶段开始后，即可集结队伍"
                                                    : g_getStrById(2396 /*还没有加入队伍*/));
        nodes["Panel_state_array"].setVisible(forms);
        nodes["Text_form"].setText(TeamCache->isSignedUp() ? "我的队伍" : "组队报名");
        nodes["Panel_state_fight"].setVisible(competes || state == Settlement);
        setUsable(nodes["Button_challenge"], state != Settlement);
    }

    void drawCounts() {
        int64_t most = 0;
        for (const Goal& goal : TeamCache->challengeGoals()) most = std::max(most, goal.need);
        nodes["Text_reword_num"].setText(progressText(own.ackcount, most));
        nodes["Text_challenge_num"].setText(
            g_getStrById(1198 /*挑战次数：%s/%s*/, {std::max<int64_t>(TeamCache->attemptsLeft(), 0), mostAttempts()}));
    }

    void drawOwnTeam(Node& panel) {
        const Cards members = cardsOf(own.member);
        const bool unscored = !own.signup || (!own.score && TeamCache->ranklist.empty());
        drawSeats(panel, members, Heads::Plain);
        panel["Text_team_name"].setText({serverTag(g_serverid), own.name});
        panel["Text_team_fight"].setText(powerOf(members));
        panel["Text_integral_num"].setText(unscored ? startingScore() : own.score);
        panel["CheckBox_warrant"].setChecked(own.trusteeship == 1);

        const int64_t place = state == Forming ? 0 : TeamCache->rank;
        Node& caption = panel["Text_1"].setVisible(place <= 0);
        drawRank(panel, place);
        if (state != Forming)
            caption.setText(g_getStrById(660 /*未上榜*/)).setColor({});
        else if (TeamCache->isSignedUp())
            caption.setText(g_getStrById(2330 /*已报名*/)).setColor({0, 128, 0});
        else
            caption.setText(g_getStrById(2421 /*未报名*/)).setColor({221, 41, 41});
    }

    static void drawRank(Node& row, int64_t place, const std::string& unranked = "") {
        const bool honoured = place >= 1 && place <= 3;
        Node& medal = row.role("medal")->setVisible(honoured);
        if (honoured) g_loadRankImage(medal, place);
        row["Text_rank"].setText(honoured ? "" : place > 0 ? Words(place) : Words(unranked));
    }

    void drawRanking() {
        const std::vector<team::RankTeam>& entries = TeamCache->ranklist;
        nodes["Image_close"].setVisible(entries.empty());
        nodes["ListView_list"].setVisible(!entries.empty()).fill(entries, [](Node& row, const team::RankTeam& entry) {
            drawRank(row, entry.rank, g_getStrById(624 /*未上榜*/));
            drawSeats(row, cardsOf(entry.teamlist, entry.instance));
            row["Text_team_server"].setText(serverTag(entry.serverid));
            row["Text_team_name"].setText(entry.teamname);
            row["Text_team_fight"].setText(entry.power);
            row["Text_integral_num"].setText(entry.score);
        });
    }
};
SCREEN(UIHeroRaceMain)
