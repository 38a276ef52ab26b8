#pragma once
#include "platform/clips/clip_model.h"
#include "platform/paint/shapes.h"

// What distinguishes the models that share one file: traits, such as "camp" with the value "3", and colours. A hero or
// monster without pictures of its own gets both from the digits of its number. Config ids, models, heads and portraits
// all begin with the digits of camp and profession: 22516 and 225161 are the same mage.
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
