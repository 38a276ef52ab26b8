#include "app/campaign/extra_reward_panel.h"
#include "app/campaign/idle_widgets.h"
#include "cache/ActivityCache.h"
#include "cache/DispatchCache.h"
#include "cache/ExpeditionCache.h"
#include "cache/FightCache.h"
#include "cache/MissionCache.h"
#include "cache/PlayerCache.h"
#include "cache/held.h"
#include "frame/frame.h"
#include "kit/activity_jump.h"
#include "kit/effect.h"
#include "kit/follow.h"
#include "kit/items.h"
#include "kit/openers.h"
#include "kit/popups.h"
#include "proto/chapter.h"
#include "tables/expedition.h"
#include "tables/fight.h"
#include "tables/global_value.h"
#include "tables/hero.h"
#include "tables/local_data.h"
#include "tables/source.h"

// What stands over the idle stage and over a battle of the campaign: the ways to other features, the next stage's name,
// the next gift for the time online and the next extra reward.
class UIHookFunction : public UIBase {
public:
    void artifactShow() {
        if (!g_manager->findMoreAny("UILine")) _extraReward.showIfAny();
    }

    void artifactHide() {
        _extraReward.shrink();
        nodes["Panel_next_stage"].setOpacity(0);  // the battle names both sides there
    }

    // Hides the extra reward while the battle shows the name of a skill in that place.
    void makeWay(bool forSkill) { nodes["Panel_get_item"].setOpacity(forSkill ? 0 : 1); }

    void checkOpen() {
        for (const auto& [button, source] : {std::pair("Button_rewards", source::StageRewards),
                                             {"Button_daily", source::DailyTasks},
                                             {"Button_offered", source::Dispatch},
                                             {"Button_world_lv", source::WorldLevel},
                                             {"Button_rank", source::StageRanks}})
            nodes[button].setVisible(g_checkFuncOpen(source, false));
    }

private:
    ExtraRewardPanel _extraReward{nodes};
    int64_t _lastId = 0;  // the gift that is shown

    void showPoints() {
        const auto draw = [this](int64_t) {
            const int64_t points = heldOf(ADVENTURE_POINTS);
            nodes["circleBar"].setPercent(percentOf(points, adventurePointLimit()));
            constexpr int64_t WIDE = 100000;  // such a number would hide the ring that it stands on
            nodes["Text_offered_num"].setText(points < WIDE ? std::to_string(points) : g_getBigNumString(points));
        };
        follow(
            nodes["Text_offered_num"], [] { return heldOf(ADVENTURE_POINTS); }, draw);
        follow(nodes["circleBar"], adventurePointLimit, draw);  // the limit grows with the level
    }

    void onInit() override {
        needPlayUIAction = false;
        nodes["Text_get"].setText(g_getStrById(138 /*可领取*/));
        wireEntries();
        showPoints();
        addReddots();
        on([this](const chapter::MSG_CHAPTER_EXTRAWARD_RESP& answer) {
            showExtraReward(answer.award);
            artifactShow();
            _extraReward.draw();
        });
        on([this](const player::MSG_PLAYER_UPDATE_RESP&) {  // the player's record may count the claim only now
            if (_extraReward.isOutdated()) {
                artifactShow();
                _extraReward.draw();
            }
        });
        _extraReward.showIfAny();
        checkOpen();
        updateLineReward();
        wireExpedition();
        update();
    }

    bool belongsTo(std::string_view place) const override { return place == "UIHook"; }

    void drawUI() override {
        checkOpen();
        artifactShow();
    }

    void update() override {
        updateLineReward();
        const auto next = g_tab<TAB_Level>(seenStage() + 1);
        nodes["Text_map_level_name"].setText(next ? std::string(next->s_Name) : g_getStrById(1677 /*全部通关*/));
        drawExpedition();
        if (marlo()) nodes["Panel_battle_room"].setVisible(g_manager->findMoreAny("UILine"));
    }

    // --- entries ---

    void wireEntries() {
        nodes["Button_daily"].onTap([] {
            constexpr int64_t LEVEL = 6;
            if (g_player.lv < LEVEL) return g_showTipsById(7 /*%s级开启*/, {LEVEL});
            g_openDlgWithName("UIDaily", DlgManager::_ui);
        });
        nodes["Button_offered"].onTap([] {
            const int64_t level = g_tab<TAB_Source>(source::Dispatch)->NeedPlayerLv;
            if (g_player.lv < level) return g_showTipsById(1621 /*%s级开启*/, {level});
            g_openDlgWithName("UIRisks", marlo() ? DlgManager::_window : DlgManager::_ui);
        });
        nodes["Button_rewards"].onTap(openRewards);
        nodes["Button_map"].onTap([] { g_openDlgWithName("UIMap", DlgManager::_ui); });
        nodes["Button_world_lv"].onTap([] { g_openDlgWithName("UIWorldLv", DlgManager::_border); });
        nodes["Button_rank"].onTap([] { g_openDlgWithName("UILevelRank"); });
        nodes["Panel_gift_time"].onTap([] { g_openDlgWithName("UILineReward"); });
    }

