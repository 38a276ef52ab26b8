#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/hero_widgets.h"
#include "kit/icon.h"
#include "kit/splash.h"
#include "tables/hero.h"

namespace {
// `hero` has entered the tower and risen from `baseherolv` to the shared level `rsMaxLv`, as far as its kind can.
class UIResonanceSuccess : public Splash {
    const HeroPtr hero = _args["hero"].to<hero::Hero>();
    const int64_t shared = _args["rsMaxLv"].toInt(), own = g_tab<TAB_Hero>(hero->configid)->Maxlv;

    void onInit() override {
        nodes["Text_fight_now"].setText(levelText(_args["baseherolv"].toInt()));
        nodes["Text_fight_next"].setText(levelText(std::min(shared, own)));
        nodes["Text_nowlv_up"].setVisible(shared > own).setText(g_getStrById(1481 /*英雄自身上限：%s级*/, {own}));
        nodes["Text_share"].setText(g_getStrById(1482 /*共鸣等级：%s级*/, {shared}));
        showIcon(nodes["Panel_hero"], heroIcon(*hero));
        celebrate("Panel_advup_effect", 79);
    }
};
}  // namespace
SAMPLE(UIResonanceSuccess, {{"baseherolv", 1}, {"rsMaxLv", 120}, {"hero", sampleHero()}})
SCREEN(UIResonanceSuccess)
