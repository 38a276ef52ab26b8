#include "cache/player.h"
#include "frame/frame.h"
#include "kit/rank_list.h"
#include "proto/ranking.h"

// The ranking of a race. Opened with its `rankType`.
class UIActivityTitleGoldRank : public UIBase {
    const int64_t rankType = _args["rankType"].toInt();
    RankList podium{nodes["Panel_best"]}, list{nodes["Panel_ranks"]};

    void onInit() override {
        static const std::map<int64_t, TextId> scores = {{14, 1680 /*收获次数*/},
                                                         {17, 1844 /*历练次数*/},
                                                         {18, 1847 /*作战次数*/},
                                                         {19, 1846 /*挑战次数*/},
                                                         {20, 1845 /*迷宫胜场*/}};
        if (scores.count(rankType)) nodes["Text_des_4"].setText(g_getStrById(scores.at(rankType)));
        podium.drawWaiting();
        list.drawWaiting();
        submit(ranking::MSG_RANKING_INFO_REQ{.rank = rankType},
               [this](const ranking::MSG_RANKING_INFO_RESP& answer) { drawRanks(answer.ranker); });
    }

    // Hidden entries are left out and the others move up; the player sees his true place.
    void drawRanks(const std::vector<ranking::Ranker>& ranker) {
        std::vector<Ranked> shown, best;
        Ranked own;
        for (const ranking::Ranker& entry : ranker) {
            if (entry.id == g_player.id) own = {.place = entry.index, .value = entry.param};
            if (entry.hidden == 1) continue;
            shown.push_back({readPlayer(entry), int64_t(shown.size()) + 1, entry.param});
            if (entry.index <= 3) best.push_back(shown.back());
        }
        podium.draw(best);
        list.draw(shown, &own);
        nodes["Image_no_list"].setVisible(ranker.empty());
    }
};
SCREEN(UIActivityTitleGoldRank)
SAMPLE(UIActivityTitleGoldRank, {{"rankType", 14}})
