#include "cache/bag.h"
#include "cache/treasures.h"
#include "frame/frame.h"
#include "kit/rewards.h"
#include "kit/rich_text.h"

// Shows what a sale of treasures gives back, and asks. setData takes `treasures`, the `callBack` that sells them, and
// `type` where one is sold from its details.
class UITreasureSell : public UIBase {
    void setData(const Value& sale) override {
        Items treasures;
        for (const Value& one : sale["treasures"].items()) treasures.push_back(one.to<item::Item>());
        const bool single = sale["type"] && !treasures.empty();
        setRich(nodes["Text_title"],
                single ? g_getStrById(2778 /*出售%s吗？洗炼材料100%s返…*/, {treasureName(treasures[0]->configid), "%"})
                       : g_getStrById(2484 /*出售这%s件宝具吗？洗炼材…*/, {treasures.size(), "%"}));
        showRewards(nodes["ListView_reward"], returnOf(treasures));
        nodes["Button_sure"].onTap([this, callBack = sale["callBack"]] {
            close();
            callBack.call();
        });
    }

    // The price of the treasures and the cost of all their washes. Each item is listed once.
    static std::vector<item::Award> returnOf(const Items& treasures) {
        std::vector<item::Award> all;
        const auto add = [&all](const List& pairs, int64_t times) {
            for (const List::Pair& pair : pairs.pairs()) {
                auto known = std::find_if(all.begin(), all.end(), [&](auto& one) { return one.configid == pair.id; });
                if (known == all.end()) known = all.insert(known, item::Award{.configid = pair.id});
                known->count += pair.count * times;
            }
        };
        for (const ItemPtr& treasure : treasures) {
            const auto row = g_tab<TAB_Treasure>(treasure->configid);
            add(row->u_Sell, 1);
            if (treasure->washcount > 0) add(row->u_Wash, treasure->washcount);
        }
        return all;
    }
};
SAMPLE(UITreasureSell,
       {{"treasures", Value::list({std::make_shared<item::Item>(item::Item{.configid = 101331, .washcount = 2})})},
        {"type", 1}})
SCREEN(UITreasureSell)
