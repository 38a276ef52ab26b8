#include "app/activity/ActBase.h"
#include "cache/activity_rules.h"
#include "cache/player.h"
#include "kit/bands.h"
#include "proto/ranking.h"

// The rewards for the places of a race. Opened with `rank`, the rules of its places, and `reader`, its last ranking.
class UIActivityTitleGoldReward : public UIBase {
    const std::shared_ptr<std::vector<Rule>> rank = _args["rank"].to<std::vector<Rule>>();
    const std::shared_ptr<ranking::MSG_RANKING_INFO_RESP> reader = _args["reader"].to<ranking::MSG_RANKING_INFO_RESP>();

    void onInit() override {
        drawOn<ranking::MSG_RANKING_INFO_RESP>();
        drawUI();
    }

    void drawUI() override {
        const std::vector<ranking::Ranker>& ranker = reader->ranker;
        std::vector<Band> bands;
        for (const Rule& prize : *rank)
            bands.push_back(
                {conditionOf(prize, rankPrize::FIRST), conditionOf(prize, rankPrize::LAST), awardsOf(prize.award)});
        const auto own = std::find_if(ranker.begin(), ranker.end(), [](auto& one) { return one.id == g_player.id; });
        drawBands(*this, bands, own == ranker.end() ? 0 : own - ranker.begin() + 1, 660 /*未上榜*/);
    }
};
SCREEN(UIActivityTitleGoldReward)
SAMPLE(UIActivityTitleGoldReward,
       {{"rank", std::make_shared<std::vector<Rule>>(orEmpty(findActivity({activities::MazeFestival}).get()).rank)}})
