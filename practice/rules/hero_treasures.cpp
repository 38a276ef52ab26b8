// Treasures on heroes: four slots, one for each position. A worn treasure stays in the bag and has the id of its hero.
#include <utility>

#include "cache/treasures.h"
#include "practice/rules.h"
#include "practice/rules/gear.h"
#include "practice/rules/heroes.h"
#include "proto/treasure.h"

namespace practice {

static constexpr int64_t POSITIONS = 4, ERR_ALL_LOCKED = 4101;

static void wear(Role& role, hero::Hero& hero, int64_t position, int64_t treasureId) {  // 0: takes off what is worn
    hero.treasure_hole.resize(POSITIONS);
    setWearer(role, std::exchange(hero.treasure_hole[size_t(counted(position, POSITIONS)) - 1], treasureId), 0);
    setWearer(role, treasureId, hero.id);
    role.changed(hero);
}

static const OnHeroGone freeTreasures([](Role& role, const hero::Hero& hero) {
    for (const int64_t treasure : hero.treasure_hole) setWearer(role, treasure, 0);
});

// The bonuses of a hero's treasures and their suits.
struct TreasureBonus {
    std::map<int64_t, int64_t> attributes;
    std::vector<int64_t> skills;

    // The step for two pieces takes the stars of the second-best one, and so on. So no further piece weakens a suit.
    void addSuit(int64_t kind, std::vector<int64_t> stars) {
        std::sort(stars.rbegin(), stars.rend());
        for (size_t i = 0; i < stars.size(); i++)
            for (const SuitStep& step : suitSteps(kind, stars[i])) {
                if (step.pieces != int64_t(i) + 1) continue;
                if (step.kind == SuitStep::OfSkill)
                    skills.push_back(step.id);
                else
                    attributes[step.id] += step.value;
            }
    }

