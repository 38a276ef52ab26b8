#include "cache/ChampionCache.h"

#include "cache/round_reminder.h"
#include "frame/frame.h"

const std::vector<Match>& ChampionState::matchesOf(int64_t ofStage) const {
    return byStage[size_t(within(ofStage, 1, int64_t(byStage.size())) - 1)];
}

const Match* ChampionState::getMyMatch() const {
    const Match* latest = nullptr;
    for (const std::vector<Match>& matches : byStage)
        for (const Match& match : matches)
            if (isMe(match.atk.who) || isMe(match.def.who)) latest = &match;
    return latest;
}

int64_t ChampionState::bestRank() const {
    return myMaxRank && myRank ? std::min(myMaxRank, myRank) : std::max(myMaxRank, myRank);
}

int64_t ChampionState::sectionEnd() const { return section_time + sectionSeconds()[size_t(section - 1)]; }

bool ChampionState::isResultOut() const {
    constexpr int64_t BEFORE_THE_END = 60;
    return !stage || (section == arena::cs_battle && g_server_time >= sectionEnd() - BEFORE_THE_END);
}

bool ChampionState::isPast(const Match& match) const {
    return !stage || std::pair(match.stage, match.round) < std::pair(stage, round);
}

void ChampionState::betPlaced(int64_t playerid) {
    guessed.placed = true;
    guessed.chosen = playerid;
}

void ChampionState::forgetMatches() {
    byStage = {};
    guessed = {};
}

void ChampionState::moveTo(int64_t newStage, int64_t newRound, int64_t newSection, int64_t since) {
    stage = newStage;
    section = newSection;
    section_time = since;
    round = stage ? std::max<int64_t>(newRound, 1) : 0;
}

bool ChampionState::hasMissed(int64_t newStage, int64_t newRound, int64_t newSection) const {
    if (!stage) return false;
    if (newStage == stage) return newRound > round + 1;
    return newStage != stage + 1 || newRound > 1 || newSection != arena::cs_ready;
}

void ChampionState::remind(bool acrossServers) {
    const auto* const lobby = g_manager->find<ChampionLobby>("UIArenaMain");
    const bool there = lobby && lobby->acrossServers() == acrossServers;
    if (!there && !g_manager->find("UIArenaHigh")) remindOfRound(acrossServers ? "UIZoneHighTips" : "UIArenaHighTips");
}
