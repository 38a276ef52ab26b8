#include "cache/ActivityCache.h"
#include "cache/ChatCahe.h"
#include "cache/account.h"
#include "cache/held.h"
#include "cache/minors.h"
#include "cache/player.h"
#include "cache/rank_match.h"
#include "frame/frame.h"
#include "frame/phone.h"
#include "kit/amount.h"
#include "kit/main_screens.h"
#include "kit/recharge_entry.h"
#include "tables/common.h"
#include "tables/player.h"

// The bar at the top: the player's head, name, level and holdings.
class UIMainHomeTitle : public UIBase {
    bool isClose = false;  // a minor has confirmed the notice

    void onInit() override {
        nodes["Panel_head"].onTap([] { g_openDlgWithName("UISpace"); }).setTouchable(!g_is_ios_check);
        nodes["Button_coins_add"].onTap([] { g_openDlgWithName("UIGold"); });
        nodes["Button_diamond_add"].onTap([] { openRechargeStore(StoreTab::Gifts); });
        addReddot(nodes["Button_coins_add"], [] { return ActivityCache->reddotFreeGold(); }, {.dx = -6});
        addReddot(nodes["Button_diamond_add"], [] { return ActivityCache->reddotDailyRedDot(); }, {.dx = -6});
        on([](const topcompetition::MSG_TOPCOMPETITION_CHALLENGE_RESP& answer) { playRankMatch(answer); });
        drawNumbers();
        drawUI();
    }

    void onExit() override { ChatCahe->saveLocalChatInfo(); }

    void drawUI() override {
        nodes["Text_name"].setText(g_player.name);
        nodes["Text_power_num"].setText(g_player.fightpower);
        nodes["Text_vip_num"].setText({"V", g_player.vipLv});
        g_setPlayerIcon(nodes["Image_head"], g_player.configid, g_player.head_frame);
    }

    void update() override {
        _root.setVisible(!givesWay(*this));
        drawNumbers();
        if (platform == Platform::Ios && !isClose && !g_manager->find("UISureAgain")) sendMinorsAway();
        startDueMatch();
    }

    void drawNumbers() {
        nodes["Text_coins_num"].setText(g_getBigNumString(heldOf(GOLD)));
        nodes["Text_diamond_num"].setText(g_getBigNumString(heldOf(DIAMONDS)));
        nodes["Text_level_num"].setText(marlo() ? Words(g_player.lv) : levelText(g_player.lv));
        nodes["LoadingBar_exp"].setPercent(percentOf(g_player.exp, g_tab<TAB_RoleExp>(g_player.lv)->Exp));
    }

    void sendMinorsAway() {
        if (!ageOf(g_id_card, g_server_time) || !keptOutByMinorsRule()) return;  // without an ID he may stay
        const auto leave = [this] {
            isClose = true;
            sdk_UserLoginOut();
        };
        confirm(g_getStrById(3262 /*根据防沉迷规定，未成年人…*/), leave,
                {.hideCancel = true, .keepOpen = true, .layer = DlgManager::_tips});
    }
};
SCREEN(UIMainHomeTitle)
KIND(UIMainHomeTitle, Always)
