#include "app/research/UIResearch.h"
#include "cache/HeroCache.h"
#include "cache/roster.h"
#include "frame/frame.h"
#include "kit/hero_picker.h"
#include "kit/hero_widgets.h"
#include "tables/global_value.h"

namespace {
// Shows what resolving the heroes `backId` gives, and hands them to the lab. With `auto` it chooses them itself.
class UIResearchSure : public ReturnsPopup {
    const bool automatic = _args["auto"].toBool();
    std::vector<int64_t> heroids;

    void onInit() override {
        for (const Value& id : _args["backId"].items()) heroids.push_back(id.toInt());
        if (automatic) chooseLowHeroes();
        nodes["Button_one_key"].onTap([this] { close(); });
        showReturns(g_getStrById(automatic ? 1549 /*自动选择的英雄将被分解*/ : 1702 /*所选英雄将被分解，升级和…*/),
                    returnsOf(heroids));
    }

    // Chooses all unguarded heroes below three stars, and those of three stars beyond what each camp keeps.
    void chooseLowHeroes() {
        for (const HeroPtr& hero : HeroCache->heroInfo)
            if (hero->star < 3 && !isGuarded(*hero)) heroids.push_back(hero->id);
        for (const int64_t camp : {2, 4, 1, 3, 5}) {
            int64_t kept = 0;
            for (const HeroPtr& hero : heroesOf(camp))
                if (hero->star == 3 && !isGuarded(*hero) && ++kept > globalValue(RESEARCH_KEEPS, camp - 1))
                    heroids.push_back(hero->id);
        }
    }

    void giveUp() override {
        if (heroids.empty()) return;
        const auto resolve = [ids = heroids] {
            if (Lab* lab = g_manager->find<Lab>("UIResearch")) lab->sendEff(ids);
        };
        const auto precious = [](int64_t id) { return orEmpty(HeroCache->getHeroInfo(id).get()).star >= 5; };
        close();
        if (std::any_of(heroids.begin(), heroids.end(), precious))
            g_confirm(g_getStrById(1703 /*所选英雄中有五星以上的英…*/), resolve, {.seconds = 5});
        else
            resolve();
    }
};
}  // namespace
SAMPLE(UIResearchSure, {{"backId", Value::list({sampleHero()->id})}})
SCREEN(UIResearchSure)
