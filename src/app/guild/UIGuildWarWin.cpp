#include "frame/frame.h"
#include "kit/result.h"
#include "kit/rewards.h"

// A won battle of the guild war, with its rewards.
class UIGuildWarWin : public ResultScreen {
    void onInit() override {
        end.won = true;
        drawResult({.closesItself = true});
        showRewards(nodes["ListView_reward"], end.award, [](Node& cell, const item::Award& award, int) {
            g_showItemTips(cell["Panel_item"], {{"configid", award.configid}, {"nogetway", true}});
        });
    }
};
SAMPLE(UIGuildWarWin,
       {{"award", Value::list({{{"configid", HONOUR}, {"count", 60}}, {{"configid", GUILD_COIN}, {"count", 100}}})}})
SCREEN(UIGuildWarWin)
KIND(UIGuildWarWin, Result)
