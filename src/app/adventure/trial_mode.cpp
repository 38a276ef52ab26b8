#include "cache/TrialCache.h"
#include "cache/victory.h"
#include "kit/effect.h"
#include "kit/fight_mode.h"
#include "kit/icon.h"
#include "kit/items.h"
#include "proto/infinitetrial.h"
#include "tables/adventure.h"
#include "tables/campaign.h"
#include "tables/drop.h"
#include "tables/local_data.h"
#include "tables/skill.h"

static void drawPiledUp(Node& layout, const infinitetrial::Track& track) {
    const int64_t settled = track.rewardchapterid ? track.rewardchapterid : track.initchapterid - 1;
    const int64_t cleared = track.curchapterid - 1;
    layout["Panel_reward_tips"].setVisible(cleared <= settled);
    layout["Panel_adv_reward"].setVisible(cleared > settled);
    layout["Text_reward_tips"].setText(
        g_getStrById(617 /*再通关%s关开始累积奖励（…*/, {settled + 1 - cleared, settled}));

    std::map<int64_t, int64_t> totals;
    for (const TAB_EndlessLevel& row : g_tabSrc<TAB_EndlessLevel>())
        if (row.Type == track.ctype && row.Level > settled && row.Level <= cleared)
            for (const TAB_Drop* drop : dropRows(row.EveryDayReward)) totals[drop->DropItemID] += drop->MaxDropNum;
    auto total = totals.begin();
    for (int slot = 1; slot <= 3; slot++) {
        Node& icon = layout[{"Image_item_icon_", slot}].setVisible(total != totals.end());
        Node& count = layout[{"Image_item_num_", slot}].setVisible(total != totals.end());
        if (total == totals.end()) continue;
        icon.setPicture({"res/icon/Item/item_", g_tab<TAB_Item>(total->first)->Icon, ".png"});
        count.setText(g_getBigNumString(total++->second));
    }
}

static void drawPassReward(Node& layout, const infinitetrial::Track& track) {
    const player::Plan plan = trialPlan(track.ctype);
    const auto steps = g_tabSrc<TAB_StageClear>(
        [&](const TAB_StageClear& row) { return row.Type == plan.tid && row.RewardIndex > plan.rewardindex; });
    layout["Panel_gift_time"].setVisible(!steps.empty());
    if (steps.empty()) return;

    const TAB_StageClear& step = *steps[0];
    const bool reached = plan.val >= step.Param;
    layout["Text_get"].setText(reached ? g_getStrById(138 /*可领取*/)
                                       : g_getStrById(2182 /*通关%s关可领取*/, {std::max<int64_t>(step.Param, 0)}));
    layout["Panel_get_effect"].clear();
    if (reached) loopEffect(layout["Panel_get_effect"], CLAIM_GLOW).setScale(.79f);
    Node& slot = layout["Panel_item"];
    showIcon(slot, itemIcon(step.u_Reward[0][0], int64_t(step.u_Reward[0][1])));
    slot.onTap([reached, plan] {
        if (reached)
            g_submit(player::MSG_PLAYER_GETREWARD_REQ{.tid = plan.tid, .rewardindex = plan.rewardindex + 1},
                     [](const player::MSG_PLAYER_GETREWARD_RESP& answer) { g_award(answer.award); });
    });
}

// What the scene shows while `level` is fought: the run's buff, the rewards that have piled up today, and the next step
// of the track's pass reward, which a tap claims.
static void countAdventureReward(Node& layout, const infinitetrial::Track& track, int64_t level) {
    layout["Panel_adv_buff"].setVisible(true);
    layout["Text_adv_level"].setText(g_getStrById(614 /*第%s关*/, {level}));
    const auto skill = g_tab<TAB_Skill>(TrialCache->skill());
    layout["Text_adv_buff"].setText(
        {g_getStrById(615 /*当前增益：*/), skill ? std::string(skill->s_Name) : g_getStrById(517 /*无*/)});
    drawPiledUp(layout, track);
    drawPassReward(layout, track);
}

// A run of the trial, level after level in the same scene. `leasehero` is a friend's hero who may fight in it,
// `ctype` the track on which a run is to begin.
class Trial : public FightMode {
    using FightMode::FightMode;
    const HeroPtr leased = args["leasehero"] ? args["leasehero"].to<hero::Hero>() : nullptr;
    const int64_t ctype = args["ctype"].toInt(TrialCache->currentTrack().ctype);
    int64_t level = track().curchapterid;  // the level being played
    int64_t askedAt = 0;                   // when the next level was asked for

    const infinitetrial::Track& track() const { return TrialCache->getTypchapterData(ctype); }

