#include "cache/ItemCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/choice.h"
#include "kit/detail_popup.h"
#include "kit/follow.h"
#include "kit/hero_view.h"
#include "kit/items.h"
#include "kit/quantity.h"

namespace {
struct GiftEntry {
    int64_t index, configid, count;  // index: its place in the gift's whole list, from 1
};

void showDetails(const GiftEntry& offer) {
    const auto item = g_tab<TAB_Item>(offer.configid);
    const Value record{{"configid", offer.configid}, {"count", offer.count}};
    if (item->ItemType == IT_HERO_ITEM)
        previewHero(item->HeroID, item->Star);
    else if (item->ButtonType == BT_EQUIP)
        g_openDlgWithName("UITipsEquip", DlgManager::_border, record);
    else if (g_manager->find("UITipsItem"))
        g_openDlgWithNameMore("UITipsItem", DlgManager::_border, record).moreUIType = SECOND_DETAILS;
    else
        g_openDlgWithName("UITipsItem", DlgManager::_border, record);
}

// Opens gifts of which the player picks the content. Opened with `data`, the gift's entry in the bag.
class UITipsSelect : public UIBase {
    const Value gift = _args["data"];
    Choice choice{nullptr, true};
    Quantity amount{nodes, nullptr};

    void onInit() override {
        choice.may = [](int64_t) { return !g_manager->find("UISpaceHeroMessage"); };
        nodes["ListView_goods"].fill(offers(), [this](Node& cell, const GiftEntry& offer) { updateItem(cell, offer); });
        Node& more = nodes["Panel_more"];
        follow(
            more, [this] { return held(); }, [&more](int64_t now) { more.setVisible(now > 1); });
        nodes["Button_Sure"].onTap([this] { sure(); });
        amount.lowToast = 1100 /*不能再少了*/;
        amount.highToast = 1101 /*不能再多了*/;
        amount.upTo([this] { return held(); });
    }

    int64_t held() const {
        const ItemPtr stack = ItemCache->getItemInfo(itemOf(gift["data"]).id);
        return stack ? stack->count : gift["count"].toInt();
    }

    std::vector<GiftEntry> offers() const {
        std::vector<GiftEntry> all;
        int64_t index = 0;
        for (const List entry : g_tab<TAB_Item>(gift["configid"].toInt())->u_GiftItem) {
            index++;
            if (entry[2] <= g_player.lv && g_player.lv <= entry[3]) all.push_back({index, entry[0], entry[1]});
        }
        return all;
    }

    void updateItem(Node& cell, const GiftEntry& offer) {
        const auto item = g_tab<TAB_Item>(offer.configid);
        IconOf look{.count = offer.count};
        if (item->Star) look.star = item->Star;
        showIcon(cell["Panel_item_show"], itemIcon(offer.configid, look));
        setMark(cell["Panel_item_show"], Mark::Usable, false);
        cell["Text_item_name"].setText(item->s_Name).setColor(g_getColor(item->Quality + 1));
        choice.add(cell, offer.index, [this, offer] {  // a long press chooses as a short one does
            choice.choose(choice.value() == offer.index ? 0 : offer.index);
            showDetails(offer);
        });
    }

    void sure() {
        if (!choice.value()) return g_showTipsById(2153 /*请先选择一件道具*/);
        submit(
            item::MSG_ITEM_USE_REQ{.item_id = itemOf(gift["data"]).id, .num = amount.value(), .index = choice.value()},
            [this](const item::MSG_ITEM_USE_RESP& answer) {
                close();
                g_award(answer.award);
            },
            {.alone = true, .costs = true});
    }
};
}  // namespace
SAMPLE(UITipsSelect, {{"data", {{"configid", 3202}, {"count", 3}, {"data", {{"id", 77}}}}}})
SCREEN(UITipsSelect)