    static void openRewards() {
        if (g_is_ios_check) return void(g_openDlgWithName("UIChapterRewardBox", DlgManager::_border, {{"Type", 1}}));
        openStageFund();
    }

    static bool hasRewards() {
        if (g_is_ios_check) return PlayerCache->reddotPlanPass(1);
        const List fund = g_tab<TAB_Source>(source::GrowthFund)->u_Activity;
        return ActivityCache->allAcFundPush(fund[0], fund[1]);
    }

    void addReddots() {
        const RedDot corner{.dx = -14, .dy = -8};
        addReddot(
            nodes["Button_offered"], [] { return DispatchCache->reddotRisks(); }, corner);
        addReddot(
            nodes["Button_daily"], [] { return MissionCache->reddotHookMain(); }, corner);
        addReddot(nodes["Button_rewards"], hasRewards, corner);
    }

    static int64_t expeditionStage() { return g_tab<TAB_ExpeditionLevel>(1)->ClearLevel; }

    void wireExpedition() {
        nodes["Button_Expedition"].onTap([] {
            if (g_player.levelid < expeditionStage())
                return g_showTipsById(3244 /*通关%s关后开启远征*/, {expeditionStage()});
            g_openDlgWithName("UIExpedList", DlgManager::_ui);
        });
        addReddot(nodes["Button_Expedition"], [] { return ExpeditionCache->reddotChallenge(); },
                  {.pushType = RedDot::Tapped, .dx = -14, .dy = -8});
    }

    void drawExpedition() {
        const bool offered = !g_is_ios_check && g_player.levelid >= globalValue(EXPEDITION_STAGE);
        const bool locked = g_player.levelid < expeditionStage();
        nodes["Button_Expedition"]
            .setVisible(offered && !isSceneOpen(FIGHT_TYPE_1001))
            .setGrey(locked)
            .setPicture(locked ? "ui_hookfunction_105.png" : "ui_hookfunction_103.png");
    }

    // --- the next gift for the time online ---

    static const TAB_HangupTime* nextGift() {
        int64_t number = 0;
        for (const TAB_HangupTime& gift : g_tabSrc<TAB_HangupTime>())
            if (!g_isFinishByIndex(PlayerCache->online->flag, ++number) || gift.Time > PlayerCache->getOnlineTime())
                return &gift;
        return nullptr;
    }

    static Words giftPicture(int64_t item) {
        if (g_tab<TAB_Item>(item)->ItemType != IT_HERO_ITEM) return itemPicture(item);
        return {"res/icon/HeroRoundHead/heroroundhead_", getHeroBaseInfo(item)->RoleShapesID, ".png"};
    }

    void updateLineReward() {
        constexpr int64_t READY = 35;
        Node& panel = nodes["Panel_gift_time"];
        if (!PlayerCache->online || !panel.visible()) return;
        const TAB_HangupTime* gift = nextGift();
        if (!gift) return void(panel.setVisible(false));
        if (std::exchange(_lastId, gift->id) != gift->id) panel["Image_3"].setPicture(giftPicture(gift->u_Itemid[0]));
        const int64_t left = gift->Time - PlayerCache->getOnlineTime();
        const bool ready = left <= 0;
        panel["Text_countdown"].setVisible(!ready).setText(g_getLeaveTimeH(left));
        panel["Text_get"].setVisible(ready);
        panel.setDot(ready, -14, -8);
        Node& glow = panel["Panel_get_effect"];
        if (!ready) glow.clear();
        if (ready && marlo() && glow.children.empty()) loopEffect(glow, READY).setScale(.6f);
    }

    // --- a claimed extra reward ---

    static void showExtraReward(const std::vector<item::Award>& awards) {
        bool allRevealed = true;
        for (const item::Award& award : awards) {
            const auto item = g_tab<TAB_Item>(award.configid);
            const bool isHero = item->ItemType == IT_HERO_ITEM;
            if (isHero) revealHero(item->HeroID, item->Star);
            allRevealed &= isHero;
        }
        if (!allRevealed) g_award(awards);
    }
};
SCREEN(UIHookFunction)

// Called by the battles that are shown below this screen.
ORDER(UIHookFunction, artifactShow)
ORDER(UIHookFunction, artifactHide)
ORDER(UIHookFunction, makeWay)
ORDER(UIHookFunction, checkOpen)
