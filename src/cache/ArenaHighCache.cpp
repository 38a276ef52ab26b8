#include "cache/ArenaHighCache.h"

#include "cache/player.h"
#include "frame/durations.h"
#include "frame/frame.h"
#include "frame/gains.h"
#include "frame/game_user_default.h"
#include "frame/week.h"
#include "tables/arena.h"
#include "tables/global_value.h"

using namespace arena;

Module<ArenaHighState> ArenaHighCache;

static constexpr int64_t REMINDED_FROM = 8, CELEBRATES_FROM = 9;  // player levels

ArenaHighState::ArenaHighState() {
    on([this](const MSG_ARENA_CHAMP_INIT_RESP& answer) { inintMainData(answer); });
    on([this](const MSG_ARENA_CHAMP_START_RESP&) { started(); });
    on([this](const MSG_ARENA_CHAMP_UPDATE_RESP& push) { sectionBegan(push); });
    on([this](const MSG_ARENA_CHAMP_END_RESP&) { ended(); });
    on([this](const MSG_ARENA_CHAMP_STAGE_RESP& answer) { takeStage(answer); });
    on([this](const MSG_ARENA_CHAMP_VERSUS_RESP& answer) { currMatch = readMatch(answer.versus); });
    on([this](const MSG_ARENA_CHAMP_GUESS_INFO_RESP& answer) { initCurrGuessList(answer); });
    on([this](const MSG_ARENA_CHAMP_GUESS_UPDATE_RESP& push) { takeOdds(push); });
    on([](const MSG_ARENA_CHAMP_GUESS_AWARD_RESP& push) { g_award(push.award); });
    // The stored matches may belong to a tournament that has ended meanwhile.
    on([this](const player::MSG_PLAYER_ENTER_SECEN_RESP&) { forgetMatches(); });
    listenToLists();
}

void ArenaHighState::listenToLists() {
    static const auto latestFirst = g_sort_table_max(&Report::stage, &Report::round);
    on([this](const MSG_ARENA_CHAMP_RANK_RESP& answer) {
        ArenaRankList = openToPraise(ranked(answer.rodeo, &Rodeo::score), answer.praise);
        for (const Ranked& row : ArenaRankList)
            if (isMe(row.who)) {
                myRank = row.place;
                myScore = row.value;
                myPraise = row.praise;
            }
    });
    on([this](const MSG_ARENA_CHAMP_LOG_RESP& answer) {
        matchLog = readReports(answer.log);
        std::stable_sort(matchLog.begin(), matchLog.end(), latestFirst);
    });
    on([this](const MSG_ARENA_CHAMP_GUESS_LIST_RESP& answer) {
        takeWagers(answer.log);
        std::stable_sort(guessListData.begin(), guessListData.end(),
                         [](const Wager& a, const Wager& b) { return latestFirst(a.report, b.report); });
    });
    on([this](const MSG_ARENA_CHAMP_BULLET_LIST_RESP& answer) {
        sorv.list.clear();
        takeBullets(answer.bullet);
    });
    on([this](const MSG_ARENA_CHAMP_SEND_BULLET_RESP& push) {
        sorv.add({push.bullet.playerid, push.bullet.context}, globalValue(BULLET_PAUSE));
    });
}

bool ArenaHighState::isMe(const PlayerCard& who) const { return who.id == g_player.id; }
int64_t ArenaHighState::coins() const { return g_player.guess_money; }
bool ArenaHighState::guessRed() const { return section == cs_guess && !guessed.placed; }
List ArenaHighState::sectionSeconds() const { return sectionSecondsOf<TAB_ChampionRule>(stage, round); }

// --- the week ---

int64_t ArenaHighState::beginOn(int day) {
    const int64_t clock = globalValue(CHAMPION_START_CLOCK);  // 2105 is 21:05
    return ArenaCache->dayOfWeek(day) + clock / 100 * HOUR + clock % 100 * MINUTE;
}

int64_t ArenaHighState::endOn(int day) {  // CHAMPION_SECONDS may be more than the rounds take
    int64_t rounds = 0;
    for (const TAB_ChampionRule& rule : g_tabSrc<TAB_ChampionRule>())
        for (const int64_t seconds : rule.u_SectionTime) rounds += seconds;
    return beginOn(day) + std::min(rounds, globalValue(CHAMPION_SECONDS));
}

int ArenaHighState::dayInView() {
    return g_server_time < ArenaCache->dayOfWeek(FIRST_DAY + 1) ? FIRST_DAY : SECOND_DAY;
}

