// The idle campaign: the next stage, the idle box, quick idle.
#include "practice/campaign.h"

#include "proto/chapter.h"
#include "tables/campaign.h"

namespace practice {

using Session = World::Session;

static Amounts idleIncome(const Session& session, int64_t seconds) {
    const int64_t stage = session.role->player.levelid;
    std::mt19937_64 fixed(1);  // the lists of idle income name fixed amounts a minute
    return times(rollDrop(g_tab<TAB_Level>(stage)->HangUpReward, fixed),
                 std::clamp<int64_t>(seconds, 0, 12 * 3600) / 60);
}
static Amounts boxContent(const Session& session) {
    return idleIncome(session, session.world.now() - session.role->player.boxaward_time);
}
std::vector<box::Box> idleBox(const Session& session) {
    std::vector<box::Box> content;
    for (const auto& [id, count] : boxContent(session))
        if (count) content.push_back({.id = session.role->player.levelid, .itemid = id, .itemcount = count});
    return content;
}

static const Handler challenge([](Session& session, const chapter::MSG_CHAPTER_CHALLENGE_REQ& request,
                                  chapter::MSG_CHAPTER_CHALLENGE_RESP& answer) {
    Role& role = *session.role;
    const auto stage = g_tab<TAB_Level>(role.player.levelid + 1);
    answer.req_level = request.levelid;
    answer.returncode = !stage || request.levelid != role.player.levelid ? ERR_STAGE_CLOSED
                        : role.player.lv < stage->OpenLevel              ? ERR_LEVEL
                                                                         : 0;
    if (answer.returncode) return;
    answer.data = fight(session, stage->FightGround);
    if (!answer.data.sceneid) answer.returncode = ERR_NO_HERO;
    if (answer.data.returncode != 1) return;
    role.player.levelid++;
    role.changed();
    answer.award = role.give(rollDrop(stage->FirstClearReward, session.world.random));
});

static const Handler look([](Session& session, const chapter::MSG_CHAPTER_HANGUP_AWARD_REQ&,
                             chapter::MSG_CHAPTER_HANGUP_AWARD_RESP& answer) { answer.box = idleBox(session); });
static const Handler collect([](Session& session, const box::MSG_BOX_AWARD_REQ&, box::MSG_BOX_AWARD_RESP& answer) {
    answer.award = session.role->give(boxContent(session));
    session.role->player.boxaward_time = session.world.now();
    session.role->changed();
});
static const Handler quickIdle([](Session& session, const chapter::MSG_CHAPTER_FAST_REQ&,
                                  chapter::MSG_CHAPTER_FAST_RESP& answer) {
    player::Player& player = session.role->player;
    if (player.fast_free_count && !session.role->pay({{8002, player.fast_cost}})) {
        answer.returncode = ERR_DIAMONDS;
        return;
    }
    (player.fast_free_count ? player.fast_count : player.fast_free_count)++;
    player.fast_cost = 50 * (player.fast_count + 1);
    answer.award = session.role->give(idleIncome(session, 2 * 3600));
    session.role->changed();
});
static const Handler passReward([](Session& session, const chapter::MSG_CHAPTER_EXTRAWARD_REQ&,
                                   chapter::MSG_CHAPTER_EXTRAWARD_RESP& answer) {
    player::Player& player = session.role->player;
    for (int64_t stage = player.exta_award_levelid + 1; stage <= player.levelid; stage++) {
        const int64_t drop = g_tab<TAB_Level>(stage)->ExtraDropid;
        if (!drop) continue;
        player.exta_award_levelid = stage;
        session.role->changed();
        answer.award = session.role->give(rollDrop(drop, session.world.random));
        return;
    }
    answer.returncode = ERR_INVALID_REQUEST;
});
}  // namespace practice
