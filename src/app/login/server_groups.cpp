#include "app/login/server_groups.h"

#include <map>

#include "cache/LoginCache.h"
#include "frame/frame.h"

using login::Server;

std::vector<ServerGroup> serverGroups() {
    ServerGroup recommended, own{g_getStrById(1592 /*我的角色*/), {}};
    for (const Server* server : LoginCache->getNewServer()) recommended.servers.push_back(*server);
    std::sort(recommended.servers.begin(), recommended.servers.end(),
              g_sort_table_max(&Server::flag, &Server::zoneIndex, &Server::idname));

    for (const Server* server : LoginCache->getHavePlayerServers()) own.servers.push_back(*server);
    const auto lastPlayed = [](const Server& server) { return LoginCache->serverIsHaveRole(server.id)->logintime; };
    std::stable_sort(own.servers.begin(), own.servers.end(),
                     [&](const Server& a, const Server& b) { return lastPlayed(a) > lastPlayed(b); });

    std::map<int64_t, ServerGroup, std::greater<>> zones;
    for (const Server& server : LoginCache->servers)
        if (server.status != 0) zones[server.zoneIndex].servers.push_back(server);
    std::vector<ServerGroup> groups{std::move(recommended), std::move(own)};
    for (auto& [index, zone] : zones) {
        std::sort(zone.servers.begin(), zone.servers.end(), g_sort_table_max(&Server::id));
        zone.name = zone.servers[0].zone;
        groups.push_back(std::move(zone));
    }
    return groups;
}

int64_t serverIcon(const Server& server) {
    static constexpr int64_t STATES[] = {3, 5, 2, 1};
    const auto found = std::find(std::begin(STATES), std::end(STATES), server.status);
    return found == std::end(STATES) ? 0 : found - STATES + 1;
}
