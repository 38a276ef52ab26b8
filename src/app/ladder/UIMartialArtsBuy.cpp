#include "cache/RechargeCache.h"
#include "cache/ZoneCache.h"
#include "cache/chaos.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "frame/gains.h"
#include "kit/quantity.h"
#include "kit/recharge_entry.h"
#include "proto/chaos.h"
#include "tables/player.h"

// Asks how many battles the server should compute at once. These are challenges on the ladder, or with {from =
// "UIChaosMain", race, levelid} sweeps of that level of the chaos realm. UIChaosMain shows the sweeps' rewards.
class UIMartialArtsBuy : public UIBase {
    const bool ofChaos = _args["from"].toText() == "UIChaosMain";
    const int64_t race = _args["race"].toInt(), levelid = _args["levelid"].toInt();
    Quantity buyNum{nodes, nullptr};

    int64_t limit() const { return ofChaos ? g_player.chaos_free_count : ZoneCache->count; }

    void onInit() override {
        nodes["TextField_number"].onTyped([this](const std::string& text) { typed(text); });
        nodes["Button_add"].onTap([this] {
            if (!ofChaos && !ZoneCache->buyCount) g_showTipsById(2093 /*没有更多次数了*/);
            buyNum.set(buyNum.value() + 1);
        });
        nodes["Text_vip_activated"].onTap([this] {
            openRechargeStore(StoreTab::Privileges);
            close();
        });
        nodes["Button_Sure"].onTap([this] {
            if (ofChaos)
                sweepLevel();
            else
                sweepLadder();
        });
        on([this](const chaos::MSG_CHAOS_LEVEL_AUTO_RESP&) { close(); });
        on([this](const chaos::MSG_CHAOS_AUTO_RESP&) { close(); });
        drawOn<recharge::MSG_RECHARGE_GETRECHARGELIST_RESP>();
        buyNum.upTo([this] { return std::max<int64_t>(limit(), 1); });
        drawUI();
    }

    void drawUI() override {
        nodes["Image_title"]
            .setPicture({"res/icon/UITitle/title_", ofChaos ? 111 : 110, ".png"})
            .setText(ofChaos ? "扫荡" : "一键挑战");
        nodes["Text_des"].setText(ofChaos
                                      ? g_getStrById(1290 /*特权礼包：每日免费次数+%s…*/,
                                                     {packBonus(FREE_CHAOS_ATTEMPTS), packBonus(BOUGHT_CHAOS_ATTEMPTS)})
                                      : g_getStrById(1153 /*选择一键挑战的次数*/));
        nodes["Text_activate"].setVisible(ofChaos && RechargeCache->chaosVip);
        nodes["Text_vip_activated"].setVisible(ofChaos && !RechargeCache->chaosVip);
    }

    void typed(const std::string& text) {
        if (text.empty()) return;
        const std::optional<int64_t> number = g_wholeNumber(text);
        if (!number) return g_showListTips(g_getStrById(904 /*请输入数字*/));
        if (*number < 1) g_showTipsById(1100 /*不能再少了*/);
        if (*number > limit()) g_showTipsById(2097 /*不能超过剩余次数*/);
        buyNum.set(*number);
    }

    void sweepLevel() {
        submit(chaos::MSG_CHAOS_LEVEL_AUTO_REQ{.race = race, .levelid = levelid, .num = buyNum.value()},
               {.alone = true, .costs = true});
    }

    void sweepLadder() {
        const int64_t sent = buyNum.value();
        g_submit(zone::MSG_ZONE_ARENA_AUTO_REQ{.num = sent},
                 [sent](const zone::MSG_ZONE_ARENA_AUTO_RESP& answer) {
                     ZoneCache->count -= sent;
                     g_closeDlgWithName("UIMartialArtsBuy");
                     if (UIBase* ladder = g_manager->find("UIMartialArts")) ladder->drawUI();
                     g_award(answer.award);
                     send(zone::MSG_ZONE_ARENA_INIT_REQ{});  // the answer doesn't tell the new place
                 },
                 {.alone = true, .costs = true});
    }
};
SCREEN(UIMartialArtsBuy)
