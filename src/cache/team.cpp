#include "cache/team.h"

#include <algorithm>

#include "battle/staging.h"
#include "cache/HeroCache.h"
#include "cache/ItemCache.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "frame/numbers.h"
#include "proto/artifact.h"

static auto withId(int64_t id) {
    return [id](const hero::Hero& hero) { return id && hero.id == id; };
}

const hero::Hero* Team::inSlot(int64_t slot) const {
    if (slot < 1 || size_t(slot) > lineup.heroid.size()) return nullptr;
    const auto found = std::find_if(heroes.begin(), heroes.end(), withId(lineup.heroid[size_t(slot - 1)]));
    return found == heroes.end() ? nullptr : &*found;
}

std::vector<hero::Hero> Team::strip() const {
    std::vector<hero::Hero> all = heroes;
    std::stable_sort(all.begin(), all.end(),
                     g_sort_table_max(&hero::Hero::star, &hero::Hero::fight, &hero::Hero::configid));
    if (reliefer.configid > 0) all.push_back(reliefer);
    return all;
}

Team readTeam(const AnyRecord& record) {
    Team team;
    team.who = readPlayer(record);
    team.heroes = record.all<hero::Hero>({"hero", "herolist", "heros"});
    team.items = record.all<item::Item>({"item", "itemlist"});
    team.totems = record.all<totem::Totem>({"totem"});
    for (const lineup::Lineup& slots : record.all<lineup::Lineup>({"lineup"})) team.lineup = slots;
    for (const hero::Hero& hero : record.all<hero::Hero>({"reliefer"})) team.reliefer = hero;

    // Some messages have the reinforcement in the list of heroes, and its id in `relieferid`.
    const int64_t relieferid = record.has("relieferid") ? record.number({"relieferid"}) : team.lineup.relieferid;
    const auto listed = std::find_if(team.heroes.begin(), team.heroes.end(), withId(relieferid));
    if (listed != team.heroes.end() && team.reliefer.configid <= 0) {
        team.reliefer = *listed;
        team.heroes.erase(listed);
    }

    team.artifact = team.lineup.weaponid;
    const auto artifacts = record.all<artifact::Artifact>({"artifact"});
    for (const artifact::Artifact& one : artifacts)
        if (one.configid > 0 && (artifacts.size() == 1 || one.configid == team.lineup.weaponid)) {
            team.artifact = one.configid;
            team.artifactSkin = one.skinid;
        }
    return team;
}

int64_t ownPower(int64_t lineuptype) {
    if (lineuptype == MAIN_LINEUP) return g_player.fightpower;
    const lineup::Lineup line = startingLineup(lineuptype);
    int64_t power = 0;
    const auto add = [&power](int64_t id) {
        if (const HeroPtr hero = HeroCache->getHeroInfo(id)) power = sum(power, hero->fight);
    };
    std::for_each(line.heroid.begin(), line.heroid.end(), add);
    add(line.relieferid);
    return power;
}

Team ownTeam(int64_t lineuptype) {
    Team team;
    team.who = ownCard();
    team.who.lineup = lineuptype;
    team.who.power = ownPower(lineuptype);
    team.lineup = startingLineup(lineuptype);
    team.artifact = team.lineup.weaponid;
    for (const int64_t id : team.lineup.heroid)
        if (const HeroPtr hero = HeroCache->getHeroInfo(id)) team.heroes.push_back(*hero);
    if (const HeroPtr hero = HeroCache->getHeroInfo(team.lineup.relieferid)) team.reliefer = *hero;
    for (const ItemPtr& item : ItemCache->itemInfo)
        if (item->heroid && holds(team.lineup, item->heroid)) team.items.push_back(*item);
    return team;
}
