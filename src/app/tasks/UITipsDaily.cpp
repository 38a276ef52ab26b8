#include "frame/frame.h"
#include "kit/dates.h"
#include "tables/task.h"

// An advanced achievement that a player has shared. `data` is the chat line with its `name` and `create_time`.
// `configid` is text from that line, so it can be anything that the sender has typed.
class UITipsDaily : public UIBase {
    const Value line = _args["data"];
    const int64_t achievement = g_wholeNumber(_args["configid"].toText()).value_or(0);

    void onInit() override {
        const auto row = g_tab<TAB_AdvAchievement>(achievement);
        if (!row) return;
        nodes["Text_player_name"].setText(line["name"].toText());
        nodes["Text_achieve_name"].setText(row->s_Name);
        nodes["Text_achieve_des"].setText(row->s_Des);
        nodes["Text_achieve_time"].setText(momentText(line["create_time"].toInt()));
    }
};
SCREEN(UITipsDaily)
SAMPLE(UITipsDaily, {{"configid", "1"}, {"data", {{"name", "晚风拾灯"}, {"create_time", 1798280000}}}})
