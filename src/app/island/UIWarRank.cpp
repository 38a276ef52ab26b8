#include "cache/TreasureCache.h"
#include "frame/frame.h"
#include "kit/rank_list.h"
#include "proto/ranking.h"

// Who has the most stars in the treasure war.
class UIWarRank : public UIBase {
    static constexpr int64_t WAR_RANK = 22;
    RankList ranks{nodes};

    void onInit() override {
        ranks.unrankedValue = TreasureCache->tolstar;  // shown if the player is below the end of the list
        ranks.drawWaiting();
        submit(ranking::MSG_RANKING_INFO_REQ{.rank = WAR_RANK}, [this](const ranking::MSG_RANKING_INFO_RESP& answer) {
            ranks.draw(ranked(answer.ranker, &ranking::Ranker::param));
        });
    }
};
SCREEN(UIWarRank)
