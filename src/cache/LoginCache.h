#pragma once
#include "frame/state.h"
#include "proto/login.h"

// The game servers and the account's roles on them, from the answer to the login.
struct LoginState : Listener {
    std::vector<login::Server> servers;
    std::vector<login::Role> actors;
    int64_t last_server = 0;

    LoginState();
    const login::Server* getServerInfoById(int64_t id) const;
    std::vector<const login::Server*> getNewServer()
        const;                                   // open servers: recommended, then new ones, each newest first
    const login::Server* getLastServer() const;  // the server to preselect
    std::vector<const login::Server*> getHavePlayerServers() const;
    const login::Role* serverIsHaveRole(int64_t serverid) const;
};

extern Module<LoginState> LoginCache;
