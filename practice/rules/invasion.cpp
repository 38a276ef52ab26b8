// The otherworld invasion. The strength of its rivals depends on the role's power at the last reset. Both sides keep
// their health between fights. Every choice pushes the changed cells.
#include <utility>

#include "cache/invasion_road.h"
#include "frame/numbers.h"
#include "practice/activity.h"
#include "practice/heroes.h"
#include "practice/rules.h"
#include "practice/rules/feats.h"
#include "practice/rules/lineups.h"
#include "proto/planewar.h"
#include "tables/adventure.h"
#include "tables/common.h"
#include "tables/fight.h"
#include "tables/lineup.h"

namespace practice {
namespace {
using namespace invasion;
using namespace planewar;
constexpr int64_t WHOLE = 10000, PERIOD_DAYS = 2;
constexpr size_t RELICS_OFFERED = 3;
constexpr int64_t ERR_NOT_ENTERED = 2201;

struct Invasion {
    int64_t ends = 0, power = 0;
    int64_t layer = 0, bosreward = 0, gold = 0, badges = 0;
    int64_t shopping = 0;  // the location of the shop that has been entered
    std::vector<Grid> cells;
    std::vector<hero::Hero> hired;
    std::vector<int64_t> relics;
    Health shares;  // health of heroes that have fought
    KEEP(ends, power, layer, bosreward, gold, badges, shopping, cells, hired, relics, shares)

