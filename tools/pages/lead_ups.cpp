#include "pages/lead_ups.h"

#include <map>

#include "app/activity/ActBase.h"
#include "cache/ArenaCache.h"
#include "cache/ArenaHighCache.h"
#include "cache/CompetitionCache.h"
#include "cache/ContestCache.h"
#include "cache/ExpeditionCache.h"
#include "cache/GuildCache.h"
#include "cache/MazeCache.h"
#include "cache/PlanewarCache.h"
#include "cache/TeamCache.h"
#include "cache/TopCompetitionCache.h"
#include "cache/ZoneCache.h"
#include "cache/player.h"
#include "driver.h"
#include "frame/config.h"
#include "frame/frame.h"
#include "frame/guide.h"
#include "kit/battle_overlays.h"
#include "practice/rules/champion.h"
#include "practice/rules/guild.h"
#include "practice/rules/league.h"
#include "practice/world.h"
#include "proto/expedition.h"
#include "proto/faction.h"
#include "proto/warreport.h"
#include "tables/adventure.h"

namespace {
using LeadUp = std::function<void(Client&)>;
constexpr int64_t A_DAY = 24 * 3600, STAKE = 100;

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
        constexpr int CYCLE = 14;
        for (int day = 0; day < CYCLE && !findActivity(id); day++) client.skip(A_DAY).logInAnew();
    };
}

void gainLevel(Client&) { g_player.last_lv = g_player.lv - 1; }

void waitForOffer(Client& client, const Bet& bet) {
    for (int step = 0; step < 100 && !bet.match; step++) client.skip(10).advance(1);
}

// Uses the role's first line-up for a mode that has its own.
void lineUpFor(Client& client, int64_t type) {
    lineup::Lineup line = client.role().lineup(MAIN_LINEUP);
    line.lineuptype = type;
    client.role().setLineup(line);
    client.logInAnew();
}

void postNotices(Client& client) {
    client.web(console_ip_notice_address + "/master/GM/api/writNoinfo",
               R"({"notics": [{"title": "新服开放", "flag": "1", "content": "新的服务器已经开放，欢迎加入。"}]})");
}

void collectReports(Client& client) {
    for (const int64_t id : {1601, 1802, 2601})
        askServer(client, warreport::MSG_WARREPORT_COLLECTION_REQ{.id = id, .optype = 1});
}

// --- the all-hero arena ---
void matchRival(Client& client) { askServer(client, competition::MSG_COMPETITION_MATCHING_REQ{}); }

void fightSeries(Client& client) {
    matchRival(client);
    askServer(client, competition::MSG_COMPETITION_CHALLENGE_REQ{});
    askServer(client, competition::MSG_COMPETITION_WARRECORD_REQ{});
}

void lookAtTier(Client& client) {
    askServer(client, competition::MSG_COMPETITION_RANK_REQ{.rank = CompetitionCache->getMyRank()});
}

void lookAtStandardHero(Client& client) {
    askServer(client, competition::MSG_COMPETITION_HERO_REQ{.heroid = 11512, .score = CompetitionCache->score});
}

// --- the other arenas ---
void winInArena(Client&) {
    ArenaState& arena = *ArenaCache;
    if (arena.ArenaRankList.empty()) return;
    const Ranked& rival = arena.ArenaRankList.back();
    arena.other = rival.who;
    arena.playerLastScore = arena.myScore - 18;
    arena.otherOldScore = rival.value;
    arena.otherScore = rival.value - 12;
}

void fightInArena(Client& client) {
    for (size_t fight = 0; fight < 3; fight++) {
        askServer(client, arena::MSG_ARENA_RANK_TARGET_REQ{});
        askServer(client, arena::MSG_ARENA_RANK_CHALLENGE_REQ{.playerid = ArenaCache->ArenaRank.at(fight).playerid});
        client.skip(600);
    }
}

void fightOnLadder(Client& client) {
    comeAt("sat 12:00")(client);
    for (int fight = 0; fight < 3; fight++) {
        askServer(client, zone::MSG_ZONE_ARENA_TARGET_REQ{});
        askServer(client, zone::MSG_ZONE_ARENA_BATTLE_REQ{.rank = ZoneCache->ZoneChallengePlayer.at(0).rank});
        client.skip(600);
    }
}

void winOnLadder(Client&) {
    ZoneCache->lastRank = 52;
    ZoneCache->battleRank = 37;
}