    void addTo(HeroValues& values) const {
        for (const auto& [id, value] : attributes) values.add(id, value);
        for (const int64_t skill : skills) values.power += skillPower(skill);
    }
};

static TreasureBonus bonusOf(Role& role, const hero::Hero& hero) {
    TreasureBonus bonus;
    std::map<int64_t, std::vector<int64_t>> suits;  // the stars of the pieces, by kind
    for (const int64_t id : hero.treasure_hole) {
        const item::Item* const treasure = id ? role.item(id) : nullptr;
        if (!treasure) continue;
        const auto row = g_tab<TAB_Treasure>(treasure->configid);
        suits[row->Type].push_back(row->Star);
        bonus.attributes[row->u_BaseAtt[0]] += row->u_BaseAtt[1];
        for (const item::Prop& prop : treasure->prop)
            bonus.attributes[g_tab<TAB_TreasureRandomAtt>(prop.id)->AttType] += prop.value;
    }
    for (const auto& [kind, stars] : suits) bonus.addSuit(kind, stars);
    return bonus;
}

static const OnHeroValues wornTreasures([](Role& role, const hero::Hero& hero, HeroValues& values) {
    bonusOf(role, hero).addTo(values);
});

static void rateWithAll(Role& role, hero::Hero& hero) {
    HeroValues values;
    OnHeroValues::run(role, hero, values);
    rateHero(hero, std::move(values));
}

static const Handler summary([](Session& session, const hero::MSG_HERO_TREASURE_INFO_REQ& request,
                                hero::MSG_HERO_TREASURE_INFO_RESP& answer) {
    hero::Hero with = session.role->ownHero(request.heroid), without = with;
    const TreasureBonus bonus = bonusOf(*session.role, with);
    answer.skillid = bonus.skills;
    without.treasure_hole.clear();
    rateWithAll(*session.role, with);
    rateWithAll(*session.role, without);
    for (const auto& [id, value] : bonus.attributes)
        if (id > SPEED) answer.attribute.push_back({.id = id, .value = value});
    for (int64_t id = LIFE; id <= SPEED; id++)  // the absolute gains from percentages
        if (const int64_t gain = attributeOf(with, id) - attributeOf(without, id))
            answer.attribute.push_back({.id = id, .value = gain});
    answer.poweroff = with.fight - without.fight;
});

// The veteran's seven-star hero wears three pieces of one suit.
static const On veteran(Veteran, [](Session& session) {
    Role& role = *session.role;
    const auto seventh =
        std::find_if(role.heroes.begin(), role.heroes.end(), [](auto& hero) { return hero.star == 7; });
    if (seventh == role.heroes.end()) return;
    const int64_t heroid = seventh->id;
    for (const int64_t configid : {101331, 101332, 101233}) {
        const int64_t id = role.give({{configid, 1}}).front().id;
        wear(role, role.ownHero(heroid), g_tab<TAB_Treasure>(configid)->Position, id);
    }
});

static void takeOver(Role& role, int64_t heroid, const item::Item& treasure) {  // takes it off its old wearer first
    hero::Hero& hero = role.ownHero(heroid);
    const int64_t position = g_tab<TAB_Treasure>(treasure.configid)->Position;
    require(hero.star >= g_tab<TAB_TreasureRule>(1)->Star, ERR_STAR);
    if (treasure.heroid) wear(role, role.ownHero(treasure.heroid), position, 0);
    wear(role, hero, position, treasure.id);
}

static const Handler putOn([](Session& session, const hero::MSG_HERO_ATTACH_TREASURE_REQ& request,
                              hero::MSG_HERO_ATTACH_TREASURE_RESP&) {
    const item::Item& treasure = session.role->ownItem(request.itemid);
    require(g_tab<TAB_Treasure>(treasure.configid)->Position == request.index);
    takeOver(*session.role, request.heroid, treasure);
});
static const Handler takeOff([](Session& session, const hero::MSG_HERO_DETTACH_TREASURE_REQ& request,
                                hero::MSG_HERO_DETTACH_TREASURE_RESP&) {
    wear(*session.role, session.role->ownHero(request.heroid), request.index, 0);
});
static const Handler putOnAll([](Session& session, const hero::MSG_HERO_AUTO_ATTACH_TREASURE_REQ& request,
                                 hero::MSG_HERO_AUTO_ATTACH_TREASURE_RESP&) {
    session.role->ownHero(request.heroid);
    for (const int64_t id : request.itemid)
        if (id) takeOver(*session.role, request.heroid, session.role->ownItem(id));
});
static const Handler takeOffAll([](Session& session, const hero::MSG_HERO_AUTO_DETTACH_TREASURE_REQ& request,
                                   hero::MSG_HERO_AUTO_DETTACH_TREASURE_RESP&) {
    hero::Hero& hero = session.role->ownHero(request.heroid);
    for (int64_t position = 1; position <= POSITIONS; position++) wear(*session.role, hero, position, 0);
});
static const Handler sell([](Session& session, const treasure::MSG_TREASURE_SELL_REQ& request,
                             treasure::MSG_TREASURE_SELL_RESP& answer) {
    Amounts returned;
    for (const int64_t id : request.itemid) {
        item::Item& treasure = session.role->ownItem(id);
        const auto row = g_tab<TAB_Treasure>(treasure.configid);
        returned += row->u_Sell.pairs();
        if (treasure.washcount) returned += times(row->u_Wash.pairs(), treasure.washcount);
        require(row && !treasure.heroid && session.role->take(treasure, 1), ERR_GOODS);
    }
    answer.award = session.give(returned);
});

// The new treasure is put into the bag, even if a hero wore the old one. Its sale returns the old one's washes, too.
static const Handler exchange([](Session& session, const treasure::MSG_TREASURE_EXCHANGE_REQ& request,
                                 treasure::MSG_TREASURE_EXCHANGE_RESP&) {
    Role& role = *session.role;
    const item::Item old = role.ownItem(request.itemid);
    const auto from = g_tab<TAB_Treasure>(old.configid), to = g_tab<TAB_Treasure>(request.treasureid);
    require(from && to && from->Grade >= g_tab<TAB_TreasureRule>(1)->ExchangeGrade && canBecome(*from, *to));
    session.pay(exchangeCost(*from, *to));
    if (old.heroid) wear(role, role.ownHero(old.heroid), from->Position, 0);
    role.take(role.ownItem(old.id), 1);
    item::Item& made = role.ownItem(session.give({{to->id, 1}}).front().id);
    made.washcount = old.washcount;  // a wash costs the same, because both have the same star
    role.changed(made);
});

// Draws each unlocked attribute again. No attribute occurs twice.
static std::vector<item::Prop> rollAnew(Role& role, const item::Item& treasure, const std::vector<int64_t>& locks) {
    const List all = g_tab<TAB_Treasure>(treasure.configid)->u_RandomAtt[0];
    std::set<int64_t> open(all.begin(), all.end());
    std::vector<item::Prop> rolls = treasure.prop;
    for (size_t i = 0; i < rolls.size(); i++)
        if (locks[i]) open.erase(rolls[i].id);
    for (size_t i = 0; i < rolls.size() && !open.empty(); i++) {
        if (locks[i]) continue;
        rolls[i] = rollAttribute(*std::next(open.begin(), int64_t(role.random() % open.size())), role.random);
        open.erase(rolls[i].id);
    }
    return rolls;
}

static const Handler wash([](Session& session, const treasure::MSG_TREASURE_WASH_REQ& request,
                             treasure::MSG_TREASURE_WASH_RESP&) {
    Role& role = *session.role;
    const auto row = g_tab<TAB_Treasure>(role.ownItem(request.itemid).configid);
    const int64_t unlocked = std::count(request.lock.begin(), request.lock.end(), 0);
    require(row && row->Grade >= g_tab<TAB_TreasureRule>(1)->WashGrade);
    require(unlocked > 0, ERR_ALL_LOCKED);
    session.pay(row->u_Wash.pairs());
    session.pay(washLockCost(int64_t(request.lock.size()) - unlocked));

    item::Item& treasure = role.ownItem(request.itemid);
    require(request.lock.size() == treasure.prop.size());
    treasure.ready_prop = rollAnew(role, treasure, request.lock);
    treasure.washcount++;
    role.changed(treasure);
});
static const Handler keepWashed([](Session& session, const treasure::MSG_TREASURE_REPLACE_REQ& request,
                                   treasure::MSG_TREASURE_REPLACE_RESP&) {
    Role& role = *session.role;
    item::Item& treasure = role.ownItem(request.itemid);
    require(!treasure.ready_prop.empty());
    treasure.prop = std::exchange(treasure.ready_prop, {});
    role.changed(treasure);
    if (treasure.heroid) role.changed(role.ownHero(treasure.heroid));
});
}  // namespace practice
