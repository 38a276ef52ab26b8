#pragma once
#include <string>
#include <vector>

#include "proto/login.h"

// The game servers in the order of the list: recommended ones, those where the player has a role, then by zone.
struct ServerGroup {
    std::string name;  // "" for the recommended ones
    std::vector<login::Server> servers;
};

std::vector<ServerGroup> serverGroups();
int64_t serverIcon(const login::Server&);  // 1 full, 2 busy, 3 free, 4 in maintenance; 0 for none
