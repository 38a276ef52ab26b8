// The ladder's ranking, its best three, its rewards and its shop.
#include "cache/GuildCache.h"
#include "cache/ZoneCache.h"
#include "frame/frame.h"
#include "kit/bands.h"
#include "kit/goods.h"
#include "kit/praise.h"
#include "kit/rank_list.h"
#include "tables/ladder.h"
#include "tables/shop.h"

using namespace zone;

static constexpr int64_t LAST_TOLD_PLACE = 1000;
static constexpr TextId NOT_TOLD = 1924 /*暂无*/;

// The first hundred players, and the player's own place.
class UIMartialArtsRank : public UIBase {
    static constexpr size_t MOST_ROWS = 100;
    const bool weekend = isLadderOpen(g_server_time);
    RankList ranks{nodes, 660 /*未上榜*/};

    void onInit() override {
        ranks.look = [](const Ranked& row) { lookAt(row.who, Among::Zone); };
        ranks.more = [](Node& row, const Ranked& entry) { drawGuild(row, entry.who); };
        ranks.drawWaiting();
        submit(MSG_ZONE_ARENA_RANK_REQ{}, [this] { drawRanks(); });
    }

    static void drawGuild(Node& row, const PlayerCard& who) {
        row["Text_guild"].setText({g_getStrById(675 /*公会：*/), who.guildId ? who.guild : g_getStrById(517 /*无*/)});
    }

    void drawRanks() {
        std::vector<Ranked> rows = ZoneCache->ZoneRankList;
        rows.resize(std::min(rows.size(), MOST_ROWS));
        Ranked own{ownCard(), ZoneCache->myRank, ownCard().power};
        own.who.guild = GuildCache->myGuildData.name;
        own.who.guildId = !own.who.guild.empty();
        ranks.draw(rows, &own);
        drawGuild(*nodes.role("own"), own.who);
        if (!weekend && own.place >= LAST_TOLD_PLACE) nodes["Text_rank_all_my"].setText(g_getStrById(NOT_TOLD));
    }
};
SCREEN(UIMartialArtsRank)

// The best three players, whom others can praise.
class UIMartialArtsTop : public UIBase {
public:
    explicit UIMartialArtsTop(bool withServers = true) : _namesServers(withServers) {}

private:
    const bool _namesServers;
    RankList _podium{nodes};
    const Praise _praise{
        .send = praiseByRank<MSG_ZONE_ARENA_PRAISE_REQ, MSG_ZONE_ARENA_PRAISE_RESP>,
        .lists = {&ZoneCache->ZoneMaininfo},
        .isMe = [](const PlayerCard& who) { return (who.zoneId ? who.zoneId : who.id) == ZoneCache->actorid; }};

    void onInit() override {
        _podium.look = nullptr;
        _podium.more = [this](Node& card, const Ranked& entry) {
            const PlayerCard& who = entry.who;
            if (_namesServers && !who.server.empty()) card["Text_hero_name"].setText({"[", who.server, "]", who.name});
            card["Text_guild_name"].setText(who.guildId ? who.guild : "");
            _praise.offer(*this, card, entry);
        };
        drawOn<MSG_ZONE_ARENA_INIT_RESP>();
        drawUI();
    }

    void drawUI() override {
        const std::vector<Ranked>& best = ZoneCache->ZoneMaininfo;
        for (size_t place = 1; place <= 3; place++) {
            Node& card = nodes[{"Panel_hero_", place}];
            for (const char* part : {"Button_click", "Text_guild_name"}) card[part].setVisible(place <= best.size());
        }
        _podium.draw(best);
    }
};
SCREEN(UIMartialArtsTop)
LAYOUT(UISupremeFinalTop, "UIMartialArtsTop")
SCREEN_AS(UIMartialArtsTop, "UISupremeFinalTop", false)

// What each place earns, with the player's own.
class UIMartialArtsReward : public UIBase {
    void onInit() override {
        std::vector<Band> bands;
        for (const TAB_WarArenaRank& row : g_tabSrc<TAB_WarArenaRank>()) {
            Band& band = bands.emplace_back(Band{row.RankMin, row.RankMax});
            for (const auto& [item, count] : row.u_Show.pairs())
                band.rewards.push_back({.configid = item, .count = count});
        }
        const int64_t place = ZoneCache->myRank;
        const bool told = isLadderOpen(g_server_time) && place <= LAST_TOLD_PLACE;
        drawBands(*this, bands, told ? place : 0, NOT_TOLD);
        if (told && !bandOf(bands, place)) nodes["Text_rank_all_my"].setText(place);
    }
};
SCREEN(UIMartialArtsReward)

SCREEN_AS(ShopScreen, "UIMartialArtsShop", LADDER_SHOP)