void ArenaHighState::followClock() {
    const int day = dayInView();
    const bool first = day == FIRST_DAY;
    if (g_server_time < beginOn(day))
        matchState = first ? BeforeFirst : BeforeSecond;
    else if (g_server_time < endOn(day) - MINUTE)  // the client's clock may be behind when the tournament ends
        matchState = first ? DuringFirst : DuringSecond;
    else if (g_server_time < ArenaCache->dayOfWeek(day + 1))
        matchState = first ? AfterFirst : AfterSecond;
    else
        matchState = WeekOver;
}

static std::string keyOf(ArenaHighState::Notice notice) {
    return Words{g_player.id, notice == ArenaHighState::Winners ? "matchEnd" : "matchSettle"}.text;
}

bool ArenaHighState::isDue(Notice notice) { return GameUserDefault::getString(keyOf(notice)) == "1"; }
void ArenaHighState::setDue(Notice notice, bool due) { GameUserDefault::setString(keyOf(notice), due ? "1" : "0"); }

// --- a tournament ---

void ArenaHighState::inintMainData(const MSG_ARENA_CHAMP_INIT_RESP& answer) {
    takeStanding(answer);
    // Between two tournaments the answer has no start time, so the stored matches may be from last week.
    if (const int64_t today = dayStart(g_server_time); std::exchange(_matchesOf, today) != today) forgetMatches();
    moveTo(answer.stage, answer.round, answer.section, answer.section_time);
    ArenaMaininfo = openToPraise(ranked(answer.rodeo, &Rodeo::score), answer.praise);
    if (starTime && stage)
        matchState = Running;
    else
        followClock();
    askMissingMatches();
    const bool missed = matchState != Running && g_player.lv >= CELEBRATES_FROM && isDue(Winners);
    if (std::exchange(_g_show_winer, false) || missed) g_openDlgWithName("UIArenaHighWiner");
}

void ArenaHighState::askMissingMatches() const {
    const bool held = matchState == BeforeSecond || matchState == AfterFirst || matchState == AfterSecond;
    if ((matchState != Running && !held) || !matchesOf(cs_semifinals).empty()) return;
    const int64_t last = held ? int64_t(cs_semifinals) : std::min<int64_t>(stage, cs_semifinals);
    for (int64_t asked = cs_selection; asked <= last; asked++) send(MSG_ARENA_CHAMP_STAGE_REQ{.stage = asked});
    if (held || section == cs_guess) send(MSG_ARENA_CHAMP_GUESS_INFO_REQ{});
}

void ArenaHighState::initCurrGuessList(const MSG_ARENA_CHAMP_GUESS_INFO_RESP& answer) {
    if (!answer.atk_odds || !answer.def_odds) return;
    guessed = {readMatch(answer.vs), answer.atk_odds, answer.def_odds, answer.guessed == 1, answer.guessid};
    guessed.match.stage = stage;
    guessed.match.round = round;
}

void ArenaHighState::sectionBegan(const MSG_ARENA_CHAMP_UPDATE_RESP& push) {
    if (hasMissed(push.stage, push.round, push.section)) send(MSG_ARENA_CHAMP_INIT_REQ{});
    moveTo(push.stage, push.round, push.section, push.sectime);
    if (section != cs_guess) send(MSG_ARENA_CHAMP_STAGE_REQ{.stage = stage});
    if (section == cs_ready && g_player.lv >= REMINDED_FROM) remind(false);
    send(MSG_ARENA_CHAMP_GUESS_INFO_REQ{});
    if (section == cs_battle) send(MSG_ARENA_CHAMP_RANK_REQ{});
}

void ArenaHighState::started() {
    setDue(Winners, true);
    send(MSG_ARENA_CHAMP_INIT_REQ{});
    moveTo(cs_selection, 1, cs_ready, g_server_time);
    forgetMatches();
    currMatch = {};
    ArenaRankList.clear();
    send(MSG_ARENA_CHAMP_STAGE_REQ{.stage = cs_selection});
    send(MSG_ARENA_CHAMP_RANK_REQ{});  // so that the ranking matches the player's new place
}

void ArenaHighState::ended() {
    moveTo(0, 0, 0, 0);
    _g_show_winer = myScore && g_player.lv >= CELEBRATES_FROM;
    setDue(Settlement, true);
    send(MSG_ARENA_CHAMP_INIT_REQ{});
}