void waitForChampionBet(Client& client) {
    comeAt("wed 21:04")(client);
    waitForOffer(client, ArenaHighCache->guessed);
}

void sitOutChampionship(Client& client) {
    client.role().give({{BET_COIN, STAKE}});
    waitForChampionBet(client);
    for (int step = 0; step < 20 && !ArenaHighCache->guessed.placed; step++) {
        askServer(client, arena::MSG_ARENA_CHAMP_GUESS_INFO_REQ{});
        askServer(client,
                  arena::MSG_ARENA_CHAMP_GUESS_REQ{.playerid = ArenaHighCache->guessed.match.atk.who.id, .num = STAKE});
        client.skip(10).advance(1);
    }
    comeAt("23:00")(client);
    askServer(client, arena::MSG_ARENA_CHAMP_INIT_REQ{});
}

void waitForLeague(Client& client) {
    while (league::periodAt(client.world().now()) != league::Challenge) client.skip(3600);
    client.advance(1);
}

void foundTeam(Client& client) {
    waitForLeague(client);
    askServer(client, team::MSG_TEAM_CREATE_REQ{.name = "晨星小队"});
    client.advance(2);
}

void signUpForLeague(Client& client) {
    waitForLeague(client);
    practice::LeagueTeam& own = practice::leagueTeam(client.session());
    own.record = {.id = 1, .name = "晨星小队"};
    own.record.signup = 1;
    own.record.championid = client.role().player.id;
    const auto& mates = practice::people(client.session().serverid);
    own.members = {own.record.championid, mates.at(20).id, mates.at(21).id};
    own.record.line.playerid = own.members;
    own.score = league::startingScore();
    client.logInAnew();
}

void fightInLeague(Client& client) {
    signUpForLeague(client);
    const std::vector<int64_t> order = practice::leagueTeam(client.session()).members;
    g_submit(team::MSG_TEAM_MATCHING_REQ{}, [order](const team::MSG_TEAM_MATCHING_RESP& answer) {
        for (const team::RivalTeam& rival : answer.rivallist)
            send(team::MSG_TEAM_CHALLENGE_REQ{.playerid = order, .hidden = order.back(), .teamid = rival.teamid});
    });
    client.advance(.5);
}

// --- the contest of three roads ---
void enrolInContest(Client& client) {
    comeAt("fri 12:00")(client);
    askServer(client, compet::MSG_COMPET_ENROLL_REQ{});
}

void marchInContest(Client& client) {
    enrolInContest(client);
    comeAt("sun 09:00")(client);
}

void betOnContest(Client& client) {
    comeAt("sun 20:00")(client);
    for (int step = 0; step < 30; step++) {
        if (ContestCache->info.section == compet::bs_guess)
            g_submit(compet::MSG_COMPET_GUESS_INFO_REQ{}, [](const compet::MSG_COMPET_GUESS_INFO_RESP& offer) {
                if (!offer.guessed) send(compet::MSG_COMPET_GUESS_REQ{.playerid = offer.atk.id, .num = STAKE});
            });
        client.advance(.2).skip(30).advance(1);
    }
}

// --- the supreme competition ---
void matchInTier(Client& client) {
    client.open("UISupremeFight").advance(.5);  // this screen saves the line-ups that he needs
    askServer(client, topcompetition::MSG_TOPCOMPETITION_MATCHING_REQ{});
}

void fightInTier(Client& client) {
    for (int fight = 0; fight < 3; fight++) {
        matchInTier(client);
        askServer(client, topcompetition::MSG_TOPCOMPETITION_CHALLENGE_REQ{});
        client.skip(600);
    }
    askServer(client, topcompetition::MSG_TOPCOMPETITION_HISTORY_REQ{});
}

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
    askServer(client, topcompetition::MSG_TOPCOMPETITION_RANK_REQ{.zoneid = TopCompetitionCache->curzoneid});
}

void enterPeak(Client& client) {
    comeOnSeasonDay(client, 19, "12:00");
    client.open("UISupremeFight", {{"selectPage", 2}}).advance(.5);  // this screen saves the line-ups that he needs
    askServer(client, topcompetition::MSG_TOPCOMPETITION_GETRIVAL_REQ{});
}

