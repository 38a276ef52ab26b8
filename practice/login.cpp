// Accounts, roles and the way into the scene.
#include "practice/campaign.h"
#include "practice/world.h"
#include "tables/player.h"

namespace practice {

using Session = World::Session;

static const Handler createAccount([](Session& session, const login::MSG_LOGIN_CREATE_ACCOUNT_REQ& request,
                                      login::MSG_LOGIN_CREATE_ACCOUNT_RESP& answer) {
    answer.returncode = session.world.createAccount(request.account, request.passwd);
});

template <class Answer>
static void logIn(Session& session, const std::string& account, const std::string& password, Answer& answer) {
    answer.returncode = session.world.checkAccount(account, password);
    if (answer.returncode) {
        answer.servers.clear();
        return;
    }
    session.account = account, session.role = nullptr, session.inScene = false;
    session.world.kickOthers(session);
    answer.servertime = session.world.now();
    for (const login::Server& server : answer.servers) {
        const Role* const role = session.world.role(account, server.id);
        if (!role) continue;
        const player::Player& player = role->player;
        answer.account.actors.push_back(
            {player.id, player.name, player.lv, player.configid, server.id, role->lastEntry});
        answer.account.last_server = server.id;
    }
    for (const login::Role& role : answer.account.actors)
        if (const login::Role& last = answer.account.actors.back(); role.logintime > last.logintime)
            answer.account.last_server = role.serverid;
}
static const Handler login_([](Session& session, const login::MSG_LOGIN_LOGIN_ACCOUNT_REQ& request,
                               login::MSG_LOGIN_LOGIN_ACCOUNT_RESP& answer) {
    logIn(session, request.account, request.passwd, answer);
});
// With a publisher's token the first login makes the account: there is no publisher to ask.
static const Handler autoLogin([](Session& session, const login::MSG_LOGIN_AUTOENTER_GAME_REQ& request,
                                  login::MSG_LOGIN_AUTOENTER_GAME_RESP& answer) {
    if (!request.token.empty()) session.world.createAccount(request.account, request.passwd);
    logIn(session, request.account, request.passwd, answer);
});
static const Handler leave([](Session& session, const login::MSG_LOGIN_BACK_REQ&, login::MSG_LOGIN_BACK_RESP&) {
    session.role = nullptr, session.inScene = false;
});

static const Handler enterGame([](Session& session, const login::MSG_LOGIN_ENTER_GAME_REQ& request,
                                  login::MSG_LOGIN_ENTER_GAME_RESP& answer) {
    session.role = nullptr, session.inScene = false, session.serverid = 0;
    answer.returncode = session.account.empty() ? ERR_INVALID_REQUEST : ERR_NO_SERVER;
    if (session.account.empty()) return;
    for (const login::Server& server : session.world.servers(session)) {
        if (server.id != request.serverid) continue;
        answer.returncode = server.status == 0 ? ERR_MAINTENANCE : 0;
        if (answer.returncode) return;
        session.serverid = server.id;
        session.role = session.world.role(session.account, server.id);
        if (!session.role) answer.returncode = ERR_PLAYER_NO_EXIST;
    }
});

static const Handler createRole([](Session& session, const player::MSG_PLAYER_CREATE_PLAYER_REQ& request,
                                   player::MSG_PLAYER_CREATE_PLAYER_RESP& answer) {
    answer.returncode = ERR_INVALID_REQUEST;
    if (session.account.empty() || !session.serverid || session.role) return;
    if (request.name.empty() || request.name.size() > 60) return;
    answer.returncode = ERR_ROLE_NAME_TAKEN;
    session.role = session.world.createRole(session, request.name);
    if (!session.role) return;
    answer.returncode = 0;
    player::Player& player = session.role->player;
    player.gender = player.modelid = request.configid == 2 ? 2 : 1;  // with the figure of the choice, and its head
    player.configid = atoll(std::string(g_tab<TAB_RoleModel>(player.modelid)->s_HeadIcon).c_str());
    player.province = request.province, player.city = request.city;
    player.lv = 1;
    player.createtime = player.boxaward_time = session.world.now();
    answer.playerid = player.id, answer.createtime = player.createtime;
});

static int64_t dayOf(int64_t time) {
    const time_t seconds = time;
    const tm* const day = localtime(&seconds);
    return day->tm_year * 1000 + day->tm_yday;
}
static void beginDay(Role& role) {
    role.days++;
    role.today.clear();
    for (auto task = role.claimed.begin(); task != role.claimed.end();)  // the tasks of the day come again
        task = *task < 2000 ? role.claimed.erase(task) : std::next(task);
    for (int64_t player::Player::*counter :
         {&player::Player::fast_free_count, &player::Player::fast_count, &player::Player::enliven,
          &player::Player::enliven_award, &player::Player::rank_free_atk_num, &player::Player::chaos_free_count,
          &player::Player::chaos_buy_count, &player::Player::warreportpraise})
        role.player.*counter = 0;
}
void World::tick(Session& session) {
    if (!session.inScene || dayOf(session.role->lastEntry) == dayOf(now())) return;
    Role& role = *session.role;
    beginDay(role);
    role.lastEntry = role.player.servertime = now();
    player::MSG_PLAYER_UPDATE_RESP push{.player = role.player};
    push.player.reset = 1;
    session.push(push);
}
static const Handler enterScene([](Session& session, const player::MSG_PLAYER_ENTER_SECEN_REQ&,
                                   player::MSG_PLAYER_ENTER_SECEN_RESP& answer) {
    Role& role = *session.role;
    player::Player& player = role.player;
    const int64_t now = session.world.now();
    answer.changenamenum = role.renames;
    for (const login::Server& server : session.world.servers(session))
        if (server.id == session.serverid) answer.servername = server.name;
    const bool newDay = dayOf(role.lastEntry) != dayOf(now);
    player.reset = role.lastEntry && newDay;
    if (newDay) beginDay(role);
    if (role.lineups.empty() && role.heroes.size() >= 5) {
        const auto& heroes = role.heroes;  // two in front, three behind
        role.lineups = {{.lineuptype = 1,
                         .formationid = 1,
                         .heroid = {0, heroes[0].id, 0, heroes[1].id, 0, heroes[2].id, heroes[3].id, 0, heroes[4].id}}};
        for (hero::Hero& hero : role.heroes) role.changed(hero);
    }
    role.lastEntry = now;
    player.servertime = now;
    player.extend.box = idleBox(session);
    answer.player = player;
    player.reset = 0;
    session.inScene = true;
});

static const Handler guide([](Session& session, const player::MSG_PLAYER_GETGUIDE_REQ&,
                              player::MSG_PLAYER_GETGUIDE_RESP& answer) {
    if (session.role->guide) answer.guide1 = session.role->guide, answer.guide2 = session.role->weakGuide;
});
static const Handler guideStep([](Session& session, const player::MSG_PLAYER_GUIDID_REQ& request) {
    session.role->guide = request.guidid, session.role->weakGuide = request.guidid2;
});
}  // namespace practice
