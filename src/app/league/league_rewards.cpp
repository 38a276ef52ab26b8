// What the league pays for challenges and for ranks, and its shop.
#include "app/league/league_widgets.h"
#include "frame/frame.h"
#include "kit/bands.h"
#include "kit/goals.h"
#include "kit/goods.h"
#include "kit/items.h"
#include "kit/rewards.h"
#include "tables/league.h"
#include "tables/shop.h"

// Rewards for the number of challenges, claimed here.
class UIHeroRaceFightReward : public UIBase {
    void onInit() override {
        drawOn<team::MSG_TEAM_GETREWARD_RESP, team::MSG_TEAM_UPDATE_RESP, team::MSG_TEAM_OPEN_RESP>();
        drawUI();
    }

    void drawUI() override {
        const auto claim = [this](const Goal& goal) {
            submit(team::MSG_TEAM_GETREWARD_REQ{.pos = goal.key},
                   [](const team::MSG_TEAM_GETREWARD_RESP& answer) { g_award(answer.award); });
        };
        drawGoals(*this, TeamCache->challengeGoals(), claim, nullptr, [](Node& row, const Goal& goal) {
            league::setUsable(row["Button_get"].setVisible(goal.claimed || goal.reached()), !goal.claimed);
            row["Text_get"].setText(goal.claimed ? g_getStrById(846 /*已领取*/) : "领取");
        });
    }
};
SCREEN(UIHeroRaceFightReward)

// What each rank earns, with the team's own.
class UIHeroRaceRankReward : public UIBase {
    void onInit() override {
        std::vector<Band> bands;
        for (const TAB_GroupReward* row : league::rewardRows(league::ForRank))
            bands.push_back({row->u_Param[0], row->u_Param[1], dropRewards(row->Dropid)});
        const int64_t rank = league::periodAt(g_server_time) == league::Forming ? 0 : TeamCache->rank;
        drawBands(*this, bands, rank, 660 /*未上榜*/);
        if (const Band* own = bandOf(bands, rank)) drawOwnPlace(rank, *own);
    }

    void drawOwnPlace(int64_t rank, const Band& band) {  // the medal of the best three, else the band
        const bool honoured = rank <= 3;
        Node& medal = nodes["Image_rank_all_my"].setVisible(honoured);
        if (honoured) g_loadRankImage(medal, rank);
        nodes["Text_rank_all_my"].setVisible(!honoured).setText({band.from, "-", band.to});
    }
};
SCREEN(UIHeroRaceRankReward)

SCREEN_AS(ShopScreen, "UIHeroRaceShop", LEAGUE_SHOP)