void climbPeak(Client& client) {
    enterPeak(client);
    if (TopCompetitionCache->rivallist.empty()) return;
    askServer(client, topcompetition::MSG_TOPCOMPETITION_PRECHALLENGE_REQ{
                          .rank = TopCompetitionCache->rivallist.back().currank});
    askServer(client, topcompetition::MSG_TOPCOMPETITION_WARRECORD_REQ{.hot = 0, .fighttype = 1});
}

void waitForFinalBet(Client& client) {
    comeOnSeasonDay(client, 21, "20:00");
    waitForOffer(client, TopCompetitionCache->final.bet);
}

void seeFinalOut(Client& client) { comeOnSeasonDay(client, 21, "23:00"); }

void cheerInFinal(Client& client) {
    waitForFinalBet(client);
    askServer(client, topcompetition::MSG_TOPCOMPETITION_SEND_BULLET_REQ{.context = "决赛加油！"});
}

void betOnFinal(Client& client) {
    waitForFinalBet(client);
    const int64_t backed = TopCompetitionCache->final.bet.match.atk.who.zoneId;
    askServer(client, topcompetition::MSG_TOPCOMPETITION_GUESS_REQ{.rodeoid = backed, .num = STAKE});
    comeAt("23:00")(client);
}

// Raises some heroes to the level at which they need a breakthrough.
void raiseHeroes(Client& client) {
    constexpr int64_t FIRST_CAP = 30;
    constexpr size_t SOME = 40;
    std::vector<hero::Hero>& heroes = client.role().heroes;
    for (size_t i = 0; i < std::min(heroes.size(), SOME); i++)
        if (heroes[i].lv < FIRST_CAP && !heroes[i].breaklv) {
            heroes[i].lv = FIRST_CAP;
            client.role().changed(heroes[i]);
        }
    client.logInAnew();
}

// --- adventures and the guild ---
void meetMerchant(Client&) {
    PlanewarCache->mapData = {{.location = 2,
                               .status = invasion::gs_select,
                               .gtype = invasion::gt_shop,
                               .goods = {{.pos = 1,
                                          .itemid = LIFE_CRYSTAL,
                                          .itemnum = 1,
                                          .costid = 8002,
                                          .costnum = 80,
                                          .limitcount = 1,
                                          .discount = 8000},
                                         {.pos = 2,
                                          .itemid = 1001,
                                          .itemnum = 200,
                                          .costid = 8001,
                                          .costnum = 60000,
                                          .limitcount = 2,
                                          .discount = 7500},
                                         {.pos = 3,
                                          .itemid = 1003,
                                          .itemnum = 1,
                                          .costid = 8002,
                                          .costnum = 150,
                                          .buycount = 1,
                                          .limitcount = 1,
                                          .discount = 7000}}}};
}

void findRelics(Client&) {
    planewar::Grid cell{.location = 2, .status = invasion::gs_select, .gtype = invasion::gt_relics};
    const auto relics = g_tabSrc<TAB_ConquerSkill>();
    for (size_t third = 0; third < 3; third++) cell.skillids.push_back(relics[relics.size() * third / 3].SkillId);
    PlanewarCache->mapData = {cell};
}

void winRelics(Client& client) {
    using namespace invasion;
    askServer(client, planewar::MSG_PLANEWAR_OPEN_REQ{});
    for (int step = 0; step < 8; step++) {
        const std::vector<planewar::Grid> cells = PlanewarCache->mapData;
        const auto next = std::find_if(cells.begin(), cells.end(), [](auto& cell) { return cell.status == gs_select; });
        if (next == cells.end()) return;
        const int64_t choice = !next->skillids.empty()   ? next->skillids[0]
                               : !next->hirehero.empty() ? next->hirehero[0].id
                                                         : 0;
        askServer(client, planewar::MSG_PLANEWAR_SELETE_REQ{.selectpos = next->location, .param = choice});
    }
}

void findMazeMerchant(Client& client) {
    askServer(client, maze::MSG_MAZE_OPEN_REQ{});
    askServer(client, maze::MSG_MAZE_SETHERO_REQ{.id = {client.role().lineup(MAIN_LINEUP).heroid.at(0)}});
    for (int layer = 0; layer < 5 && MazeCache->MazeData.shoplist.empty(); layer++) {
        for (int sweep = 0; sweep < 2; sweep++) askServer(client, maze::MSG_MAZE_AUTOCHENALL_REQ{});
        askServer(client, maze::MSG_MAZE_OPEN_REQ{});
        for (int64_t cell = 1; cell <= MAZE_CELLS; cell++)
            if (const auto* event = MazeCache->MazeData.eventOn(cell); event && event->EventType == MazeEvent::Shop)
                askServer(client, maze::MSG_MAZE_AUTOSELECTPOS_REQ{.openpos = {cell}});
        askServer(client, maze::MSG_MAZE_NEXTLAYER_REQ{});
    }
}

