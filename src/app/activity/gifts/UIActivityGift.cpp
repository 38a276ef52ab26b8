#include "app/activity/ActBase.h"
#include "cache/RechargeCache.h"
#include "cache/player.h"
#include "kit/amount.h"
#include "kit/cost.h"
#include "kit/follow.h"
#include "kit/items.h"
#include "kit/rewards.h"
#include "kit/rich_text.h"
#include "tables/common.h"
#include "tables/offer.h"

// Fast growth: several lines of gifts, each bought step by step. The window stays hidden until the server has sent the
// steps that the player has reached.
class UIActivityGift : public UIBase {
    static constexpr int64_t EXCLUSIVE_LINE = 4;
    int64_t selected = 0;  // the line's `Type`

    void onInit() override {
        on([this](const recharge::MSG_RECHARGE_BARGAINGIFT_RESP&) {
            show();
            if (const auto all = lines(); !selected && !all.empty()) select(all.front().type);
            drawUI();
        });
        submit(recharge::MSG_RECHARGE_BARGAINGIFT_REQ{}, {.hide = true});
        followGates(_root, [this] { drawUI(); });
    }

    template <class Wanted>
    static std::vector<const TAB_ExtraGift*> stepsOf(int64_t type, Wanted wanted) {
        return g_tabSrc<TAB_ExtraGift>([&](const TAB_ExtraGift& step) { return step.Type == type && wanted(step); });
    }

    static const TAB_ExtraGift* lastStep(int64_t type) {  // its texts describe the whole line; null for an unknown line
        const auto steps = stepsOf(type, [](const TAB_ExtraGift&) { return true; });
        return steps.empty() ? nullptr : steps.back();
    }

    static std::vector<BargainGift> lines() {
        std::vector<BargainGift> known;
        for (const BargainGift& line : RechargeCache->bargaingift)
            if (lastStep(line.type)) known.push_back(line);
        return known;
    }

    void select(int64_t type) {
        if (const int64_t level = lastStep(type)->TypeLevel; level > g_player.lv)
            return g_showTipsById(7 /*%s级开启*/, {level});
        selected = type;
        drawUI();
    }

    void drawUI() override {
        const std::vector<BargainGift> all = lines();
        nodes["ListView_activity"].fill(all, [this](Node& tab, const BargainGift& line) { drawTab(tab, line.type); });
        const auto line = std::find_if(all.rbegin(), all.rend(), [this](auto& one) { return one.type == selected; });
        nodes["Panel_line"].setVisible(line != all.rend());
        nodes["Text_empty"].setVisible(line == all.rend());
        if (line != all.rend()) drawLine(line->curlevel);
    }

    void drawTab(Node& tab, int64_t type) {
        const TAB_ExtraGift& line = *lastStep(type);
        tab["Text_type"].setText(line.s_TypeName);
        tab["Image_type"].setPicture(activityIcon(line.TypeIcon)).setGrey(line.TypeLevel > g_player.lv);
        tab["Image_select"].setVisible(type == selected);
        Node& button = tab["Button_crossing"].onTap([this, type] { select(type); });
        addReddot(button, [type] { return RechargeCache->reddotBargainType(type); }, {.dx = -22, .dy = -18});
    }

    void drawLine(int64_t curlevel) {
        const auto at = stepsOf(selected, [=](const TAB_ExtraGift& step) { return step.Level == curlevel; });
        const TAB_ExtraGift& step = at.empty() ? *lastStep(selected) : *at.front();
        const bool free = step.Discount == 0, boughtOut = curlevel > step.Level;
        nodes["Image_activity_show"].setPicture({"res/icon/UIActivity/activity_gift_", selected, ".png"});
        nodes["Text_title"].setText(step.s_TypeName);
        drawContents(step);
        setRich(nodes["Text_original"], g_getStrById(2075 /*原价：%s*/, {g_getBigNumString(step.u_Cost[2])}));
        setRich(nodes["Text_limit"], free ? "" : stepText(step, curlevel - 1));
        nodes["Text_buy_num"].setText(g_getBigNumString(step.u_Cost[1]));
        nodes["Image_cost"].setPicture({"res/icon/Item/item_", g_tab<TAB_Item>(step.u_Cost[0])->Icon, ".png"});
        const auto take = [this, &step, boughtOut, free] {
            if (boughtOut)
                g_showTipsById(894 /*已售罄*/);
            else if (free)
                buyStep(step);
            else
                offerStep(step);
        };
        nodes["Button_buy"].setVisible(!free).setGrey(boughtOut).onTap(take);
        nodes["Button_free"].setVisible(free).setGrey(boughtOut).setDot(free && !boughtOut, -10, -5).onTap(take);
    }

    void drawContents(const TAB_ExtraGift& step) {
        std::vector<item::Award> contents;
        for (const List::Pair& one : step.u_Gift.pairs()) contents.push_back({.configid = one.id, .count = one.count});
        nodes["ListView_rally"].fill(contents, [](Node& row, const item::Award& one) {
            showIcon(row["Panel_item"], itemIcon(one.configid));
            g_showItemTips(row["Panel_item"], one.configid);
            row["Text_item_name"].setText(g_tab<TAB_Item>(one.configid)->s_Name);
            row["Text_item_num"].setText(g_getBigNumString(one.count));
        });
    }

    std::string stepText(const TAB_ExtraGift& step, int64_t bought) const {
        const int64_t steps = lastStep(selected)->Level;
        const auto rare = stepsOf(
            selected, [&](const TAB_ExtraGift& later) { return later.Level > step.Level && later.IsValue == 1; });
        if (step.IsValue == 1 || rare.empty()) return g_getStrById(2004 /*已购买%s/%s档*/, {bought, steps});
        return g_getStrById(
            selected == EXCLUSIVE_LINE ? 3021 /*已购买%s/%s档，再购买%s档可…*/ : 2000 /*已购买%s/%s档，再购买%s档可…*/,
            {bought, steps, rare.front()->Level - step.Level});
    }

    void offerStep(const TAB_ExtraGift& step) {  // asks first: the same button then sells the next, dearer step
        const int64_t cost = step.u_Cost[0], price = step.u_Cost[1];
        if (holdsOr(Short::Offer, {{cost, price}}))
            confirm(g_getStrById(2433 /*是否花费%s%s购买？*/, {cost, price}), [this, &step] { buyStep(step); },
                    {.rich = true});
    }

    void buyStep(const TAB_ExtraGift& step) {
        submit(recharge::MSG_RECHARGE_BUYBARGAINGIFT_REQ{.type = step.Type},
               [this](const recharge::MSG_RECHARGE_BUYBARGAINGIFT_RESP& answer) {
                   g_award(answer.award);
                   drawUI();
               },
               {.costs = true});
    }
};
SCREEN(UIActivityGift)
