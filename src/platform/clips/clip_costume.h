#pragma once
#include "platform/clips/clip_model.h"
#include "platform/paint/shapes.h"

// What tells apart the models that share one file: "camp" is "3", and their colours. For a hero or monster without
// pictures of its own both come from the number's digits, as config ids, models, heads and portraits begin with camp
// and profession: 22516 and 225161 are the same mage.
struct Costume {
    std::vector<std::pair<std::string, std::string>> traits;
    Inks inks;

    bool operator==(const Costume&) const;
    std::string_view trait(std::string_view name) const;
    void set(std::string_view traitOrSlot, std::string_view value);  // a slot's value is a colour
    bool fits(const ClipModel::Conditions&) const;
    std::string fill(std::string_view text) const;  // {camp} becomes 3
};
Costume costumeOf(const ClipModel&, ClipKind, std::string_view id, std::string_view skin = "");
