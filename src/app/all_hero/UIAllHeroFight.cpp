#include "app/all_hero/tier_ladder.h"
#include "cache/ActivityCache.h"
#include "cache/FightCache.h"
#include "kit/countdown.h"
#include "kit/popups.h"
#include "proto/player.h"
#include "tables/global_value.h"
#include "tables/skill.h"

using namespace competition;

// The hub of the all-hero arena. The main bar hides by itself while the hub is open.
class UIAllHeroFight : public HostScreen, public AllHeroHub {
    const CompetitionState& state = *CompetitionCache;
    TierLadder ladder{*this, [this] { fight(); }};

    void onInit() override {
        wireButtons();
        nodes["Image_icon"].setPicture(scorePicture());
        addReddot(nodes["Button_reward"], [] { return ActivityCache->allHeroBox(); }, {.dx = -20, .dy = -20});
        addReddot(nodes["Button_1"], [this] { return state.changeRed(); }, {.dx = -20, .dy = -20});
        drawOn<MSG_COMPETITION_INFO_RESP, MSG_COMPETITION_BUY_RESP, MSG_COMPETITION_CHALLENGE_RESP,
               MSG_COMPETITION_SCORECHANGE_RESP, MSG_COMPETITION_RANK_RESP, MSG_COMPETITION_UPDATESCOREMARK_RESP,
               player::MSG_PLAYER_VIPCOUNT_RESP, player::MSG_PLAYER_VIPCOUNT_UPDATE_RESP>();
        on([this](const MSG_COMPETITION_SCORECHANGE_RESP&) {
            g_showTipsById(2873 /*你的阵容受到了挑战，积分…*/);
            ladder.jump();
        });
        on([this](const MSG_COMPETITION_INFO_RESP&) {  // a new season; after a series the result screen starts the jump
            if (!g_manager->find("UIAllHeroWin") && _root.visible()) ladder.jump();
        });
        drawUI();
        delayFunc([this] { ladder.scrollToFigure(); });  // once the rows are arranged
    }

    void wireButtons() {
        nodes["Button_instr"].onTap([] { g_openRule(78 /*全英雄竞技*/, DlgManager::_tips); });
        nodes["Button_reward"].onTap([] { g_openDlgWithName("UIAllHeroReward", DlgManager::_border); });
        nodes["Button_1"].onTap([] { g_openDlgWithName("UIAllHeroVideo"); });
        nodes["Button_2"].onTap([this] { leaveForScene({{"linein", true}}); });
        nodes["Button_3"].onTap([] { g_openDlgWithNameMore("UIAllHeroList", DlgManager::_border); });
        nodes["Button_4"].onTap([] { g_openDlgWithName("UIAllHeroRewardList", DlgManager::_border); });
        nodes["Button_add_last"].onTap([this] { buyCost(); });
        nodes["Panel_buff"].onTap([] { g_openTips(g_getStrById(2848 /*连败后获得鼓舞，攻击提升…*/)); });
    }

    void drawUI() override {
        nodes["Text_num"].setText(state.score);
        nodes["Text_last_num_1"].setText(state.count);
        nodes["Text_last_num_2"].setText(state.canBuyCount);
        countdown(nodes["Text_time"], state.endimte, {.over = 1841 /*活动已结束*/, .overAlone = true});
        nodes["Panel_buff"].setVisible(state.failCount >= globalValue(ALL_HERO_BUFF_LOSSES));
        nodes["Panel_buffs"].setPicture({"buff_", g_tab<TAB_Buffer>(globalValue(ALL_HERO_BUFF))->BuffIcon, ".png"});
        drawTierPanel(nodes);
        ladder.draw();
    }

    void update() override { ladder.drawStatus(); }
    void midnightRefresh() override { drawUI(); }

    void buyCost() const {
        if (state.canBuyCount <= 0) return g_showTipsById(1731 /*购买次数已用完*/);
        offerChallenge();
    }

    void fight() {
        if (FightCache->find(FIGHT_TYPE_10002)) {
            if (!isSceneOpen(FIGHT_TYPE_10002)) leaveForScene({});
            return;
        }
        if (g_isPending<MSG_COMPETITION_CHALLENGE_REQ>()) return;  // the rival is being fought already
        if (!state.hasTeam()) return g_showListTips(g_getStrById(2841 /*请先编排阵容*/));
        if (state.isOver() || !state.hasRival()) return startMatch();
        g_closeDlgWithName("UIAllHeroFightNow");
        g_openDlgWithName("UIAllHeroFightNow");
    }

    void leaveForScene(const Value& args) {
        openArenaScene(args);
        close();
    }

    void setActionPos(bool isUp) override { ladder.stepBack(isUp); }

    void scrollByIndex(bool isUp) override {
        if (isUp) delayFunc([this] { ladder.scrollToFigure(); }, .5);
    }

    void jumpAction() override { ladder.jump(); }
};
SCREEN(UIAllHeroFight)
KIND(UIAllHeroFight, OfScene)
