#pragma once
#include <string>
#include <vector>

#include "proto/login.h"

// The game servers as the player chooses among them: recommended ones, those where he has a role, then zone by zone.
struct ServerGroup {
    std::string name;  // "" for the recommended ones
    std::vector<login::Server> servers;
};
std::vector<ServerGroup> serverGroups();
int64_t serverIcon(const login::Server&);  // 1 full, 2 busy, 3 free, 4 in maintenance; 0 for none
