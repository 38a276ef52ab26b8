#include "app/hero_return/UIBackOff.h"
#include "cache/HeroCache.h"
#include "cache/hero_return.h"
#include "cache/roster.h"
#include "frame/frame.h"
#include "kit/hero_picker.h"

namespace {
// The hero picker for the page `_type` of UIBackOff. It picks one hero, or the material for converting `exchangeHero`.
// `datas` is the present choice. Each way of closing the picker hands its choice back.
class UIBackOffChoice : public HeroPicker {
    const WayBack way = WayBack(within(_args["_type"].toInt(), 1, 3));
    const HeroPtr target = _args["exchangeHero"].to<hero::Hero>();
    const Value chosen = _args["datas"];
    const bool material = way == WayBack::Conversion;

    void onInit() override {
        auto heroes = heroesOf(ALL_CAMPS, [this](const hero::Hero& hero) {
            return material ? convertsTo(*target, hero) : canGo(way, hero);
        });
        sortHeroes(heroes, [](const hero::Hero& hero) {
            return HeroOrder{hero.lock, HeroCache->isPlaced(hero.id), campOf(hero), hero.configid, hero.lv};
        });
        offer(heroes);
        for (const Value& one : material ? chosen.items() : std::vector<Value>{chosen})
            if (one) picked.push_back({one.to<hero::Hero>()->id});
        if (material) limit = size_t(std::max<int64_t>(conversionRow(*target)->HeroNumber, 0));
        lineupMarks = true;
        taking = {.askCore = false, .leftToast = 1660 /*英雄已离开阵容*/};
        nodes["Text_des"].setText(g_getStrById(material                 ? 106  /*素材英雄*/
                                               : way == WayBack::Return ? 1412 /*要归还的英雄*/
                                                                        : 1420 /*要退阶的英雄*/));
        HeroPicker::onInit();
    }

    static int64_t kindOf(const Picked& one) {
        const HeroPtr hero = HeroCache->getHeroInfo(one.id);
        return hero ? hero->configid : 0;
    }

    bool accepts(const Picked& one) override {
        const bool otherKind = material && !picked.empty() && kindOf(one) != kindOf(picked[0]);
        if (otherKind) g_showTipsById(1673 /*请选择相同的英雄*/);
        return !otherKind;
    }

    void closeUI() override {
        close();
        done();
    }

    void done() override {
        auto* const building = g_manager->find<ReturnBuilding>("UIBackOff");
        if (!building) return;
        std::vector<HeroPtr> heroes;
        for (const Picked& one : picked)
            if (const HeroPtr hero = HeroCache->getHeroInfo(one.id)) heroes.push_back(hero);
        if (material) return building->selectCostHero(heroes);
        const HeroPtr hero = heroes.empty() ? nullptr : heroes[0];
        if (way == WayBack::Return)
            building->setReturnHero(hero);
        else
            building->setSpace(hero);
    }
};
}  // namespace
SAMPLE(UIBackOffChoice, {{"_type", 3}})
SCREEN(UIBackOffChoice)
