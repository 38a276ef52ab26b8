#include "cache/HeroCache.h"
#include "cache/hallows.h"
#include "cache/roster.h"
#include "frame/frame.h"
#include "kit/hero_picker.h"
#include "kit/popups.h"

namespace {
// Picks the hero that is given up for the hallow of the camp `race`; `data` is the one chosen so far.
class UIMyHeroSacristySelect : public HeroPicker {
    const int64_t camp = _args["race"].toInt();
    const HeroPtr chosen = _args["data"].to<hero::Hero>();

    void onInit() override {
        auto heroes = heroesOf(ALL_CAMPS, [this](const hero::Hero& hero) { return unlocksHallow(hero, camp); });
        sortHeroes(heroes, [](const hero::Hero& hero) { return HeroOrder{hero.lock, hero.fight}; });
        offer(heroes);
        if (chosen->id) picked = {{chosen->id}};
        lineupMarks = true;
        findMore = [this] { g_openGetAway(g_tab<TAB_HallowsRule>(camp)->JumpItem); };
        HeroPicker::onInit();
    }

    void done() override {
        const HeroPtr hero = picked.empty() ? nullptr : HeroCache->getHeroInfo(picked[0].id);
        if (UIBase* roster = g_manager->find("UIMyHeroBag"); roster && hero) roster->setData({{"lockHero", hero}});
    }
};
}  // namespace
SAMPLE(UIMyHeroSacristySelect, {{"race", 1}})
SCREEN(UIMyHeroSacristySelect)
