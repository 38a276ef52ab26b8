#pragma once
#include "frame/state.h"
#include "proto/login.h"

// The game servers, and the account's roles on them, as the login answer tells them.
struct LoginState : Listener {
    std::vector<login::Server> servers;
    std::vector<login::Role> actors;
    int64_t last_server = 0;

    LoginState();
    const login::Server* getServerInfoById(int64_t id) const;
    std::vector<const login::Server*> getNewServer()
        const;                                   // open ones: recommended, then new, each with the latest first
    const login::Server* getLastServer() const;  // to be offered first
    std::vector<const login::Server*> getHavePlayerServers() const;
    const login::Role* serverIsHaveRole(int64_t serverid) const;
};
extern Module<LoginState> LoginCache;
