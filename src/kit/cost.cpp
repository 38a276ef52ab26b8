#include "kit/cost.h"

#include <algorithm>
#include <cmath>

#include "cache/player.h"
#include "frame/texts.h"
#include "frame/ui_base.h"
#include "frame/widgets.h"
#include "kit/follow.h"
#include "kit/items.h"
#include "kit/popups.h"
#include "tables/common.h"

static Words itemPicture(int64_t item) { return {"res/icon/Item/item_", g_tab<TAB_Item>(item)->Icon, ".png"}; }

static const List::Pair* firstShort(const Cost& cost, int64_t times) {
    const auto found = std::find_if(cost.begin(), cost.end(), [times](const List::Pair& one) {
        return one.count > 0 && heldOf(one.id) / one.count < times;
    });
    return found == cost.end() ? nullptr : &*found;
}

bool holds(const Cost& cost, int64_t times) { return !firstShort(cost, times); }

void tellShort(Short told, const Cost& cost, int64_t times) {
    const List::Pair* const missing = firstShort(cost, times);
    if (missing && told == Short::Offer) g_showItemNotEnough(missing->id);
    if (missing && told == Short::Sources) g_openGetAway(missing->id);
}

// Players tap on while something is free. So a button that begins to cost diamonds tells the price first, and takes it
// at the next tap.
static bool tellsFirstPrice(const Cost& cost, int64_t times) {
    static ScreenRef screen;
    static Point place;
    static int64_t paid = 0;     // diamonds, by the last tap
    constexpr float REACH = 60;  // the free button and the paid one may stand side by side
    const Cause& tap = g_manager->cause;
    if (!tap.screen || !tap.button) return false;

    int64_t price = 0;
    for (const List::Pair& one : cost)
        if (one.id == DIAMONDS) price += one.count * times;
    const Point at = tap.button->centre();
    const bool tapsOn = screen.is(tap.screen) && std::hypot(at.x - place.x, at.y - place.y) < REACH;
    const bool isFirst = tapsOn && price > 0 && !paid;
    screen = *tap.screen;
    place = at;
    paid = price;
    if (isFirst) g_openTips({"这次需要", price, "钻石"});
    return isFirst;
}

bool holdsOr(Short told, const Cost& cost, int64_t times) {
    const bool isPaid = std::any_of(cost.begin(), cost.end(), [](const List::Pair& one) { return one.count > 0; });
    if (isPaid && g_manager->refusesBlindTap()) return false;
    tellShort(told, cost, times);
    return holds(cost, times) && !tellsFirstPrice(cost, times);
}

void drawCost(Node& panel, const Cost& cost, int64_t times, CostLook look) {
    size_t next = 0;
    for (const auto& child : panel.children) {
        if (child->role("cost") != child.get()) continue;
        child->setVisible(next < cost.size());
        if (next == cost.size()) continue;
        const List::Pair one = cost[next++];
        if (Node* picture = child->role("picture")) {
            picture->setPicture(itemPicture(one.id));
            g_showItemTips(*picture, one.id);
        }
        Node* const number = child->role("number");
        if (!number) continue;
        follow(
            *number, [id = one.id] { return heldOf(id); },
            [=](int64_t held) {
                const std::string price = g_getBigNumString(one.count * times);
                number->setText(look == CostLook::Price ? price : g_getBigNumString(held) + "/" + price);
                number->setColor(costColor(holds({one}, times)));
            });
    }
}

void drawPrice(Node& button, List::Pair price) {
    if (Node* picture = button.role("picture")) picture->setPicture(itemPicture(price.id));
    if (Node* number = button.role("number")) number->setText(g_getBigNumString(price.count));
}
