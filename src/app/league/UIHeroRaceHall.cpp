#include "app/league/league_widgets.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/tabs.h"

using namespace league;

static bool meetsLevel(const team::Team& team) { return g_player.lv >= team.needlv; }
static bool meetsPower(const team::Team& team) { return g_player.fightpower >= team.needpower; }
static bool isJoinable(const team::Team& team) { return meetsLevel(team) && meetsPower(team) && !isFull(team); }

// Teams to apply to, invitations, and the player's own team.
class UIHeroRaceHall : public UIBase {
    enum Page : int64_t { Teams = 1, Invitations, OwnTeam };
    static constexpr int64_t OWN_APPLICATIONS = 0, TO_OWN_TEAM = 1;

    const TeamState::OwnTeam& own = TeamCache->myTeamInfo;
    Tabs tabs{nodes, [this](int64_t page) { showPage(page); }};
    std::vector<team::Request> readerRequst;  // the player's own applications

    void onInit() override {
        nodes["Button_refresh"].onTap([this] { submit(team::MSG_TEAM_LIST_REQ{}); });
        nodes["Button_search"].onTap([this] { seachTeam(); });
        nodes["TextField_3"].onEnter([this] { seachTeam(); });
        nodes["Button_create"].onTap([] {
            if (checkNoTeam()) g_openDlgWithName("UIHeroRaceCreate");
        });
        nodes["Button_clean"].onTap([] { cleanInviteInfo(); });
        nodes["Button_exit"].onTap([this] { exitTeam(); });
        nodes["Button_sign"].onTap([this] { readyTeam(); });
        nodes["Button_modify"].onTap([] {
            if (checkCaptainRights()) g_openDlgWithName("UIHeroRaceNameChange");
        });
        nodes["Button_adjust"].onTap([] {
            if (checkTeam() && checkCaptainRights()) g_openDlgWithName("UIHeroRaceTerm");
        });
        addReddot(nodes["Button_invitation"], [] { return TeamCache->invitePush(); }, {.dx = -5, .dy = -5});
        addReddot(nodes["Button_my_team"], [] { return TeamCache->requestPush(); }, {.dx = -5, .dy = -5});
        listen();
        send(team::MSG_TEAM_REQUEST_LIST_REQ{.teamid = TO_OWN_TEAM});
        askForTeams(OWN_APPLICATIONS);
        tabs.select(TeamCache->hasTeam() ? OwnTeam : Teams);
    }

    void listen() {
        on([this](const team::MSG_TEAM_LIST_RESP&) { drawTeams(getListRandom()); });
        on([this](const team::MSG_TEAM_REQUEST_LIST_RESP& answer) {
            if (answer.teamid != OWN_APPLICATIONS) return;
            readerRequst = answer.request;
            Node& list = nodes["ListView_level_rank"];
            for (int index = 0; index < list.cells(); index++) list.redraw(index);
        });
        on([this](const team::MSG_TEAM_INVITE_LIST_RESP&) { drawInviteList(); });
        on([](const team::MSG_TEAM_DO_INVITE_RESP&) { send(team::MSG_TEAM_INVITE_LIST_REQ{}); });
        on([this](const team::MSG_TEAM_ENTER_RESP&) { tabs.select(OwnTeam); });
        on([this](const team::MSG_TEAM_CREATE_RESP&) {
            askForTeams(TO_OWN_TEAM);
            tabs.select(OwnTeam);
        });
        on([](const team::MSG_TEAM_DELETE_REQUEST_RESP&) { askForTeams(OWN_APPLICATIONS); });
        on([](const team::MSG_TEAM_QUIT_RESP&) { askForTeams(OWN_APPLICATIONS); });
        onAny([](const team::MSG_TEAM_SIGNUP_RESP&) { send(team::MSG_TEAM_OPEN_REQ{}); });
        drawOn<team::MSG_TEAM_QUIT_RESP, team::MSG_TEAM_UPDATE_RESP, team::MSG_TEAM_EXIT_RESP,
               team::MSG_TEAM_OPEN_RESP>();
    }

    static void askForTeams(int64_t applications) {
        send(team::MSG_TEAM_REQUEST_LIST_REQ{.teamid = applications});
        send(team::MSG_TEAM_LIST_REQ{});
    }

    static bool checkTeam() {
        if (!TeamCache->hasTeam()) g_showTipsById(2396 /*还没有加入队伍*/);
        return TeamCache->hasTeam();
    }

    static bool checkNoTeam() {
        if (TeamCache->hasTeam()) g_showTipsById(2395 /*你已经有队伍了*/);
        return !TeamCache->hasTeam();
    }

