#include "cache/supreme_finals.h"

#include "cache/TopCompetitionCache.h"
#include "cache/player.h"
#include "cache/player_card.h"
#include "cache/round_reminder.h"
#include "frame/durations.h"
#include "frame/frame.h"
#include "frame/game_user_default.h"
#include "tables/competition.h"
#include "tables/global_value.h"

using namespace topcompetition;

int64_t SupremeFinals::overallRound(int64_t stage, int64_t round) {
    constexpr int64_t BEFORE[STAGES] = {0, 3, 5};
    return stage >= 1 && stage <= STAGES ? BEFORE[stage - 1] + round : 0;
}

int64_t SupremeFinals::sec_endtime() const {
    for (const TAB_StageFinRound& row : g_tabSrc<TAB_StageFinRound>())
        if (row.Round == cur_round()) return section_time + row.u_Time[size_t(within(section, Ready, Battle) - 1)];
    return section_time;
}

SupremeFinals::Status SupremeFinals::status(int64_t peakPlace) const {
    if (g_server_time < start_time) return NotBegun;
    if (!section_time) return Over;
    if (!started) return NotHeld;
    if (!peakPlace || peakPlace > g_tab<TAB_StageFinRule>(1)->Rank) return NotAdmitted;
    if (lastversus.atk.lineup.formationid <= 0) return Waiting;
    return isNowStageWeedout(stage, round) ? Playing : Out;
}

Rounds SupremeFinals::getFightVersusList(int64_t ofStage, int64_t group) const {
    std::vector<Match> matches;
    std::set<int64_t> seats;
    const auto known = stage_sort.find(ofStage);
    if (known != stage_sort.end())
        for (const std::vector<Match>& ofRound : known->second)
            for (const Match& match : ofRound) {
                const int64_t atk = match.atk.who.zoneId, def = match.def.who.zoneId;
                if (match.round == 1 ? match.group != group : !seats.count(atk) && !seats.count(def)) continue;
                seats.insert({atk, def});
                matches.push_back(match);
            }
    return bracketOf(matches, roundsOf(ofStage));
}

bool SupremeFinals::isDecided(const Match& match) const {
    if (overallRound(match.stage, match.round) < cur_round()) return true;
    if (!section_time) return g_server_time >= start_time;
    return match.stage == stage && match.round == round && round == roundsOf(stage) && section == Battle;
}

static bool holdsPlayer(const std::vector<Match>& matches) {
    return std::any_of(matches.begin(), matches.end(),
                       [](const Match& match) { return isMe(match.atk.who) || isMe(match.def.who); });
}

bool SupremeFinals::isNowStageWeedout(int64_t inStage, int64_t inRound) const {
    const auto known = stage_sort.find(inStage);
    if (known == stage_sort.end() || inRound < 1 || size_t(inRound) > known->second.size()) return false;
    return holdsPlayer(known->second[size_t(inRound - 1)]);
}

int64_t SupremeFinals::getMaxStageWeedout() const {
    for (const auto& [ofStage, rounds] : stage_sort)
        for (size_t index = 0; index < rounds.size() && ofStage <= stage; index++) {
            const int64_t overall = overallRound(ofStage, int64_t(index) + 1);
            if (overall >= ROUNDS || !holdsPlayer(rounds[index])) return std::min(overall, ROUNDS);
        }
    return 0;
}

bool SupremeFinals::grabbed(int64_t rewardid) const {
    const auto members = awdmambers.find(rewardid);
    return members != awdmambers.end() &&
           std::any_of(members->second.begin(), members->second.end(),
                       [](const PacketMember& member) { return member.playerid == g_player.id; });
}

bool SupremeFinals::hasOpenPacket() const {
    return std::any_of(awdlist.begin(), awdlist.end(), [this](const Packet& one) { return !grabbed(one.rewardid); });
}

// --- messages ---

