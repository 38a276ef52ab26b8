#include "app/island/treasure_war.h"
#include "battle/battle_player.h"
#include "cache/HeroCache.h"
#include "cache/player.h"
#include "cache/star_conditions.h"
#include "kit/battle_overlays.h"

// The star conditions of the `level` of a `stage`, over its battle or replay. The server decides about the stars.
class UIThreeStar : public UIBase, public StarConditions {
    const List conditions = treasureLevel(_args["stage"].toInt(), _args["level"].toInt()).u_StarType;
    const bool replayed = !_args.has("lineups");
    std::optional<StarFacts> lineup;  // from the first action on: until then the player may still change it

    void onInit() override {
        needPlayUIAction = false;
        drawConditions({});
    }

    void updateAction(int64_t round, const BattlePlayer& battle) override {
        if (!lineup) lineup = lineupFacts();
        StarFacts facts = *lineup;
        facts.round = round;
        if (replayed) facts.dead = heroesOf(battle.table().atk);  // the player's line-up may have changed since
        for (int64_t place = 1; sideOf(place) == 1; place++)
            if (const Fighter* hero = battle.at(place)) facts.addFighter(hero->warrior, hero->health);
        drawConditions(facts.met(conditions));
        show();
    }

    static int64_t heroesOf(const battle::EntiyInfo& side) {
        return std::count_if(side.warrior.begin(), side.warrior.end(),
                             [](const battle::WarriorInfo& one) { return one.wtype == heroType; });
    }

    static StarFacts lineupFacts() {
        const lineup::Lineup& line = g_player.lineups[TREASURE_WAR_LINEUP];
        StarFacts facts{.formationid = line.formationid, .reinforced = line.relieferid > 0};
        for (const int64_t id : line.heroid)
            if (const HeroPtr hero = HeroCache->getHeroInfo(id)) facts.addHero(hero->configid);
        return facts;
    }

    void drawConditions(const std::vector<int64_t>& met) {
        int number = 0;
        for (const ConditionLine& line : conditionLines(conditions, met)) {
            nodes[{"Text_des_", ++number}].setText(line.text).parent->setVisible(!line.text.empty());
            nodes[{"Image_star_dark_", number}].setVisible(!line.met);
        }
    }
};
SAMPLE(UIThreeStar, {{"stage", 1}, {"level", 1}})
SCREEN(UIThreeStar)
KIND(UIThreeStar, Always)
