#include <set>

#include "cache/ItemCache.h"
#include "cache/TreasureCache.h"
#include "cache/bag.h"
#include "frame/frame.h"
#include "kit/attributes.h"
#include "kit/cost.h"
#include "kit/icon.h"
#include "kit/popups.h"
#include "kit/rich_text.h"
#include "proto/treasure.h"
#include "tables/attribute.h"
#include "tables/treasure.h"

// Rolls the random attributes of the treasure `tredata` anew. The result waits beside the old ones until it is kept.
class UITreasureWash : public UIBase {
    using Rolls = std::vector<item::Prop>;
    const ItemPtr tredata = _args["tredata"].to<item::Item>();
    const TAB_Treasure& row = *g_tab<TAB_Treasure>(tredata->configid);
    std::set<int64_t>& choosedata = TreasureCache->washLocks[tredata->id];

    const item::Item& current() const {  // a reconnect replaces the items of the bag
        const ItemPtr held = ItemCache->getItemInfo(tredata->id);
        return held ? *held : *tredata;
    }

    int64_t lockCount() const {
        const Rolls& rolls = current().prop;
        return std::count_if(rolls.begin(), rolls.end(), [this](auto& roll) { return choosedata.count(roll.id); });
    }

    static double luckOf(const item::Prop& roll) {  // how high the value is in its range, from 0 to 10000
        const auto range = g_tab<TAB_TreasureRandomAtt>(roll.id);
        const double span = double(range->AttMax - range->AttMin);
        return span > 0 ? double(roll.value - range->AttMin) * 10000 / span : 10000;
    }

    static bool isMaximal(const item::Prop& roll) {
        return roll.value == g_tab<TAB_TreasureRandomAtt>(roll.id)->AttMax;
    }

    void onInit() override {
        nodes["Button_wash"].onTap([this] { wash(); });
        nodes["Button_save"].onTap([this] { keep(); });
        nodes["Button_wash_tips"].onTap([] { g_openRule(74 /*宝具洗炼*/); });
        drawOn<treasure::MSG_TREASURE_WASH_RESP, treasure::MSG_TREASURE_REPLACE_RESP, item::MSG_ITEM_CREATE_RESP,
               item::MSG_ITEM_UPDATE_RESP>();
        showIcon(nodes["Panel_tre"], itemIcon(tredata->configid));
        g_setBaoWuName(nodes["Text_tre_name"], tredata->configid);
        nodes["Text_tre_name"].setColor(g_getColor(rowOf(tredata).Quality + 1));
        drawAttributes(nodes["Panel_base_attr"], {{row.u_BaseAtt[0], row.u_BaseAtt[1]}});
        nodes["Text_base_note"].setText({"基础属性", g_getStrById(2287 /*无变化*/)});
        drawUI();
    }

    void drawUI() override {
        const item::Item& treasure = current();
        const bool washed = !treasure.ready_prop.empty();
        nodes["Text_tips_1"].setText(g_getStrById(2581 /*洗炼次数：%s*/, {treasure.washcount}));
        drawCost(nodes["Panel_cost"], row.u_Wash.pairs());
        nodes["Button_save"].setVisible(washed);
        nodes["Text_unsaved"].setVisible(!washed);  // takes the place of Button_save: the other button doesn't move
        nodes["Text_nothing_1"].setVisible(!washed);
        nodes["ListView_now_data"].fill(treasure.prop, [this](Node& cell, const item::Prop& roll) {
            drawRoll(cell, roll);
            cell["CheckBox_lock"].setChecked(choosedata.count(roll.id)).onChecked([this, id = roll.id](bool) {
                if (!choosedata.erase(id)) choosedata.insert(id);
                drawUI();
            });
            // Shows what one more lock costs before the player ticks it.
            const Cost now = washLockCost(lockCount()), next = washLockCost(lockCount() + 1);
            const int64_t more = next.empty() ? 0 : next[0].count - (now.empty() ? 0 : now[0].count);
            Node& price = *cell.role("price");
            price.setVisible(more > 0 && !choosedata.count(roll.id));
            if (more > 0) drawPrice(price, {next[0].id, more});
        });
        nodes["ListView_9"].setVisible(washed).fill(treasure.ready_prop, [](Node& cell, const item::Prop& roll) {
            drawRoll(cell, roll);
            cell["Panel_lock"].setVisible(false);
        });
        const Cost locks = washLockCost(lockCount());
        setRich(nodes["Text_lock_cost"],
                locks.empty() ? "" : g_getStrById(2784 /*锁定消耗%s%s*/, {locks[0].id, locks[0].count}));
    }

