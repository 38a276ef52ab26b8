// The expedition. It uses the client's maps. A run stores the blocks' records and the heroes' health until it is reset.
// Each chest can be taken only once, in all runs together. A level's progress is the share of taken chests.
#include <algorithm>

#include "cache/expedition_board.h"
#include "frame/numbers.h"
#include "practice/fight.h"
#include "practice/rules.h"
#include "practice/rules/gear.h"
#include "practice/rules/lineups.h"
#include "tables/hero.h"

namespace practice {
namespace {
using namespace expedition;
using expedition::Kind;

constexpr size_t BUFFS_OFFERED = 3;
constexpr int64_t FIRST_LENT = FIRST_GUEST + 10'000'000;
constexpr int64_t ERR_NOT_THERE = 4401, ERR_USED = 4402, ERR_NOBODY_IN_NEED = 4403;

struct ExpeditionRun {
    int64_t levelid = 0, stand = 0;
    std::map<int64_t, ExpeditionBlock> blocks;
    std::set<int64_t> returned;  // revival monsters that have come back: each does so once
    std::vector<int64_t> buffs;
    std::vector<ExpeditionAssistance> lent;
    Health shares;  // health of heroes that have fought
    KEEP(levelid, stand, blocks, returned, buffs, lent, shares)
};

const Kept<ExpeditionRun> kept("expedition");
const Kept<std::set<int64_t>> chestsTaken("expeditionChests");

const Board& boardOf(int64_t levelid) {
    static std::map<int64_t, Board> boards;
    const auto known = boards.find(levelid);
    return known != boards.end() ? known->second : boards[levelid] = Board::ofLevel(levelid);
}

int64_t chestOf(const Block& block) { return block.event()->u_Param[0]; }

std::vector<ExpeditionBlockItem> unhurtUnits(const Block& block) {
    std::vector<ExpeditionBlockItem> units;
    for (const List::Pair& unit : block.monster()->u_Monster.pairs())
        units.push_back({.dynamicid = unit.id, .hpper = FULL_HEALTH});
    return units;
}

void begin(Session& session, int64_t levelid) {
    constexpr int64_t COMMON_MONSTER = 1;
    constexpr int64_t ALWAYS_THERE = 2;  // a kind of teleport circle; magic circles open the other kind
    const Board& board = boardOf(levelid);
    require(board.at(board.start).ground, ERR_STAGE_CLOSED);
    ExpeditionRun& run = kept(session) = {.levelid = levelid, .stand = board.start};
    for (const Block& block : board.blocks) {
        if (!block.type) continue;
        ExpeditionBlock& record = run.blocks[block.blockid] = {.blockid = block.blockid};
        if (block.kind() == Kind::Teleport) record.opened = block.event()->u_Param[0] == ALWAYS_THERE;
        if (block.kind() == Kind::Chest) record.opened = int64_t(chestsTaken(session).count(chestOf(block)));
        if (!block.isEnemy()) continue;
        record.item = unhurtUnits(block);
        record.canjump = block.monster()->Type == COMMON_MONSTER;
    }
}

// The changes that one request makes on the board. `push` sends the changed records to the client.
class Turn {
public:
    Session& session;
    ExpeditionRun& run = kept(session);
    const Board& board = boardOf(run.levelid);

    explicit Turn(Session& session) : session(session) { require(run.levelid, ERR_STAGE_CLOSED); }

    const ExpeditionBlock* record(int64_t blockid) const {
        const auto found = run.blocks.find(blockid);
        return found == run.blocks.end() ? nullptr : &found->second;
    }

    bool isOpened(int64_t blockid) const { return orEmpty(record(blockid)).opened; }

    ExpeditionBlock& change(int64_t blockid) {
        require(record(blockid));
        _changed.insert(blockid);
        return run.blocks[blockid];
    }

