#include "app/treasures/lucky_draw.h"

#include "cache/treasures.h"
#include "kit/amount.h"
#include "kit/cost.h"
#include "kit/items.h"
#include "kit/rich_text.h"

DrawCost getCosterType(int64_t draws) {
    const auto row = g_tab<TAB_TreasureLotteryType>(draws);
    const bool fallback = heldOf(row->u_Item[0]) < row->u_Item[1];
    const List cost = fallback ? row->u_Cost : row->u_Item;
    return {{cost[0], cost[1]}, fallback};
}

void drawTreasures(int64_t draws, bool free, std::function<void(const Value& result)> show) {
    if (g_isPending<treasure::MSG_TREASURE_LUCKDRAW_REQ>()) return;
    const List::Pair cost = getCosterType(draws);
    if (!holdsOr(Short::Offer, free ? Cost{} : Cost{cost})) return;
    g_submit(
        treasure::MSG_TREASURE_LUCKDRAW_REQ{.count = draws, .itemid = cost.id, .itemnum = cost.count},
        [draws, diamonds = !free && cost.id == DIAMONDS, show](const treasure::MSG_TREASURE_LUCKDRAW_RESP& answer) {
            show({{"award", std::make_shared<std::vector<item::Award>>(answer.award)},
                  {"luckcount", draws},
                  {"diamonds", diamonds}});
        },
        {.alone = true, .costs = true});
}

std::string prizeLine(TextId pattern, const treasure::DrawLog& record) {
    const List prize = g_tab<TAB_TreasureLotteryWeight>(record.rewardid)->u_Price;
    const auto item = g_tab<TAB_Item>(prize[0]);
    if (!item) return "";
    const std::string name = g_tab<TAB_Treasure>(item->id) ? treasureName(item->id) : std::string(item->s_Name);
    const Words won{name, timesText(int64_t(prize[1]))}, color = g_tab<TAB_Color>(item->Quality + 1)->s_Color;
    if (pattern == OWN_PRIZE_LINE) return g_getStrById(pattern, {color, won});
    return g_getStrById(pattern, {plainText(record.name), color, won});
}