void setOutOnExpedition(Client& client) {
    lineUpFor(client, EXPEDITION_LINEUP);
    askServer(client, expedition::MSG_EXPEDITION_ENTER_REQ{.levelid = 1});
}

void winBlessing(Client& client) {
    constexpr int64_t SIGNET = 76, GLADE = 68, FIRST_FOE = 60;  // blocks of the first map
    setOutOnExpedition(client);
    for (const int64_t block : {SIGNET, GLADE})
        askServer(client, expedition::MSG_EXPEDITION_STAND_REQ{.blockid = block});
    askServer(client, expedition::MSG_EXPEDITION_CHALLENGE_REQ{.blockid = FIRST_FOE});
    askServer(client, expedition::MSG_EXPEDITION_PICK_REQ{.blockid = FIRST_FOE, .select = 1});
}

void reachCamp(Client& client) {
    const std::vector<hero::Hero>& heroes = client.role().heroes;
    expedition::MSG_EXPEDITION_ASSISTANCE_RESP offer;
    for (size_t i = 0; i < 3; i++) offer.assistance.push_back({.hero = heroes.at(i)});
    client.world().answer(offer);
}

void quitGuild(Client& client) {
    practice::leaveGuild(client.session());
    client.logInAnew();
}

void leadGuild(Client& client) {
    practice::Session& session = client.session();
    if (!practice::guildOf(session).record.id) practice::joinGuild(session, session.serverid * 100 + 1);
    practice::setPost(session, session.role->player.id, practice::LEADER);
    client.logInAnew();
}

void loseLeader(Client& client) {
    practice::guildOf(client.session()).leaderLeft = client.world().now() - 9 * A_DAY;
    client.logInAnew();
}

void listGuildMembers(Client& client) { askServer(client, faction::MSG_FACTION_MEMBER_REQ{}); }

void readGuildLog(Client& client) {
    comeAt("18:00")(client);
    askServer(client, faction::MSG_FACTION_LOG_REQ{});
}

void waitForApplicants(Client& client) {
    practice::guildOf(client.session()).record.verify = 1;
    client.skip(2 * 3600).advance(1);
    askServer(client, faction::MSG_FACTION_REQUEST_LIST_REQ{});
}

void watchGuildWar(Client& client) {
    comeAt("wed 20:00")(client);
    askServer(client, factionwar::MSG_FACTIONWAR_OPEN_REQ{});
}

void listGuildBosses(Client& client) {
    practice::guildOf(client.session()).stage = 3;
    askServer(client, faction::MSG_FACTION_LEVEL_LIST_REQ{.levelid = {1, 2, 3, 4, 5}});
    client.skip(3600).advance(1);
    askServer(client, faction::MSG_FACTION_LEVEL_LIST_REQ{.levelid = {1, 2, 3, 4, 5}});
}

// --- overlays ---
void strikeCombo(Client&) { g_manager->find<CombatHud>("UICombat")->playDribbleNum(5, -48200, -126400, 1, 1); }

void useUltimate(Client&) {
    g_manager->find("UIBigMove")->hide();
    g_manager->after(.6, [] { g_manager->find<UltimatePortrait>("UIBigMove")->showBigheroByid("11512", 1, 1); });
}

void letBulletsFly(Client& client) { client.advance(5); }

void showTipAgain(Client& client) {
    client.advance(1);
    g_manager->after(.7, [] { g_openDlgWithName("UITips").setData(sampleOf("UITips")); });
}

LeadUp guideInCity(const char* overlay, int64_t& step, int64_t id) {
    return [overlay, &step, id](Client& client) {
        g_manager->cleanAll();
        client.enterCity();
        step = id;
        g_openDlgWithName(overlay, DlgManager::_study);
    };
}
}  // namespace

