#include "frame/frame.h"
#include "kit/dates.h"
#include "kit/rank_list.h"
#include "proto/ranking.h"

using Achievers = std::vector<ranking::Achiever>;

// All who have reached the goal of one box, and when. Opened with them as a shared vector.
class UIRankShow : public UIBase {
    const std::shared_ptr<Achievers> achievers = _args.to<Achievers>();

    void onInit() override { nodes["ListView_1"].fill(*achievers, drawItem); }
    static void drawItem(Node& row, const ranking::Achiever& achiever, int index) {
        drawPlace(row, index + 1);
        drawPlayer(row, readPlayer(achiever));
        row["Text_times"].setText(momentText(achiever.completiontime));
    }
};
SCREEN(UIRankShow)
SAMPLE(UIRankShow, std::make_shared<Achievers>(Achievers{{1, "晨羽", 115121, 2002, 88, 1767225600},
                                                         {2, "灯下小满", 114071, 2001, 80, 1767325600},
                                                         {3, "游隼", 115131, 2001, 76, 1767425600},
                                                         {4, "白昼", 115141, 2003, 71, 1767525600}}))
