#include "frame/frame.h"
#include "kit/hallow_widgets.h"
#include "kit/splash.h"

namespace {
// The hallow `data` has reached a new level (`_type` 1) or advance level (2): what it had and what it has.
class UIMyHeroSacristyUp : public Splash {
    const Hallow now = *_args["data"].to<Hallow>();
    const bool byLevel = _args["_type"].toInt() == 1;

    Bonuses bonuses() const {
        return byLevel ? levelBonuses({.configid = now.configid, .lv = now.lv})
                       : advanceBonuses({.configid = now.configid, .advlv = now.advlv});
    }

    Bonuses bonusesBefore() const {  // for an advance level: those of its last step before, as the page has shown them
        return byLevel
                   ? levelBonuses({.configid = now.configid, .lv = now.lv - 1})
                   : advanceBonuses({.configid = now.configid, .advlv = now.advlv - 1, .starlv = STEPS_A_LEVEL - 1});
    }

    void onInit() override {
        const auto rule = g_tab<TAB_HallowsRule>(now.configid);
        const int64_t level = byLevel ? now.lv : now.advlv;
        const TextId words = byLevel ? 361 /*Lv.%s*/ : 1699 /*%s阶*/;
        nodes["Text_title"].setText(byLevel ? "升级成功" : "进阶成功");
        nodes["Image_sacristy"].setPicture(hallowPicture(*rule));
        nodes["Text_name"].setText(rule->s_Name);
        nodes["Text_lv_now"].setText(g_getStrById(words, {level - 1}));
        nodes["Text_lv_next"].setText(g_getStrById(words, {level}));
        nodes["Text_explain"].setText(g_getStrById(2060 /*本阵营的英雄属性得到提升*/));
        const Bonuses coming = bonuses();
        Bonuses raised = withThoseOf(bonusesBefore(), coming);
        const auto stays = [&coming](const Bonus& one) { return bonusTo(coming, one.id) == one.value; };
        raised.erase(std::remove_if(raised.begin(), raised.end(), stays), raised.end());
        drawBonuses(nodes["ListView_att"], raised, coming);
        celebrate("Panel_effect", byLevel ? 9 : 11);
    }
};
}  // namespace
SAMPLE(UIMyHeroSacristyUp,
       {{"data", std::make_shared<Hallow>(Hallow{.configid = 1, .lv = 10, .advlv = 1})}, {"_type", 2}})
SCREEN(UIMyHeroSacristyUp)
