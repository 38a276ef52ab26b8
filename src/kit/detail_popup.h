#pragma once
#include "cache/owned.h"
#include "frame/ui_base.h"
#include "kit/icon.h"

// The details of one thing: a header, a column of blocks that scrolls where it is too long, and a row of actions. The
// layout holds every block and every button, hidden until it is asked for; res/ccs/UITipsEquip.xml is the one to copy.
// Roles: "icon", "name", "type" and "glow" in the header, "actions" for the row.
class DetailPopup : public UIBase {
protected:
    DetailPopup();  // openers hand on whole records, so arguments may stay unread

    void itemHeader(int64_t configid, const IconOf& = {});
    void drawGlow(int64_t quality);
    Node& block(const char* name) { return nodes[name].setVisible(true); }
    void textBlock(const char* name, std::string_view words);  // into its role "words"; hidden without any
    Node& action(const char* button, Fn tapped);

    static bool anyOpen(std::initializer_list<const char*> screens);
    UIBase& leaveFor(const char* screen, DlgManager::Layer, const Value& args = {});  // closes this and opens that
    void leaveForRoster();                                                            // the bag closes too
};

// Items among a screen's arguments come as live objects or as plain records; what is neither reads as empty.
item::Item itemOf(const Value&);  // an ItemPtr, or {id, configid, …}
// From the owner's list where one is given, else from the bag; `configid` is 0 when it is not there.
item::Item wornItem(int64_t id, const Value& ownersItems);

// What the bag opens the details of a stack with: they offer actions only for this record.
Value bagEntry(const ItemPtr&);
