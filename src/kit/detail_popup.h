#pragma once
#include "cache/owned.h"
#include "frame/ui_base.h"
#include "kit/icon.h"

// Base class for popups with the details of one thing: a header, a column of blocks that scrolls, and a row of buttons.
// The layout has all blocks and buttons hidden; `block` and `action` show those that are needed. Copy
// res/ccs/UITipsEquip.xml. Roles: "icon", "name", "type" and "glow" in the header, "actions" for the row of buttons.
class DetailPopup : public UIBase {
protected:
    DetailPopup();  // no argument has to be read: callers pass whole records

    void itemHeader(int64_t configid, const IconOf& = {});
    void drawGlow(int64_t quality);
    Node& block(const char* name) { return nodes[name].setVisible(true); }
    void textBlock(const char* name, std::string_view words);  // in its role "words"; an empty text hides the block
    Node& action(const char* button, Fn tapped);

    static bool anyOpen(std::initializer_list<const char*> screens);
    UIBase& leaveFor(const char* screen, DlgManager::Layer, const Value& args = {});  // closes this, opens `screen`
    void leaveForRoster();  // closes the bag, too, and opens the hero list
};

// Reads an item from a screen's arguments. Anything that is no item gives an empty one.
item::Item itemOf(const Value&);  // from an ItemPtr or from {id, configid, …}
// An item that a hero wears: from `ownersItems` for another player's hero, or from the bag if that is not given. If
// there is no such item, `configid` is 0.
item::Item wornItem(int64_t id, const Value& ownersItems);

// The arguments for the details of a stack in the bag. Only with these do the details offer actions, such as using it.
Value bagEntry(const ItemPtr&);