    void showPage(int64_t page) {
        if (page == Invitations) send(team::MSG_TEAM_INVITE_LIST_REQ{});
        drawUI();
    }

    void showOwnTeamIfJoined() {
        if (TeamCache->hasTeam()) tabs.select(OwnTeam);
    }

    void drawUI() override {
        const bool showsTeam = tabs.page() == OwnTeam && TeamCache->hasTeam();
        nodes["Panel_alliance"].setVisible(tabs.page() == Teams);
        nodes["Panel_invitation"].setVisible(tabs.page() == Invitations);
        nodes["Panel_no_team"].setVisible(tabs.page() == OwnTeam && !showsTeam);
        nodes["Panel_my_team"].setVisible(showsTeam);
        if (showsTeam) drawMyTeam(nodes["Panel_my_team"]);
    }

    // --- other teams ---
    std::vector<team::Team> otherTeams() const {
        std::vector<team::Team> others;
        for (const team::Team& team : TeamCache->TeamList)
            if (team.id != own.id) others.push_back(team);
        return others;
    }

    std::vector<team::Team> getListRandom() const {
        constexpr size_t MOST = 4;
        std::vector<team::Team> teams = otherTeams();
        std::stable_partition(teams.begin(), teams.end(), isJoinable);
        teams.resize(std::min(teams.size(), MOST));
        return teams;
    }

    void seachTeam() {
        const std::string typed = nodes["TextField_3"].text();
        if (typed.empty()) return;
        std::vector<team::Team> found;
        for (const team::Team& team : otherTeams())
            if (team.name.find(typed) != std::string::npos) found.push_back(team);
        g_showTipsById(found.empty() ? 2427 /*没有找到合适的队伍*/ : 2429 /*已找到队伍*/);
        drawTeams(std::move(found));
    }

    static void drawOffer(Node& cell, const team::Team& team, TextId label, Color unmet) {
        constexpr Color MET{0, 128, 0};
        const Cards members = cardsOf(team.member);
        drawSeats(cell, members);
        cell["Text_team_name"].setText(team.name);
        cell["Text_team_power"].setText(powerOf(members));
        cell["Text_lv_limit"].setText(conditionText(team.needlv));
        cell["Text_fight_limit"].setText(conditionText(team.needpower));
        for (const char* part : {"Text_lv", "Text_lv_limit"}) cell[part].setColor(meetsLevel(team) ? MET : unmet);
        for (const char* part : {"Text_fight", "Text_fight_limit"}) cell[part].setColor(meetsPower(team) ? MET : unmet);
        cell["Text_apply"].setText(g_getStrById(isFull(team) ? 2321 /*队伍已满*/ : label));
        setUsable(cell["Button_apply"], !isFull(team));
    }

    void drawTeams(std::vector<team::Team> teams) {
        nodes["ListView_level_rank"].fill(std::move(teams), [this](Node& cell, const team::Team& team) {
            cell["Button_apply"].onTap([this, team] { joinTeam(team); });
            drawOffer(cell, team, 420 /*申请*/, {165, 42, 42});
            const auto names = [&team](const team::Request& request) { return request.teamid == team.id; };
            if (std::none_of(readerRequst.begin(), readerRequst.end(), names)) return;
            cell["Text_apply"].setText(g_getStrById(2320 /*已申请*/));
            setUsable(cell["Button_apply"], false);
        });
    }

    void joinTeam(const team::Team& team) {
        if (!checkNoTeam()) return;
        if (!meetsLevel(team) || !meetsPower(team)) return g_showTipsById(2322 /*未达到队伍的要求*/);
        const auto applied = [this] { showOwnTeamIfJoined(); };
        if (submit(team::MSG_TEAM_REQUEST_REQ{.teamid = team.id}, applied, {.toast = 2320 /*已申请*/}))
            send(team::MSG_TEAM_REQUEST_LIST_REQ{.teamid = OWN_APPLICATIONS});
    }

    // --- invitations ---
    void drawInviteList() {
        nodes["Button_clean"].setVisible(!TeamCache->InviteList.empty());
        nodes["ListView_invite_list"].fill(TeamCache->InviteList, [this](Node& cell, const team::Invite& invitation) {
            cell["Button_apply"].onTap([this, id = invitation.id] { accept(id); });
            drawOffer(cell, invitation.team, 906 /*加入*/, RED);
        });
    }

