#include "app/campaign/idle_widgets.h"
#include "cache/ChapterCache.h"
#include "cache/PlayerCache.h"
#include "cache/RechargeCache.h"
#include "frame/frame.h"
#include "kit/cost.h"
#include "kit/popups.h"
#include "kit/recharge_entry.h"
#include "kit/rich_text.h"
#include "proto/chapter.h"
#include "tables/common.h"
#include "tables/player.h"

// Two hours of idle income at once: for nothing, then for diamonds, a few times a day.
class UIFastFighting : public UIBase {
    enum : int64_t { BY_LEVEL = 1, BY_CARD };  // values of `Type` in TAB_Vip

    void onInit() override {
        nodes["Button_question"].onTap([] { g_openRule(11 /*快速作战*/); });
        nodes["Button_fast_fight"].onTap([this] { fight(); });
        nodes["Text_vip_activated"].onTap([this] { offerCard(); });
        addReddot(nodes["Button_fast_fight"], [] { return PlayerCache->reddotFastfree(); }, {.dx = -10, .dy = -6});
        setRich(nodes["Text_des1"], g_getStrById(142 /*立即获得120分钟的挂机收…*/));
        showPreview(nodes["ListView_goods"], idleDropsOf(g_player.levelid));
        drawOn<player::MSG_PLAYER_UPDATE_RESP, recharge::MSG_RECHARGE_GETRECHARGELIST_RESP>();
        drawUI();
    }

    void closeUI() override {
        close();
        g_checkWeakGuideOver(name());
    }

    static int64_t fastCount(int64_t privilege, int64_t type) {
        for (const TAB_Vip& row : g_tabSrc<TAB_Vip>())
            if (row.VIPType == privilege && row.Type == type) return row.u_Configure[0];
        return 0;
    }

    static int64_t allowed(int64_t privilege) {
        return g_getVipCount(privilege, g_player.vipLv) +
               (RechargeCache->fastSpace ? fastCount(privilege, BY_CARD) : 0);
    }

    static bool isFree() { return g_player.fast_free_count < allowed(FREE_QUICK_IDLES); }

    void drawUI() override {
        const bool card = RechargeCache->fastSpace, left = g_player.fast_count > 0, paid = left && !isFree();
        nodes["Text_today_fight_free"].setVisible(left && !paid);
        nodes["Panel_money"].setVisible(paid);
        nodes["Text_cost_num"].setText(g_player.fast_cost);
        nodes["Text_fast_fight_0"].setVisible(paid).setText(g_getStrById(102 /*快速作战*/));
        nodes["Text_fast_fight"].setVisible(!paid).setText(g_getStrById(left   ? 3123 /*免费作战*/
                                                                        : card ? 2178 /*今日次数已用完*/
                                                                               : 2177 /*开通特权*/));
        nodes["Button_fast_fight"].setBright(left || !card);
        nodes["Text_today_fight_num"].setText(std::max<int64_t>(g_player.fast_count, 0));
        setRich(nodes["Text_card_des"],
                g_getStrById(143 /*每日可免费%s次，购买%s次*/, {allowed(FREE_QUICK_IDLES), allowed(PAID_QUICK_IDLES)}));
        nodes["Text_activate"].setVisible(card);
        nodes["Text_not_active"].setVisible(!card);
    }

    void offerCard() {
        if (!mayRecharge()) return;
        closeUI();
        if (marlo())
            g_openDlgWithName("UIFastFightingPrivilege", DlgManager::_ui);
        else
            openRechargeStore(StoreTab::Privileges);
    }

    void fight() {
        if (g_player.fast_count <= 0) {
            if (RechargeCache->fastSpace) return g_showTipsById(1731 /*购买次数已用完*/);
            return offerCard();
        }
        if (!holdsOr(Short::Offer, {{DIAMONDS, isFree() ? 0 : g_player.fast_cost}})) return;
        if (overflowsAdventurePoints(incomeOf(g_player.levelid, ADVENTURE_POINTS) * QUICK_IDLE_MINUTES))
            confirm(g_getStrById(1839 /*历练点将超过上限，多出的…*/), [this] { sendRequest(); });
        else
            sendRequest();
    }

    void sendRequest() {
        submit(chapter::MSG_CHAPTER_FAST_REQ{},
               [this](const chapter::MSG_CHAPTER_FAST_RESP& answer) {
                   const Value rewards = std::make_shared<std::vector<item::Award>>(answer.award);
                   g_openDlgWithName("UIHangUp", DlgManager::_window, Value::list({rewards, Value(), 1}));
                   drawUI();
               },
               {.costs = true});
    }
};
SCREEN(UIFastFighting)
