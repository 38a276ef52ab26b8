#include "cache/LoginCache.h"

#include <algorithm>

#include "frame/network.h"
#include "frame/numbers.h"

Module<LoginState> LoginCache;

LoginState::LoginState() {
    const auto init = [this](const auto& answer) {
        servers = answer.servers;
        actors = answer.account.actors;
        if (!wayIn.leadsBack()) last_server = answer.account.last_server;  // a reconnection doesn't change it
    };
    on([init](const login::MSG_LOGIN_LOGIN_ACCOUNT_RESP& answer) { init(answer); });
    on([init](const login::MSG_LOGIN_AUTOENTER_GAME_RESP& answer) { init(answer); });
}

const login::Server* LoginState::getServerInfoById(int64_t id) const {
    for (const login::Server& server : servers)
        if (server.id == id) return &server;
    return nullptr;
}

std::vector<const login::Server*> LoginState::getNewServer() const {
    std::vector<const login::Server*> found;
    for (const login::Server& server : servers)
        if ((server.flag == 1 || server.flag == 2) && server.status != 0) found.push_back(&server);
    std::sort(found.begin(), found.end(), g_sort_table_max(&login::Server::flag, &login::Server::id));
    return found;
}

const login::Server* LoginState::getLastServer() const {
    if (const login::Server* last = getServerInfoById(last_server)) return last;
    const auto fresh = getNewServer();
    return fresh.empty() ? nullptr : fresh[0];
}

std::vector<const login::Server*> LoginState::getHavePlayerServers() const {
    std::vector<const login::Server*> found;
    for (const login::Role& role : actors)
        if (const login::Server* server = getServerInfoById(role.serverid)) found.push_back(server);
    return found;
}

const login::Role* LoginState::serverIsHaveRole(int64_t serverid) const {
    for (const login::Role& role : actors)
        if (role.serverid == serverid) return &role;
    return nullptr;
}
