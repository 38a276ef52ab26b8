#include "practice/veteran.h"

#include "practice/calendar.h"
#include "tables/common.h"
#include "tables/hero.h"
#include "tables/lineup.h"
#include "tables/player.h"

namespace practice {

static constexpr int64_t LEVEL = 150, STAGE = 400, VIP = 6, SERVER_DAY = 40, DAYS_PLAYED = 30;
static constexpr size_t HEROES = 500, ITEMS = 2000;

// Adds twelve grown heroes, the best of them in the line-up, and then all kinds of heroes as they are summoned.
static void addHeroes(Role& role) {
    const auto best = g_tabSrc<TAB_Hero>([](const TAB_Hero& hero) { return hero.InitialStar == 5; });

    static constexpr struct {
        int64_t star, level;
    } GROWN[] = {{13, 320}, {12, 300}, {12, 300}, {11, 280}, {11, 280}, {10, 250},
                 {10, 240}, {9, 200},  {8, 170},  {7, 150},  {6, 120},  {5, 100}};
    std::vector<int64_t> ids;
    for (size_t i = 0; i < std::size(GROWN) && !best.empty(); i++)
        ids.push_back(role.add(makeHero(best[i * 5 % std::size(GROWN) * best.size() / std::size(GROWN)]->id,
                                        GROWN[i].star, GROWN[i].level))
                          .id);
    ids.resize(5);
    role.setLineup(
        {.lineuptype = MAIN_LINEUP, .formationid = 1, .heroid = {0, ids[0], 0, ids[1], 0, ids[2], ids[3], 0, ids[4]}});

    const auto kinds = g_tabSrc<TAB_Item>([](const TAB_Item& item) { return item.ItemType == IT_HERO_ITEM; });
    for (size_t i = 0; role.heroes.size() < HEROES && !kinds.empty(); i++)
        role.add(makeHero(kinds[i % kinds.size()]->HeroID));
}

static void addItems(Role& role) {
    constexpr int64_t PUZZLE_PIECE = 1077,
                      TESTERS_SWORD = 1499999;  // both are left out: an event counts gathered pieces
    Amounts stacks;
    std::vector<int64_t> pieces;
    for (const TAB_Item& item : g_tabSrc<TAB_Item>()) {
        const bool currency = familyOf(item) == CURRENCY_FAMILY;
        if (item.ItemType == IT_HERO_ITEM || item.id == PLAYER_EXPERIENCE || item.id == ACTIVITY_POINTS ||
            item.id == ADVENTURE_POINTS || item.id == PUZZLE_PIECE || item.id == TESTERS_SWORD)
            continue;
        if (item.Stack == 1 && !currency)
            pieces.push_back(item.id);
        else
            stacks.push_back({item.id, currency ? 100000 : familyOf(item) == MATERIAL_FAMILY ? 5000 : 60});
    }
    role.give(stacks);
    role.give({{GOLD, 500'000'000},
               {HERO_EXP, 200'000'000},
               {HERO_ESSENCE, 1'000'000},
               {BREAK_STONE, 200'000},
               {ADVENTURE_POINTS, 10'000}});  // half of the limit, above which the client asks before each reward
    for (size_t i = 0; role.items.size() < ITEMS && !pieces.empty(); i++) role.give({{pieces[i % pieces.size()], 1}});
}

void makeVeteran(Session& session) {
    Role& role = *session.role;
    player::Player& player = role.player;
    ageServer(session, SERVER_DAY);
    player.lv = LEVEL;
    player.levelid = STAGE;
    player.createtime -= DAYS_PLAYED * DAY;
    role.days = DAYS_PLAYED;
    player.hero_bag_max = HEROES + 100;
    player.item_bag_max = ITEMS + 500;
    for (const TAB_VipPrivilege& row : g_tabSrc<TAB_VipPrivilege>())
        if (row.Vip == VIP) player.vipexp = row.VipExp;
    addHeroes(role);
    addItems(role);
    role.untold.clear();  // these gains don't count as today's deeds
}
}  // namespace practice
