// How far the player is in the guides.
#include "practice/rules.h"

namespace practice {

static constexpr int64_t FINISHED = 99999;

static const Handler steps([](Session& session, const player::MSG_PLAYER_GETGUIDE_REQ&,
                              player::MSG_PLAYER_GETGUIDE_RESP& answer) {
    if (session.role->guide) answer.guide1 = session.role->guide, answer.guide2 = session.role->weakGuide;
});
static const Handler step([](Session& session, const player::MSG_PLAYER_GUIDID_REQ& request) {
    session.role->guide = request.guidid, session.role->weakGuide = request.guidid2;
});
static const On veteran(Veteran, [](Session& session) { session.role->guide = FINISHED; });
}  // namespace practice
