#include "app/heroes/aid_widgets.h"
#include "frame/frame.h"
#include "kit/effect.h"
#include "kit/hero_widgets.h"
#include "kit/splash.h"

namespace {
// `heroData` has reached a crown: its wings unfold, then the three skills appear. `showRewards` is called afterwards.
class UIAidProjectSuccess : public Splash {
    static constexpr int64_t ENTRANCE = 188;
    const HeroPtr hero = _args["heroData"].to<hero::Hero>();
    const Value showRewards = _args["showRewards"];
    const TAB_AidProject& crown = AidChain(*hero).current();

    std::string wings(const char* phase) const { return Words{"level", crown.Round, phase}.text; }

    void onInit() override {
        standAided(nodes["Panel_hero_effect"], *hero, .6f);
        nodes["Text_1"].setText(g_getStrById(3298 /*援助+%s*/, {crown.Round}));
        showCrownSkills(nodes, crown, true);
        nodes["Panel_down"].setOpacity(0);
        playEffect(nodes["Panel_go_effect"], ENTRANCE, "animation_1", [this] {
            playEffect(nodes["Panel_effect"], AID_WINGS, wings("_start"), [this] { loopbrid(); }).setScale(.55f);
        });
    }

    void loopbrid() {
        loopEffect(nodes["Panel_effect"], AID_WINGS, wings("_loop")).setScale(.55f);
        celebrate("Panel_title_effect", ENTRANCE, "animation_2");
        if (!play("open_action")) nodes["Panel_down"].setOpacity(1);
    }

    void after() override { showRewards.call(); }
};
}  // namespace
SAMPLE(UIAidProjectSuccess, {{"heroData", sampleHero([](hero::Hero& hero) { hero.starid = 10; })}})
SCREEN(UIAidProjectSuccess)
