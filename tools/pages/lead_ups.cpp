#include "pages/lead_ups.h"

#include <map>

#include "app/activity/ActBase.h"
#include "cache/ArenaCache.h"
#include "cache/ArenaHighCache.h"
#include "cache/CompetitionCache.h"
#include "cache/PlanewarCache.h"
#include "cache/PlayerCache.h"
#include "cache/TeamCache.h"
#include "cache/TopCompetitionCache.h"
#include "cache/ZoneCache.h"
#include "driver.h"
#include "frame/frame.h"
#include "practice/rules/league.h"
#include "practice/world.h"
#include "proto/expedition.h"
#include "proto/faction.h"
#include "tables/adventure.h"

namespace {
using LeadUp = std::function<void(Client&)>;
constexpr int64_t A_DAY = 24 * 3600;

template <class Request>
void askServer(Client& client, const Request& request) {
    send(request);
    client.advance(.2);
}
LeadUp comeAt(const char* when) {
    return [when](Client& client) { client.skipTo(when).logInAnew().advance(.2); };
}
void comeOnSeasonDay(Client& client, int day, const char* time) {
    client.skipTo("00:10").skipToSeasonDay(day).skipTo(time).logInAnew().advance(.2);
}
LeadUp waitForActivity(ActivityId id) {
    return [id](Client& client) {
        constexpr int cycle = 14;
        for (int day = 0; day < cycle && !findActivity(id); day++) client.skip(A_DAY).logInAnew();
    };
}
void gainLevel(Client&) { g_player.last_lv = g_player.lv - 1; }
void waitForOffer(Client& client, const Bet& bet) {
    for (int step = 0; step < 100 && !bet.match; step++) client.skip(10).advance(1);
}

// --- the all-hero arena ---
void matchRival(Client& client) { askServer(client, competition::MSG_COMPETITION_MATCHING_REQ{}); }
void fightSeries(Client& client) {
    matchRival(client);
    askServer(client, competition::MSG_COMPETITION_CHALLENGE_REQ{});
    askServer(client, competition::MSG_COMPETITION_WARRECORD_REQ{});
}
void lookAtTier(Client& client) {
    askServer(client, competition::MSG_COMPETITION_RANK_REQ{CompetitionCache->getMyRank()});
}
void lookAtStandardHero(Client& client) {
    askServer(client, competition::MSG_COMPETITION_HERO_REQ{11512, CompetitionCache->score});
}

// --- the other arenas ---
void winInArena(Client&) {
    ArenaState& arena = *ArenaCache;
    if (arena.ArenaRankList.empty()) return;
    const Ranked& rival = arena.ArenaRankList.back();
    arena.other = rival.who;
    arena.playerLastScore = arena.myScore - 18;
    arena.otherOldScore = rival.value, arena.otherScore = rival.value - 12;
}
void winOnLadder(Client&) { ZoneCache->lastRank = 52, ZoneCache->myRank = 37; }
void waitForChampionBet(Client& client) {
    comeAt("wed 21:04")(client);
    waitForOffer(client, ArenaHighCache->guessed);
}
void sitOutChampionship(Client& client) {
    waitForChampionBet(client);
    comeAt("23:00")(client);
    askServer(client, arena::MSG_ARENA_CHAMP_INIT_REQ{});
}
void signUpForLeague(Client& client) {
    while (league::periodAt(client.world().now()) != league::Challenge) client.skip(3600);
    client.advance(1);
    practice::LeagueTeam& own = practice::leagueTeam(client.session());
    own.record = {.id = 1, .name = "晨星小队"};
    own.record.signup = 1, own.record.championid = client.role().player.id;
    const auto& mates = practice::people(client.session().serverid);
    own.members = {own.record.championid, mates.at(20).id, mates.at(21).id};
    own.record.line.playerid = own.members;
    own.score = league::startingScore();
    client.logInAnew();
}

// --- the supreme competition ---
void winRankMatch(Client&) {
    TopCompetitionState& state = *TopCompetitionCache;
    state.lastMatch = {.currank = state.currank,
                       .oldrank = state.currank,
                       .rankscore = state.rankscore,
                       .oldrankscore = state.rankscore - 25,
                       .elitescore = state.elitescore,
                       .oldelitescore = state.elitescore - 10};
}
void lookAtArea(Client& client) {
    askServer(client, topcompetition::MSG_TOPCOMPETITION_RANK_REQ{TopCompetitionCache->curzoneid});
}
void enterPeak(Client& client) {
    comeOnSeasonDay(client, 19, "12:00");
    client.open("UISupremeFight").advance(.5);  // it gives him his line-ups
    askServer(client, topcompetition::MSG_TOPCOMPETITION_GETRIVAL_REQ{});
}
void climbPeak(Client& client) {
    enterPeak(client);
    if (TopCompetitionCache->rivallist.empty()) return;
    askServer(client,
              topcompetition::MSG_TOPCOMPETITION_PRECHALLENGE_REQ{TopCompetitionCache->rivallist.back().currank});
    askServer(client, topcompetition::MSG_TOPCOMPETITION_WARRECORD_REQ{0, 1});
}
void waitForFinalBet(Client& client) {
    comeOnSeasonDay(client, 21, "20:00");
    waitForOffer(client, TopCompetitionCache->final.bet);
}
void seeFinalOut(Client& client) { comeOnSeasonDay(client, 21, "23:00"); }

// --- adventures and the guild ---
void meetMerchant(Client&) {
    PlanewarCache->mapData = {{.location = 2,
                               .status = invasion::gs_select,
                               .gtype = invasion::gt_shop,
                               .goods = {{1, invasion::LIFE_CRYSTAL, 1, 8002, 80, 0, 1, 8000},
                                         {2, 1001, 200, 8001, 60000, 0, 2, 7500},
                                         {3, 1003, 1, 8002, 150, 1, 1, 7000}}}};
}
void findRelics(Client&) {
    planewar::Grid cell{.location = 2, .status = invasion::gs_select, .gtype = invasion::gt_relics};
    const auto relics = g_tabSrc<TAB_ConquerSkill>();
    for (size_t third = 0; third < 3; third++) cell.skillids.push_back(relics[relics.size() * third / 3].SkillId);
    PlanewarCache->mapData = {cell};
}
void reachCamp(Client& client) {
    const std::vector<hero::Hero>& heroes = client.role().heroes;
    expedition::MSG_EXPEDITION_ASSISTANCE_RESP offer;
    for (size_t i = 0; i < 3; i++) offer.assistance.push_back({.hero = heroes.at(i)});
    client.world().answer(offer);
}
void listGuildMembers(Client& client) { askServer(client, faction::MSG_FACTION_MEMBER_REQ{}); }
}  // namespace

