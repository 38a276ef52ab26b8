#include "cache/HeroCache.h"
#include "cache/roster.h"
#include "frame/frame.h"
#include "kit/hero_picker.h"
#include "kit/hero_widgets.h"
#include "kit/material_picker.h"
#include "kit/popups.h"
#include "tables/global_value.h"

namespace {
// Picks the material for one slot. chooseMaterial opens it. The choice is handed back only with OK.
class UIMyHeroUp : public HeroPicker {
    const size_t slot = size_t(within(_args["index"].toInt(), 1, 4)) - 1;
    const Material need{_args["needRace"].toInt(), _args["needStar"].toInt(), _args["needNum"].toInt()};
    const HeroPtr raised = _args["heroData"].to<hero::Hero>();
    const std::string from = _args["from"].toText();
    SlotPicks selection = *_args["selectDatas"].to<SlotPicks>();

    void onInit() override {
        selection.resize(std::max(selection.size(), slot + 1));
        picked = std::exchange(selection[slot], {});
        for (const Picks& other : selection) elsewhere.insert(elsewhere.end(), other.begin(), other.end());
        limit = size_t(std::max<int64_t>(need.count, 0));
        movesTick = false;
        padlocks = !(from == "UIResearch" && slot == 0);  // UIResearch raises that hero, and doesn't consume it
        taking.askCore = need.race == Material::Any || need.ofCamp();
        findMore = [this] {
            if (need.race > Material::LastCamp)
                g_openGetAway(need.race, need.star);
            else
                g_openGetAway(raised->configid, raised->star);
        };

        std::vector<HeroPtr> heroes = heroesOf(ALL_CAMPS, [this](const hero::Hero& hero) {
            return need.fits(hero, raised->configid) && hero.id != raised->id && !isPicked(elsewhere, {hero.id});
        });
        sortHeroes(heroes, [](const hero::Hero& hero) { return HeroOrder{hero.lock, hero.lv, hero.configid}; });
        offerItems(need, raised->configid);
        offer(heroes);
        for (const char* name : {"Button_one_key", "Text_des_0"}) nodes[name].setVisible(hasOneKey());
        nodes["Button_one_key"].onTap([this] { oneKey(); });
        HeroPicker::onInit();
    }

    bool hasOneKey() const {
        if (need.star != 4 || !need.ofCamp()) return false;
        const auto owned = heroesOf(need.race, [](const hero::Hero& hero) { return hero.star == 4; });
        return int64_t(owned.size()) >= globalValue(STAR_UP_ONE_KEY_HEROES, need.race - 1);
    }

    // Picks unguarded heroes automatically, but leaves the first few of each kind.
    void oneKey() {
        if (picked.size() >= limit) return;
        std::map<int64_t, int64_t> met;
        for (const Picked& one : offered()) {
            const HeroPtr hero = one.isHero() && !isPicked(picked, one) ? HeroCache->getHeroInfo(one.id) : nullptr;
            if (hero && ++met[hero->configid] > globalValue(STAR_UP_KEEPS) && !isGuarded(*hero) &&
                picked.size() < limit)
                picked.push_back(one);
        }
        if (picked.size() < limit) g_showTipsById(1625 /*符合条件的英雄不足*/);
        drawUI();
    }

    void done() override {
        selection[slot] = picked;
        auto* const opener = g_manager->find<TakesMaterial>(from);
        if (!opener) return;
        opener->setStarUpNeedHeros(selection);
        g_manager->find(from)->drawUI();
    }
};
}  // namespace
SAMPLE(
    UIMyHeroUp,
    {{"index", 1}, {"needRace", -1}, {"needStar", 4}, {"needNum", 3}, {"heroData", sampleHero()}, {"from", "UIMyHero"}})
SCREEN(UIMyHeroUp)
