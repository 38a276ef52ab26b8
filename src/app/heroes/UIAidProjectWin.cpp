#include "cache/aid.h"
#include "frame/frame.h"
#include "kit/hero_widgets.h"
#include "kit/rich_text.h"
#include "kit/splash.h"

namespace {
// `heroData` has taken a plain step of its aid project: the rate and the growth before and after.
class UIAidProjectWin : public Splash {
    const HeroPtr hero = _args["heroData"].to<hero::Hero>();

    void onInit() override {
        celebrate("Panel_win_effect", 183);
        const AidChain chain(*hero);
        const int64_t step = hero->starid;
        setRich(nodes["Text_grow_1"], g_getStrById(3319 /*同步率 %s → %s*/, {{chain.step(step - 1).MorquentRate, "%"},
                                                                             {chain.current().MorquentRate, "%"}}));
        const std::vector<List::Pair> gains = chain.current().u_Attribute.pairs();
        for (size_t i = 0; i < 2; i++) {
            Node& line = nodes[{"Text_grow_", i + 2}].setVisible(i < gains.size());
            if (!line.visible()) continue;
            const int64_t attribute = within(gains[i].id, LIFE_GROWTH, SPEED_GROWTH);
            setRich(line, g_getStrById(3315 /*生命成长 %s → %s*/ + attribute - LIFE_GROWTH,
                                       {chain.growth(attribute, step - 1), chain.growth(attribute, step)}));
        }
    }
};
}  // namespace
SAMPLE(UIAidProjectWin, {{"heroData", sampleHero([](hero::Hero& hero) { hero.starid = 6; })}})
SCREEN(UIAidProjectWin)
