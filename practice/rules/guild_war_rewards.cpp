// The guild war's achievements and its shop, which grows with the wins.
#include "practice/rules.h"
#include "practice/rules/guild_battles.h"
#include "proto/factionwar.h"
#include "tables/guild_war.h"

using namespace factionwar;

namespace practice {
namespace {
constexpr int64_t OF_THE_GUILD = 2, WEEKLY = 2, EXP_OF_A_WIN = 50, EXP_OF_A_WAR = 500;

struct WarHonours {
    int64_t wins = 0, guildWins = 0;
    std::set<int64_t> claimed;          // rows of TAB_GuildWarAdv
    std::map<int64_t, int64_t> bought;  // by goods
    KEEP(wins, guildWins, claimed, bought)

    int64_t shopExp() const { return wins * EXP_OF_A_WIN + guildWins * EXP_OF_A_WAR; }

    int64_t shopLevel() const {
        int64_t level = 1;
        while (g_tab<TAB_GuildWarShop>(level + 1) && shopExp() >= g_tab<TAB_GuildWarShop>(level + 1)->NeedExp) level++;
        return level;
    }
};

const Kept<WarHonours> honours("guildWarHonours");

MSG_FACTIONWAR_ACHIEVEMENT_RESP achievementsOf(const WarHonours& own) {
    MSG_FACTIONWAR_ACHIEVEMENT_RESP all{.wincount = own.wins, .factionwincount = own.guildWins};
    for (const TAB_GuildWarAdv& step : g_tabSrc<TAB_GuildWarAdv>())
        all.achievelist.push_back(
            {.atype = step.Type, .rewardid = step.RewardIndex, .status = int64_t(own.claimed.count(step.id))});
    return all;
}
}  // namespace

void countWarWin(Session& session, bool ofTheGuild) {
    WarHonours& own = honours(session);
    (ofTheGuild ? own.guildWins : own.wins)++;
    session.push(achievementsOf(own));
}

static const On veteran(Veteran, [](Session& session) { honours(session) = {.wins = 5, .guildWins = 2}; });
static const On newWeek(NewWeek, [](Session& session) {
    for (auto& [goods, count] : honours(session).bought)
        if (g_tab<TAB_GuildWarGoods>(goods)->LimitType == WEEKLY) count = 0;
});

static const Handler achievements([](Session& session, const MSG_FACTIONWAR_ACHIEVEMENT_REQ&,
                                     MSG_FACTIONWAR_ACHIEVEMENT_RESP& answer) {
    answer = achievementsOf(honours(session));
});
static const Handler claim([](Session& session, const MSG_FACTIONWAR_GETACHIEVEMENT_REQ& request,
                              MSG_FACTIONWAR_GETACHIEVEMENT_RESP& answer) {
    WarHonours& own = honours(session);
    const auto steps = g_tabSrc<TAB_GuildWarAdv>(
        [&](const TAB_GuildWarAdv& row) { return row.Type == request.atype && row.RewardIndex == request.rewardid; });
    require(!steps.empty() && (request.atype == OF_THE_GUILD ? own.guildWins : own.wins) >= steps[0]->Param);
    require(own.claimed.insert(steps[0]->id).second);
    answer = {.atype = request.atype, .rewardid = request.rewardid, .award = session.give(steps[0]->u_Reward.pairs())};
});
static const Handler shelves([](Session& session, const MSG_FACTIONWAR_OPENSHOP_REQ&,
                                MSG_FACTIONWAR_OPENSHOP_RESP& answer) {
    WarHonours& own = honours(session);
    answer.shoplv = own.shopLevel();
    answer.shopexp = own.shopExp();
    for (const TAB_GuildWarGoods& goods : g_tabSrc<TAB_GuildWarGoods>())
        answer.shoplist.push_back({.id = goods.id, .buycount = own.bought[goods.id]});
});
static const Handler buy([](Session& session, const MSG_FACTIONWAR_SHOPBUY_REQ& request,
                            MSG_FACTIONWAR_SHOPBUY_RESP& answer) {
    WarHonours& own = honours(session);
    const auto goods = g_tab<TAB_GuildWarGoods>(request.id);
    require(goods && goods->NeedLv <= own.shopLevel(), ERR_GOODS);
    const int64_t bought = own.bought[request.id] += counted(request.num);
    require(bought <= goods->BuyLimit, ERR_NO_ATTEMPTS);
    session.pay(times({{goods->u_Price[0], goods->u_Price[1]}}, request.num));
    answer.shop = {.id = request.id, .buycount = bought};
    answer.award = session.give(times({{goods->ItemID, goods->Num}}, request.num));
});
}  // namespace practice
