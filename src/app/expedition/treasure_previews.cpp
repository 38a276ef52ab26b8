// What the expedition's chests hold.
#include "app/expedition/expedition_widgets.h"
#include "kit/cards.h"
#include "kit/rewards.h"
#include "tables/collection.h"

// All chests of the level `levelid`, added up.
class UIExpedBoxReward : public UIBase {
    const int64_t levelid = _args["levelid"].toInt();

    static bool isCard(const item::Award& one) { return g_tab<TAB_Item>(one.configid)->ItemType == IT_CARD; }

    static auto rankOf(const item::Award& one) {
        const auto row = g_tab<TAB_Item>(one.configid);
        return std::tuple<bool, int64_t, int64_t>(isCard(one), row->Quality, row->Sequence);
    }

    std::vector<item::Award> contents() const {
        std::map<int64_t, int64_t> sums;
        for (const TAB_ExpeditionTreasure& chest : g_tabSrc<TAB_ExpeditionTreasure>())
            if (chest.Level == levelid)
                for (const List::Pair& one : chest.u_Raward.pairs()) sums[one.id] += one.count;
        std::vector<item::Award> all;
        for (const auto& [configid, count] : sums) all.push_back({.configid = configid, .count = count});
        std::stable_sort(all.begin(), all.end(), [](auto& a, auto& b) { return rankOf(a) > rankOf(b); });
        return all;
    }

    void onInit() override {
        nodes["Button_Sure"].onTap([this] { closeUI(); });
        showRewards(nodes["ListView_reward"], contents(), [](Node& cell, const item::Award& one, int) {
            if (!isCard(one)) return;
            const int64_t card = g_tab<TAB_Item>(one.configid)->TotemID;
            cell.onTap([card] { openCardDetails({.configid = card, .lv = 1, .grade = 1}); });
        });
    }
};
SAMPLE(UIExpedBoxReward, {{"levelid", 4}})
SCREEN(UIExpedBoxReward)

// Every card that can be found.
class UIExpedCardList : public UIBase {
    void onInit() override {
        const auto cards = g_tabSrc<TAB_Totem>([](const TAB_Totem&) { return true; });
        nodes["ListView_list_no_have"].fill(cards, [](Node& cell, const TAB_Totem* card) {
            cell["Text_name"].setText(card->s_Name);
            cell["Text_name_2"].setText(card->s_Des);
            Node& slot = cell["Panel_card_item"];
            showIcon(slot, itemIcon(card->Icon));
            slot.onTap([card] { openCardDetails({.configid = card->id, .lv = 1, .grade = 3}); });
        });
    }
};
SCREEN(UIExpedCardList)
