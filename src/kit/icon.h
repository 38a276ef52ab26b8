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

// What an icon tells beside the thing itself. What is not given is not shown.
//     slot.show(itemIcon(1003, 10));
//     slot.show(itemIcon(configid, {.star = 5, .haveNum = 1, .needNum = 3}));
struct IconOf {
    std::optional<int64_t> count;
    int64_t most = 0;             // "3/10" in place of the count
    std::optional<int64_t> star;  // equipment and fragments have their own
    int64_t lv = 0;
    int64_t id = 0;                       // of a hero that the player owns: its level is blue in the resonance tower
    int64_t skinid = 0;                   // a hero's
    std::optional<int64_t> haveNum = {};  // "1/3": so many of those that are needed
    int64_t needNum = 0;
    int64_t quality = 0;               // another frame than that of the thing
    int64_t soulLv = -1;               // of the equipment's place
    std::string picture = {};          // in place of the thing's own, for what is no item
    bool uiFrom = false;               // a treasure on its hero's own screen has other frames
    bool monster = false;              // `configid` is a monster's, also where an item has the same
    const TAB_Monster* row = nullptr;  // a monster drawn from this row
    bool reliefer = false;             // the mark of a reinforcement, always
    int64_t linetype = -1;             // or where `id` reinforces the line-up of this type; 0: any line-up
};

// The icon of an item, a hero or a monster, 120 x 120. It takes no taps: g_showItemTips makes the slot around it open
// the details. An id that nothing has gives an empty cell.
std::unique_ptr<Node> itemIcon(int64_t configid, const IconOf& = {});
std::unique_ptr<Node> itemIcon(int64_t configid, int64_t count);
std::unique_ptr<Node> itemIcon(const item::Award&);
std::unique_ptr<Node> heroIcon(const hero::Hero&, IconOf = {});  // with its level, stars and skin
void showIcon(Node& slot, std::unique_ptr<Node> icon);           // in place of what it held, as large as the slot is

// What can be switched on an icon later. `icon` may be the slot that holds it.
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
    // These are on where the thing has them:
    Frame,
    Count,
    Level,
    Stars,
    Camp,
    Glow
};
void setMark(Node& icon, Mark, bool on = true);
bool hasMark(Node& icon, Mark);
void setIconGrey(Node& icon, bool on = true);  // the thing, not its marks
