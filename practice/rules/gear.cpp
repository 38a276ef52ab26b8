#include "practice/rules/gear.h"

#include "practice/rules.h"
#include "tables/attribute.h"
#include "tables/collection.h"
#include "tables/common.h"
#include "tables/hero.h"
#include "tables/skill.h"
#include "tables/treasure.h"

namespace practice {

static int64_t between(std::mt19937_64& luck, int64_t least, int64_t most) {
    return least + int64_t(luck() % uint64_t(std::max<int64_t>(most - least, 0) + 1));
}

template <class T>
static T takeAny(std::vector<T>& from, std::mt19937_64& luck) {
    std::swap(from[luck() % from.size()], from.back());
    const T taken = from.back();
    from.pop_back();
    return taken;
}

// A rune gets two attributes and one skill, from the fifth quality on two skills. Its name tells the first attribute.
static void rollRune(item::Item& rune, int64_t quality, std::mt19937_64& luck) {
    struct Range {
        int64_t attribute, most;  // most: the highest value at the fifth quality
    };

    std::vector<Range> ranges{{7, 150}, {6, 1100}, {102, 500}, {9, 9}, {8, 36}};
    const int64_t line = rune.configid / 10 % 10 - 1;
    const size_t extra = quality >= 5;
    const auto roll = [&](Range range) {
        const int64_t most = range.most * std::max<int64_t>(quality - 2, 1) / 3;
        rune.prop.push_back({.id = range.attribute, .value = between(luck, (most + 1) / 2, most)});
    };
    if (line >= 0 && size_t(line) < ranges.size()) {
        roll(ranges[size_t(line)]);
        ranges.erase(ranges.begin() + line);
    }
    while (rune.prop.size() < 2) roll(takeAny(ranges, luck));
    auto books = g_tabSrc<TAB_LearnSkill>([](const TAB_LearnSkill& row) { return row.Lv == 1; });
    while (rune.skill.size() < 1 + extra && !books.empty()) rune.skill.push_back(takeAny(books, luck)->SkillId);
    rune.score = runeScore(rune);
}

// The tables weigh a hero's own life, attack, defence and speed, but not what a rune adds to them.
int64_t runeScore(const item::Item& rune) {
    constexpr int64_t ADDED_LIFE = 6, CRITICAL_HITS = 102, A_SKILL_LEVEL = 300;
    std::vector<List::Pair> values;
    for (const item::Prop& prop : rune.prop) {
        const int64_t own = prop.id - ADDED_LIFE + LIFE;
        const bool isBonus = prop.id >= LIFE_BONUS && prop.id <= SPEED_BONUS;
        values.push_back({isBaseValue(own) ? own : isBonus ? CRITICAL_HITS : prop.id, prop.value});
    }
    int64_t score = treasurePower(values, rune.skill);
    for (const int64_t skill : rune.skill) score += A_SKILL_LEVEL * g_tab<TAB_Skill>(skill)->Level;
    return score;
}

item::Prop rollAttribute(int64_t id, std::mt19937_64& luck) {
    const auto range = g_tab<TAB_TreasureRandomAtt>(id);
    return {.id = range->id, .value = between(luck, range->AttMin, range->AttMax)};
}

static void rollTreasure(item::Item& treasure, const TAB_Treasure& row, std::mt19937_64& luck) {
    std::vector<int64_t> ranges(row.u_RandomAtt[0].begin(), row.u_RandomAtt[0].end());
    while (int64_t(treasure.prop.size()) < row.Grade - 1 && !ranges.empty())
        treasure.prop.push_back(rollAttribute(takeAny(ranges, luck), luck));
}

void rollGear(item::Item& item, std::mt19937_64& luck) {
    const auto row = g_tab<TAB_Item>(item.configid);
    item.prop.clear();
    item.skill.clear();
    if (row->ButtonType == BT_RUNE) rollRune(item, row->Quality, luck);
    if (row->ButtonType == BT_TREASURE) rollTreasure(item, *g_tab<TAB_Treasure>(item.configid), luck);
}

static const OnNewItem roll([](Role& role, item::Item& item) { rollGear(item, role.random); });

void setWearer(Role& role, int64_t itemId, int64_t heroid) {
    item::Item* const item = itemId ? role.item(itemId) : nullptr;
    if (!item) return;
    item->heroid = heroid;
    role.changed(*item);
}

// --- what others see -------------------------------------------------------------------------------------------------
static constexpr int64_t TOP_LEVEL = 340, TREASURE_STAR = 7;

// Chooses an item of this type by the hero's level: the higher the level, the better the item.
static int64_t itemFor(const hero::Hero& hero, int64_t type) {
    constexpr int64_t BEST_QUALITY = 5;  // above are only the testers' weapons
    const auto rows =
        g_tabSrc<TAB_Item>([type](const TAB_Item& row) { return row.ItemType == type && row.Quality <= BEST_QUALITY; });
    return rows.empty() ? 0 : rows[size_t(std::min(hero.lv, TOP_LEVEL)) * (rows.size() - 1) / TOP_LEVEL]->id;
}

static void dress(hero::Hero& hero, Outfit& outfit) {
    std::mt19937_64 luck(uint64_t(hero.id));
    const auto wear = [&](int64_t configid) {
        item::Item item{.id = int64_t(outfit.items.size()) + 1, .configid = configid, .count = 1, .heroid = hero.id};
        rollGear(item, luck);
        return outfit.items.emplace_back(item).id;
    };
    hero.equip_hole = {itemFor(hero, 4001), itemFor(hero, 4002), itemFor(hero, 4003), itemFor(hero, 4004)};
    hero.rune_hole.clear();
    for (const List need : g_tab<TAB_Hero>(hero.configid)->u_Rune)
        hero.rune_hole.push_back(hero.lv >= need[1] && hero.star >= need[2] ? wear(itemFor(hero, need[0])) : 0);
    if (hero.star < TREASURE_STAR) return;

    const int64_t kind = between(luck, 1, 12), star = std::min<int64_t>((hero.star - 5) / 2, 4);
    hero.treasure_hole.assign(4, 0);
    for (const TAB_Treasure& row : g_tabSrc<TAB_Treasure>())
        if (row.Type == kind && row.Star == star && row.Grade == std::min<int64_t>(star, 3))
            hero.treasure_hole[size_t(row.Position - 1) % 4] = wear(row.id);
    if (const auto cards = g_tabSrc<TAB_Totem>(); outfit.cards.size() < cards.size()) {
        hero.totemid = cards[outfit.cards.size()].id;
        outfit.cards.push_back({.configid = hero.totemid, .lv = star * 10 - 2, .grade = star, .heroid = hero.id});
    }
}

Outfit outfitOf(const Session& session, const Person& owner, Team& team) {
    Outfit outfit;
    const Role* const role = owner.computer ? nullptr : session.world.role(owner.id);
    for (hero::Hero& hero : team.heroes) {
        if (!role) {
            dress(hero, outfit);
            continue;
        }
        for (const item::Item& item : role->items)
            if (item.heroid == hero.id) outfit.items.push_back(item);
    }
    return outfit;
}
}  // namespace practice
