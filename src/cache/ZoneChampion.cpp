#include "cache/ZoneChampion.h"

#include "cache/ZoneCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "frame/gains.h"
#include "frame/game_user_default.h"
#include "tables/ladder.h"

using namespace zone;

Module<ZoneChampionState> ZoneChampion;

ZoneChampionState::ZoneChampionState() {
    on([this](const MSG_ZONE_CHAMP_INIT_RESP& answer) { inintMainData(answer); });
    on([](const MSG_ZONE_CHAMP_START_RESP&) {
        GameUserDefault::setString(Words{g_player.id, "ZonematchEnd"}.text, "1");
        send(MSG_ZONE_CHAMP_INIT_REQ{});
    });
    on([this](const MSG_ZONE_CHAMP_UPDATE_RESP& push) { sectionBegan(push); });
    on([this](const MSG_ZONE_CHAMP_END_RESP&) {
        send(MSG_ZONE_CHAMP_INIT_REQ{});
        moveTo(0, 0, 0, 0);
    });
    on([this](const MSG_ZONE_CHAMP_STAGE_RESP& answer) { takeStage(answer); });
    on([this](const lineup::MSG_LINEUP_SAVE_RESP&) {  // maybe the line-up for the player's next match
        if (section && getMyMatch()) send(MSG_ZONE_CHAMP_STAGE_REQ{.stage = stage});
    });
    on([this](const MSG_ZONE_CHAMP_VERSUS_RESP& push) {
        if (Match* own = const_cast<Match*>(getMyMatch())) {
            const Match told = readMatch(push.versus);
            own->atk = told.atk;
            own->def = told.def;
        }
    });
    on([this](const MSG_ZONE_CHAMP_RANK_RESP& answer) {
        ArenaRankList = openToPraise(ranked(answer.actor, &Actor::score), answer.praise);
        for (const Ranked& row : ArenaRankList)
            if (isMe(row.who)) {
                myRank = row.place;
                myScore = row.value;
            }
    });
    on([this](const MSG_ZONE_CHAMP_LOG_RESP& answer) { matchLog = readReports(answer.log); });
    on([this](const MSG_ZONE_CHAMP_GUESS_LIST_RESP& answer) { takeWagers(answer.log); });
    on([this](const MSG_ZONE_CHAMP_GUESS_INFO_RESP& answer) { initCurrGuessList(answer); });
    on([this](const MSG_ZONE_CHAMP_GUESS_UPDATE_RESP& push) { takeOdds(push); });
    on([this](const MSG_ZONE_CHAMP_GUESS_MONEY_RESP& push) { guessMoney = push.guessnum; });
    on([](const MSG_ZONE_CHAMP_GUESS_AWARD_RESP& push) { g_award(push.award); });
    on([this](const MSG_ZONE_CHAMP_BULLET_LIST_RESP& push) { takeBullets(push.bullet); });
    on([this](const MSG_ZONE_CHAMP_SEND_BULLET_RESP& push) { takeBullets(push.bullet); });
}

bool ZoneChampionState::isMe(const PlayerCard& who) const {
    const int64_t actorid = ZoneCache->actorid;
    return actorid ? who.zoneId == actorid : ::isMe(who);
}

List ZoneChampionState::sectionSeconds() const { return sectionSecondsOf<TAB_LadderRule>(stage, round); }

Phase ZoneChampionState::window() {
    const int opens = weekSecond(6, 12, 0), closes = weekSecond(7, 13, 0);
    const int64_t week = weekSecond(g_server_time) > closes ? dayStart(g_server_time, 1) : g_server_time;
    return {1, timeInWeek(week, opens), timeInWeek(week, closes)};
}

// When the current section began. The server doesn't say it, so it is computed from the start of the tournament and
// TAB_LadderRule. If the server doesn't follow that schedule, the section begins now.
int64_t ZoneChampionState::scheduledSectionTime() const {
    int64_t time = starTime;
    for (const TAB_LadderRule& rule : g_tabSrc<TAB_LadderRule>())
        for (size_t index = 0; index < rule.u_SectionTime.size(); index++) {
            const int64_t end = time + rule.u_SectionTime[index];
            if (rule.Stage == stage && rule.Round == round && int64_t(index) + 1 == section)
                return time <= g_server_time && g_server_time <= end ? time : g_server_time;
            time = end;
        }
    return g_server_time;
}

void ZoneChampionState::inintMainData(const MSG_ZONE_CHAMP_INIT_RESP& answer) {
    takeStanding(answer);
    moveTo(answer.stage, answer.round, answer.section, 0);
    section_time = scheduledSectionTime();
    ArenaMaininfo = openToPraise(ranked(answer.actor, &Actor::score), answer.praise);
    for (const int64_t asked : {arena::cs_selection, arena::cs_eliminate, arena::cs_semifinals})
        send(MSG_ZONE_CHAMP_STAGE_REQ{.stage = asked});
    send(MSG_ZONE_CHAMP_RANK_REQ{});
    if (section) send(MSG_ZONE_CHAMP_GUESS_INFO_REQ{});
}

// The answer doesn't say on whom the player has bet. If the match is still the same, keep what is known.
void ZoneChampionState::initCurrGuessList(const MSG_ZONE_CHAMP_GUESS_INFO_RESP& answer) {
    const bool placed = answer.vs.guessed == 1, same = answer.vs.versusid == guessed.match.id;
    guessed = {readMatch(answer.vs), answer.atk_odds, answer.def_odds, placed, placed && same ? guessed.chosen : 0};
    guessed.match.stage = stage;
    guessed.match.round = round;
}

void ZoneChampionState::sectionBegan(const MSG_ZONE_CHAMP_UPDATE_RESP& push) {
    if (hasMissed(push.stage, push.round, push.section)) send(MSG_ZONE_CHAMP_INIT_REQ{});
    moveTo(push.stage, push.round, push.section, 0);
    section_time = scheduledSectionTime();
    if (section != arena::cs_guess) send(MSG_ZONE_CHAMP_STAGE_REQ{.stage = stage});
    if (section == arena::cs_ready) remind(true);
    send(MSG_ZONE_CHAMP_GUESS_INFO_REQ{});  // in the last section the answer has the winner and the battle
    if (section == arena::cs_battle) send(MSG_ZONE_CHAMP_RANK_REQ{});
}
