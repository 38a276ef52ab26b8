#include "frame/frame.h"
#include "kit/hallow_widgets.h"
#include "kit/splash.h"

namespace {
// Reveals a hallow that has just been unlocked: `des` is its row of TAB_HallowsRule, `data` that of its first level.
class UIMyHeroSacristy : public Splash {
    const TAB_HallowsRule& rule = *g_tab<TAB_HallowsRule>(_args["des"].toInt());
    const TAB_HallowsLevel& level = *g_tab<TAB_HallowsLevel>(_args["data"].toInt());

    void onInit() override {
        nodes["Text_name"].setText(rule.s_Name);
        nodes["Image_sacristy"].setPicture(hallowPicture(rule));
        nodes["Text_race"].setText(campTitle(rule.Icon));
        Bonuses given;
        merge(given, level.u_Attribute);
        drawBonuses(nodes["ListView_att"], given);
        celebrate("Panel_effect", 111);
    }
};
}  // namespace
SAMPLE(UIMyHeroSacristy, {{"data", 1}, {"des", 1}})
SCREEN(UIMyHeroSacristy)
