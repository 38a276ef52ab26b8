// The idle campaign: the next stage, the idle box, quick idle, gifts for the time online, the reinforcement tasks.
#include "tables/campaign.h"

#include "cache/ChapterCache.h"
#include "cache/MissionCache.h"
#include "cache/purchase.h"
#include "frame/numbers.h"
#include "practice/calendar.h"
#include "practice/deeds.h"
#include "practice/fight.h"
#include "practice/rules.h"
#include "practice/rules/games.h"
#include "practice/rules/recharge.h"
#include "practice/rules/tasks.h"
#include "practice/rules/vip.h"
#include "proto/chapter.h"
#include "tables/global_value.h"
#include "tables/player.h"

namespace practice {

// The heroes idle in the chapter of their next stage.
static void followChapter(Session& session) {
    player::Player& player = session.role->player;
    const auto next = g_tab<TAB_Level>(player.levelid + 1);
    player.hangup_chapter = (next ? next : g_tab<TAB_Level>(player.levelid))->ChapterId;
}

static const On enterChapter(Enter, followChapter);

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
    followChapter(session);
    answer.award = session.giveDrop(stage->FirstClearReward);
});
static const Handler passReward([](Session& session, const chapter::MSG_CHAPTER_EXTRAWARD_REQ&,
                                   chapter::MSG_CHAPTER_EXTRAWARD_RESP& answer) {
    player::Player& player = session.role->player;
    int64_t& stage = player.exta_award_levelid;
    do require(++stage <= player.levelid, ERR_NOT_REACHED);
    while (!g_tab<TAB_Level>(stage)->ExtraDropid);
    answer.award = session.giveDrop(g_tab<TAB_Level>(stage)->ExtraDropid);
});

// --- idle income -----------------------------------------------------------------------------------------------------
// Currencies for each minute, and items that the heroes find every few minutes. `luck` has the same seed until the box
// is emptied: the items that the player has seen in it stay there, and more are added. Counts by the clock from `begun`
// on, so that who empties the box often gets as much as others.
static Amounts idleIncome(const Session& session, int64_t begun, int64_t seconds, std::mt19937_64 luck) {
    const auto stage = g_tab<TAB_Level>(session.role->player.levelid);
    const int64_t idle = std::clamp<int64_t>(seconds, 0, vipAllowance(session, IDLE_HOURS) * HOUR);
    const auto due = [begun, idle](int64_t every) { return (begun + idle) / every - begun / every; };
    Amounts income = times(rollDrop(stage->HangUpReward, luck), due(MINUTE));
    for (int64_t finds = due(std::max<int64_t>(globalValue(IDLE_FINDS_SECONDS), MINUTE)); finds > 0; finds--)
        income += rollDrop(stage->HangUpReward2, luck);
    return income;
}

// Adventure points beyond the limit of the role's level are lost.
static std::vector<item::Award> giveIncome(Session& session, const Amounts& income) {
    const Role& role = *session.role;
    const int64_t room = g_tab<TAB_RoleExp>(role.player.lv)->RiskValueLimit - role.held(ADVENTURE_POINTS);
    Amounts given;
    for (const auto& [id, count] : income)
        if (const int64_t kept = id == ADVENTURE_POINTS ? std::min(count, room) : count; kept > 0)
            given.push_back({id, kept});
    return session.give(given);
}

static Amounts boxContent(const Session& session) {
    const player::Player& player = session.role->player;
    return idleIncome(session, player.boxaward_time, session.now() - player.boxaward_time,
                      std::mt19937_64(uint64_t(player.id + player.boxaward_time)));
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
    answer.award = giveIncome(session, boxContent(session));
    session.role->player.boxaward_time = session.now();
    session.role->player.extend.box.clear();
});

// --- quick idle ------------------------------------------------------------------------------------------------------
static const Kept<int64_t> quickBought("quick-idle");  // today's purchases

static int64_t quickAllowance(Session& session, int64_t privilege) {
    constexpr int64_t CARD_ROW = 101;
    const int64_t byCard =
        packsBought(session, QUICK_IDLE_PACK) ? int64_t(g_getVipData(privilege, CARD_ROW)->u_Configure[0]) : 0;
    return vipAllowance(session, privilege) + byCard;
}

