#include "app/heroes/UIEquipSoul.h"
#include "cache/HeroCache.h"
#include "cache/roster.h"
#include "frame/frame.h"
#include "kit/hero_picker.h"

namespace {
// Picks the hero or substitute item that is consumed to open a soul of the hero `id`. `data` is the list {camp, star}
// of what is needed, `lockHero` the previous choice.
class UIEquilSoulSelect : public HeroPicker {
    const Material need{_args["data"][0].toInt(), _args["data"][1].toInt(), 1};
    const int64_t self = _args["id"].toInt();

    void onInit() override {
        picked = *_args["lockHero"].to<Picks>();
        std::vector<HeroPtr> heroes =
            heroesOf(need.race, [this](const hero::Hero& hero) { return hero.star == need.star && hero.id != self; });
        sortHeroes(heroes, [](const hero::Hero& hero) {
            return HeroOrder{hero.lock, HeroCache->isInLineup(hero.id) != 0, hero.fight};
        });
        offerItems(need);
        offer(heroes);
        HeroPicker::onInit();
    }

    void done() override {
        auto* const forge = g_manager->find<SoulForge>("UIEquipSoul");
        if (forge && !picked.empty()) forge->choseLockHero(picked.front());
    }
};
}  // namespace
SAMPLE(UIEquilSoulSelect, {{"data", Value::list({1, 5})}})
SCREEN(UIEquilSoulSelect)
