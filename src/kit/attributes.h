#pragma once
#include <optional>

#include "platform/widgets/node.h"
#include "tables/table.h"

// What heroes, gear and the like give: attack, life, …
struct Attribute {
    int64_t id = 0, value = 0;
    std::optional<int64_t> next = {};  // after the coming step
};
using Attributes = std::vector<Attribute>;

Attributes attributesOf(const std::vector<List::Pair>&);  // of a row: u_Attribute.pairs()
Attributes total(const Attributes&);                      // equal ones added up, in the order in which they came
Attributes change(const Attributes& now, const Attributes& next);  // side by side

// One cell for each. Roles in it: "picture", "name", "value", "next" and "gain" (both hidden without a next value), and
// "line" for name and value in one text. `percentUnlessPlain` as for attributeText.
void drawAttributes(Node& list, const Attributes&, bool percentUnlessPlain = false);
void drawAttribute(Node& cell, const Attribute&, bool percentUnlessPlain = false);