static void countQuickIdles(Session& session) {
    player::Player& player = session.role->player;
    const int64_t bought = quickBought(session);
    player.fast_count = std::max<int64_t>(quickAllowance(session, FREE_QUICK_IDLES) - player.fast_free_count, 0) +
                        std::max<int64_t>(quickAllowance(session, PAID_QUICK_IDLES) - bought, 0);
    player.fast_cost = purchasePrice(QUICK_IDLE_PRICES, bought);
}

static const On refill(NewDay, [](Session& session) {
    session.role->player.fast_free_count = quickBought(session) = 0;
    countQuickIdles(session);
});
static const On countAtEntry(Enter, countQuickIdles);
static const On countAfterPurchases(Changed, countQuickIdles);
static const Handler quickIdle([](Session& session, const chapter::MSG_CHAPTER_FAST_REQ&,
                                  chapter::MSG_CHAPTER_FAST_RESP& answer) {
    player::Player& player = session.role->player;
    countQuickIdles(session);
    require(player.fast_count > 0);
    if (player.fast_free_count < quickAllowance(session, FREE_QUICK_IDLES)) {
        player.fast_free_count++;
    } else {
        session.pay({{DIAMONDS, player.fast_cost}});
        quickBought(session)++;
    }
    countQuickIdles(session);
    Amounts income = idleIncome(session, 0, QUICK_IDLE_MINUTES * MINUTE, std::mt19937_64(session.role->random()));
    income += quickIdleTokens(session);
    answer.award = giveIncome(session, income);
});

// --- gifts for the time online ---------------------------------------------------------------------------------------
namespace {
struct Visit {
    int64_t countedUntil = 0;
};
}  // namespace

static const Kept<player::OnlineFlag> online("online");  // today's online time and claims

static player::OnlineFlag& countOnlineTime(Session& session) {
    const int64_t now = session.now(), since = std::exchange(session.remembered<Visit>().countedUntil, now);
    if (since) online(session).times += std::max<int64_t>(now - std::max(since, dayStart(now)), 0);
    return online(session);
}

static const On newGifts(NewDay, [](Session& session) { online(session) = {}; });
static const On comeOnline(Enter, [](Session& session) { session.remembered<Visit>().countedUntil = session.now(); });
static const On stayOnline(Tick, [](Session& session) {
    constexpr int64_t STORED_EVERY = 10;  // seconds
    if (session.now() - session.remembered<Visit>().countedUntil >= STORED_EVERY) countOnlineTime(session);
});
static const Handler onlineTime([](Session& session, const player::MSG_PLAYER_ONLINE_TIME_REQ&,
                                   player::MSG_PLAYER_ONLINE_TIME_RESP& answer) {
    answer.flag = countOnlineTime(session);
});
static const Handler onlineGift([](Session& session, const player::MSG_PLAYER_ONLINE_AWARD_REQ& request,
                                   player::MSG_PLAYER_ONLINE_AWARD_RESP& answer) {
    player::OnlineFlag& today = countOnlineTime(session);
    const auto gift = g_tab<TAB_HangupTime>(request.configid);
    require(gift && today.times >= gift->Time && !g_isFinishByIndex(today.flag, gift->id));
    today.flag |= int64_t(1) << (gift->id - 1);
    answer.flag = today;
    answer.award = session.give({{gift->u_Itemid[0], gift->u_Itemid[1]}});
});

// --- the tasks that open the reinforcement's slot --------------------------------------------------------------------
static const TaskList reinforcement(HelpMission, [](Session& session) {
    const Role& role = *session.role;
    const int64_t byRow[] = {role.player.levelid, progressOf(role, HeroesOfStar, 5), role.player.lv};
    std::vector<Task> tasks;
    for (const TAB_SupportTask& row : g_tabSrc<TAB_SupportTask>()) {
        const int64_t progress = byRow[tasks.size() % std::size(byRow)];
        tasks.push_back({row.id, std::min<int64_t>(progress, row.Progress), progress >= row.Progress, row.Dropid});
    }
    return tasks;
});

static const On veteran(Veteran, [](Session& session) {
    player::Player& player = session.role->player;
    player.exta_award_levelid = player.levelid;
    player.boxaward_time -= 2 * HOUR;
    for (const TAB_SupportTask& row : g_tabSrc<TAB_SupportTask>()) claimedTasks(session, HelpMission).insert(row.id);
});
}  // namespace practice
