#pragma once
#include "app/workshop/UIEquip.h"
#include "kit/choice.h"
#include "kit/quantity.h"
#include "kit/slots.h"
#include "kit/tabs.h"
#include "proto/treasure.h"

struct TAB_RuneComp;

// The three pages of UIEquip; the widgets of each lie in one panel of its layout.

// Makes better equipment of several lower pieces.
class EquipPage {
public:
    explicit EquipPage(Workshop&);
    void open();  // keeps what was chosen when it was left
    void listRecipes();
    void draw();

private:
    Workshop& _shop;
    Node& _panel = _shop.root()["Panel_equip"];
    Tabs _types{_panel, [this](int64_t) { listRecipes(); }};
    Choice _product{[this] { chooseMost(); }};
    Quantity _amount{_panel["Panel_amount"], [this] { drawPrice(); }};

    int64_t itemType() const;
    void chooseMost();
    void drawPrice();
    void compose();
    void previewOneKey();
};

// Makes a better rune of two to five, with luck, and shows the smelt points that this brings.
class RunePage {
public:
    explicit RunePage(Workshop&);
    void take(const Items&);
    void draw();

private:
    static constexpr int64_t LEAST = 2, SLOTS = 5;
    Workshop& _shop;
    Node& _panel = _shop.root()["Panel_runes"];
    SlotRow _slots{_panel, "Panel_rune_", SLOTS, [this](int64_t, Slot::State) { openPicker(); }};
    Quantity _runeNum{_panel["Panel_amount"], nullptr};
    Items _selectRune;

    const TAB_RuneComp* recipe() const;  // of the selection; null without one
    void drawRecipe();
    void drawSmelt();
    void openPicker();
    void autoFill();
    void compose();
    void composed(const item::MSG_ITEM_COMPOSE_RUNE_RESP&);
};

// Makes a treasure of the next star from three alike; the player marks the rolled attributes that it keeps.
class SynthesisPage {
public:
    explicit SynthesisPage(Workshop&);
    void reset();
    void draw();
    void showMade();  // also called when the player leaves during the effect

private:
    static constexpr int64_t SLOTS = 3;

    struct Rolled {
        treasure::Lock place;
        item::Prop prop;
    };

    Workshop& _shop;
    Node& _panel = _shop.root()["Panel_treasure"];
    SlotRow _slots{_panel, "Panel_tre_", SLOTS, [this](int64_t, Slot::State) { openPicker(); }};
    const std::shared_ptr<Items> _selectTre = std::make_shared<Items>();  // the picker writes into it
    std::map<int64_t, treasure::Lock> _chooseTreAttr;                     // by the id of the rolled attribute
    std::vector<item::Award> _made;

    void selectionChanged();
    std::vector<Rolled> treattr() const;
    size_t locksNeeded() const;
    bool isChosen(const Rolled&) const;
    void drawAttribute(Node& cell, const Rolled&);
    void toggle(const Rolled&);
    void openPicker();
    void pickThree();
    bool mayMake() const;
    void make();
};