bool leadUpTo(std::string_view screen, Client& client) {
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
        {"UIArenaHighGuess", sitOutChampionship},
        {"UIArenaHighGuessCost", waitForChampionBet},
        {"UIArenaHighRecords", sitOutChampionship},
        {"UIArenaHighSettle", sitOutChampionship},
        {"UIArenaVideo", fightInArena},
        {"UIChampionBag", winRelics},
        {"UIChampionSelect", findRelics},
        {"UIChampionShop", meetMerchant},
        {"UIContest", comeAt("sun 20:10")},
        {"UIContestAdventure", marchInContest},
        {"UIContestCamp", comeAt("sun 20:10")},
        {"UIContestFight", comeAt("sun 20:10")},
        {"UIContestFightGuess", comeAt("sun 20:10")},
        {"UIContestGuess", betOnContest},
        {"UIContestVideo", comeAt("sun 21:00")},
        {"UIExpedFight", setOutOnExpedition},
        {"UIExpedMonsterBox", winBlessing},
        {"UIExpedSelectHero", reachCamp},
        {"UIFeedback", waitForActivity({1032, 1})},
        {"UIGuildApplyList", waitForApplicants},
        {"UIGuildCreate", quitGuild},
        {"UIGuildHome", quitGuild},
        {"UIGuildImpeach", loseLeader},
        {"UIGuildInheritRank", listGuildMembers},
        {"UIGuildList", quitGuild},
        {"UIGuildLog", readGuildLog},
        {"UIGuildMatch", listGuildBosses},
        {"UIGuildNotice", leadGuild},
        {"UIGuildRename", leadGuild},
        {"UIGuildWar", comeAt("wed 20:00")},
        {"UIGuildWarBox", comeAt("wed 22:30")},
        {"UIGuildWarDef", watchGuildWar},
        {"UIGuildWarList", comeAt("wed 20:00")},
        {"UIGuildWarLog", comeAt("wed 20:00")},
        {"UIGuildWarRank", comeAt("wed 20:00")},
        {"UIGuildlSelectHeader", listGuildMembers},
        {"UIHeroRaceAdd", foundTeam},
        {"UIHeroRaceArray", signUpForLeague},
        {"UIHeroRaceChoose", signUpForLeague},
        {"UIHeroRaceFight", signUpForLeague},
        {"UIHeroRaceHall", waitForLeague},
        {"UIHeroRaceVideo", fightInLeague},
        {"UILevelUp", gainLevel},
        {"UILoginNotice", postNotices},
        {"UIMartialArts", comeAt("sat 12:00")},
        {"UIMartialArtsReport", fightOnLadder},
        {"UIMartialArtsWin", winOnLadder},
        {"UIMazeShop", findMazeMerchant},
        {"UIPlayerLevelUp", gainLevel},
        {"UIMyHeroAdvance", raiseHeroes},
        {"UISupremeFightLevel", fightInTier},
        {"UISupremeFightNow", matchInTier},
        {"UISupremeFightRace", lookAtArea},
        {"UISupremeFightWin", winRankMatch},
        {"UISupremeFinal", waitForFinalBet},
        {"UISupremeFinalGuess", betOnFinal},
        {"UISupremeFinalGuessCost", waitForFinalBet},
        {"UISupremeFinalList", sitOutChampionship},
        {"UISupremeFinalSorvShow", cheerInFinal},
        {"UISupremeHeatsWin", climbPeak},
        {"UISupremePeakNow", enterPeak},
        {"UISupremeRank", enterPeak},
        {"UISupremeRedBag", seeFinalOut},
        {"UISupremeVideo", fightInTier},
        {"UISupremeVideoList", climbPeak},
        {"UISupremeVideos", climbPeak},
        {"UISvip", waitForActivity({1032, 2})},
        {"UIVideoCollect", collectReports},
        {"UIVideoRecords", fightInArena},
    };
    const auto found = all.find(screen);
    if (found == all.end()) return false;
    found->second(client);
    g_manager->cleanAll();  // closes the notices that have opened meanwhile
    return true;
}

void setOff(std::string_view screen, Client& client) {
    static const std::map<std::string_view, LeadUp> all = {
        {"UIArenaHighSorvShow", letBulletsFly},
        {"UIBigMove", useUltimate},
        {"UICombat", strikeCombo},
        {"UIGuildTask", guideInCity("UIGuildTask", g_learn_id, 1002)},
        {"UISupremeFinalSorvShow", letBulletsFly},
        {"UITips", showTipAgain},
        {"UIWeakGuide", guideInCity("UIWeakGuide", g_main_task_id, 4002)},
    };
    if (const auto found = all.find(screen); found != all.end()) found->second(client);
}
