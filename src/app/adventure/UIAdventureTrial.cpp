#include "app/adventure/trial.h"
#include "cache/TrialCache.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "frame/gains.h"
#include "kit/countdown.h"
#include "kit/effect.h"
#include "kit/icon.h"
#include "kit/popups.h"
#include "kit/rewards.h"
#include "tables/campaign.h"
#include "tables/fight.h"
#include "tables/local_data.h"

using namespace infinitetrial;

// The trial: the record, the best three, the next first-clear step, the borrowed hero and the way into a run.
class UIAdventureTrial : public UIBase {
    static constexpr int64_t OPEN_TRACK = TrialState::OPEN_TRACK;
    int64_t ctype = OPEN_TRACK;  // the track that is shown
    std::shared_ptr<Rankers> rankdata = std::make_shared<Rankers>();
    RankList best{nodes["Panel_top"], 624 /*未上榜*/,
                  [](int64_t level) { return g_getStrById(614 /*第%s关*/, {level}); }};

    static const TrialState::Trial& run() { return TrialCache->openData; }
    const Track& track() const { return TrialCache->getTypchapterData(ctype); }
    bool restarts() const { return run().ctype == 0 ? track().first != 1 : run().ctype == ctype && run().over == 1; }

    void onInit() override {
        wireButtons();
        addReddot(nodes["Button_get"], [] { return TrialCache->reddotAdvTrialReward(); });
        addReddot(nodes["Button_again"], [] { return TrialCache->reddotAdvTrialChallenge(); },
                  {.pushType = RedDot::Login});
        addReddot(nodes["Button_firend_help"], [] { return TrialCache->reddotAdvTrialHelp(); });
        for (const int place : {1, 2, 4, 5}) loopEffect(nodes[{"Panel_effect_", place}], place < 3 ? 92 : 93);

        drawOn<MSG_INFINITETRIAL_OPEN_RESP, MSG_INFINITETRIAL_CHALLENGE_RESP, MSG_INFINITETRIAL_CANCElCHALLENGE_RESP,
               nfriend::MSG_NFRIEND_LEASELIST_RESP, player::MSG_PLAYER_PLAN_RESP, player::MSG_PLAYER_PLANUPDATE_RESP>();
        showTrack(run().ctype > OPEN_TRACK ? 2 : 1);
        seedLineup(TRIAL_LINEUP);
    }

    void wireButtons() {
        nodes["Button_again"].onTap([this] { challenge(); });
        nodes["Button_get"].onTap([this] { claimNextStep(*this, trialPlan(ctype).tid, [this] { drawUI(); }); });
        nodes["Button_explain"].onTap([] { g_openRule(10 /*界限挑战*/); });
        nodes["Button_firend_help"].onTap([] { g_openDlgWithName("UIAdventureTrialHelp"); });
        nodes["Text_look_hurt"].onTap([this] {
            g_openDlgWithName("UIAdventureTrialRank", DlgManager::_window, {{"ctype", ctype}, {"rankdata", rankdata}});
        });
        nodes["Text_look_reward"].onTap([this] {
            g_openDlgWithName("UIAdventureTrialReward", DlgManager::_window, {{"ctype", ctype}});
        });
        // The layout hides these three buttons, because the camp tracks aren't offered yet.
        nodes["Button_notify"].onTap([] { g_openDlgWithName("UIAdventureTrialType"); });
        nodes["Button_colligate"].onTap([this] { showTrack(1); });
        nodes["Button_type"].onTap([this] { showTrack(2); });
    }

    void showTrack(size_t adventureType) {  // its place among the tracks, from 1
        const std::vector<Track>& tracks = run().infinitelist;
        ctype = adventureType <= tracks.size() ? tracks[adventureType - 1].ctype : OPEN_TRACK;
        best.drawWaiting();
        rankdata = std::make_shared<Rankers>();
        drawUI();
        submit(ranking::MSG_RANKING_INFO_REQ{.rank = ctype + 7}, [this](const ranking::MSG_RANKING_INFO_RESP& answer) {
            *rankdata = answer.ranker;
            drawRanking();
        });
    }

