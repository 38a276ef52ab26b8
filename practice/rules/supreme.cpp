// The tiers and the peak of the supreme competition.
#include "practice/rules/supreme.h"

#include <utility>

#include "frame/numbers.h"
#include "practice/rules.h"
#include "practice/rules/gear.h"
#include "practice/rules/mail.h"
#include "practice/rules/vip.h"
#include "tables/common.h"
#include "tables/competition.h"
#include "tables/fight.h"
#include "tables/global_value.h"
#include "tables/lineup.h"
#include "tables/player.h"

namespace practice {
using namespace topcompetition;

namespace {
constexpr int64_t WIN = 30, LOSS = 15, TIER_MAIL = 4201, ACHIEVEMENTS_MAIL = 4203;
using Career = topcompetition::Season;
const Kept<SupremeSeason> standing("supreme");
const Kept<std::map<int64_t, std::vector<WarRecord>>> records("supreme records");  // 0: tiers, 1: peak

int64_t topTier() { return int64_t(g_tabSrc<TAB_Stage>().size()); }

bool isByWins(const TAB_StagePreliminaryAch& achievement) { return achievement.Type == 1; }  // others need a place
int64_t& markOf(SupremeSeason& own, const TAB_StagePreliminaryAch& achievement) {
    return isByWins(achievement) ? own.winmark : own.rankingmark;
}
bool isReached(const SupremeSeason& own, const TAB_StagePreliminaryAch& achievement) {
    if (isByWins(achievement)) return own.wins >= achievement.Param;
    return own.bestPlace && own.bestPlace <= achievement.Param;
}

// On the day of the finals no screen leads to the achievements any more.
void mailAchievements(Session& session, SupremeSeason& own) {
    Amounts unclaimed;
    for (const TAB_StagePreliminaryAch& row : g_tabSrc<TAB_StagePreliminaryAch>())
        if (isReached(own, row) && !g_isFinishByIndex(markOf(own, row), row.Pos))
            unclaimed += {{row.u_Reward[0], row.u_Reward[1]}};
    if (!unclaimed.empty()) sendMail(session, ACHIEVEMENTS_MAIL, {}, unclaimed);
}

// The role's first place in the peak depends on its tier, but is better if the players there are much weaker.
void enterPeak(const Session& session, SupremeSeason& own) {
    if (own.place || own.best < globalValue(SUPREME_PEAK_TIER)) return;
    own.place = 60 + 5 * (topTier() - own.best);
    while (own.place > 1 && firstHolder(own.place).power < session.role->player.fightpower * 3 / 4) own.place--;
    own.bestPlace = own.place;
}

// A season begins two tiers below where the last one ended.
void beginSeason(Session& session, SupremeSeason& own, int64_t season) {
    constexpr size_t REMEMBERED = 20;
    enterPeak(session, own);                   // if the role has been away since before the peak
    if (own.place) enterFinals(session, own);  // if the role was away on their day
    mailAchievements(session, own);
    if (own.season && own.history.back().ordinarycount)
        sendMail(session, TIER_MAIL, {std::string(g_tab<TAB_Stage>(own.tier)->s_StageName)},
                 rollDrop(g_tab<TAB_Stage>(own.tier)->StageReward, session.world.random));
    const int64_t tier = std::max<int64_t>(own.tier - 2, 1);
    own = {.season = season, .tier = tier, .best = tier, .scoremark = own.scoremark, .history = own.history};
    if (own.history.size() >= REMEMBERED) own.history.erase(own.history.begin());
    own.history.push_back({.currank = tier, .maxrank = tier, .season = season});
}
}  // namespace

SupremeSeason& supreme(Session& session) {
    SupremeSeason& own = standing(session);
    if (const int64_t season = seasonOf(session.world, session.serverid).number; season != own.season)
        beginSeason(session, own, season);
    if (daysPast(session, PeakPhase) >= 0) enterPeak(session, own);
    return own;
}

// Every computer player who holds a place in the peak has at least the tier that it asks for.
int64_t bestTier(Session& session, const Person& who) {
    if (who.computer) return who.lv < 80 ? 0 : std::min((who.lv - 20) / 4, topTier());
    Role* const role = session.world.role(who.id);
    return role ? standing(*role).best : 0;
}

int64_t daysPast(Session& session, SupremePhase phase) {
    const int64_t day = seasonOf(session.world, session.serverid).day;
    const auto row = g_tab<TAB_StageSeason>(phase);
    return day - within(day, row->StartTime, row->FinishTime);
}

bool isInSupreme(Session& session) {
    return session.role->player.lv >= globalValue(SUPREME_LEVEL) &&
           worldLevel(session.world, session.serverid) >= globalValue(SUPREME_WORLD_LEVEL);
}

const Person& firstHolder(int64_t place) { return people(1 + place % SERVERS)[size_t(place - 1) * 2 / 5]; }

// The player who holds a place in the peak. Places are 1 to PEOPLE.
static Person holderOfPlace(Session& session, int64_t place) {
    require(place >= 1 && place <= PEOPLE);
    return place == supreme(session).place ? self(session) : firstHolder(place);
}

Actor supremeActor(Session& session, const Person& who) {
    auto actor = card<Actor>(session, who);
    actor.id = who.id;
    return actor;
}

Legend legendOf(Session& session, const Person& who, int64_t season, int64_t rank) {
    auto legend = card<Legend>(session, who);
    legend.roleid = who.id;
    legend.season = season;
    legend.rank = rank;
    return legend;
}

static const On veteran(Veteran, [](Session& session) {
    SupremeSeason& own = supreme(session);
    own.best = own.tier = 18;
    own.score = 140;
    own.elite = 860;
    own.wins = 4;
    own.scoremark = (int64_t(1) << own.tier) - 1;
    Career last{
        .currank = 17, .maxrank = 18, .ordinarycount = 84, .ordinarywin = 55, .maxhurt = 1860400, .curscore = 790};
    last.maxscore = 815;
    last.seniorcount = 10;
    last.seniorwin = 6;
    last.maxwin = 7;
    last.season = own.season - 1;
    if (last.season) own.history.insert(own.history.begin(), last);
});

static Rival rivalOf(Session& session, const Person& who, int64_t rank, int64_t line) {
    require(who);
    Team team = teamOf(session, who.id, line);
    const Outfit outfit = outfitOf(session, who, team);
    return {.currank = rank,
            .actor = supremeActor(session, who),
            .hero = team.heroes,
            .item = outfit.items,
            .totem = outfit.cards,
            .lineup = team.line,
            .toprank = bestTier(session, who)};
}

static int64_t placeInArea(const SupremeSeason& own) { return own.elite ? (topTier() - own.tier) * 12 + 7 : 0; }

static void requireHours(Session& session) {  // tries left at midnight are lost
    require(session.now() < dayStart(session.now()) + DAY - 30 * MINUTE, ERR_SUPREME_CLOSED);
}

static void useTry(Session& session, int64_t privilege) {
    requireHours(session);
    require(vipCount(session, privilege) < vipAllowance(session, privilege), ERR_SUPREME_TRIES);
    addVipCount(session, privilege, 1);
}

static void buyTry(Session& session, int64_t privilege, int64_t priceRow) {
    requireHours(session);
    // Purchases are counted under the next privilege number.
    session.pay({{DIAMONDS, purchasePrice(priceRow, vipCount(session, privilege + 1))}});
    useVipCount(session, privilege + 1, vipAllowance(session, privilege + 1));
    addVipCount(session, privilege, -1);
}

static void claimOnce(int64_t& mask, int64_t position) {
    require(position > 0 && position < 64 && !g_isFinishByIndex(mask, position), ERR_SUPREME_TAKEN);
    mask |= int64_t(1) << (position - 1);
}

// --- records ---

static topcompetition::Side sideOf(Session& session, const Person& who, int64_t line, int64_t place) {
    auto side = card<topcompetition::Side>(session, who);
    const Team team = teamOf(session, who.id, line);
    side.herolist = team.heroes;
    side.lineup = team.line;
    side.rank = place;
    side.oldrank = supreme(session).tier;
    return side;
}

static void noteCareer(Career& career, const Fight& fought, const WarRecord& record, bool peak) {
    (peak ? career.seniorcount : career.ordinarycount)++;
    (peak ? career.seniorwin : career.ordinarywin) += fought.won;
    career.maxhurt = std::max(career.maxhurt, fought.damage);
    for (const hero::Hero& hero : record.ack.herolist)
        if (hero.fight > career.mvp.fight) career.mvp = hero;
}

static Fight fightRecorded(Session& session, bool peak, const Person& rival, int64_t ownPlace, int64_t rivalPlace) {
    constexpr size_t KEPT = 10;
    const int64_t line = peak ? SUPREME_PEAK_LINEUP : SUPREME_LINEUP,
                  ground = peak ? FIGHT_TYPE_13002 : FIGHT_TYPE_13001;
    const Fight fought = fight(session, ground, ownSide(session, line), playerSide(session, rival.id, line));
    std::vector<WarRecord>& log = records(session)[peak];
    if (log.size() >= KEPT) log.erase(log.begin());
    log.push_back({.battleid = fought.id,
                   .result = fought.won,
                   .maxround = fought.data.maxround,
                   .round = fought.rounds,
                   .note = fought.data.notes,
                   .ack = sideOf(session, self(session), line, ownPlace),
                   .def = sideOf(session, rival, line, rivalPlace),
                   .create_time = session.now()});
    SupremeSeason& own = supreme(session);
    Career& career = own.history.back();
    noteCareer(career, fought, log.back(), peak);
    if (rival.power > career.rival.power) career.rival = card<SeasonRival>(session, rival);
    own.wins += fought.won;
    own.streak = fought.won ? own.streak + 1 : 0;
    career.maxwin = std::max(career.maxwin, own.streak);
    return fought;
}

static WarRecord famousRecord(Session& session, int64_t place) {
    const Person attacker = holderOfPlace(session, place + 1), defender = holderOfPlace(session, place);
    const int64_t battle = decidedMatch(FIGHT_TYPE_13002, attacker.id, defender.id, place % 2, SUPREME_PEAK_LINEUP);
    const battle::BattleData data = replay(session, battle);
    WarRecord record{.battleid = battle, .result = place % 2, .maxround = data.maxround, .note = data.notes};
    record.round = int64_t(data.round.size());
    record.ack = sideOf(session, attacker, SUPREME_PEAK_LINEUP, place + 1);
    record.def = sideOf(session, defender, SUPREME_PEAK_LINEUP, place);
    record.ack.oldrank = record.def.oldrank = topTier();
    record.create_time = session.now() - place * 37 * MINUTE;
    return record;
}

static const Handler listRecords([](Session& session, const MSG_TOPCOMPETITION_WARRECORD_REQ& request,
                                    MSG_TOPCOMPETITION_WARRECORD_RESP& answer) {
    answer.hot = request.hot;
    constexpr int64_t ON_PEAK = 1;
    answer.fighttype = request.fighttype;
    const std::vector<WarRecord>& own = records(session)[request.fighttype == ON_PEAK];
    if (!request.hot) answer.fightlog.assign(own.rbegin(), own.rend());
    for (int64_t place = 1; request.hot && place <= 4; place++) answer.fightlog.push_back(famousRecord(session, place));
});
static const Handler sawRecords([](Session&, const MSG_TOPCOMPETITION_REDPOT_REQ&,
                                   MSG_TOPCOMPETITION_REDPOT_RESP& answer) { answer.type = 1; });
static const Handler career([](Session& session, const MSG_TOPCOMPETITION_HISTORY_REQ&,
                               MSG_TOPCOMPETITION_HISTORY_RESP& answer) { answer.list = supreme(session).history; });
static const Handler areaBest([](Session& session, const MSG_TOPCOMPETITION_RANK_REQ& request,
                                 MSG_TOPCOMPETITION_RANK_RESP& answer) {
    require(g_tab<TAB_StageArea>(request.zoneid));
    answer.zoneid = request.zoneid;
    const int64_t running = supreme(session).season;
    for (int64_t season = std::max<int64_t>(running - 5, 1); season <= running; season++)
        for (int64_t rank = 1; rank <= 6; rank++) {
            const Person& who = people(1 + (request.zoneid + season) % SERVERS)[size_t(rank - 1)];
            answer.list.push_back(legendOf(session, who, season, rank));
        }
});

// --- tiers ---

static const Handler info([](Session& session, const MSG_TOPCOMPETITION_INFO_REQ&,
                             MSG_TOPCOMPETITION_INFO_RESP& answer) {
    const SupremeSeason& own = supreme(session);
    answer.openday = seasonOf(session.world, session.serverid).day;
    answer.season = own.season;
    answer.rank = own.best;
    answer.currank = own.tier;
    answer.rankscore = own.score;
    answer.result = own.series;
    answer.scoremark = own.scoremark;
    answer.elitescore = own.elite;
    answer.myrank = placeInArea(own);
    answer.thumbsmark = own.thumbsmark;
    answer.winmark = own.winmark;
    answer.rankingmark = own.rankingmark;
    answer.winnum = own.wins;
    answer.maxrank = own.bestPlace;
    answer.matchtime = own.matchtime;
    for (const TAB_StageArea& area : g_tabSrc<TAB_StageArea>()) answer.zoneid.push_back(area.id);
    answer.curzoneid = 1 + remainderOf(session.serverid - 1, int64_t(answer.zoneid.size()));
    if (own.rival) answer.rival = rivalOf(session, person(session, own.rival), own.tier, SUPREME_LINEUP);
});

static const Handler match([](Session& session, const MSG_TOPCOMPETITION_MATCHING_REQ&,
                              MSG_TOPCOMPETITION_MATCHING_RESP& answer) {
    require(isInSupreme(session), ERR_LEVEL);
    SupremeSeason& own = supreme(session);
    if (!own.rival) {
        useTry(session, SUPREME_TRIES);
        const uint64_t luck = session.world.random();
        const int64_t power = teamOf(session, session.role->player.id, SUPREME_LINEUP).power() * (50 + own.tier) / 100;
        own.rival = peopleNear(1 + int64_t(luck % SERVERS), power, 1, luck).at(0).id;
        own.matchtime = session.now();
    }
    answer.rival = rivalOf(session, person(session, own.rival), own.tier, SUPREME_LINEUP);
    answer.matchtime = own.matchtime;
});

static void scoreSeries(SupremeSeason& own, const TAB_Stage& tier) {
    const int64_t wins = std::count(own.series.begin(), own.series.end(), 1);
    if (wins >= tier.WinNum) {
        own.tier++;
        own.score = 0;
    } else if (int64_t(own.series.size()) - wins > tier.StageNum - tier.WinNum) {
        own.score = tier.StageExp - WIN;
    } else {
        return;
    }
    own.series.clear();
}

static void scoreMatch(SupremeSeason& own, const TAB_Stage& tier, bool won) {
    const int64_t most = tier.StageExp - (own.tier == topTier());  // the top tier has no promotion series
    const bool falls = !won && tier.CushionExp && own.score <= -tier.CushionExp;
    own.score = within(own.score + (won ? WIN : -LOSS), -tier.CushionExp, most);
    if (falls) own.score = g_tab<TAB_Stage>(--own.tier)->StageExp - WIN;
}

static const Handler challenge([](Session& session, const MSG_TOPCOMPETITION_CHALLENGE_REQ&,
                                  MSG_TOPCOMPETITION_CHALLENGE_RESP& answer) {
    SupremeSeason& own = supreme(session);
    require(own.rival, ERR_NO_BATTLE);
    const Person rival = person(session, std::exchange(own.rival, 0));
    const Fight fought = fightRecorded(session, false, rival, placeInArea(own), placeInArea(own) + 3);
    answer.oldrank = own.tier;
    answer.oldrankscore = own.score;
    answer.oldelitescore = own.elite;
    const auto tier = g_tab<TAB_Stage>(own.tier);
    if (own.score >= tier->StageExp) {
        own.series.push_back(fought.won);
        answer.result = own.series;
        scoreSeries(own, *tier);
    } else {
        scoreMatch(own, *tier, fought.won);
    }
    if (own.series.empty()) own.elite = std::max<int64_t>(own.elite + (fought.won ? 12 : -6), 0);
    own.matchtime = 0;
    own.best = std::max(own.best, own.tier);
    Career& career = own.history.back();
    career.currank = own.tier;
    career.maxrank = own.best;
    career.curscore = own.elite;
    career.maxscore = std::max(career.maxscore, own.elite);
    answer.data = fought.data;
    answer.award = session.give({{GOLD, fought.won ? 20000 : 10000}});
    answer.currank = own.tier;
    answer.rankscore = own.score;
    answer.elitescore = own.elite;
    answer.winnum = own.wins;
});

static const Handler buy([](Session& session, const MSG_TOPCOMPETITION_BUY_REQ&, MSG_TOPCOMPETITION_BUY_RESP&) {
    buyTry(session, SUPREME_TRIES, SUPREME_PRICES);
});
static const Handler firstReward([](Session& session, const MSG_TOPCOMPETITION_GETSCOREREWARD_REQ& request,
                                    MSG_TOPCOMPETITION_GETSCOREREWARD_RESP& answer) {
    SupremeSeason& own = supreme(session);
    require(isInSupreme(session) && request.rank <= own.best, ERR_SUPREME_UNDUE);
    claimOnce(own.scoremark, request.rank);
    answer.award = session.giveDrop(g_tab<TAB_Stage>(request.rank)->FirstReward);
    answer.rank = own.best;
    answer.scoremark = own.scoremark;
});

// --- the peak ---

static bool isOnPeak(Session& session) { return !daysPast(session, PeakPhase) && supreme(session).place; }

// The places of the three offered rivals, best first. They are above the role's place, near the top also below it.
static std::vector<int64_t> offeredPlaces(const SupremeSeason& own) {
    const int64_t step = std::max<int64_t>(own.place / 8, 1), shift = own.draws % step;
    std::vector<int64_t> places;
    for (int64_t place = std::max<int64_t>(own.place - 3 * step + shift, 1); places.size() < 3; place += step)
        if (place != own.place) places.push_back(place);
    return places;
}

static std::vector<Rival> peakRivals(Session& session) {
    std::vector<Rival> rivals;
    for (const int64_t place : offeredPlaces(supreme(session)))
        rivals.push_back(rivalOf(session, holderOfPlace(session, place), place, SUPREME_PEAK_LINEUP));
    return rivals;
}

static Fight fightForPlace(Session& session, int64_t place) {
    useTry(session, PEAK_TRIES);
    SupremeSeason& own = supreme(session);
    const Fight fought = fightRecorded(session, true, holderOfPlace(session, place), own.place, place);
    if (fought.won) own.bestPlace = own.place = std::min(own.place, place);
    return fought;
}

static Amounts peakReward(bool won) {
    return {{GOLD, won ? 30000 : 15000}, {g_tab<TAB_StageFinRule>(1)->GambItem, 10}};
}

static const Handler rivals([](Session& session, const MSG_TOPCOMPETITION_GETRIVAL_REQ& request,
                               MSG_TOPCOMPETITION_GETRIVAL_RESP& answer) {
    supreme(session).draws += request.refresh == 1;
    answer.refresh = request.refresh;
    answer.myrank = supreme(session).place;
    if (isOnPeak(session)) answer.rivallist = peakRivals(session);
});
static const Handler climb([](Session& session, const MSG_TOPCOMPETITION_PRECHALLENGE_REQ& request,
                              MSG_TOPCOMPETITION_PRECHALLENGE_RESP& answer) {
    constexpr int64_t ERR_OTHER_RIVALS = 2156;
    require(isOnPeak(session), ERR_SUPREME_CLOSED);
    const std::vector<int64_t> offered = offeredPlaces(supreme(session));
    require(std::count(offered.begin(), offered.end(), request.rank), ERR_OTHER_RIVALS);
    const Fight fought = fightForPlace(session, request.rank);
    answer.data = fought.data;
    answer.award = session.give(peakReward(fought.won));
    answer.myrank = supreme(session).place;
    answer.winnum = supreme(session).wins;
    answer.rivallist = peakRivals(session);
});
static const Handler climbByItself([](Session& session, const MSG_TOPCOMPETITION_AUTOCHALLENGE_REQ& request,
                                      MSG_TOPCOMPETITION_AUTOCHALLENGE_RESP& answer) {
    require(isOnPeak(session), ERR_SUPREME_CLOSED);
    Amounts earned;
    for (int64_t left = counted(request.num); left > 0; left--) {
        const SupremeSeason& own = supreme(session);
        const size_t nearest = size_t(std::clamp<int64_t>(own.place - 2, 0, 2));  // the next one above, if there is one
        earned += peakReward(fightForPlace(session, offeredPlaces(own)[nearest]).won);
    }
    answer.award = session.give(earned);
});
static const Handler buyPeakTry([](Session& session, const MSG_TOPCOMPETITION_PRELIMINARYBUY_REQ&) {
    require(isOnPeak(session), ERR_SUPREME_CLOSED);
    buyTry(session, PEAK_TRIES, PEAK_PRICES);
});
static const Handler achievement([](Session& session, const MSG_TOPCOMPETITION_ACHREWARD_REQ& request,
                                    MSG_TOPCOMPETITION_ACHREWARD_RESP& answer) {
    SupremeSeason& own = supreme(session);
    for (const TAB_StagePreliminaryAch& row : g_tabSrc<TAB_StagePreliminaryAch>()) {
        if (row.Type != request.type || row.Pos != request.pos) continue;
        require(isReached(own, row), ERR_SUPREME_UNDUE);
        claimOnce(markOf(own, row), row.Pos);
        answer.type = row.Type;
        answer.mark = markOf(own, row);
        answer.award = session.give({{row.u_Reward[0], row.u_Reward[1]}});
        return;
    }
    refuse();
});
static const Handler ranking([](Session& session, const MSG_TOPCOMPETITION_RANKLIST_REQ&,
                                MSG_TOPCOMPETITION_RANKLIST_RESP& answer) {
    const int64_t listed = daysPast(session, PeakPhase) < 0 ? 0 : int64_t(g_tab<TAB_StageFinRule>(1)->Rank);
    for (int64_t place = 1; place <= listed; place++)
        answer.list.push_back(supremeActor(session, holderOfPlace(session, place)));
});
static const Handler look([](Session& session, const MSG_TOPCOMPETITION_LOOK_REQ& request,
                             MSG_TOPCOMPETITION_LOOK_RESP& answer) {
    answer.rivallist = rivalOf(session, person(session, request.id), 0, SUPREME_PEAK_LINEUP);
});
static const Handler like([](Session& session, const MSG_TOPCOMPETITION_THUMBS_REQ& request,
                             MSG_TOPCOMPETITION_THUMBS_RESP& answer) {
    claimOnce(supreme(session).thumbsmark, counted(request.rank, 3));
    answer.rank = request.rank;
    answer.thumbsmark = supreme(session).thumbsmark;
    answer.award = session.give({{GOLD, 5000}});
});
}  // namespace practice
