// Accounts, roles and the way into the scene.
#include "proto/login.h"

#include <utility>

#include "practice/rules.h"
#include "tables/player.h"

namespace practice {

static std::vector<login::Server> servers(const Session& session) {
    return session.world.canned<login::MSG_LOGIN_LOGIN_ACCOUNT_RESP>(login::MSG_LOGIN_LOGIN_ACCOUNT_REQ{}).servers;
}

static void leaveRole(Session& session) {
    session.role = nullptr;
    session.serverid = 0;
    session.leaveScene();
}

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
    session.account = account;
    leaveRole(session);
    session.world.kickOthers(session);
    answer.servertime = session.world.now();
    for (const login::Server& server : answer.servers) {
        const Role* const role = session.world.role(account, server.id);
        if (!role) continue;
        const player::Player& player = role->player;
        answer.account.actors.push_back({.id = player.id,
                                         .name = player.name,
                                         .lv = player.lv,
                                         .configid = player.configid,
                                         .serverid = server.id,
                                         .logintime = role->lastEntry});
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
// A login with a publisher's token creates the account, because there is no publisher that could check the token.
static const Handler autoLogin([](Session& session, const login::MSG_LOGIN_AUTOENTER_GAME_REQ& request,
                                  login::MSG_LOGIN_AUTOENTER_GAME_RESP& answer) {
    if (!request.token.empty()) session.world.createAccount(request.account, request.passwd);
    logIn(session, request.account, request.passwd, answer);
});
static const Handler leave([](Session& session, const login::MSG_LOGIN_BACK_REQ&, login::MSG_LOGIN_BACK_RESP&) {
    leaveRole(session);
});

// Creates a role with the request that a client would send.
static void enrol(const Session& session) {
    Session clerk(session.world);
    clerk.account = session.account;
    clerk.serverid = session.serverid;
    const player::MSG_PLAYER_CREATE_PLAYER_REQ request{
        .name = session.account, .configid = 1, .province = 110000, .city = 110101};
    session.world.take(clerk, uint32_t(typeOf(&request).id), encode(typeOf(&request), &request));
}

static const Handler enterGame([](Session& session, const login::MSG_LOGIN_ENTER_GAME_REQ& request,
                                  login::MSG_LOGIN_ENTER_GAME_RESP& answer) {
    leaveRole(session);
    answer.returncode = session.account.empty() ? ERR_INVALID_REQUEST : ERR_NO_SERVER;
    if (session.account.empty()) return;
    for (const login::Server& server : servers(session)) {
        if (server.id != request.serverid) continue;
        answer.returncode = server.status == 0 ? ERR_MAINTENANCE : 0;
        if (answer.returncode) return;
        session.serverid = server.id;
        session.role = session.world.role(session.account, server.id);
        if (!session.role && session.world.options.enrols) {
            enrol(session);
            session.role = session.world.role(session.account, server.id);
        }
        if (!session.role) answer.returncode = ERR_PLAYER_NO_EXIST;
    }
});

static const Handler createRole([](Session& session, const player::MSG_PLAYER_CREATE_PLAYER_REQ& request,
                                   player::MSG_PLAYER_CREATE_PLAYER_RESP& answer) {
    require(!session.account.empty() && session.serverid && !session.role);
    require(!request.name.empty() && request.name.size() <= 60);
    session.role = session.world.createRole(session, request.name);
    require(session.role, ERR_ROLE_NAME_TAKEN);
    player::Player& player = session.role->player;
    player.gender = player.modelid = request.configid == 2 ? 2 : 1;  // the chosen figure and its portrait
    player.configid = atoll(std::string(g_tab<TAB_RoleModel>(player.modelid)->s_HeadIcon).c_str());
    player.province = request.province;
    player.city = request.city;
    player.lv = 1;
    player.createtime = session.now();
    answer.playerid = player.id;
    answer.createtime = player.createtime;
});

// Resets the daily counts of the player record.
static const On refill(NewDay, [](Session& session) {
    player::Player& player = session.role->player;
    player.rank_free_atk_num = player.warreportpraise = 0;
});
static const Handler enterScene([](Session& session, const player::MSG_PLAYER_ENTER_SECEN_REQ&,
                                   player::MSG_PLAYER_ENTER_SECEN_RESP& answer) {
    Role& role = *session.role;
    session.leaveScene();
    On::run(Enter, session);
    role.lastEntry = session.now();
    answer.changenamenum = role.renames;
    for (const login::Server& server : servers(session))
        if (server.id == session.serverid) answer.servername = server.name;
    answer.player = role.player;
    answer.player.servertime = session.now();
    answer.player.reset = std::exchange(role.newDay, false);
    session.enterScene();
});
}  // namespace practice