    void push() const {
        MSG_EXPEDITION_BLOCK_RESP message;
        for (const int64_t blockid : _changed) message.block.push_back(*record(blockid));
        if (!_changed.empty()) session.push(message);
    }

    std::vector<int64_t> around(int64_t blockid) const {  // the block itself and its neighbours
        std::vector<int64_t> ids{blockid};
        for (const Cell cell : neighboursOf(board.cellOf(blockid)))
            if (const int64_t id = board.idOf(cell)) ids.push_back(id);
        return ids;
    }

    const Block& withinReach(int64_t blockid) const {
        const std::vector<int64_t> near = around(run.stand);
        require(std::count(near.begin(), near.end(), blockid), ERR_NOT_THERE);
        return board.at(blockid);
    }

    bool canWalkTo(int64_t goal) const {
        std::set<int64_t> seen{run.stand};
        for (std::vector<int64_t> ahead{run.stand}; !ahead.empty();) {
            const int64_t from = ahead.back();
            ahead.pop_back();
            for (const int64_t id : around(from))
                if (passageOf(board.at(id), record(id)) == Passage::Free && seen.insert(id).second) ahead.push_back(id);
        }
        return seen.count(goal) && board.at(goal).ground;
    }

    // Opens blocks of this kind. `by`: the block whose event lists them, from its parameter `first` on.
    void openNamed(const Block& by, size_t first, Kind kind) {
        const List named = by.event()->u_Param;
        for (size_t i = first; i < named.size(); i++)
            if (board.at(named[i]).kind() == kind) change(named[i]).opened = 1;
    }

