#include "kit/fight_mode.h"

#include "cache/MissionCache.h"
#include "kit/effect.h"
#include "kit/popups.h"
#include "tables/hero.h"
#include "tables/monster.h"
#include "tables/source.h"

static auto& makers() {
    static std::map<int64_t, FightMode* (*)(FightScene&)> all;
    return all;
}

FightMode::Entry::Entry(int64_t type, FightMode* (*make)(FightScene&)) { makers()[type] = make; }

std::unique_ptr<FightMode> FightMode::of(FightScene& scene) {
    const auto found = makers().find(scene.type);
    return std::unique_ptr<FightMode>(found == makers().end() ? new FightMode(scene) : found->second(scene));
}

FightScene* FightScene::of(int64_t type) { return dynamic_cast<FightScene*>(g_manager->findMore("UILine", type)); }

void FightMode::take(const RunningBattlePtr& battle) {
    FightScene* const scene = FightScene::of(battle->type);
    if (battle->table->round.empty() && battle->table->goundid <= 0) return refused(battle->type);
    if (battle->unseen) {
        if (scene) scene->leave();  // first, so that the result lies above the screen that returns
        ::showResult(*battle, scene);
    } else if (scene && !scene->battle) {
        scene->playBattle(battle);
    } else {
        FightCache->calFightTimes(battle);
    }
}

void FightMode::refused(int64_t type) {
    FightScene* const scene = FightScene::of(type);
    if (scene && scene->state == FightScene::State::Asked) scene->refused();
}

battle::WarriorInfo standingWarrior(const hero::Hero& hero, int64_t place) {
    return {.id = hero.id,
            .wtype = place ? heroType : reinforcementType,
            .configid = hero.configid,
            .position = place,
            .level = hero.lv,
            .curr_hp = 100,
            .max_hp = 100,
            .star = hero.star,
            .skinid = hero.skinid};
}

Foes monsterFoes(std::string_view name, const List& monsters, int64_t recommended) {
    return monsterFoes(name, monsters.pairs(), recommended);
}

Foes monsterFoes(std::string_view name, const std::vector<List::Pair>& monsters, int64_t recommended) {
    Foes foes{std::string(name)};
    int64_t power = 0;
    for (const auto& [id, slot] : monsters) {
        const auto row = g_tab<TAB_Monster>(id);
        battle::WarriorInfo monster =
            standingWarrior({.configid = id, .lv = row->Level, .star = 1, .skinid = row->SkinId}, 9 + slot);
        monster.wtype = monsterType;
        foes.warriors.push_back(monster);
        power += row->MonsterFightValue;
    }
    if (recommended > 0 || !foes.warriors.empty()) foes.power = recommended > 0 ? recommended : power;
    return foes;
}

Foes teamFoes(std::string name, const lineup::Lineup& line, const std::vector<hero::Hero>& heroes, int64_t power) {
    Foes foes{std::move(name), {}, power};
    for (size_t slot = 0; slot < std::min<size_t>(line.heroid.size(), 9); slot++)
        for (const hero::Hero& hero : heroes)
            if (hero.id > 0 && hero.id == line.heroid[slot])
                foes.warriors.push_back(standingWarrior(hero, 10 + int64_t(slot)));
    return foes;
}

int64_t FightMode::ground() const { return scene.battle ? scene.battle->table->goundid : scene.type; }

FightMode::Bench FightMode::bench() const {
    if (g_player.lv < g_tab<TAB_Source>(source::Reinforcements)->NeedPlayerLv) return Bench::None;
    return MissionCache->isRelieferOpen() ? Bench::Open : Bench::Locked;
}

std::vector<LinePage> FightMode::pages() const { return {{startingLineup(scene.line_type)}}; }
lineup::Lineup FightMode::saved(const lineup::Lineup& edited) const { return savedLineup(edited.lineuptype); }

FightMode::Rank FightMode::rank(const hero::Hero& hero) const {
    static constexpr int64_t OF_CAMP[] = {0, 3, 2, 1, 5, 4};
    const int64_t camp = g_tab<TAB_Hero>(hero.configid)->HeroRace;
    return {holds(scene.draft.line(), hero.id), hero.star, hero.lv, camp >= 1 && camp <= 5 ? OF_CAMP[camp] : 0,
            hero.fight};
}

std::vector<HeroPtr> FightMode::strongest(int64_t) const {
    std::vector<HeroPtr> able;
    for (const HeroPtr& hero : heroes())
        if (health(*hero).value_or(100) > 0) able.push_back(hero);
    std::sort(able.begin(), able.end(), [](const HeroPtr& a, const HeroPtr& b) {
        return std::pair(a->fight, a->id) > std::pair(b->fight, b->id);
    });
    return able;
}

void FightMode::showDetails(const HeroPtr& hero) const { openHeroSheet(hero); }

bool FightMode::save() {
    if (!hasHero(scene.draft.line())) {
        g_showTipsById(413 /*请至少上阵一名英雄*/);
        return false;
    }
    saveLineup(scene.draft.line());
    return true;
}

void FightMode::playNextOfSeries() {
    if (scene.battle->isLast()) return scene.finish();
    scene.battle->moveOn(scene.battle->next().to<BattleTable>());
    scene.playBattle(scene.battle);
}

void FightMode::playStartEffect(int64_t id) { playEffect(scene.root(), id); }

void openResult(const char* screen, const Value& record) {
    g_openDlgWithName(screen, DlgManager::_window, record.offered());
}

Value duelRecord(const RunningBattle& battle, bool watched) {
    const Value record = battle.endRecord().with("win", battle.table->returncode);
    return watched ? record.with("fight_des", "").with("rightName", battle.table->def.name) : record;
}

Value valueOf(const std::vector<int64_t>& numbers) { return Value::list({numbers.begin(), numbers.end()}); }
