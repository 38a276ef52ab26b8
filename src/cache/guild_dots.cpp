// The red dots of the guild.
#include <algorithm>

#include "cache/GuildCache.h"
#include "cache/guild_skills.h"
#include "cache/player.h"
#include "frame/reddot.h"
#include "frame/time.h"
#include "tables/global_value.h"
#include "tables/guild_war.h"

bool GuildState::reddotMainHome() const {
    return myGuildData.id && (reddotHall() || reddotCopies() || reddotDonate() || reddotSkill() || reddotActive() ||
                              reddotWarMain() || reddotRedbag());
}

bool GuildState::reddotHall() const { return myGuildData.authority > GuildMember && reddotApplyList(); }

bool GuildState::reddotDonate() const {
    return (myGuildData.boxreward && anyClaimable(donationBoxes())) || haveBuildCount();
}

bool GuildState::reddotSkill() const {
    if (RedDot{.screen = "UIGuildHall", .widget = "Button_skill"}.seenToday()) return false;
    for (int64_t page = 1; page <= SKILL_PAGES; page++)
        if (SkillTree(RoutineSkills, page).nextStep().ready()) return true;
    return false;
}

bool GuildState::reddotSkillType(int64_t skilltype, int64_t profession) const {
    return SkillTree(skilltype, profession).nextStep().ready();
}

bool GuildState::reddotActive() const {
    if (!activeData) return false;
    const auto next = g_tab<TAB_GuildMembersLv>(activeData->activelv + 1);
    return next && activeData->totalactive >= next->LvActive;
}

// --- the war ---
bool GuildState::reddotWarMain() const { return reddotWarFightCount() || reddotWarBoxReward() || reddotWarAchieve(); }

bool GuildState::holdsFort() const {
    const auto own = [](const factionwar::Fort& fort) { return fort.id == g_player.id; };
    return isWeekdayOfWar() && warOpenReader &&
           std::any_of(warOpenReader->mine.begin(), warOpenReader->mine.end(), own);
}

bool GuildState::reddotWarFightCount() const {
    constexpr int64_t TAKING_PART = 1;
    if (!holdsFort() || warOpenReader->status != TAKING_PART) return false;
    const int hour = g_FormatUnixTime2Date(g_server_time).hour;
    return warOpenReader->fightcount < globalValue(GUILD_WAR_CHALLENGES) && hour >= globalValue(GUILD_WAR_START_HOUR) &&
           hour < globalValue(GUILD_WAR_END_HOUR);
}

bool GuildState::reddotWarBoxReward() const {
    if (!holdsFort() || !warBoxReader) return false;
    const auto openedBy = [&boxes = warBoxReader->boxlist](int64_t playerid) {
        return std::any_of(boxes.begin(), boxes.end(), [&](const auto& box) { return box.opendid == playerid; });
    };
    return openedBy(0) && !openedBy(g_player.id);
}

static bool isClaimable(const factionwar::Achieve& step, const factionwar::MSG_FACTIONWAR_ACHIEVEMENT_RESP& all) {
    constexpr int64_t OF_THE_GUILD = 2;
    if (step.status != 0) return false;
    for (const TAB_GuildWarAdv& row : g_tabSrc<TAB_GuildWarAdv>())
        if (row.Type == step.atype && row.RewardIndex == step.rewardid)
            return (step.atype == OF_THE_GUILD ? all.factionwincount : all.wincount) >= row.Param;
    return false;
}

bool GuildState::reddotWarAchieveType(int64_t type) const {
    if (!warAchiveReader) return false;
    const auto& steps = warAchiveReader->achievelist;
    return std::any_of(steps.begin(), steps.end(), [&](const factionwar::Achieve& step) {
        return step.atype == type && isClaimable(step, *warAchiveReader);
    });
}

bool GuildState::reddotWarAchieve() const {
    if (!warAchiveReader) return false;
    const auto& steps = warAchiveReader->achievelist;
    return std::any_of(steps.begin(), steps.end(),
                       [&](const auto& step) { return isClaimable(step, *warAchiveReader); });
}