    void spring(const Block& block) {
        if (block.kind() == Kind::Ambush && !isOpened(block.blockid)) change(block.blockid).opened = 1;
    }

private:
    std::set<int64_t> _changed;
};

const OnHeroGone leaveRun([](Role& role, const hero::Hero& hero) { kept(role).shares.erase(hero.id); });

// --- buildings ---

void heal(Health& shares, int64_t by) {
    const auto isHurt = [](const auto& one) { return one.second > 0 && one.second < FULL_HEALTH; };
    require(std::any_of(shares.begin(), shares.end(), isHurt), ERR_NOBODY_IN_NEED);
    for (auto& [id, share] : shares)
        if (share > 0) share = std::min(share + by, FULL_HEALTH);
}

void revive(Turn& turn, int64_t count) {
    std::vector<int64_t> fallen, chosen;
    for (const auto& [id, share] : turn.run.shares)
        if (share == 0) fallen.push_back(id);
    require(!fallen.empty(), ERR_NOBODY_IN_NEED);
    std::sample(fallen.begin(), fallen.end(), std::back_inserter(chosen), count, turn.session.role->random);
    for (const int64_t id : chosen) turn.run.shares[id] = FULL_HEALTH;
}

void weakenEnemies(Turn& turn, const List& param) {
    for (size_t i = 1; i < param.size(); i++) {
        if (!turn.board.at(param[i]).isEnemy() || turn.isOpened(param[i])) continue;
        for (ExpeditionBlockItem& unit : turn.change(param[i]).item)
            if (unit.hpper > 0) unit.hpper = std::max<int64_t>(unit.hpper - param[0], 1);
    }
}

void callTeleport(Turn& turn, const Block& circle) {
    for (const Block& other : turn.board.blocks)
        if (other.type == circle.type && !turn.isOpened(other.blockid)) return;
    turn.openNamed(circle, 0, Kind::Teleport);
}

void useBuilding(Turn& turn, const Block& block) {
    const List param = block.event()->u_Param;
    if (block.kind() == Kind::Healing) heal(turn.run.shares, param[0]);
    if (block.kind() == Kind::Revival) revive(turn, param[0]);
    if (block.kind() == Kind::Switch) turn.openNamed(block, 0, Kind::Roadblock);
    if (block.kind() == Kind::Intelligence) weakenEnemies(turn, param);
    if (block.kind() == Kind::MagicCircle) callTeleport(turn, block);
}

// --- battles ---

Side heroesOf(Turn& turn) {
    const auto names = [](const List& list, int64_t id) { return std::count(list.begin(), list.end(), id) > 0; };
    Side side = sideWithGuests(turn.session, EXPEDITION_LINEUP);
    for (Combatant& one : side.fighters) {
        const auto hero = g_tab<TAB_Hero>(one.warrior.configid);
        for (const int64_t id : turn.run.buffs) {
            const auto buff = g_tab<TAB_ExpeditionBuff>(id);
            if (!one.key || !names(buff->u_HeroType, hero->HeroType) || !names(buff->u_HeroRace, hero->HeroRace))
                continue;
            for (const List::Pair& gain : buff->u_Attribute.pairs()) one.strengthen(gain.id, gain.count);
        }
    }
    return side.startWithShares(turn.run.shares);
}

Side enemiesOf(const Turn& turn, const Block& block) {
    const auto row = block.monster();
    const std::vector<List::Pair> units = row->u_Monster.pairs();
    std::map<int64_t, int64_t> bonuses;  // bonuses of the opened signets that belong to this block
    for (const Block& signet : turn.board.blocks) {
        const List param = signet.event()->u_Param;
        if (signet.kind() == Kind::Signet && param[2] == block.blockid && turn.isOpened(signet.blockid))
            bonuses[param[0]] += param[1];
    }
    Side side = monsterSide(units, row->Formationid, row->s_Name);
    for (Combatant& one : side.fighters)
        for (const auto& [attribute, share] : bonuses) one.strengthen(attribute, share);
    Health shares;
    const std::vector<ExpeditionBlockItem>& health = turn.record(block.blockid)->item;
    for (size_t i = 0; i < std::min(units.size(), health.size()); i++) shares[units[i].count] = health[i].hpper;
    return side.startWithShares(shares);
}

void noteWounds(Turn& turn, const Block& block, const Fight& fought) {
    Health shares = fought.foe.shares();
    ExpeditionBlock& record = turn.change(block.blockid);
    record.item.clear();
    for (const auto& [id, slot] : block.monster()->u_Monster.pairs())
        record.item.push_back({.dynamicid = id, .hpper = fought.won ? 0 : shares[slot]});
}

void offerBuffs(Turn& turn, const Block& block) {
    const List candidates = block.monster()->u_BuffId;
    std::vector<int64_t> weights;
    for (const int64_t id : candidates) weights.push_back(std::max<int64_t>(g_tab<TAB_ExpeditionBuff>(id)->Weight, 1));
    ExpeditionBlock& record = turn.change(block.blockid);
    record.item.clear();
    while (record.item.size() < std::min(BUFFS_OFFERED, candidates.size())) {
        const size_t drawn =
            std::discrete_distribution<size_t>(weights.begin(), weights.end())(turn.session.role->random);
        record.item.push_back({.dynamicid = candidates[drawn]});
        weights[drawn] = 0;
    }
    record.canpick = !record.item.empty();
}

void defeat(Turn& turn, const Block& block) {
    if (block.kind() == Kind::RevivalMonster && turn.run.returned.insert(block.blockid).second) {
        turn.change(block.blockid).item = unhurtUnits(block);
        return;
    }
    turn.change(block.blockid).opened = 1;
    offerBuffs(turn, block);
    if (block.kind() == Kind::RoadblockMonster) turn.openNamed(block, 1, Kind::Roadblock);
    if (block.kind() == Kind::TrapMonster)
        for (const Block& other : turn.board.blocks) turn.spring(other);
}

// --- lent heroes ---

// The lent heroes have the star and level of the role's best hero.
std::vector<ExpeditionAssistance> offersAt(const Turn& turn, int64_t blockid) {
    require(turn.withinReach(blockid).kind() == Kind::Reinforcement);
    require(!turn.isOpened(blockid), ERR_USED);
    const auto groups = g_tabSrc<TAB_ExpeditionSupport>();
    const std::vector<hero::Hero>& own = turn.session.role->heroes;
    require(groups.size() > 0 && !own.empty());
    const TAB_ExpeditionSupport& group = groups[size_t(blockid + turn.run.levelid) % groups.size()];
    const hero::Hero& best = *std::min_element(own.begin(), own.end(), g_sort_table_max(&hero::Hero::fight));
    std::vector<ExpeditionAssistance> offers;
    for (const int64_t configid : group.u_HeroGroup) {
        Team team{.heroes = {makeHero(configid, best.star, std::max<int64_t>(best.lv, group.MinLevel))}};
        team.heroes[0].id = FIRST_LENT + turn.run.levelid * 1'000'000 + blockid * 10 + int64_t(offers.size());
        const Outfit outfit = outfitOf(turn.session, {.computer = true}, team);
        team.heroes[0].totemid = 0;  // the message carries no cards
        rateHero(team.heroes[0]);
        offers.push_back({.hero = team.heroes[0], .item = outfit.items});
    }
    return offers;
}

const OnGuests guests([](Session& session, int64_t lineuptype, std::vector<hero::Hero>& heroes) {
    if (lineuptype != EXPEDITION_LINEUP) return;
    for (const ExpeditionAssistance& one : kept(session).lent) heroes.push_back(one.hero);
});

// --- requests ---

const Handler levels([](Session& session, const MSG_EXPEDITION_INIT_REQ&, MSG_EXPEDITION_INIT_RESP& answer) {
    std::map<int64_t, int64_t> chests, taken;
    for (const TAB_ExpeditionTreasure& chest : g_tabSrc<TAB_ExpeditionTreasure>()) {
        chests[chest.Level]++;
        taken[chest.Level] += int64_t(chestsTaken(session).count(chest.id));
    }
    answer.levelid = kept(session).levelid;
    for (const TAB_ExpeditionLevel& level : g_tabSrc<TAB_ExpeditionLevel>())
        answer.level.push_back({.levelid = level.id, .progress = divided(100 * taken[level.id], chests[level.id])});
});

const Handler enter([](Session& session, const MSG_EXPEDITION_ENTER_REQ& request, MSG_EXPEDITION_ENTER_RESP& answer) {
    const auto level = g_tab<TAB_ExpeditionLevel>(request.levelid);
    require(level && session.role->player.levelid >= level->ClearLevel, ERR_STAGE_CLOSED);
    if (!kept(session).levelid) begin(session, request.levelid);
    const ExpeditionRun& run = kept(session);
    require(run.levelid == request.levelid, ERR_STAGE_CLOSED);
    answer.stand = run.stand;
    for (const auto& [id, record] : run.blocks) answer.block.push_back(record);
});

const Handler reset([](Session& session, const MSG_EXPEDITION_RESET_LEVEL_REQ& request,
                       MSG_EXPEDITION_RESET_LEVEL_RESP&) {
    require(!kept(session).levelid || request.levelid == kept(session).levelid, ERR_STAGE_CLOSED);
    kept(session) = {};
});

const Handler stand([](Session& session, const MSG_EXPEDITION_STAND_REQ& request, MSG_EXPEDITION_STAND_RESP& answer) {
    Turn turn(session);
    require(turn.canWalkTo(request.blockid), ERR_NOT_THERE);
    answer.blockid = turn.run.stand = request.blockid;
    const Block& block = turn.board.at(request.blockid);
    if (block.kind() == Kind::Signet && !turn.isOpened(block.blockid)) turn.change(block.blockid).opened = 1;
    for (const int64_t near : turn.around(block.blockid)) turn.spring(turn.board.at(near));
    turn.push();
    if (block.kind() != Kind::Teleport || !turn.isOpened(block.blockid)) return;
    turn.run.stand = block.event()->u_Param[1];
    session.pushAfterAnswer(MSG_EXPEDITION_UPDATE_STAND_RESP{.blockid = turn.run.stand});
});

const Handler click([](Session& session, const MSG_EXPEDITION_CLICK_REQ& request, MSG_EXPEDITION_CLICK_RESP& answer) {
    Turn turn(session);
    const Block& block = turn.withinReach(request.blockid);
    require(block.isBuilding() || block.kind() == Kind::Chest);
    require(!std::exchange(turn.change(block.blockid).opened, 1), ERR_USED);
    if (block.isBuilding())
        useBuilding(turn, block);
    else if (chestsTaken(session).insert(chestOf(block)).second)
        answer.award = session.give(g_tab<TAB_ExpeditionTreasure>(chestOf(block))->u_Raward.pairs());
    turn.push();
});

const Handler challenge([](Session& session, const MSG_EXPEDITION_CHALLENGE_REQ& request,
                           MSG_EXPEDITION_CHALLENGE_RESP& answer) {
    Turn turn(session);
    const Block& block = turn.withinReach(request.blockid);
    require(block.isEnemy());
    const bool ambush = block.kind() == Kind::Ambush, opened = turn.isOpened(block.blockid);
    require(ambush ? opened && isStanding(orEmpty(turn.record(block.blockid))) : !opened, ERR_USED);
    Fight fought = fight(session, block.monster()->FightGround, heroesOf(turn), enemiesOf(turn, block));
    answer.data = std::move(fought.data);
    for (const auto& [id, share] : fought.own.shares()) turn.run.shares[id] = share;
    if (block.kind() != Kind::RevivalMonster) noteWounds(turn, block, fought);  // revival monsters heal at once
    if (fought.won && !ambush) defeat(turn, block);
    turn.push();
});

const Handler pick([](Session& session, const MSG_EXPEDITION_PICK_REQ& request) {
    Turn turn(session);
    ExpeditionBlock& record = turn.change(turn.withinReach(request.blockid).blockid);
    require(std::exchange(record.canpick, 0), ERR_USED);
    turn.run.buffs.push_back(record.item[size_t(counted(request.select, int64_t(record.item.size())) - 1)].dynamicid);
    record.item.clear();
    turn.push();
});

const Handler offer([](Session& session, const MSG_EXPEDITION_ASSISTANCE_REQ& request,
                       MSG_EXPEDITION_ASSISTANCE_RESP& answer) {
    answer.assistance = offersAt(Turn(session), request.blockid);
});

const Handler borrow([](Session& session, const MSG_EXPEDITION_SELECT_REQ& request) {
    Turn turn(session);
    const std::vector<ExpeditionAssistance> offers = offersAt(turn, request.blockid);
    turn.run.lent.push_back(offers[size_t(counted(request.select, int64_t(offers.size())) - 1)]);
    turn.change(request.blockid).opened = 1;
    turn.push();
});

const Handler health([](Session& session, const MSG_EXPEDITION_HERO_LIST_REQ&, MSG_EXPEDITION_HERO_LIST_RESP& answer) {
    const ExpeditionRun& run = kept(session);
    const auto list = [&](int64_t id) {
        answer.hero.push_back({.heroid = id, .hpper = run.shares.count(id) ? run.shares.at(id) : FULL_HEALTH});
    };
    for (const hero::Hero& hero : session.role->heroes) list(hero.id);
    for (const ExpeditionAssistance& one : run.lent) list(one.hero.id);
});

const Handler lentHeroes([](Session& session, const MSG_EXPEDITION_ASSISTANCE_LIST_REQ&,
                            MSG_EXPEDITION_ASSISTANCE_LIST_RESP& answer) { answer.assistance = kept(session).lent; });

const Handler buffs([](Session& session, const MSG_EXPEDITION_BUFFER_LIST_REQ&,
                       MSG_EXPEDITION_BUFFER_LIST_RESP& answer) { answer.bufferid = kept(session).buffs; });

}  // namespace
}  // namespace practice
