#include "cache/HeroCache.h"
#include "cache/PlanewarCache.h"
#include "kit/fight_mode.h"
#include "kit/side_bar.h"
#include "proto/planewar.h"
#include "tables/attribute.h"

// A cell of the plane war's map: `levelData` (its planewar::Grid), `g_type` (its kind), `position` and `rightname`.
// Heroes keep their wounds, and some are hired. The map takes the answer and opens the scene again with the battle.
class PlaneWar : public FightMode {
    using FightMode::FightMode;
    enum : int64_t { currentHealth = 1, bossCell = 7 };
    const std::shared_ptr<planewar::Grid> cell = args["levelData"].to<planewar::Grid>();

    HeroPtr hero(int64_t id) const override { return PlanewarCache->getHeroInfo(id); }
    std::vector<HeroPtr> heroes() const override { return PlanewarCache->heroData; }

    std::optional<double> health(const hero::Hero& hero) const override {
        return percentOf(HeroState::getHeroAttValue(hero, currentHealth), HeroState::getHeroAttValue(hero, LIFE));
    }

    Foes foes() const override {
        Foes foes = FightMode::foes();
        for (const planewar::WarHero& rival : cell->rival.heros) {
            battle::WarriorInfo foe =
                standingWarrior({.configid = rival.configid, .lv = rival.lv, .star = rival.star}, 9 + rival.position);
            if (args["g_type"].toInt() == bossCell) foe.wtype = monsterType;
            if (rival.value.size() >= 3) {
                foe.curr_hp = rival.value[1];
                foe.max_hp = rival.value[2];
            }
            foes.warriors.push_back(foe);
        }
        return foes;
    }

    void drawSides(SideBar&, SideBar& other) const override {
        if (scene.battle) other.name = g_getStrById(1581 /*第%s层守卫*/, {PlanewarCache->layer});
        if (const int64_t power = PlanewarCache->MonsterFightValue) other.power = std::to_string(power);
    }

    void onFight() override {
        if (PlanewarCache->challenge(*cell)) scene.leave();
    }
};
FIGHT_MODE(PlaneWar, FIGHT_TYPE_3002)
