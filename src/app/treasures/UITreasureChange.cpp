#include "cache/TreasureCache.h"
#include "cache/bag.h"
#include "cache/treasures.h"
#include "frame/frame.h"
#include "kit/cost.h"
#include "kit/effect.h"
#include "kit/gear.h"
#include "kit/items.h"
#include "proto/player.h"

// Exchanges the treasure `tredata` for another one of the same star.
class UITreasureChange : public UIBase {
    const ItemPtr tredata = _args["tredata"].to<item::Item>();
    int64_t target = 0, received = 0;  // config ids

    Cost cost() const { return exchangeCost(*g_tab<TAB_Treasure>(tredata->configid), *g_tab<TAB_Treasure>(target)); }
    bool isSent() const { return received || isPending<treasure::MSG_TREASURE_EXCHANGE_REQ>(); }

    void onInit() override {
        showGear(nodes["Panel_item"], tredata, {{"uiFrom", "no"}});
        nodes["Text_source"].setText(treasureName(tredata->configid));
        nodes["Button_add"].onTap([this] { chooseTarget(); });
        nodes["Text_tips"].onTap([this] { chooseTarget(); });
        nodes["Button_change"].onTap([this] { closeUI(); });
        nodes["Button_save"].onTap([this] { exchange(); });
        drawOn<player::MSG_PLAYER_UPDATE_RESP, item::MSG_ITEM_CREATE_RESP, item::MSG_ITEM_UPDATE_RESP>();
        drawUI();
    }

    void drawUI() override {
        if (received) return;
        nodes["Button_add"].setVisible(!target);
        nodes["Text_tips"].setVisible(target);
        nodes["Text_target"].setText(target ? treasureName(target) : "选择目标宝具");
        drawCost(nodes["Panel_cost"], cost());
        if (!target) return;
        showIcon(nodes["Panel_item_1"], itemIcon(target));
        g_showItemTips(nodes["Panel_item_1"], target);
    }

    void chooseTarget() {
        if (isSent()) return;
        const std::function<void(const Value&)> chosen = bound([this](const Value& id) { selectTarget(id.toInt()); });
        g_openDlgWithName("UITreasureChoose", DlgManager::_window,
                          {{"tredata", tredata}, {"callBack", [chosen](const Value& id) { chosen(id); }}});
    }

    void selectTarget(int64_t configid) {
        target = configid;
        drawUI();
    }

    void exchange() {
        if (isSent()) return;
        if (!target) return g_showTipsById(2785 /*请先选择目标宝具*/);
        if (!holdsOr(Short::Offer, cost())) return;
        submit(treasure::MSG_TREASURE_EXCHANGE_REQ{.itemid = tredata->id, .treasureid = target},
               [this, sent = target] {
                   received = sent;
                   playEffect(nodes["Panel_change_effect"], 50, "animation",
                              [this] { delayFunc([this] { close(); }); });
               },
               {.alone = true});
        if (TreasureCache->schemeOf(tredata->id)) send(treasure::MSG_TREASURE_SCHEME_LIST_REQ{});
    }

    void onExit() override {
        if (received) g_award({{.configid = received, .count = 1}});
    }
};
SAMPLE(UITreasureChange, {{"tredata", sampleItem(101331)}})
SCREEN(UITreasureChange)