    static void drawRoll(Node& cell, const item::Prop& roll) {
        const auto range = g_tab<TAB_TreasureRandomAtt>(roll.id);
        const auto attribute = g_tab<TAB_Attribute>(range->AttType);
        cell["Image_attribute"].setPicture({"res/icon/UIAttribute/attribute_", attribute->Icon, ".png"});
        cell["Text_data_head"].setText(attribute->s_Describe);
        cell["Text_data"].setText(attributeText(range->AttType, roll.value));
        cell["Text_max"].setVisible(isMaximal(roll));

        const double luck = luckOf(roll);
        const int band = luck <= range->u_AttColor[0].real() ? 1 : luck <= range->u_AttColor[1].real() ? 2 : 3;
        for (int bar = 1; bar <= 3; bar++)
            cell[{"LoadingBar_data_", bar}].setVisible(bar == band).setPercent(5 + 95 * luck / 10000);
    }

    bool isPerfectAndLocked() const {
        const item::Item& treasure = current();
        const auto count = int64_t(treasure.prop.size());
        const auto perfect = [count](const Rolls& rolls) {
            return std::count_if(rolls.begin(), rolls.end(), isMaximal) == count;
        };
        return lockCount() == count && (perfect(treasure.prop) || perfect(treasure.ready_prop));
    }

    bool hasBetterOneWaiting() const {
        const item::Item& treasure = current();
        for (size_t i = 0; i < std::min(treasure.prop.size(), treasure.ready_prop.size()); i++)
            if (luckOf(treasure.ready_prop[i]) > luckOf(treasure.prop[i])) return true;
        return false;
    }

    void wash() {
        Cost price = row.u_Wash.pairs();
        for (const List::Pair& lock : washLockCost(lockCount())) price.push_back(lock);
        // holdsOr would first tell the price of the locks, which the player has just read.
        if (!holds(price)) return tellShort(Short::Offer, price);
        if (isPerfectAndLocked()) return g_showTipsById(2809 /*属性都已达到最大值，不需…*/);
        treasure::MSG_TREASURE_WASH_REQ request{.itemid = tredata->id};
        for (const item::Prop& roll : current().prop) request.lock.push_back(int64_t(choosedata.count(roll.id)));
        const auto send = [this, request] { submit(request, {.alone = true, .costs = true}); };
        if (hasBetterOneWaiting())
            confirm(g_getStrById(4900 /*未保存的结果中有更好的属…*/), send);
        else
            send();
    }

    void keep() {  // not while a wash is pending: the player hasn't seen its result yet
        if (!isPending<treasure::MSG_TREASURE_WASH_REQ>())
            submit(treasure::MSG_TREASURE_REPLACE_REQ{.itemid = tredata->id});
    }
};

static ItemPtr washedTreasure() {
    auto treasure = std::make_shared<item::Item>(item::Item{.configid = 101331, .washcount = 3});
    treasure->prop = {{.id = 9, .value = 380}, {.id = 13, .value = 1000}};
    treasure->ready_prop = {{.id = 11, .value = 720}, {.id = 13, .value = 1000}};
    return treasure;
}
SAMPLE(UITreasureWash, {{"tredata", washedTreasure()}})
SCREEN(UITreasureWash)
