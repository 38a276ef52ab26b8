#include "cache/ExpeditionCache.h"
#include "cache/HeroCache.h"
#include "kit/fight_mode.h"
#include "kit/popups.h"
#include "tables/expedition.h"

// The monster `Monsterid` on the block `blockid` of an expedition; with `selecting` the battle is settled unseen.
// Heroes keep their wounds, and assistants fight beside them.
class ExpeditionFight : public FightMode {
    using FightMode::FightMode;
    const RowOf<TAB_ExpeditionMonster> monster = g_tab<TAB_ExpeditionMonster>(args["Monsterid"].toInt());
    const int64_t block = args["blockid"].toInt();
    const bool selecting = args["selecting"].toBool();

    int64_t ground() const override { return scene.battle ? FightMode::ground() : monster->FightGround; }
    Foes foes() const override { return {std::string(monster->s_Name), monsterFoes("", monster->u_Monster).warriors}; }
    std::string description() const override { return scene.rightName; }

    void onFight() override {
        sendChallenge<expedition::MSG_EXPEDITION_CHALLENGE_RESP>(
            expedition::MSG_EXPEDITION_CHALLENGE_REQ{.blockid = block},
            [unseen = selecting](const auto&, Fight& fight) { fight.unseen = unseen; });
    }

    std::vector<HeroPtr> heroes() const override {
        std::vector<HeroPtr> all;
        for (const LentHero& lent : ExpeditionCache->assistances) all.push_back(lent.hero);
        all.insert(all.end(), HeroCache->heroInfo.begin(), HeroCache->heroInfo.end());
        return all;
    }

    Rank rank(const hero::Hero& hero) const override {
        return {holds(g_player.lineups[MAIN_LINEUP], hero.id), hero.star, hero.fight, hero.configid};
    }

    std::optional<double> health(const hero::Hero& hero) const override {
        return double(ExpeditionCache->hpper(hero.id)) / 100;
    }

    bool isLent(const hero::Hero& hero) const override { return hero.lease || ExpeditionCache->lent(hero.id); }

    void showDetails(const HeroPtr& hero) const override {
        const LentHero* const lent = ExpeditionCache->lent(hero->id);
        openHeroSheet(hero, DlgManager::_window, {lent ? lent->item : nullptr});
    }

public:
    static void showResult(const RunningBattle& battle, bool) {
        if (battle.won())
            openResult("UIExpedWin", battle.endRecord());
        else
            showLose(battle, battle.endRecord());
    }
};
FIGHT_MODE(ExpeditionFight, FIGHT_TYPE_14001)
