#include "app/league/league_widgets.h"

#include "frame/frame.h"
#include "kit/icon.h"
#include "tables/player.h"

namespace league {
Cards cardsOf(const std::vector<team::Member>& members, const std::string& instance) {
    Cards cards;
    const std::optional<int64_t> number = g_wholeNumber(instance);
    for (const team::Member& member : members) {
        PlayerCard& card = cards.emplace_back(readPlayer(member));
        if (number)
            card.instance = *number;
        else
            card.instanceWord = instance;
    }
    return cards;
}

Cards cardsOf(const team::TeamLine& line) {
    Cards cards;
    for (const team::LogMember& member : line.members) cards.push_back(readPlayer(member));
    return cards;
}

int64_t powerOf(const Cards& cards) {
    int64_t sum = 0;
    for (const PlayerCard& card : cards) sum += card.power;
    return sum;
}

Team mateOf(const team::Member& member) {
    Team mate = readTeam(member);
    mate.totems.clear();
    return mate;
}

void drawSeats(Node& panel, const Cards& cards, Heads heads) {
    for (size_t index = 0; index < TEAM_SIZE; index++) {
        Node* const seat = panel.role(Words{"seat", index + 1}.text);
        if (!seat) continue;
        const bool taken = index < cards.size();
        if (Node* head = seat->role("head")) head->setVisible(taken);
        if (Node* vacant = seat->role("vacant")) vacant->setVisible(!taken);
        if (!taken) continue;
        const PlayerCard& card = cards[index];
        const Fn look = [card] { lookAt(card); };
        drawPlayer(*seat, card, heads == Heads::Tappable && card.id ? look : nullptr);
    }
}

void drawStrip(Node& row, const Team& team, std::vector<hero::Hero> heroes) {
    const int onField = int(heroes.size());
    if (team.reliefer.configid > 0) heroes.push_back(team.reliefer);
    const auto owner = std::make_shared<Team>(team);
    row.role("strip")->fill(std::move(heroes), [owner, onField](Node& cell, const hero::Hero& hero, int index) {
        hero::Hero shown = hero;
        shown.id = 0;  // otherwise it would count as the player's own hero of that id
        showIcon(cell, heroIcon(shown, {.reliefer = index >= onField}));
        cell.onTap([owner, hero] { showHeroOf(*owner, hero); });
    });
}

void setUsable(Node& button, bool usable) { button.setGrey(!usable).setTouchable(usable); }

std::string serverTag(int64_t serverid) { return Words{"(", serverid, g_getStrById(58 /*区*/), ")"}.text; }
std::string conditionText(int64_t least) { return least ? g_getBigNumString(least) : g_getStrById(2409 /*无限制*/); }

std::string battleScore(const FightLogs& battles) {
    const auto won = size_t(std::count_if(battles.begin(), battles.end(), [](auto& one) { return one.result == 1; }));
    return Words{won, ":", battles.size() - won}.text;
}

bool checkCaptainRights() {
    if (!TeamCache->hasCaptainRights()) g_showTipsById(2317 /*只有队长可以操作*/);
    return TeamCache->hasCaptainRights();
}

bool checkAttempts() {
    if (TeamCache->attemptsLeft() <= 0) g_showTipsById(1991 /*挑战次数已用完*/);
    return TeamCache->attemptsLeft() > 0;
}

FightingOrder FightingOrder::stored() {
    const team::Line& line = TeamCache->myTeamInfo.line;
    FightingOrder order{line.playerid};
    order.playerIds.resize(std::min(order.playerIds.size(), TEAM_SIZE));
    const bool listed = std::count(order.playerIds.begin(), order.playerIds.end(), line.hideid) > 0;
    if (listed && TeamCache->member(line.hideid)) order.hidden = line.hideid;
    return order;
}

void FightingOrder::moveUp(size_t position) {
    if (position >= 2 && position <= playerIds.size()) std::swap(playerIds[position - 2], playerIds[position - 1]);
}

static constexpr const char* SAMPLE_NAMES[TEAM_SIZE] = {"沈扶桑", "叶不眠", "洛停云"};

static int64_t sampleHead(int64_t number) {
    const auto heads = g_tabSrc<TAB_RoleHead>();
    return heads.size() ? heads[size_t(number) * 5 % heads.size()].id : 0;
}

std::shared_ptr<team::RivalTeam> sampleRival() {
    const Team own = ownTeam();
    auto rival = std::make_shared<team::RivalTeam>(team::RivalTeam{.teamid = 1, .teamname = "暮色旅团", .score = 1180});
    for (int64_t id = 1; id <= int64_t(TEAM_SIZE); id++) {
        team::Actor actor{.playerid = id,
                          .name = SAMPLE_NAMES[id - 1],
                          .lv = own.who.level,
                          .power = own.who.power - 40000 * id,
                          .headid = sampleHead(id)};
        actor.hidden = 2;
        rival->teamlist.push_back({.actor = actor, .hero = own.heroes, .lineup = own.lineup});
    }
    return rival;
}

std::shared_ptr<FightLogs> sampleFight() {
    const Team own = ownTeam();
    const auto membersFrom = [&](int64_t first) {
        std::vector<team::LogMember> members;
        for (int64_t id = first; id < first + int64_t(TEAM_SIZE); id++)
            members.push_back({.id = id, .lv = own.who.level, .power = own.who.power, .headid = sampleHead(id)});
        return members;
    };
    team::FightLog battle{.create_time = g_server_time, .result = 1, .round = 4, .maxround = 20};
    battle.ack =
        battle.def = {.name = own.who.name, .power = own.who.power, .lineup = own.lineup, .herolist = own.heroes};
    battle.ackline = {.result = 1,
                      .fightpower = powerOf({own.who}),
                      .rank = 41,
                      .oldrank = 44,
                      .score = 1025,
                      .oldscore = 1000,
                      .serverid = 1,
                      .members = membersFrom(1),
                      .name = "晨星小队"};
    battle.defline = {.result = 0,
                      .fightpower = powerOf({own.who}),
                      .rank = 9,
                      .oldrank = 8,
                      .score = 1286,
                      .oldscore = 1300,
                      .serverid = 2,
                      .members = membersFrom(4),
                      .name = "暮色旅团"};
    return std::make_shared<FightLogs>(2, battle);
}
}  // namespace league
