#include "cache/MazeCache.h"
#include "frame/frame.h"
#include "frame/requests.h"
#include "kit/rank_list.h"
#include "kit/sample_ranking.h"
#include "proto/ranking.h"

using ranking::Ranker;

// Who has gone deepest into the maze: `loglist`.
class UIMazeRank : public UIBase {
    RankList ranks{nodes, 624 /*未上榜*/, [](int64_t layers) { return g_getStrById(1347 /*第%s层*/, {layers}); },
                   [](int64_t explored) {
                       return Words{"探索度：", explored}.text;
                   }};

    void onInit() override {
        ranks.look = [](const Ranked& entry) { g_look_other_player(entry.who.id); };
        ranks.more = [this](Node& row, const Ranked& entry) { row.onTap([this, entry] { ranks.look(entry); }); };
        ranks.unrankedValue = MazeCache->MazeData.maxlayer;  // shown if the player is below the end of the list
        ranks.draw(ranked(*_args["loglist"].to<std::vector<Ranker>>(), &Ranker::param, &Ranker::param2));
    }
};
SAMPLE(UIMazeRank, {{"loglist", sampleRankers(30, 90)}})
SCREEN(UIMazeRank)
