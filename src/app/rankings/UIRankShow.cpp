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
SAMPLE(UIRankShow,
       std::make_shared<Achievers>(Achievers{
           {.id = 1, .name = "晨羽", .head = 115121, .headframe = 2002, .lv = 88, .completiontime = 1767225600},
           {.id = 2, .name = "灯下小满", .head = 114071, .headframe = 2001, .lv = 80, .completiontime = 1767325600},
           {.id = 3, .name = "游隼", .head = 115131, .headframe = 2001, .lv = 76, .completiontime = 1767425600},
           {.id = 4, .name = "白昼", .head = 115141, .headframe = 2003, .lv = 71, .completiontime = 1767525600}}))
