#pragma once
#include <optional>

#include "platform/widgets/node.h"

namespace hero {
struct Hero;
}

namespace item {
struct Award;
}
struct TAB_Monster;

// What an icon shows beside the picture. Anything that isn't set is not shown.
//     slot.show(itemIcon(1003, 10));
//     slot.show(itemIcon(configid, {.star = 5, .haveNum = 1, .needNum = 3}));
struct IconOf {
    std::optional<int64_t> count;
    int64_t most = 0;             // shows "3/10" instead of "3"
    std::optional<int64_t> star;  // not needed for equipment and fragments
    int64_t lv = 0;
    int64_t id = 0;      // of the player's own hero; his level is blue if the resonance tower raises him
    int64_t skinid = 0;  // a hero's
    std::optional<int64_t> haveNum = {};  // shows "1/3": this many of needNum
    int64_t needNum = 0;
    int64_t quality = 0;               // replaces the frame of the item's own quality
    int64_t soulLv = -1;               // the soul level of the equipment's slot
    std::string picture = {};          // replaces the item's own picture
    bool uiFrom = false;               // for a treasure on its hero's screen, which has other frames
    bool monster = false;              // `configid` is a monster's, even if an item has the same id
    const TAB_Monster* row = nullptr;  // a monster drawn from this row
    bool reliefer = false;             // always shows the mark of a reinforcement
    int64_t linetype = -1;             // shows that mark if `id` reinforces the line-up of this type; 0: any
};

// Makes the icon of an item, a hero or a monster, 120 x 120. Put it into a slot with showIcon. The icon takes no taps:
// use g_showItemTips to let the slot open the details. An unknown id gives an empty frame.
std::unique_ptr<Node> itemIcon(int64_t configid, const IconOf& = {});
std::unique_ptr<Node> itemIcon(int64_t configid, int64_t count);
std::unique_ptr<Node> itemIcon(const item::Award&);
std::unique_ptr<Node> heroIcon(const hero::Hero&, IconOf = {});  // with its level, stars and skin
void showIcon(Node& slot, std::unique_ptr<Node> icon);           // replaces the slot's content, and fits its width

// Marks that can be switched on a finished icon. `icon` may also be the slot that holds it.
enum class Mark : uint8_t {
    Selected,
    InLineup,  // the tick
    Locked,
    Dead,
    Usable,
    Got,   // taken already
    Help,  // lent, hired or assisting
    Reliefer,
    Double,
    Floor,  // the light under it
    // These are on from the start if the icon has them:
    Frame,
    Count,
    Level,
    Stars,
    Camp,
    Glow
};

void setMark(Node& icon, Mark, bool on = true);
bool hasMark(Node& icon, Mark);
void setIconGrey(Node& icon, bool on = true);  // greys the picture, not the marks