    void accept(int64_t invitation) {
        if (!checkNoTeam()) return;
        submit(team::MSG_TEAM_DO_INVITE_REQ{.invitid = invitation, .agree = 1}, [this] { showOwnTeamIfJoined(); });
    }

    static void cleanInviteInfo() {
        for (const team::Invite& invitation : TeamCache->InviteList)
            send(team::MSG_TEAM_DO_INVITE_REQ{.invitid = invitation.id, .agree = 0});
    }

    // --- the own team ---
    void drawMyTeam(Node& page) {
        page["Text_team_name"].setText(own.name);
        page["Text_fight_team"].setText(powerOf(cardsOf(own.member)));
        page["Text_fight"].setText({g_getStrById(277 /*战力：*/), conditionText(own.needpower)});
        page["Text_lv"].setText({g_getStrById(20 /*等级：*/), conditionText(own.needlv)});
        page["Button_sign"].setVisible(TeamCache->isCaptain());
        for (const char* change : {"Button_modify", "Button_adjust"})
            page[change].setVisible(TeamCache->hasCaptainRights());
        page["Text_sign"].setText(g_getStrById(TeamCache->isSignedUp() ? 2393 /*取消报名*/ : 2305 /*报名*/));
        std::vector<team::Member> places = own.member;
        places.resize(TEAM_SIZE);
        page["ListView_my_team_list"].fill(places, [this](Node& row, const team::Member& member) {
            const bool taken = member.actor.playerid != 0;
            row["Panel_member_info"].setVisible(taken);
            row["Panel_add_member"].setVisible(!taken && TeamCache->isCaptain());
            row["Image_no_list"].setVisible(!taken && !TeamCache->isCaptain());
            if (taken) return drawMember(row, mateOf(member));
            Node& add = row["Button_add"].onTap([] { g_openDlgWithName("UIHeroRaceAdd"); });
            remReddot(add);
            addReddot(add, [] { return TeamCache->requestPush(); }, {.dx = -5, .dy = -5});
        });
    }

    void drawMember(Node& row, const Team& mate) {
        const int64_t id = mate.who.id;
        drawPlayer(row, mate.who);
        drawStrip(row, mate, mate.heroes);
        row["Text_captain"].setVisible(id == own.championid);
        row["Button_admini"].setVisible(TeamCache->isCaptain() && id != own.championid).onTap([&row] {
            showManager(row, !row["Panel_admini"].visible());
        });
        showManager(row, false);
        row["Button_click"].onTap([this, id] { outMember(id); });
        row["Button_manage"].onTap([this, id] {
            confirm(g_getStrById(2332 /*确定将队长移交给这名队员…*/),
                    [id] { send(team::MSG_TEAM_TRANSFER_REQ{.playerid = id}); });
        });
    }

    static void showManager(Node& row, bool open) {
        row["Panel_admini"].setVisible(open);
        row["ListView_hero"].setVisible(!open);
        row["Text_admini"].setText(g_getStrById(open ? 2420 /*收起*/ : 2412 /*管理*/));
    }

    void outMember(int64_t id) {
        if (TeamCache->isSignedUp()) return g_showTipsById(2399 /*已报名，不能移出队员*/);
        confirm(g_getStrById(2419 /*确定移出这名队员吗？*/), [id] { send(team::MSG_TEAM_CLICK_REQ{.playerid = id}); });
    }

    void exitTeam() {
        if (!checkTeam()) return;
        if (TeamCache->isSignedUp()) return g_openTips("已报名，不能退出队伍");
        const TextId question = !TeamCache->isCaptain() ? 2468 /*确定离开队伍吗？*/
                                : own.member.size() > 1 ? 2329 /*你是队长，离开后队长将移…*/
                                                        : 2467 /*你是唯一的队员，离开后队…*/;
        confirm(g_getStrById(question), [this] { submit(team::MSG_TEAM_QUIT_REQ{}); });
    }

    void readyTeam() {
        if (!checkTeam()) return;
        if (!isFull(own)) return g_showTipsById(2394 /*队伍满三人后才能报名*/);
        if (!checkCaptainRights()) return;
        if (!TeamCache->isSignedUp())
            submit(team::MSG_TEAM_SIGNUP_REQ{}, {.toast = 2330 /*已报名*/});
        else if (periodAt(g_server_time) == Challenge)
            g_showTipsById(2461 /*挑战阶段不能取消报名*/);
        else
            confirm(g_getStrById(2331 /*确定取消报名吗？*/), [] { send(team::MSG_TEAM_CANCELSIGNUP_REQ{}); });
    }
};
SCREEN(UIHeroRaceHall)