void leadUpTo(std::string_view screen, Client& client) {
    static const std::map<std::string_view, LeadUp> all = {
        {"UIActivityBackGift", waitForActivity({1039, 1})},
        {"UIActivityBackOff", waitForActivity({1039, 1})},
        {"UIActivityCaden", waitForActivity({1002, 2})},
        {"UIActivityLimiteSpecial", waitForActivity({1026, 3})},
        {"UIActivityNote", waitForActivity({1006, 1})},
        {"UIActivityWork", comeAt("sat 12:00")},
        {"UIAllHeroFightNow", matchRival},
        {"UIAllHeroLevel", lookAtTier},
        {"UIAllHeroMessage", lookAtStandardHero},
        {"UIAllHeroVideo", fightSeries},
        {"UIAllHeroVideoList", fightSeries},
        {"UIAllHeroWin", fightSeries},
        {"UIArenaEnd", winInArena},
        {"UIArenaHigh", comeAt("wed 21:10")},
        {"UIArenaHighGuessCost", waitForChampionBet},
        {"UIArenaHighRecords", sitOutChampionship},
        {"UIArenaHighSettle", sitOutChampionship},
        {"UIChampionSelect", findRelics},
        {"UIChampionShop", meetMerchant},
        {"UIContest", comeAt("sun 20:10")},
        {"UIContestCamp", comeAt("sun 20:10")},
        {"UIContestFight", comeAt("sun 20:10")},
        {"UIContestFightGuess", comeAt("sun 20:10")},
        {"UIContestVideo", comeAt("sun 21:00")},
        {"UIExpedSelectHero", reachCamp},
        {"UIFeedback", waitForActivity({1032, 1})},
        {"UIGuildInheritRank", listGuildMembers},
        {"UIGuildWar", comeAt("wed 20:00")},
        {"UIGuildWarBox", comeAt("wed 22:30")},
        {"UIGuildWarList", comeAt("wed 20:00")},
        {"UIGuildWarLog", comeAt("wed 20:00")},
        {"UIGuildWarRank", comeAt("wed 20:00")},
        {"UIGuildlSelectHeader", listGuildMembers},
        {"UIHeroRaceArray", signUpForLeague},
        {"UIHeroRaceChoose", signUpForLeague},
        {"UIHeroRaceFight", signUpForLeague},
        {"UILevelUp", gainLevel},
        {"UIMartialArts", comeAt("sat 12:00")},
        {"UIMartialArtsWin", winOnLadder},
        {"UIPlayerLevelUp", gainLevel},
        {"UISupremeFightRace", lookAtArea},
        {"UISupremeFightWin", winRankMatch},
        {"UISupremeFinal", waitForFinalBet},
        {"UISupremeFinalGuessCost", waitForFinalBet},
        {"UISupremeHeatsWin", climbPeak},
        {"UISupremePeakNow", enterPeak},
        {"UISupremeRank", enterPeak},
        {"UISupremeRedBag", seeFinalOut},
        {"UISupremeVideoList", climbPeak},
        {"UISupremeVideos", climbPeak},
        {"UISvip", waitForActivity({1032, 2})},
    };
    const auto found = all.find(screen);
    if (found == all.end()) return;
    found->second(client);
    g_manager->cleanAll();  // the notices that have come up on the way
}
