#include "app/activity/games/game_page.h"
#include "cache/SkinCache.h"
#include "kit/popups.h"

// A skin's picture in four pieces. Shards uncover the pieces, and all shards together buy the skin.
class UIActivitySkin : public GamePage {
    static constexpr size_t PIECES = 4, EXCHANGE = 5;  // numbers of rules
    static constexpr size_t SHARD = 2;                 // a place in the conditions

    Rule ruleNumber(size_t number) const { return number <= reader->rule.size() ? reader->rule[number - 1] : Rule{}; }
    int64_t shard() const { return conditionOf(ruleNumber(PIECES), SHARD); }
    int64_t skinItem() const { return firstOf(ruleNumber(EXCHANGE).award).configid; }

    void uiInit() override {
        nodes["Button_tips"].onTap([this] { showOwnRules(); });
        nodes["Button_convert"].onTap([this] { getSkin(); });
        nodes["Button_look"].onTap([this] { openSkin(g_tab<TAB_Item>(skinItem())->u_SkinID[0]); });
        drawOnHoldings();
    }

    void drawUI() override {
        static constexpr std::pair<size_t, size_t> SEAMS[] = {{1, 2}, {2, 4}, {3, 4}, {1, 3}};
        drawHeading(nodes["Text_times"], {});
        for (size_t piece = 1; piece <= PIECES; piece++) {
            drawPiece(piece);
            const auto [one, other] = SEAMS[piece - 1];
            nodes[{"Image_line_", piece}].setVisible(!claimed(ruleNumber(one)) || !claimed(ruleNumber(other)));
        }
        nodes["Text_title"].setPicture({"res/icon/ActivitySkin/activityskin_name_", shard(), ".png"});
        nodes["Image_skin_mask"].setPicture({"res/icon/ActivitySkin/activityskin_mask_", shard(), ".png"});
        nodes["Image_show"].setPicture({"res/images/UIActivitySkin/activityskin_bg_", shard(), ".png"});
        offerLocalReport(nodes["Button_video"], shard());
        drawCollection(ruleNumber(PIECES), ruleNumber(EXCHANGE));
    }

    void drawPiece(size_t piece) {
        constexpr int64_t READY = 133;
        const Rule rule = ruleNumber(piece);
        const int64_t item = conditionOf(rule, SHARD);
        nodes[{"Image_skin_", piece}].setVisible(claimed(rule));
        nodes[{"Image_skin_", piece}].setPicture({"res/icon/ActivitySkin/activityskin_", item, "_", piece, ".png"});
        Node& panel = nodes[{"Panel_skin_get_", piece}].setVisible(!claimed(rule));
        panel["Text_skin_have"].setText(rule.describe).setVisible(!claimable(rule));
        panel["Text_skin_name"].setText(itemName(item)).setVisible(!claimable(rule));
        panel["Image_ready"].setVisible(claimable(rule));
        panel["Panel_effect_get"].clear();
        if (claimable(rule)) loopEffect(panel["Panel_effect_get"], READY, "suipianAct");
        panel.onTap([this, rule, item] {
            if (reached(rule))
                claim(rule);
            else
                g_showItemNotEnough(item);
        });
    }

    void drawCollection(const Rule& all, const Rule& exchange) {
        const int64_t full = conditionOf(all), held = reached(all) ? full : heldOf(shard());
        nodes["LoadingBar_shards"].setPercent(std::min(percentOf(held, full), 100.));
        nodes["Text_shards_num"].setText(reached(all)
                                             ? g_getStrById(2207 /*已经集齐*/)
                                             : g_getStrById(2198 /*%s：%s/%s*/, {itemName(shard()), held, full}));
        setRich(nodes["Text_des1"], exchange.describe);
        nodes["Text_des2"].setText(
            {g_getStrById(2196 /*集齐%s块%s，可兑换%s*/, {full, itemName(shard()), itemName(skinItem())}),
             SkinCache->isOwned(skinItem()) ? "　已拥有" : ""});
        nodes["Button_convert"].setGrey(claimed(exchange));
        nodes["Text_convert"].setText(claimed(exchange) ? g_getStrById(2208 /*已兑换*/) : "兑换");
    }

    void getSkin() {
        const Rule exchange = ruleNumber(EXCHANGE);
        const activity::ActivityReward cost = firstOf(exchange.cost);
        if (heldOf(cost.configid) < cost.count)
            g_showTipsById(2201 /*%s不足*/, {itemName(shard())});
        else if (!g_manager->isHastyTap())
            claim(exchange);
    }
};
SCREEN(UIActivitySkin)