    void drawUI() override {
        drawChallenge();
        drawFirstClear();
        drawLease();
    }

    void drawChallenge() {
        nodes["Text_records_num"].setText(track().maxchapterid);
        nodes["Text_from_level"].setText(g_getStrById(642 /*从第%s关开始*/, {track().initchapterid}));
        nodes["Text_today"].setText(  // both the first and the last level of today count
            g_getStrById(643 /*今日累计通关%s关*/,
                         {std::max<int64_t>(track().rewardchapterid - track().initchapterid + 1, 0)}));
        nodes["Text_again"].setText(g_getStrById(restarts() ? 657 /*重新开始*/ : 658 /*开始挑战*/));
        nodes["Button_again"].setBright(run().ctype == 0 || run().ctype == ctype);

        const bool campsOpen = TrialCache->getTypchapterData(OPEN_TRACK).maxchapterid >= 200;
        const bool reminds = campsOpen && run().ctype == 0 && ctype != OPEN_TRACK;
        nodes["Text_reminder_time"].setVisible(reminds);
        countdown(nodes["Text_reminder_time_num"].setVisible(reminds), run().nexttypetime);
    }

    void drawRanking() {
        std::vector<Ranked> rows = trialRanks(*rankdata);
        int64_t place = 0;
        for (const Ranked& row : rows)
            if (row.who.id == g_player.id) place = row.place;
        rows.resize(std::min<size_t>(rows.size(), 3));
        best.draw(rows);
        nodes["ListView_level_rank"].setVisible(!rows.empty());

        const std::vector<Band> bands = trialBands(ctype);
        const std::vector<item::Award> rewards = orEmpty(bandOf(bands, place)).rewards;
        nodes["Text_my_rank"].setText(place ? g_getStrById(640 /*第%s名*/, {place}) : g_getStrById(624 /*未上榜*/));
        showRewards(nodes["ListView_rank_reward"].setVisible(!rewards.empty()), rewards);
        nodes["Text_21"].setVisible(rewards.empty());
    }

    void drawFirstClear() {
        const player::Plan plan = trialPlan(ctype);
        const auto step = getStageClearData(plan.tid, plan.rewardindex + 1);
        const bool reached = step && plan.val >= step->Param;
        nodes["Text_first_reward"].setText(step ? g_getStrById(641 /*第%s关首通奖励*/, {step->Param}) : "");
        nodes["Button_get"].setVisible(reached);
        nodes["Text_get_level"]
            .setVisible(step && !reached)
            .setText(g_getStrById(2182 /*通关%s关可领取*/, {step->Param}));
        nodes["Text_get_over"].setVisible(!step);
        showRewards(nodes["ListView_first_reward"], stepRewards(step->u_Reward));
    }

    void drawLease() {
        const HeroPtr& borrowed = TrialCache->leasehero;
        nodes["Panel_has_helped"].setVisible(borrowed != nullptr);
        nodes["Panel_help_alert"].setVisible(!borrowed);
        if (!borrowed) return;
        showIcon(nodes["Panel_hero_head"], heroIcon(*borrowed));
        nodes["Text_select_power"].setText(borrowed->fight);
    }

    void challenge() {
        if (isSceneOpen(FIGHT_TYPE_3001)) return;
        PushManager::push();
        if (restarts())
            return confirm(g_getStrById(618 /*重新开始后，将从起始关卡…*/), [this] { enterScene(ctype); },
                           {.rich = true});
        enterScene(run().ctype ? run().ctype : OPEN_TRACK);
    }

    void enterScene(int64_t played) {
        const HeroPtr& borrowed = TrialCache->leasehero;
        openScene({{"_type", FIGHT_TYPE_3001},
                   {"ctype", played},
                   {"line_type", TRIAL_LINEUP},
                   {"leasehero", borrowed ? Value(borrowed) : Value()},
                   {"uifrom", name()},
                   {"uifromZOrder", int(DlgManager::_view)}});
        close();
    }
};
SCREEN(UIAdventureTrial)