    void onInit() override {
        if (scene.resumed) {
            level = scene.battle->otherData["curchapterid"].toInt(scene.battle->won() ? level - 1 : level);
            if (!scene.battle->otherData.has("curchapterid"))
                scene.rightName = scene.battle->rightName = levelName(ctype, level);
        }
        scene.root()["Button_fight_close"].onTap([this] { exitFight(); });
        scene.onAny([this](const infinitetrial::MSG_INFINITETRIAL_CHALLENGE_RESP& answer) { takeLevel(answer); });
        scene.on([this](const infinitetrial::MSG_INFINITETRIAL_CANCElCHALLENGE_RESP& answer) {
            if (!scene.battle) scene.battle = battleOf(battle::BattleData(), scene.fight());
            if (!answer.award.empty()) scene.battle->award = answer.award;  // else they came with a lost level
            scene.finish();
        });
        scene.on([this](const player::MSG_PLAYER_GETREWARD_RESP&) {
            if (scene.battle) countAdventureReward(scene.root(), track(), level);
        });
    }

    Bench bench() const override { return Bench::None; }
    HeroPtr guest() const override { return leased; }
    HeroPtr hero(int64_t id) const override { return leased && leased->id == id ? leased : FightMode::hero(id); }

    Foes foes() const override {
        const auto first = getEndlessLevelData(ctype, track().initchapterid);
        return monsterFoes(first->s_Name, first->u_Monster);
    }

    std::string description() const override { return g_getStrById(179 /*%s*/, {scene.rightName}); }

    void onFight() override {  // the popup sends the request after the pick; if no battle comes, the scene closes
        scene.state = FightScene::State::Asked;
        level = track().initchapterid;
        TrialCache->openData.midnightRefresh = false;  // the run belongs to the new day
        const auto lines = std::make_shared<std::vector<lineup::Lineup>>(1, scene.draft.line());
        g_openDlgWithName("UIAdventureTrialSelect", DlgManager::_window,
                          {{"ctype", ctype}, {"canclose", false}, {"lines", lines}, {"isreset", 1}});
    }

    void takeLevel(const infinitetrial::MSG_INFINITETRIAL_CHALLENGE_RESP& answer) {
        if (answer.returncode) return soon([this] { scene.leave(); });
        if (answer.chapterid == 0) return completeTrack();
        if (isWon(answer.data))
            level = answer.chapterid - 1;
        else if (scene.battle)
            level++;
        scene.rightName = levelName(ctype, level);
        Fight fight = scene.fight();
        fight.award = answer.award;
        fight.more = {{"curchapterid", level}};
        scene.playBattle(battleOf(answer.data, fight));
    }

    bool showsSkip() const override { return false; }

    void battleShown(bool inPlace) override {
        Node& layout = scene.root();
        layout["Button_fight_close"].setVisible(true);
        countAdventureReward(layout, track(), level);
        if (!inPlace) return;
        Node& banner = layout["Panel_wave_times"].setVisible(true).setAnchor(.5f, .5f).setScale(1);
        banner["Text_wave_num"].setText(level);
        playEffect(banner["Panel_wave_effect"], 44);
        banner.run(sequence({scaleTo(1.2f, .13), wait(.5), call([&banner] { banner.setVisible(false); })}));
    }

    // If no answer comes, the player can edit the line-up again. Within a run the scene closes, and the run goes on.
    void update() override {
        constexpr int64_t PATIENCE = 15;
        if (scene.state != FightScene::State::Asked || g_manager->find("UIAdventureTrialSelect"))
            askedAt = deviceTime();
        else if (deviceTime() - askedAt > PATIENCE)
            scene.refused();
    }

    void recordOver() override {
        if (std::exchange(TrialCache->openData.midnightRefresh, false) || !scene.battle->won()) {
            FightCache->removeBattleData(scene.type);
            showResult(*scene.battle, false);
            soon([this] { scene.leave(); });
        } else if (level >= trialLevels(ctype)) {
            completeTrack();
        } else if (scene.state = FightScene::State::Asked; picksSkillAt(track(), level + 1)) {
            g_openDlgWithName("UIAdventureTrialSelect", DlgManager::_window, {{"canclose", false}});
        } else {
            TrialCache->challengeNextLevel();
        }
    }

    void completeTrack() {
        FightCache->removeBattleData(scene.type);
        scene.leave();
        g_showTipsById(2214 /*已全部通关*/);
        g_openDlgWithName("UIAdventureTrial");
    }

    void exitFight() {
        scene.confirm(g_getStrById(605 /*结束本次挑战，并领取已累…*/), [] { TrialCache->cancel(); },
                      {.rich = true,
                       .sure = g_getStrById(607 /*结束挑战*/),
                       .close = g_getStrById(606 /*继续挑战*/),
                       .layer = DlgManager::_border});
    }

    void soon(Fn run) { scene.delayFunc(std::move(run), .5); }

public:
    static bool goesOn(const RunningBattlePtr& battle) { return TrialCache->goOn(battle); }

    static void showResult(const RunningBattle& battle, bool watched) {
        if (!battle.award.empty())
            openResult("UIAdventureTrialEnd", {{"notes", battle.notesValue()}, {"award", battle.awardValue()}});
        else if (watched)
            g_openDlgWithName("UIAdventureTrial", DlgManager::_view);
    }
};
FIGHT_MODE(Trial, FIGHT_TYPE_3001)