static Rounds readRounds(const MSG_TOPCOMPETITION_STAGE_RESP& answer) {
    Rounds rounds;
    for (const BracketRound& listed : answer.round) {
        std::vector<Match>& matches = rounds.emplace_back();
        for (const Bracket& pairing : listed.versus) {
            Match& match = matches.emplace_back(readMatch(pairing));
            match.stage = answer.req_stage;
            match.round = int64_t(rounds.size());
        }
    }
    return rounds;
}

void TopCompetitionState::listenToRounds() {
    on([this](const MSG_TOPCOMPETITION_FINAL_INIT_RESP& answer) {
        constexpr int64_t EVENING = 20 * HOUR;
        if (final.start_time != answer.start_time + EVENING) {
            final.stage_sort.clear();
            final.bet = {};
        }
        final.started = answer.started;
        final.guessnum = answer.guessnum;
        final.stage = answer.stage;
        final.round = answer.round;
        final.section = answer.section;
        final.start_time = answer.start_time + EVENING;
        final.section_time = answer.section_time;
        final.playvs &= final.section_time && final.section == SupremeFinals::Battle;
        for (int64_t stage = 1; stage <= std::min(answer.stage, SupremeFinals::STAGES); stage++)
            send(MSG_TOPCOMPETITION_STAGE_REQ{.stage = stage});
        send(MSG_TOPCOMPETITION_LAST_VERSUS_REQ{});
        if (final.section == SupremeFinals::Betting) send(MSG_TOPCOMPETITION_GUESS_INFO_REQ{});
    });
    on([this](const MSG_TOPCOMPETITION_UPDATE_RESP& push) {
        final.stage = push.stage;
        final.round = push.round;
        final.section = push.section;
        final.section_time = push.sectime;
        final.playvs = push.section == SupremeFinals::Battle;
        const bool ready = push.section == SupremeFinals::Ready;
        const int64_t now = std::max(g_server_time, push.sectime);  // the client's clock may be a second behind
        if (ready && now >= final.start_time && !g_manager->find("UISupremeFinal")) remindOfRound("UISupremeFinalTips");
        send(MSG_TOPCOMPETITION_STAGE_REQ{.stage = push.stage});
        if (!ready) send(MSG_TOPCOMPETITION_GUESS_INFO_REQ{});
        send(MSG_TOPCOMPETITION_LAST_VERSUS_REQ{});
    });
    on([this](const MSG_TOPCOMPETITION_STAGE_RESP& answer) {
        final.stage_sort[answer.req_stage] = readRounds(answer);
    });
    on([this](const lineup::MSG_LINEUP_SAVE_RESP&) {  // maybe the line-up for the player's next match
        if (final.section_time && final.lastversus) send(MSG_TOPCOMPETITION_LAST_VERSUS_REQ{});
    });
    on([this](const MSG_TOPCOMPETITION_LAST_VERSUS_RESP& answer) { final.lastversus = readMatch(answer.versus); });
    on([this](const MSG_TOPCOMPETITION_FINAL_RANK_RESP& answer) { final.ranks = supremeRanking(answer.actor); });
    on([](const MSG_TOPCOMPETITION_START_RESP&) { send(MSG_TOPCOMPETITION_FINAL_INIT_REQ{}); });
    on([this](const MSG_TOPCOMPETITION_END_RESP&) {
        _g_top_final_end = true;
        send(MSG_TOPCOMPETITION_FINAL_INIT_REQ{});
        send(MSG_TOPCOMPETITION_FINAL_REWARD_LIST_REQ{});
        send(MSG_TOPCOMPETITION_LEGEND_REQ{});
    });
}

