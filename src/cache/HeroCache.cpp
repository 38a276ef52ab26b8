#include "cache/HeroCache.h"

#include <algorithm>

#include "cache/ExpeditionCache.h"
#include "cache/ResonanceCache.h"
#include "cache/player.h"
#include "tables/fight.h"
#include "tables/lineup.h"
#include "tables/local_data.h"
#include "tables/national.h"

Module<HeroState> HeroCache;

HeroState::HeroState() {
    on([this](const hero::MSG_HERO_BAG_RESP& answer) {
        heroInfo.clear();
        auto before = std::exchange(_byId, {});
        for (const hero::Hero& one : answer.hero)  // keep known objects: after a reconnection open screens use them
            if (auto known = before.extract(one.id)) heroInfo.push_back(_byId[one.id] = known.mapped());
        put(answer.hero, true);
    });
    on([this](const hero::MSG_HERO_CREATE_RESP& push) { put(push.hero, true); });
    on([this](const hero::MSG_HERO_UPDATE_RESP& push) {
        if (push.hero.assistance == 0) put({push.hero}, false);
    });
    on([this](const hero::MSG_HERO_DELETE_RESP& push) {
        const auto found = _byId.find(push.hero.id);
        if (found == _byId.end()) return;
        heroInfo.erase(std::find(heroInfo.begin(), heroInfo.end(), found->second));
        _byId.erase(found);
        recount();
    });
}

// Changes known heroes in place, because screens keep pointers to them.
void HeroState::put(const std::vector<hero::Hero>& heroes, bool add) {
    for (const hero::Hero& from : heroes) {
        HeroPtr known = getHeroInfo(from.id);
        if (!known) {
            if (!add) continue;
            known = _byId[from.id] = std::make_shared<hero::Hero>();
            heroInfo.push_back(known);
        }
        *known = from;
        constexpr int64_t EXCHANGED = 2;
        if (from.id == g_player.ready_prophet_heroid) known->lock = EXCHANGED;
    }
    recount();
}

void HeroState::updateInfos(const std::vector<hero::Hero>& heroes) { put(heroes, false); }

void HeroState::recount() {
    allLearn_skill.clear();
    std::fill(starNum.begin(), starNum.end(), 0);
    std::set<int64_t> known;
    for (const HeroPtr& hero : heroInfo) {
        if (hero->star >= 1 && hero->star <= 15) starNum[size_t(hero->star)]++;
        if (hero->lease) continue;
        for (const int64_t skill : hero->learn_skill)
            if (known.insert(skill).second) allLearn_skill.push_back(skill);
    }
}

// A standard hero of the all-hero arena. Each has one shared record, like the heroes of the bag.
static HeroPtr standardHero(int64_t id) {
    static std::map<int64_t, HeroPtr> nationalHero;
    const auto row = getNationalData(id / 10000, id % 10000);
    if (!row) return nullptr;
    HeroPtr& hero = nationalHero[id];
    if (!hero) hero = std::make_shared<hero::Hero>();
    hero->id = id;
    hero->configid = row->Heroid;
    hero->lv = hero->fight = row->HeroLv;
    hero->star = row->HeroStar;
    hero->breaklv = row->HeroBreak;
    return hero;
}

HeroPtr HeroState::getHeroInfo(int64_t id, int64_t fightType) const {
    if (fightType == FIGHT_TYPE_10002) return id ? standardHero(id) : nullptr;
    if (fightType == FIGHT_TYPE_14001)
        if (const LentHero* lent = ExpeditionCache->lent(id)) return lent->hero;
    const auto found = _byId.find(id);
    return found == _byId.end() ? nullptr : found->second;
}

int64_t HeroState::getHeroInfoIndex(int64_t id) const {
    for (size_t i = 0; i < heroInfo.size(); i++)
        if (heroInfo[i]->id == id) return int64_t(i) + 1;
    return 0;
}

int64_t HeroState::getHeroCount(int64_t configid, bool notneedLock) const {
    return std::count_if(heroInfo.begin(), heroInfo.end(), [&](const HeroPtr& hero) {
        return hero->configid == configid && !(notneedLock && hero->lock == 1);
    });
}

HeroPtr HeroState::getFightMaxHero() const {
    HeroPtr best;
    for (const HeroPtr& hero : heroInfo)
        if (hero->fight > (best ? best->fight : 0)) best = hero;
    return best;
}

int64_t HeroState::getHeroAttValue(const hero::Hero& hero, int64_t attribute) {
    for (const hero::Attribute& value : hero.attribute)
        if (value.id == attribute) return value.value;
    return 0;
}

int64_t HeroState::isInLineup(int64_t id) const {
    for (const lineup::Lineup& line : g_player.lineups)
        if (line.lineuptype != 0 && holds(line, id)) return line.lineuptype;
    return 0;
}

bool HeroState::isPlaced(int64_t id, bool orInTower) const {
    for (const LineType& line : GameLineTypeCK)
        if (line.shown && holds(g_player.lineups[size_t(line.type)], id)) return true;
    return orInTower && ResonanceCache->isResonateHero(id);
}
