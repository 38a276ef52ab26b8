// The idle campaign: the next stage, the idle box, quick idle.
#include "tables/campaign.h"

#include "practice/fight.h"
#include "practice/rules.h"
#include "proto/chapter.h"

namespace practice {

static const Handler challenge([](Session& session, const chapter::MSG_CHAPTER_CHALLENGE_REQ& request,
                                  chapter::MSG_CHAPTER_CHALLENGE_RESP& answer) {
    player::Player& player = session.role->player;
    const auto stage = g_tab<TAB_Level>(player.levelid + 1);
    answer.req_level = request.levelid;
    require(stage && request.levelid == player.levelid, ERR_STAGE_CLOSED);
    require(player.lv >= stage->OpenLevel, ERR_LEVEL);
    Fight fought = fight(session, stage->FightGround, ownSide(session),
                         monsterSide(stage->u_Monster.pairs(), stage->Formationid, stage->s_Name));
    answer.data = std::move(fought.data);
    if (!fought.won) return;
    player.levelid++;
    answer.award = session.giveDrop(stage->FirstClearReward);
});
static const Handler passReward([](Session& session, const chapter::MSG_CHAPTER_EXTRAWARD_REQ&,
                                   chapter::MSG_CHAPTER_EXTRAWARD_RESP& answer) {
    player::Player& player = session.role->player;
    int64_t& stage = player.exta_award_levelid;
    do require(++stage <= player.levelid);
    while (!g_tab<TAB_Level>(stage)->ExtraDropid);
    answer.award = session.giveDrop(g_tab<TAB_Level>(stage)->ExtraDropid);
});

// --- idle income -----------------------------------------------------------------------------------------------------
static Amounts idleIncome(const Session& session, int64_t seconds) {
    const int64_t stage = session.role->player.levelid;
    std::mt19937_64 fixed(1);  // the lists of idle income name fixed amounts a minute
    return times(rollDrop(g_tab<TAB_Level>(stage)->HangUpReward, fixed),
                 std::clamp<int64_t>(seconds, 0, 12 * HOUR) / MINUTE);
}
static Amounts boxContent(const Session& session) {
    return idleIncome(session, session.now() - session.role->player.boxaward_time);
}
static std::vector<box::Box> idleBox(const Session& session) {
    std::vector<box::Box> content;
    for (const auto& [id, count] : boxContent(session))
        if (count) content.push_back({.id = session.role->player.levelid, .itemid = id, .itemcount = count});
    return content;
}
static const On beginIdling(NewRole, [](Session& session) { session.role->player.boxaward_time = session.now(); });
static const On showBox(Enter, [](Session& session) { session.role->player.extend.box = idleBox(session); });
static const Handler look([](Session& session, const chapter::MSG_CHAPTER_HANGUP_AWARD_REQ&,
                             chapter::MSG_CHAPTER_HANGUP_AWARD_RESP& answer) { answer.box = idleBox(session); });
static const Handler collect([](Session& session, const box::MSG_BOX_AWARD_REQ&, box::MSG_BOX_AWARD_RESP& answer) {
    answer.award = session.give(boxContent(session));
    session.role->player.boxaward_time = session.now();
    session.role->player.extend.box.clear();
});

static const On refill(NewDay, [](Session& session) {
    player::Player& player = session.role->player;
    player.fast_free_count = player.fast_count = 0;
});
static const Handler quickIdle([](Session& session, const chapter::MSG_CHAPTER_FAST_REQ&,
                                  chapter::MSG_CHAPTER_FAST_RESP& answer) {
    player::Player& player = session.role->player;
    if (player.fast_free_count) session.pay({{DIAMONDS, player.fast_cost}});
    (player.fast_free_count ? player.fast_count : player.fast_free_count)++;
    player.fast_cost = 50 * (player.fast_count + 1);
    answer.award = session.give(idleIncome(session, 2 * HOUR));
});

static const On veteran(Veteran, [](Session& session) {
    player::Player& player = session.role->player;
    player.exta_award_levelid = player.levelid;
    player.hangup_chapter = g_tab<TAB_Level>(player.levelid)->ChapterId;
    player.boxaward_time -= 2 * HOUR;
});
}  // namespace practice
