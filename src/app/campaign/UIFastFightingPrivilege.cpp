#include "cache/RechargeCache.h"
#include "frame/durations.h"
#include "frame/frame.h"
#include "kit/recharge_entry.h"

// Offers the card that gives more quick idles, or tells how long it still lasts.
class UIFastFightingPrivilege : public UIBase {
    void onInit() override {
        nodes["Button_privilege"].onTap([this] {
            close();
            openRechargeStore(StoreTab::Privileges);
        });
        drawOn<recharge::MSG_RECHARGE_GETRECHARGELIST_RESP>();
        drawUI();
    }

    void drawUI() override {
        for (const GiftPack& pack : RechargeCache->packsOf(RechargeState::PRIVILEGE)) {
            if (pack.giftid != QUICK_IDLE_PACK) continue;
            const bool held = pack.buycount > 0;
            nodes["Text_privilege"].setText(g_getStrById(held ? 690 /*已激活*/ : 167 /*开启特权可获得更多快速作…*/));
            nodes["Button_privilege"].setGrey(held);
            nodes["Panel_days"].setVisible(held);
            nodes["Text_today_fight_num"].setText(std::max<int64_t>(pack.surplustime - g_server_time, 0) / DAY);
        }
    }
};
SCREEN(UIFastFightingPrivilege)
