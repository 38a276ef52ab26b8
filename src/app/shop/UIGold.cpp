#include "cache/ActivityCache.h"
#include "cache/player.h"
#include "frame/audio_utils.h"
#include "frame/frame.h"
#include "kit/cost.h"
#include "kit/countdown.h"
#include "kit/effect.h"
#include "kit/follow.h"
#include "kit/popups.h"
#include "platform/clips/clip_player.h"
#include "tables/offer.h"

// Harvests gold in three tiers, of which the first is free. All tiers are renewed three times a day.
class UIGold : public UIBase {
    static constexpr const char* PANELS[] = {"Panel_base", "Panel_high", "Panel_super"};
    static constexpr int64_t TREE = 47;
    Node* tree = nullptr;  // in the marlo edition

    void onInit() override {
        nodes["Button_tips"].onTap([] { g_openRule(28 /*金币收获*/); });
        addReddot(nodes["Panel_base"]["Button_free"], [] { return ActivityCache->reddotFreeGold(); },
                  {.dx = -5, .dy = -3});
        if (marlo()) tree = &loopEffect(nodes["Panel_tree_effect"], TREE, "animation_1");
        drawOn<activity::MSG_ACTIVITY_GOLD_RESP>();
        on([this](const activity::MSG_ACTIVITY_GETGOLD_RESP& answer) { harvested(answer.award); });
        const auto standing = [] { return g_player.lv * 1000 + g_player.vipLv; };  // the amounts depend on them
        follow(_root, standing, [this](int64_t) { renew(); });
        drawUI();
    }

    void renew() {
        send(activity::MSG_ACTIVITY_GOLD_REQ{});
        const Date now = g_FormatUnixTime2Date(g_server_time);
        const int hour = now.hour < 9 ? 9 : now.hour < 19 ? 19 : 24;
        countdown(nodes["Text_refresh_time"], g_getAppointTimestamp(0, 0, hour, now.day, now.month, now.year),
                  {.text = 974 /*刷新倒计时：%s*/, .ended = [this] { renew(); }});
    }

    void drawUI() override {
        for (const activity::GoldData& tier : ActivityCache->goldDataList)
            if (tier.id >= 1 && tier.id <= 3) drawTier(nodes[PANELS[tier.id - 1]], tier);
    }

    void drawTier(Node& panel, const activity::GoldData& tier) {
        const List price = g_tab<TAB_Gold>(tier.id)->u_Consume;
        const Cost cost = price.size() ? Cost{{price[0], price[1]}} : Cost{};
        const auto tap = [this, &panel, cost, id = tier.id] { harvest(panel, id, cost); };
        panel["Text_get_coin"].setText(g_getBigNumString(tier.goldnum));
        panel["Text_residuals"].setText(g_getStrById(969 /*剩余次数：%s*/, {tier.count}));
        panel["Image_get"].setVisible(tier.count <= 0);
        panel["Button_free"].setVisible(tier.count > 0 && cost.empty()).onTap(tap);
        panel["Button_cost"].setVisible(tier.count > 0 && !cost.empty()).onTap(tap);
        panel["Text_cost_coin"].setText(int64_t(price[1]));
    }

    void harvest(Node& panel, int64_t id, const Cost& cost) {
        if (!holdsOr(Short::Offer, cost)) return;
        if (!submit(activity::MSG_ACTIVITY_GETGOLD_REQ{.id = id}, {.costs = !cost.empty()})) return;
        AudioUtils::playEffect("ui_getcoin");
        if (!marlo()) return;
        panel["Panel_goldget_effect"].clear();
        playEffect(panel["Panel_goldget_effect"], TREE, "animation_3");
    }

    void harvested(const std::vector<item::Award>& award) {
        for (const item::Award& line : award)
            g_showListTips(g_getStrById(1565 /*获得%s%s*/, {line.configid, line.count}) +
                           (g_player.vipLv > 0 ? g_getStrById(1568 /*（贵族%s加成）*/, {g_player.vipLv}) : ""));
        drawUI();
        if (tree) ClipPlayer::of(*tree)->play("animation_2").queue("animation_1", true);
    }
};
SCREEN(UIGold)
