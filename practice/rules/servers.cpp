// The servers that take part in cross-server modes, with their world levels.
#include "practice/people.h"
#include "practice/rules.h"
#include "proto/zone.h"

namespace practice {

static const Handler list([](Session& session, const zone::MSG_ZONE_ITEM_LIST_REQ&,
                             zone::MSG_ZONE_ITEM_LIST_RESP& answer) {
    for (int64_t id = 1; id <= SERVERS; id++) {
        zone::ServerItem server = card<zone::ServerItem>(session, {.serverid = id, .name = serverName(id)});
        server.worldlv = std::max<int64_t>(session.role->player.worldlv + session.serverid - id, 1);  // older is higher
        answer.item.push_back(server);
    }
});
}  // namespace practice