void TopCompetitionState::listenToBets() {
    const auto back = [this](int64_t seat) {
        const Match& match = final.bet.match;
        final.bet.chosen = (seat == match.atk.who.zoneId ? match.atk : match.def).who.id;
    };
    on([this, back](const MSG_TOPCOMPETITION_GUESS_INFO_RESP& answer) {
        final.bet = {readMatch(answer.vs), answer.atk_odds, answer.def_odds, answer.guessed == 1};
        back(answer.guessid);
    });
    on([this](const MSG_TOPCOMPETITION_GUESS_UPDATE_RESP& push) {
        final.bet.atkOdds = push.atk_odds;
        final.bet.defOdds = push.def_odds;
    });
    on([this, back](const MSG_TOPCOMPETITION_GUESS_RESP& answer) {
        final.bet.placed = true;
        back(answer.rodeoid);
        send(MSG_TOPCOMPETITION_FINAL_INIT_REQ{});  // it tells how many coins are left
    });
    on([this](const MSG_TOPCOMPETITION_GUESS_LIST_RESP& answer) {
        final.logs = answer.log;
        std::stable_sort(final.logs.begin(), final.logs.end(), g_sort_table_max(&GuessLog::stage, &GuessLog::round));
    });
    on([this](const MSG_TOPCOMPETITION_GUESS_AWARD_RESP& push) {
        final.guessnum = push.guessnum;
        if (push.award.empty()) return;
        const int64_t round = final.cur_round();  // unknown at the login
        g_openDlgWithName("UISupremeFinalGuessWin", DlgManager::_window,
                          {{"award", std::make_shared<std::vector<item::Award>>(push.award)},
                           {"heading", round ? g_getStrById(2551 /*恭喜你猜中了第%s轮*/, {round}) : ""}});
    });
    on([this](const MSG_TOPCOMPETITION_SEND_BULLET_RESP& answer) {
        for (const Bullet& said : answer.bullet)
            final.bullet.add({said.playerid, said.context}, globalValue(BULLET_PAUSE));
    });
}

void TopCompetitionState::listenToPackets() {
    on([this](const MSG_TOPCOMPETITION_FINAL_REWARD_LIST_RESP& answer) {
        final.awdlist = answer.reward;
        final.awdmambers.clear();
        for (const Packet& packet : answer.reward)
            send(MSG_TOPCOMPETITION_FINAL_REWARD_INFO_REQ{.rewardid = packet.rewardid});
    });
    on([this](const MSG_TOPCOMPETITION_FINAL_REWARD_INFO_RESP& answer) {
        if (!answer.mem.empty()) final.awdmambers[answer.mem[0].rewardid] = answer.mem;
    });
    on([](const MSG_TOPCOMPETITION_FINAL_REWARD_RESP& answer) {
        send(MSG_TOPCOMPETITION_FINAL_REWARD_INFO_REQ{.rewardid = answer.mem.rewardid});
    });
}

// --- the winners, once a season ---

namespace {
// On the device as "3_false_1790000000".
struct Announcement {
    int64_t season = 0;  // 0: none is stored
    bool shown = false;
    int64_t end = 0;

    static std::string key() { return Words{"final_winn_", g_player.id}.text; }

    static Announcement stored() {
        const std::string text = GameUserDefault::getString(key());
        const std::vector<std::string_view> parts = splitText(text, "_");
        if (parts.size() != 3) return {};
        return {g_wholeNumber(parts[0]).value_or(0), parts[1] == "true", g_wholeNumber(parts[2]).value_or(0)};
    }

    void store() const { GameUserDefault::setString(key(), Words{season, shown ? "_true_" : "_false_", end}.text); }
};
}  // namespace

void TopCompetitionState::announceWinners() {
    const int64_t today = g_getAppointTimestamp(59, 35, 20);
    const int64_t finalsEnd = today + (g_tab<TAB_StageSeason>(Finals)->StartTime - openday) * DAY;
    const auto announce = [this](int64_t end) {
        Announcement{season, true, end}.store();
        if (!RankRecord.empty()) g_openDlgWithName("UISupremeFinalWinner", DlgManager::_window, {{"end", end}});
    };
    if (!season) return;
    if (std::exchange(_g_top_final_end, false) && !Announcement::stored().shown) announce(today);
    if (final.section_time) return;
    const Announcement last = Announcement::stored();
    const bool isNew = last.season != season;
    if (last.season && isNew && g_server_time >= finalsEnd) return announce(finalsEnd);
    if (last.season && !last.shown && g_server_time > last.end) announce(last.end);
    if (isNew) Announcement{season, false, finalsEnd}.store();
}
