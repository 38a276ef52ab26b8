#include "cache/endless_run.h"

#include "cache/HeroCache.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "frame/game_user_default.h"
#include "platform/random.h"
#include "proto/infinitetrial.h"
#include "tables/adventure.h"
#include "tables/fight.h"
#include "tables/local_data.h"

Module<EndlessRunState> EndlessRun;

TrialTrack runningTrack() {
    const Value track = ask("AdventureCache.getCurchapterData");
    return {track["ctype"].toInt(1),          track["curchapterid"].toInt(1), track["initchapterid"].toInt(1),
            track["rewardchapterid"].toInt(), track["over"].toInt(),          track["skillid"].toInt()};
}
int64_t TrialTrack::levels() const {
    return int64_t(
        g_tabSrc<TAB_EndlessLevel>([this](const TAB_EndlessLevel& row) { return row.Type == ctype; }).size());
}
std::string TrialTrack::levelName(int64_t level) const {
    return std::string(getEndlessLevelData(ctype, level)->s_Name);
}
bool TrialTrack::picksSkillAt(int64_t level) const {
    const int64_t every = g_tab<TAB_EndlessChose>(1)->ChoseCd;
    return every > 0 && (level - initchapterid) % every == 0;
}

void challengeNextLevel(const TrialTrack& track) {
    send(infinitetrial::MSG_INFINITETRIAL_CHALLENGE_REQ{.reset = 0, .ctype = track.ctype});
}
static void cancelRun() { send(infinitetrial::MSG_INFINITETRIAL_CANCElCHALLENGE_REQ{runningTrack().ctype}); }
static std::string pickKey() { return Words{"adv_chooseskill", g_player.id}.text; }
bool isPickDue() { return GameUserDefault::getString(pickKey()) == "true"; }
void markPickDue(bool due) { GameUserDefault::setString(pickKey(), due ? "true" : "false"); }

bool goOnWithTrial(const RunningBattlePtr& battle) {
    constexpr size_t TRIAL_LINE = 5;
    const std::vector<int64_t>& heroes = g_player.lineups[TRIAL_LINE].heroid;
    if (std::none_of(heroes.begin(), heroes.end(), [](int64_t id) { return HeroCache->getHeroInfo(id); }))
        return cancelRun(), false;
    const TrialTrack track = runningTrack();
    if (!battle->won() || track.over == 1 || track.curchapterid >= track.levels()) return false;
    if (!track.picksSkillAt(track.curchapterid)) return challengeNextLevel(track), true;

    if (EndlessRun->choosecooltime > deviceTime()) return true;
    if (!EndlessRun->advnoticetime) {
        if (g_manager->find("UIAdventureTrialSelect")) return true;
        markPickDue(true);
        if (g_manager->find("UICity")) EndlessRun->startNotice();
    } else if (EndlessRun->advnoticetime <= deviceTime()) {
        EndlessRun->pickSkillByChance();
    }
    return true;
}

static void keep(const battle::BattleData& record, const std::vector<item::Award>& award, const std::string& level) {
    if (level.empty() || isSceneOpen(FIGHT_TYPE_3001)) return;  // a scene keeps its battles itself
    fightInBackground(record, {.type = FIGHT_TYPE_3001, .rival = level, .description = level, .award = award});
}
EndlessRunState::EndlessRunState() {
    on([](const infinitetrial::MSG_INFINITETRIAL_OPEN_RESP& answer) {
        for (const infinitetrial::Track& track : answer.infinitelist)
            if (answer.play == 1 && track.ctype == answer.ctype)
                keep(answer.data, answer.award, TrialTrack{track.ctype}.levelName(track.curchapterid));
    });
    onAny([this](const infinitetrial::MSG_INFINITETRIAL_CHALLENGE_RESP& answer) {
        advnoticetime = 0;  // wherever the skill was picked
        const TrialTrack track = runningTrack();
        if (answer.returncode == 0) return keep(answer.data, answer.award, track.levelName(track.curchapterid));
        cancelRun();
        FightCache->openFightResult(FIGHT_TYPE_3001);
    });
}
void EndlessRunState::startNotice() {
    if (!advnoticetime) advnoticetime = deviceTime() + 60;
}
void EndlessRunState::resumeNotice() {
    if (!FightCache->find(FIGHT_TYPE_3001) || isSceneOpen(FIGHT_TYPE_3001)) return;
    const TrialTrack track = runningTrack();
    if (!track.picksSkillAt(track.curchapterid))
        markPickDue(false);
    else if (isPickDue())
        startNotice();
}
int64_t EndlessRunState::noticeSecondsLeft() const {
    return advnoticetime && FightCache->find(FIGHT_TYPE_3001) ? std::max<int64_t>(advnoticetime - deviceTime(), 0) : 0;
}
void EndlessRunState::pickSkillByHand() {
    advnoticetime = 0;
    const Value args{{"canclose", true}};
    g_openDlgWithName("UIAdventureTrialSelect", DlgManager::_window, isPickDue() ? args.with("openline", true) : args);
}
void EndlessRunState::pickSkillByChance() {
    choosecooltime = deviceTime() + 10;
    advnoticetime = 0;
    const List skills = g_tab<TAB_EndlessChose>(1)->u_Skillid;
    const int64_t skill = skills[size_t(randomNumber(0, int64_t(skills.size()) - 1))];
    tell("AdventureCache.setSkill", skill);
    send(infinitetrial::MSG_INFINITETRIAL_CHOSESKILL_REQ{.skillids = {skill}});
    markPickDue(false);
    challengeNextLevel(runningTrack());
}
