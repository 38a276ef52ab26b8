// The lists around a champion tournament. With `_type` they are those of the tournament of all servers.
#include "app/arena/arena_ranks.h"
#include "frame/frame.h"
#include "kit/bands.h"
#include "kit/bets.h"
#include "kit/reports.h"
#include "tables/arena.h"

using namespace arena;
using namespace zone;

// The player's bets.
class UIArenaHighGuess : public UIBase {
    const Variant variant{_args["_type"]};

    void onInit() override {
        drawOn<MSG_ARENA_CHAMP_GUESS_LIST_RESP, MSG_ZONE_CHAMP_GUESS_LIST_RESP>();
        variant.request<MSG_ARENA_CHAMP_GUESS_LIST_REQ, MSG_ZONE_CHAMP_GUESS_LIST_REQ>();
        drawUI();
    }

    void drawUI() override {
        drawWagers(nodes, variant.state.guessListData, variant.coin,
                   [this](const Report& match) { return variant.roundName(match.stage, match.round); });
    }
};
SCREEN(UIArenaHighGuess)

// The player's matches.
class UIArenaHighRecords : public UIBase {
    const Variant variant{_args["_type"]};

    void onInit() override {
        drawOn<MSG_ARENA_CHAMP_LOG_RESP, MSG_ZONE_CHAMP_LOG_RESP>();
        variant.request<MSG_ARENA_CHAMP_LOG_REQ, MSG_ZONE_CHAMP_LOG_REQ>();
        drawUI();
    }

    void drawUI() override {
        drawReports(nodes, variant.state.matchLog, Left::Attacker, [this](Node& row, const Report& match, int) {
            row["Text_fight_round"].setText(variant.roundName(match.stage, match.round));
            row["Text_fight_intger"].setText(g_getStrById(1062 /*积分+%s*/, {match.change}));
        });
    }
};
SCREEN(UIArenaHighRecords)
LAYOUT(UISupremeFinalList, "UIArenaHighRecords")
SCREEN_AS(UIArenaHighRecords, "UISupremeFinalList")

// The ranking of the last tournament.
class UIArenaHighRank : public UIBase {
    const Variant variant{_args["_type"]};
    ArenaRanks ranks{*this, nodes["Panel_rank"], variant};

    void onInit() override {
        drawOn<MSG_ARENA_CHAMP_RANK_RESP, MSG_ZONE_CHAMP_RANK_RESP>();
        if (!variant.cross) send(MSG_ARENA_CHAMP_RANK_REQ{});
        drawUI();
    }

    void drawUI() override { ranks.draw(); }
};
SCREEN(UIArenaHighRank)

// Both tournaments show the rewards of the server's tournament.
class UIArenaHighReward : public UIBase {
    void onInit() override {
        std::vector<Band> bands;
        for (const TAB_ChampionReward& row : g_tabSrc<TAB_ChampionReward>()) {
            Band& band = bands.emplace_back(Band{row.u_Rank[0], row.u_Rank[1], {}});
            for (const auto& [item, count] : row.u_Show.pairs())
                band.rewards.push_back({.configid = item, .count = count});
        }
        drawBands(*this, bands);
    }
};
SCREEN(UIArenaHighReward)
