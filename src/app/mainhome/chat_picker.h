#pragma once
#include "cache/owned.h"
#include "kit/tabs.h"

// The panel of the chat window that puts a face or an item of the bag into the input.
class ChatPicker {
public:
    ChatPicker(Node& window, Node& input);

    void showChatImgs();  // slides in and shows the faces
    void retracted();     // slides out
    void lower();         // disappears at once
    // Returns the bag record of the picked rune as text, and forgets it. Empty if the input has lost its code.
    std::string takeRune();

private:
    enum Tab { Faces = 1, Equipment, Items, Runes };
    Node &_window, &_panel, &_input;
    Tabs _tabs;
    ItemPtr _rune;

    void slide(bool in);
    void initImages(int64_t tab);
    void pick(int64_t code, const ItemPtr& rune);
    static std::vector<ItemPtr> offered(int64_t tab);
};
