#include "app/league/league_widgets.h"
#include "frame/frame.h"
#include "frame/game_user_default.h"
#include "kit/tabs.h"

using namespace league;

// Here a captain fills the team, with applicants and with players whom he invites.
class UIHeroRaceAdd : public UIBase {
    enum Page : int64_t { Applicants = 1, Invite };
    static constexpr const char *GUILD_FILTER = "team_faction", *FRIEND_FILTER = "team_firend";

    const TeamState::OwnTeam& own = TeamCache->myTeamInfo;
    Tabs tabs{nodes, [this](int64_t page) { showPage(page); }};
    std::vector<team::Member> member;  // players that the server recommends or has found

    void onInit() override {
        wireFilter(nodes["Panel_friend_box"], nodes["CheckBox_friend"], FRIEND_FILTER);
        wireFilter(nodes["Panel_guide_box"], nodes["CheckBox_guild"], GUILD_FILTER);
        nodes["Button_refresh"].onTap([this] { askForPlayers({.refresh = 1}); });
        nodes["Button_search"].onTap([this] { search(); });
        nodes["TextField_3"].onEnter([this] { search(); });
        on([this](const team::MSG_TEAM_REQUEST_LIST_RESP&) { drawApplicants(); });
        on([this](const team::MSG_TEAM_DELETE_REQUEST_RESP&) { drawApplicants(); });
        onAny([this](const team::MSG_TEAM_DO_REQUEST_RESP&) { askForApplicants(); });
        askForApplicants();
        tabs.select(Applicants);
    }

    static bool isOn(const char* filter) { return GameUserDefault::getString(filter) == "open"; }

    static void wireFilter(Node& area, Node& box, const char* filter) {
        if (GameUserDefault::getString(filter).empty()) GameUserDefault::setString(filter, "open");
        box.setChecked(isOn(filter));
        area.onTap([&box, filter] {
            GameUserDefault::setString(filter, isOn(filter) ? "close" : "open");
            box.setChecked(isOn(filter));
        });
    }

    void showPage(int64_t page) {
        nodes["Panel_apply"].setVisible(page == Applicants);
        nodes["Panel_invitation"].setVisible(page == Invite);
        if (page == Applicants) return drawApplicants();
        askForPlayers({});
    }

    static void drawCandidate(Node& row, const Team& player) {
        drawPlayer(row, player.who, [id = player.who.id] { g_look_other_player(id); });
        drawStrip(row, player, player.heroes);
    }

    void askForApplicants() {
        send(team::MSG_TEAM_REQUEST_LIST_REQ{.teamid = own.id});
        send(team::MSG_TEAM_REQUEST_LIST_REQ{.teamid = 0});
    }

    void drawApplicants() {
        nodes["ListView_apply"].fill(TeamCache->RequestList, [this](Node& row, const team::Request& request) {
            drawCandidate(row, mateOf(request.actor));
            row["Button_agree"].onTap([this, id = request.id, who = request.actor.actor] { accept(id, who); });
            row["Button_refuse"].onTap([this, id = request.id] { decide(id, false); });
        });
    }

    void accept(int64_t request, const team::Actor& applicant) {
        if (isFull(own)) return g_showTipsById(2321 /*队伍已满*/);
        std::string lacking = own.needpower > applicant.power ? g_getStrById(1296 /*战力不足*/) : "";
        if (own.needlv > applicant.lv)
            lacking += (lacking.empty() ? "" : g_getStrById(1489 /*、*/)) + g_getStrById(479 /*等级不足*/);
        if (lacking.empty()) return decide(request, true);
        confirm(g_getStrById(2338 /*对方%s，确定让他加入吗？*/, {lacking}), [this, request] { decide(request, true); });
    }

    void decide(int64_t request, bool agree) {
        submit(team::MSG_TEAM_DO_REQUEST_REQ{.requestid = request, .agree = agree},
               {.toast = agree ? 2416 /*已同意申请*/ : 2417 /*已拒绝申请*/, .once = true});
    }

    void search() {
        const std::string typed = nodes["TextField_3"].text();
        if (typed.empty()) return g_showTipsById(298 /*请输入玩家名字*/);
        askForPlayers({.findstr = 1, .name = typed});
    }

    void askForPlayers(team::MSG_TEAM_RECOMMENDED_REQ request) {
        request.faction = isOn(GUILD_FILTER);
        request.firend = isOn(FRIEND_FILTER);
        const auto show = [this, isSeach = request.findstr](const team::MSG_TEAM_RECOMMENDED_RESP& answer) {
            member = answer.member;
            std::stable_sort(member.begin(), member.end(), [](auto& a, auto& b) { return markOf(a) > markOf(b); });
            drawPlayers();
            if (isSeach) g_showTipsById(member.empty() ? 2426 /*没有找到这名玩家*/ : 2428 /*已找到玩家*/);
        };
        submit(request, show);
    }

    static int64_t markOf(const team::Member& player) {  // 1 a friend, 2 of the guild, 3 a former mate
        return player.ftype >= 1 && player.ftype <= 3 ? player.ftype : 0;
    }

    void drawPlayers() {
        nodes["ListView_level_rank"].fillCells(member.size(), [this](Node& row, int index) {
            const team::Member& player = member[size_t(index)];
            const int64_t mark = markOf(player);
            drawCandidate(row, readTeam(player));
            row["Panel_mark"].setVisible(mark != 0);
            if (mark) {
                constexpr TextId MARKS[] = {2424 /*好友*/, 2423 /*同公会*/, 2422 /*老队友*/};
                row["Image_mark"].setPicture({"res/icon/UIHeroRaceAdd/heroraceadd_mark_", mark, ".png"});
                row["Text_mark"].setText(g_getStrById(MARKS[mark - 1]));
            }
            row["Text_inv"].setText(g_getStrById(player.status == 1 ? 2441 /*已邀请*/ : 2276 /*邀请*/));
            setUsable(row["Button_invi"].onTap([this, index] { invite(index); }), player.status != 1);
        });
    }

    void invite(int index) {
        team::Member& player = member[size_t(index)];
        send(team::MSG_TEAM_INVITE_REQ{.playerid = player.actor.playerid});
        player.status = 1;
        nodes["ListView_level_rank"].redraw(index);
    }
};
SCREEN(UIHeroRaceAdd)
