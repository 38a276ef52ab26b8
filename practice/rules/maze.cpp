// The maze. A run lasts two days. Heroes and bosses keep their health between fights.
#include "practice/rules/maze.h"

#include "practice/activity.h"
#include "practice/fight.h"
#include "practice/rules.h"
#include "practice/rules/feats.h"
#include "practice/rules/rankings.h"
#include "tables/fight.h"
#include "tables/global_value.h"
#include "tables/island.h"

using namespace maze;

namespace practice {
static constexpr int64_t MAZE_RANK = 15, PARTY = 5, POISON_HARM = 3000, LAYERS_BACK = 6, STALL_PLACES = 10;
static const Kept<Maze> kept("maze");

static void enterLayer(Maze& run, int64_t layer) {
    run.curlayer = layer;
    run.maxlayer = std::max(run.maxlayer, layer);
    run.mould = g_tab<TAB_LabyrinthMap>(layer)->u_Mould[0];
    run.openpos.clear();
    run.bosslist.clear();
    for (int64_t boss = 1; boss <= CENTRE_BOSS; boss++)
        run.bosslist.push_back({.pos = boss, .curhp = FULL_HEALTH, .maxhp = FULL_HEALTH});
}

static Maze& started(Session& session) {
    Maze& run = mazeOf(session);
    require(!run.herolist.empty(), ERR_STAGE_CLOSED);
    return run;
}

static MazeHero& memberOf(Maze& run, int64_t id) {
    for (MazeHero& one : run.herolist)
        if (one.id == id) return one;
    refuse(ERR_NO_HERO);
}

static Boss& standing(Maze& run, int64_t boss) {
    require(run.canChallenge(boss));
    return run.bosslist.at(size_t(boss - 1));
}

static MazeHero asMember(const hero::Hero& own, int64_t health) {
    return {.id = own.id,
            .configid = own.configid,
            .lv = own.lv,
            .star = own.star,
            .skinid = own.skinid,
            .power = own.fight,
            .value = {0, health}};
}

static void setParty(Session& session, const std::vector<int64_t>& ids) {
    Maze& run = mazeOf(session);
    require(run.herolist.empty() && !ids.empty() && ids.size() <= PARTY);
    std::set<int64_t> kinds;
    for (const int64_t id : ids) {
        const hero::Hero& own = session.role->ownHero(id);
        require(kinds.insert(own.configid).second);
        run.herolist.push_back(asMember(own, FULL_HEALTH));
    }
}

// Adds the three goods of a merchant. Their `pos` is merchant number * STALL_PLACES + place. `cell` 0: he was summoned.
static std::vector<maze::Goods> openStall(Maze& run, int64_t cell) {
    static const maze::Goods wares[] = {
        {.pos = 0, .itemid = SENIOR_SCROLL, .itemnum = 1, .costid = DIAMONDS, .costnum = 200},
        {.pos = 0, .itemid = 1012, .itemnum = 5, .costid = GOLD, .costnum = 60000},
        {.pos = 0, .itemid = BREAK_STONE, .itemnum = 100, .costid = DIAMONDS, .costnum = 60},
        {.pos = 0, .itemid = RUNE_ESSENCE, .itemnum = 50, .costid = GOLD, .costnum = 100000},
        {.pos = 0, .itemid = SUMMON_SCROLL, .itemnum = 2, .costid = GOLD, .costnum = 40000}};
    std::vector<maze::Goods> stall;
    run.stalls++;
    for (int64_t place = 0; place < 3; place++) {
        maze::Goods one = wares[size_t(run.stalls + place) % std::size(wares)];
        one.pos = run.stalls * STALL_PLACES + place;
        one.limitcount = 1;
        one.summon = !cell;
        one.discount = one.summon ? 5000 : 10000 - place * 1000;
        one.costnum = one.costnum * one.discount / 10000;
        one.coordinates = cell ? (run.curlayer - 1) * MAZE_CELLS + cell : 0;
        stall.push_back(one);
    }
    run.shoplist.insert(run.shoplist.end(), stall.begin(), stall.end());
    return stall;
}

static const TAB_LabyrinthMould& takeCell(Maze& run, int64_t cell, bool automatic) {
    const TAB_LabyrinthMould* const event = run.eventOn(cell);
    require(event && run.isUncovered(cell) && !run.isOpen(cell) && (event->Auto == 1) == automatic);
    run.openpos.push_back(cell);
    return *event;
}

static void collect(Session& session, Maze& run, int64_t cell, MSG_MAZE_AUTOSELECTPOS_RESP& answer) {
    const TAB_LabyrinthMould& event = takeCell(run, cell, true);
    Info& held = run.InterfaceData;
    if (event.EventType == MazeEvent::Buff) run.bufflist.push_back(event.EventParam);
    if (event.EventType == MazeEvent::Potion) held.hppotion++;
    if (event.EventType == MazeEvent::Poison) held.exorcism++;
    if (event.EventType == MazeEvent::Summon) held.summon++;
    if (event.EventType == MazeEvent::Coins)
        answer.award.push_back(session.give({{GOLD, 2000 + 200 * run.curlayer}}).at(0));
    if (event.EventType == MazeEvent::Shop)
        for (const maze::Goods& one : openStall(run, cell)) answer.shoplist.push_back(one);
}

static std::vector<item::Award> divine(Session& session, int64_t card) {
    const auto row = g_tab<TAB_LabyrinthDivine>(card);
    require(row);
    const int64_t currency = row->u_Price[0], stake = row->u_Price[1];
    session.pay({{currency, stake}});
    session.role->did(Divined);
    const std::vector<List::Pair> odds = row->u_Reward.pairs();  // `id`: percent of the stake; `count`: weight
    std::vector<double> weights;
    for (const List::Pair& one : odds) weights.push_back(double(one.count));
    const size_t drawn = std::discrete_distribution<size_t>(weights.begin(), weights.end())(session.role->random);
    return session.give({{currency, stake * odds.at(drawn).id / 100}});
}

static std::vector<item::Award> resolve(Session& session, Maze& run, int64_t cell, int64_t choice) {
    const TAB_LabyrinthMould& event = takeCell(run, cell, false);
    if (event.EventType == MazeEvent::Divination) return divine(session, choice);
    if (event.EventType == MazeEvent::Quiz) {
        const auto problem = g_tab<TAB_LabyrinthProblem>(event.EventParam);
        return session.giveDrop(choice == problem->correct ? problem->Dropid1 : problem->Dropid2);
    }
    if (event.EventType == MazeEvent::Chest) {
        require(run.InterfaceData.keynum-- > 0, ERR_NO_ITEM);
        return session.giveDrop(g_tab<TAB_LabyrinthTreasure>(event.EventParam)->Dropid);
    }
    if (event.EventType == MazeEvent::Key) run.InterfaceData.keynum++;
    return {};
}

static void fell(Maze& run, Boss& boss) {
    boss.curhp = 0;
    run.openpos.push_back(BOSS_CELLS[size_t(boss.pos - 1)]);
    run.InterfaceData.killnum++;
}

static int64_t festivalPercent(Session& session) {
    const std::optional<Activity> festival = runningActivity(session, activities::MazeFestival);
    const std::vector<int64_t> bonus = festival ? festival->record().parameters : std::vector<int64_t>();
    return bonus.size() > 1 ? bonus[1] / 100 : 0;
}

// The side of the chosen hero, who fights alone, with the run's blessings. If the role no longer owns him, he fights as
// he was at the start of the run.
static Side championOf(Session& session, const Maze& run, const MazeHero& chosen) {
    const hero::Hero* const owned = session.role->hero(chosen.id);
    Team team{.heroes = {owned ? *owned : makeHero(chosen.configid, chosen.star, chosen.lv)}};
    team.heroes[0].id = chosen.id;
    team.line.heroid = {0, 0, 0, 0, chosen.id};
    Side side = teamSide(session, self(session), team);
    for (const int64_t blessing : run.bufflist)
        for (const List::Pair& gain : g_tab<TAB_LabyrinthBuff>(blessing)->u_Attribute.pairs())
            side.fighters[0].strengthen(gain.id, gain.count);
    side.scale(100 + festivalPercent(session));
    return side.startWithShares({{chosen.id, healthOf(chosen)}});
}

static void challenge(Session& session, Maze& run, int64_t number, MSG_MAZE_SELECTPOS_RESP& answer) {
    constexpr int64_t MIDDLE = 5;
    Boss& boss = standing(run, number);
    MazeHero& chosen = memberOf(run, run.selecthero);
    require(healthOf(chosen) > 0);
    Fight fought = fight(session, FIGHT_TYPE_9000, championOf(session, run, chosen),
                         monsterSide({{run.bossMonster(number), MIDDLE}}).startWithShares({{MIDDLE, boss.curhp}}));
    chosen.value = {0, fought.own.shares()[chosen.id]};
    boss.curhp = fought.foe.shares()[MIDDLE];
    answer.data = std::move(fought.data);
    if (fought.won) fell(run, boss);
}

// A new run begins six layers before the deepest one so far: their 30 guards suffice for the run's last goal.
Maze& mazeOf(Session& session) {
    Maze& run = kept(session);
    if (session.now() < run.resettime) return run;
    const int64_t deepest = std::exchange(run, {}).maxlayer;
    run.maxlayer = deepest;
    run.resettime = dayStart(session.now(), 2);
    enterLayer(run, std::max<int64_t>(deepest - LAYERS_BACK, 1));
    return run;
}

static const On refill(NewDay, [](Session& session) { kept(session).autonum = 0; });

static const On veteran(Veteran, [](Session& session) {
    Maze& run = mazeOf(session);
    std::map<int64_t, int64_t> byKind;
    for (const hero::Hero& hero : teamOf(*session.role, session.role->lineup(MAIN_LINEUP)).heroes)
        if (byKind.size() < PARTY) byKind[hero.configid] = hero.id;
    std::vector<int64_t> party;
    for (const auto& [kind, id] : byKind) party.push_back(id);
    setParty(session, party);
    enterLayer(run, 20);
    run.selecthero = party.front();
    run.herolist.back().value = {0, 6200};
    run.InterfaceData = {.hppotion = 2, .exorcism = 1, .summon = 1, .killnum = 5, .rewardindex = 1};
    run.bufflist = {2, 7, 2};
    for (const int64_t boss : {1, 2}) fell(run, standing(run, boss));
});

static const Handler state([](Session& session, const MSG_MAZE_OPEN_REQ&, MSG_MAZE_OPEN_RESP& answer) {
    Maze& run = mazeOf(session);
    for (MazeHero& one : run.herolist)  // they fight with their present strength
        if (const hero::Hero* const own = session.role->hero(one.id)) one = asMember(*own, healthOf(one));
    answer = {.curlayer = run.curlayer,
              .maxlayer = run.maxlayer,
              .mould = run.mould,
              .resettime = run.resettime,
              .selecthero = run.selecthero,
              .autonum = run.autonum,
              .info = run.InterfaceData,
              .shoplist = run.shoplist,
              .bufflist = run.bufflist,
              .herolist = run.herolist,
              .bosslist = run.bosslist,
              .openpos = run.openpos};
});

static const Handler begin([](Session& session, const MSG_MAZE_SETHERO_REQ& request, MSG_MAZE_SETHERO_RESP&) {
    require(session.role->player.lv >= g_tab<TAB_Island>(MazeMode)->OpenLv, ERR_LEVEL);
    setParty(session, request.id);
});

static const Handler select([](Session& session, const MSG_MAZE_SELECEHERO_REQ& request,
                               MSG_MAZE_SELECEHERO_RESP& answer) {
    Maze& run = started(session);
    require(healthOf(memberOf(run, request.id)) > 0);
    answer.id = run.selecthero = request.id;
});

static const Handler tapCell([](Session& session, const MSG_MAZE_SELECTPOS_REQ& request,
                                MSG_MAZE_SELECTPOS_RESP& answer) {
    Maze& run = started(session);
    if (const int64_t boss = bossOn(request.openpos))
        challenge(session, run, boss, answer);
    else
        answer.award = resolve(session, run, request.openpos, request.val);
    answer.herolist = run.herolist;
});

static const Handler collectCells([](Session& session, const MSG_MAZE_AUTOSELECTPOS_REQ& request,
                                     MSG_MAZE_AUTOSELECTPOS_RESP& answer) {
    Maze& run = started(session);
    for (const int64_t cell : request.openpos)
        if (!run.isOpen(cell)) collect(session, run, cell, answer);
    answer.info = run.InterfaceData;
    answer.openpos = run.openpos;
    answer.bufflist = run.bufflist;
});

static const Handler sweep([](Session& session, const MSG_MAZE_AUTOCHENALL_REQ&, MSG_MAZE_AUTOCHENALL_RESP&) {
    Maze& run = started(session);
    require(!run.isCleared() && session.role->player.fightpower >= globalValue(MAZE_SWEEP_POWER));
    require(run.sweepsLeft() > 0, ERR_NO_ATTEMPTS);
    run.autonum++;
    for (Boss& boss : run.bosslist)
        if (run.canChallenge(boss.pos)) {
            fell(run, boss);
            session.role->did(Won, 1, FIGHT_TYPE_9000);
        }
});

static const Handler descend([](Session& session, const MSG_MAZE_NEXTLAYER_REQ&, MSG_MAZE_NEXTLAYER_RESP& answer) {
    Maze& run = started(session);
    require(run.isCleared() && !run.isLastLayer());
    for (const item::Award& award : session.giveDrop(g_tab<TAB_LabyrinthMap>(run.curlayer)->Dropid))
        answer.list.push_back({.item = award.configid, .itemnum = award.count});
    enterLayer(run, run.curlayer + 1);
});

// A summoned merchant only sells one of his goods.
static const Handler buy([](Session& session, const MSG_MAZE_BUYSHOP_REQ& request, MSG_MAZE_BUYSHOP_RESP& answer) {
    std::vector<maze::Goods>& all = started(session).shoplist;
    const auto wanted = std::find_if(all.begin(), all.end(), [&](auto& one) { return one.pos == request.pos; });
    require(wanted != all.end() && !isSoldOut(*wanted) && request.num == 1, ERR_GOODS);
    session.pay({{wanted->costid, wanted->costnum}});
    answer.award = session.give({{wanted->itemid, wanted->itemnum}});
    for (maze::Goods& one : all)
        one.buycount += one.summon ? one.pos / STALL_PLACES == request.pos / STALL_PLACES : one.pos == request.pos;
    answer.goods = *wanted;
});

static const Handler heal([](Session& session, const MSG_MAZE_USEHPPOTION_REQ& request, MSG_MAZE_USEHPPOTION_RESP&) {
    Maze& run = started(session);
    require(request.id.size() == 1);
    MazeHero& hero = memberOf(run, request.id[0]);
    require(healthOf(hero) > 0 && healthOf(hero) < FULL_HEALTH);
    require(run.InterfaceData.hppotion-- > 0, ERR_NO_ITEM);
    require(run.InterfaceData.usehppotion++ < globalValue(MAZE_POTIONS), ERR_NO_ATTEMPTS);
    hero.value = {0, FULL_HEALTH};
});

// Poison leaves a boss at least 1 health.
static const Handler poison([](Session& session, const MSG_MAZE_USEEXORCISM_REQ& request, MSG_MAZE_USEEXORCISM_RESP&) {
    Maze& run = started(session);
    require(request.bossindex.size() == 1);
    Boss& boss = standing(run, request.bossindex[0]);
    require(run.InterfaceData.exorcism-- > 0, ERR_NO_ITEM);
    require(run.InterfaceData.useexorcism++ < globalValue(MAZE_EXORCISMS), ERR_NO_ATTEMPTS);
    boss.curhp = std::max<int64_t>(boss.curhp - POISON_HARM, 1);
});

static const Handler buyPoison([](Session& session, const MSG_MAZE_BUYPOISON_REQ& request, MSG_MAZE_BUYPOISON_RESP&) {
    started(session).InterfaceData.exorcism += counted(request.count, globalValue(MAZE_EXORCISMS));
    session.pay({{DIAMONDS, request.count * globalValue(MAZE_EXORCISM_PRICE)}});
});

static const Handler summon([](Session& session, const MSG_MAZE_USESUMMON_REQ&, MSG_MAZE_USESUMMON_RESP& answer) {
    Maze& run = started(session);
    require(run.InterfaceData.summon-- > 0, ERR_NO_ITEM);
    answer.shoplist = openStall(run, 0);
});

static const Handler claim([](Session& session, const MSG_MAZE_GETKILLREWARD_REQ&,
                              MSG_MAZE_GETKILLREWARD_RESP& answer) {
    Maze& run = started(session);
    const auto goal = run.nextGoal();
    require(goal && run.InterfaceData.killnum >= goal->Number, ERR_NOT_REACHED);
    run.InterfaceData.rewardindex++;
    answer.award = session.giveDrop(goal->Dropid);
    answer.data = run.InterfaceData;
});

static const OnRanking byLayer([](Session& session, int64_t type, std::optional<std::vector<ranking::Ranker>>& board) {
    if (type != MAZE_RANK) return;
    const Maze& run = mazeOf(session);
    board = rankAmongPeople(
        session, [](const Person& who) { return (who.stage - 60) / 14; }, run.maxlayer);
    for (ranking::Ranker& one : *board) {
        const bool own = one.id == session.role->player.id;
        one.param2 = (one.param - 1) * MAZE_CELLS + (own ? int64_t(run.openpos.size()) : one.id % MAZE_CELLS);
    }
});
}  // namespace practice
