#pragma once
#include "platform/widgets/node.h"

// What a slot shows.
struct Slot {
    enum State : uint8_t { Gone, Closed, Empty, Filled } state = Empty;
    std::unique_ptr<Node> icon;  // of a filled one
    std::string reason;          // of a closed one: when it opens

    static Slot closed(std::string reason) { return {Closed, nullptr, std::move(reason)}; }
    static Slot holding(std::unique_ptr<Node> icon) { return {icon ? Filled : Empty, std::move(icon), ""}; }
};

// Slots that the layout numbers from 1, such as "Panel_equip_1" to "Panel_equip_4". Roles in each: "icon" (the place of
// the icon), "add" (the button of an empty slot), "mask" and "reason" (shown while the slot is closed). Copy
// res/ccs/UIMyHero.xml.
class SlotRow {
public:
    using Tap = std::function<void(int64_t index, Slot::State)>;
    SlotRow(Node& around, const char* prefix, int64_t count, Tap = nullptr);

    void draw(int64_t index, Slot);
    Node& operator[](int64_t index) { return *_slots[size_t(index) - 1]; }                 // for its red dot
    void played(int64_t index, int64_t effect = 19, std::string_view clip = "animation");  // once; index 0: nothing

private:
    std::vector<Node*> _slots;
    const Tap _tap;
};