    Grid& at(int64_t location) {
        require(location >= 1 && location <= int64_t(cells.size()));
        return cells[size_t(location - 1)];
    }
};

const Kept<Invasion> kept("invasion");

// --- foes ---

Side rivalSide(Session& session, const Rival& rival) {
    Side side = playerSide(session, rival.id);
    return side.scale(std::max<int64_t>(divided(rival.power * 100, side.power()), 1));
}

void noteFighters(Rival& rival, const Side& side) {
    rival.heros.clear();
    for (const Combatant& one : side.fighters) {
        const battle::WarriorInfo& warrior = one.warrior;
        if (!one.key) continue;
        (warrior.position ? rival.heros.emplace_back() : rival.reliefer) = {
            .configid = warrior.configid,
            .lv = warrior.level,
            .star = warrior.star,
            .position = warrior.position,
            .value = {0, warrior.curr_hp, warrior.max_hp}};
    }
}

// A reinforcement can't start a battle alone. If only the reinforcement has survived, one dead hero gets 1 health.
void keepOneStanding(Rival& rival) {
    const auto fallen = [](const WarHero& hero) { return hero.value[1] <= 0; };
    if (std::all_of(rival.heros.begin(), rival.heros.end(), fallen)) rival.heros.at(0).value[1] = 1;
}

Side foeOf(Session& session, const Grid& cell) {
    if (cell.gtype == gt_mine) {
        const auto row = g_tab<TAB_ConquerCaveMonster>(cell.monsterlv);
        Side boss = monsterSide(row->u_Monster.pairs(), row->Formationid);
        return cell.monstercurhp ? boss.startWith({{row->u_Monster[0][1], cell.monstercurhp}}) : boss;
    }
    Side side = rivalSide(session, cell.rival);
    for (Combatant& one : side.fighters) {
        const WarHero* known = one.warrior.position ? nullptr : &cell.rival.reliefer;
        for (const WarHero& hero : cell.rival.heros)
            if (hero.position == one.warrior.position) known = &hero;
        if (one.key && known && known->value.size() > 1)
            one.warrior.curr_hp = std::min(known->value[1], one.warrior.max_hp);
    }
    return side;
}

int64_t bossHealth(const Side& boss) { return boss.fighters.empty() ? 0 : boss.fighters[0].warrior.curr_hp; }

// --- the map ---

void placeRival(Session& session, Grid& cell) {
    const int64_t power =
        std::max<int64_t>(kept(session).power * g_tab<TAB_ConquerChallenger>(cell.configid)->Coefficient / WHOLE, 1);
    const std::vector<Person> near = peopleNear(session.serverid, power, 5, session.role->random());
    const Person& who = near.at(session.role->random() % near.size());
    cell.rival = {.id = who.id,
                  .name = who.name,
                  .headid = who.head,
                  .headframe = who.frame,
                  .title = who.title,
                  .power = power,
                  .lv = who.lv,
                  .modelid = who.modelid};
    noteFighters(cell.rival, rivalSide(session, cell.rival));
}

void placeMercenaries(Session& session, Grid& cell) {  // with the star and level of the role's best hero
    const std::vector<hero::Hero>& own = session.role->heroes;
    const auto best = std::min_element(own.begin(), own.end(), g_sort_table_max(&hero::Hero::fight));
    for (const int64_t configid : g_tab<TAB_ConquerEmploy>(cell.configid)->u_Employ) {
        hero::Hero& hero = cell.hirehero.emplace_back(best == own.end() ? makeHero(configid)
                                                                        : makeHero(configid, best->star, best->lv));
        hero.id = FIRST_GUEST + kept(session).layer * 1000 + cell.location * 10 + int64_t(cell.hirehero.size());
    }
}

Grid makeCell(Session& session, int64_t configid, int64_t location) {
    Grid cell{.configid = configid, .location = location, .gtype = g_tab<TAB_ConquerRegister>(configid)->Type};
    if (cell.gtype == gt_targrt) placeRival(session, cell);
    if (cell.gtype == gt_hire) placeMercenaries(session, cell);
    if (cell.gtype == gt_mine) {
        cell.monsterlv = session.role->player.lv;
        cell.monstercurhp = bossHealth(foeOf(session, cell));
    }
    if (cell.gtype == gt_shop)
        cell.goods = {
            {.pos = 1,
             .itemid = LIFE_CRYSTAL,
             .itemnum = 1,
             .costid = DIAMONDS,
             .costnum = 80,
             .limitcount = 1,
             .discount = 8000},
            {.pos = 2,
             .itemid = BREAK_STONE,
             .itemnum = 200,
             .costid = GOLD,
             .costnum = 60000,
             .limitcount = 2,
             .discount = 7500},
            {.pos = 3,
             .itemid = SENIOR_SCROLL,
             .itemnum = 1,
             .costid = DIAMONDS,
             .costnum = 150,
             .limitcount = 1,
             .discount = 7000},
            {.pos = 4, .itemid = SUMMON_SCROLL, .itemnum = 1, .costid = GOLD, .costnum = 50000, .discount = WHOLE}};
    return cell;
}

// Moves the player to a cell. He can enter adjacent cells of the next row, and see the two rows after it and the boss.
void standOn(Invasion& own, int64_t location) {
    own.shopping = 0;
    for (Grid& cell : own.cells) {
        const int ahead = spotOf(cell.location).row - spotOf(location).row;
        if (cell.location == location)
            cell.status = gs_occ;
        else if (ahead <= 1)
            cell.status = leadsTo(location, cell.location) ? gs_select : gs_out;
        else
            cell.status = ahead <= 3 || cell.location == EXIT ? gs_show : gs_black;
    }
}

void commitTo(Invasion& own, int64_t location) {
    for (Grid& cell : own.cells)
        if (cell.status == gs_select && cell.location != location) cell.status = gs_out;
}

void enterLayer(Session& session, int64_t layer) {
    const auto maps = g_tabSrc<TAB_ConquerMap>([layer](const TAB_ConquerMap& row) { return row.Layer == layer; });
    require(!maps.empty());
    Invasion& own = kept(session);
    own.layer = layer;
    own.bosreward = 0;
    own.cells.clear();
    for (const List content : maps[session.role->random() % maps.size()]->u_Content)
        own.cells.push_back(makeCell(session, content[0], int64_t(own.cells.size()) + 1));
    standOn(own, START);
}

bool isOpenTo(Session& session) { return session.role->player.lv >= g_tab<TAB_Adventure>(INVASION_MODE)->OpenLv; }

void reset(Session& session) {
    kept(session) = {.ends = dayStart(session.now(), PERIOD_DAYS), .power = ownSide(session).power()};
    enterLayer(session, 1);
    lineup::Lineup line = session.role->lineup(MAIN_LINEUP);
    line.lineuptype = INVASION_LINEUP;
    session.role->setLineup(line);  // the old line-up may contain hired heroes
    session.push(lineup::MSG_LINEUP_LIST_RESP{.lineups = session.role->lineups});
}

Invasion& running(Session& session) {
    require(kept(session).ends > session.now(), ERR_STAGE_CLOSED);
    return kept(session);
}

// --- choices ---

std::vector<item::Award> earn(Session& session, int64_t dropId) {
    Amounts drop = rollDrop(dropId, session.role->random);
    for (List::Pair& one : drop)
        if (one.id == INVASION_BADGES && runningActivity(session, activities::InvasionFestival, 1))
            one.count += one.count / 10;
    const std::vector<item::Award> gains = session.give(drop);
    for (const item::Award& gain : gains) {
        if (gain.configid == GOLD) kept(session).gold += gain.count;
        if (gain.configid == INVASION_BADGES) kept(session).badges += gain.count;
    }
    return gains;
}

void fightAt(Session& session, Grid& cell, MSG_PLANEWAR_SELETE_RESP& answer) {
    Invasion& own = kept(session);
    int64_t strength = 100;
    for (const int64_t relic : own.relics) strength += g_tab<TAB_ConquerSkill>(relic)->Quality;
    Fight fought = fight(session, FIGHT_TYPE_3002,
                         sideWithGuests(session, INVASION_LINEUP).scale(strength).startWithShares(own.shares),
                         foeOf(session, cell));
    answer.data = std::move(fought.data);
    for (const auto& [id, share] : fought.own.shares()) own.shares[id] = share;

    if (cell.gtype == gt_mine) {
        cell.monstercurhp = bossHealth(fought.foe);
        if (!fought.won) return;
        answer.award = earn(session, g_tab<TAB_ConquerCave>(cell.configid)->Dropid);
        return standOn(own, cell.location);
    }
    noteFighters(cell.rival, fought.foe);
    if (!fought.won) return keepOneStanding(cell.rival);
    const auto row = g_tab<TAB_ConquerChallenger>(cell.configid);
    answer.award = earn(session, row->Dropid);
    const std::vector<int64_t> pool(row->u_DropSkill.begin(), row->u_DropSkill.end());
    std::sample(pool.begin(), pool.end(), std::back_inserter(cell.skillids), RELICS_OFFERED, session.role->random);
    cell.gtype = gt_relics;
    commitTo(own, cell.location);
}

// `param` 0 leaves the shop, the number after its last goods enters it, any other number buys these goods.
void shopAt(Session& session, Grid& cell, int64_t param, MSG_PLANEWAR_SELETE_RESP& answer) {
    Invasion& own = kept(session);
    const int64_t offers = int64_t(cell.goods.size());
    if (param == 0) return standOn(own, cell.location);
    if (param == offers + 1) {
        own.shopping = cell.location;
        return commitTo(own, cell.location);
    }
    require(own.shopping == cell.location, ERR_NOT_ENTERED);
    Goods& goods = cell.goods[size_t(counted(param, offers) - 1)];
    require(!goods.limitcount || goods.buycount < goods.limitcount, ERR_GOODS);
    goods.buycount++;
    session.pay({{goods.costid, goods.costnum}});
    answer.award = session.give({{goods.itemid, goods.itemnum}});
}

void visit(Invasion& own, const Grid& cell, int64_t param) {
    if (cell.gtype == gt_hire) {
        const auto chosen =
            std::find_if(cell.hirehero.begin(), cell.hirehero.end(), [param](auto& hero) { return hero.id == param; });
        require(chosen != cell.hirehero.end(), ERR_NO_HERO);
        own.hired.push_back(*chosen);
    } else if (cell.gtype == gt_relics && !cell.skillids.empty()) {
        require(std::count(cell.skillids.begin(), cell.skillids.end(), param));
        own.relics.push_back(param);
    } else if (cell.gtype == gt_pool || cell.gtype == gt_resurrection) {  // both give half of the full health
        for (auto& [id, share] : own.shares)
            if (share > 0 || cell.gtype == gt_resurrection) share = std::min(share + WHOLE / 2, WHOLE);
    }
    standOn(own, cell.location);
}

hero::Hero withHealth(hero::Hero hero, const Health& shares) {
    const auto share = shares.find(hero.id);
    const int64_t full = attributeOf(hero, LIFE);
    hero.attribute.push_back(
        {.id = HEALTH, .value = share == shares.end() ? full : (full * share->second + WHOLE - 1) / WHOLE});
    return hero;
}

const OnGuests mercenaries([](Session& session, int64_t lineuptype, std::vector<hero::Hero>& guests) {
    if (lineuptype == INVASION_LINEUP)
        guests.insert(guests.end(), kept(session).hired.begin(), kept(session).hired.end());
});

const Handler open([](Session& session, const MSG_PLANEWAR_OPEN_REQ&, MSG_PLANEWAR_OPEN_RESP& answer) {
    if (!isOpenTo(session)) return;
    if (kept(session).ends <= session.now()) reset(session);
    const Invasion& own = kept(session);
    answer = {.gridlist = own.cells,
              .resettime = own.ends - session.now(),
              .item_1 = own.gold,
              .item_2 = own.badges,
              .layer = own.layer,
              .bosreward = own.bosreward};
});
const Handler heroes([](Session& session, const MSG_PLANEWAR_HIREHEROLIST_REQ&,
                        MSG_PLANEWAR_HIREHEROLIST_RESP& answer) {
    const Invasion& own = kept(session);
    for (const hero::Hero& hero : session.role->heroes) answer.herolist.push_back(withHealth(hero, own.shares));
    for (const hero::Hero& hero : own.hired) answer.hirelist.push_back(withHealth(hero, own.shares));
});
const Handler relics([](Session& session, const MSG_PLANEWAR_RELICSLIST_REQ&, MSG_PLANEWAR_RELICSLIST_RESP& answer) {
    answer.relicsid = kept(session).relics;
});
const Handler choose([](Session& session, const MSG_PLANEWAR_SELETE_REQ& request, MSG_PLANEWAR_SELETE_RESP& answer) {
    Invasion& own = running(session);
    Grid& cell = own.at(request.selectpos);
    require(cell.status == gs_select, ERR_STAGE_CLOSED);
    const std::vector<Grid> before = own.cells;
    if (cell.gtype == gt_targrt || cell.gtype == gt_mine)
        fightAt(session, cell, answer);
    else if (cell.gtype == gt_shop)
        shopAt(session, cell, request.param, answer);
    else
        visit(own, cell, request.param);

    MSG_PLANEWAR_UPDATE_GRID_RESP changes;
    for (const Grid& old : before)
        if (const Grid& now = own.at(old.location); &now == &cell || now.status != old.status)
            changes.grid.push_back(now);
    session.push(changes);
    answer.item_1 = own.gold;
    answer.item_2 = own.badges;
});
const Handler chest([](Session& session, const MSG_PLANEWAR_GETREWARD_REQ& request,
                       MSG_PLANEWAR_GETREWARD_RESP& answer) {
    Invasion& own = running(session);
    require(request.layer == own.layer && own.at(EXIT).status == gs_occ, ERR_STAGE_CLOSED);
    require(!std::exchange(own.bosreward, 1), ERR_CLAIMED);
    if (own.layer >= EASY_LAYER) session.role->did(InvasionCleared, 1, own.layer);
    answer.award = session.giveDrop(g_tab<TAB_ConquerReward>(own.layer)->Dropid);
});
const Handler portal([](Session& session, const MSG_PLANEWAR_NEXTLAYER_REQ& request, MSG_PLANEWAR_NEXTLAYER_RESP&) {
    const Invasion& own = running(session);
    const bool hard = request.layer == HARD_LAYER && own.layer == EASY_LAYER - 1 &&
                      session.role->player.tower_process >= HARD_FROM_FLOOR;
    require(own.bosreward && own.layer < EASY_LAYER && (request.layer == own.layer + 1 || hard), ERR_STAGE_CLOSED);
    enterLayer(session, request.layer);
});
const Handler crystal([](Session& session, const MSG_PLANEWAR_USEITEM_REQ& request, MSG_PLANEWAR_USEITEM_RESP&) {
    require(request.configid == LIFE_CRYSTAL && request.num == 1);
    running(session).shares.clear();
    session.pay({{LIFE_CRYSTAL, 1}});
});
}  // namespace
}  // namespace practice
