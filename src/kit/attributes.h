#pragma once
#include <optional>

#include "platform/widgets/node.h"
#include "tables/table.h"

// A value of a hero or a bonus of his gear, such as attack or life. `id` is a row of TAB_Attribute.
struct Attribute {
    int64_t id = 0, value = 0;
    std::optional<int64_t> next = {};  // the value after the next upgrade
};

using Attributes = std::vector<Attribute>;

Attributes attributesOf(const std::vector<List::Pair>&);  // from a table's row: attributesOf(row->u_Attribute.pairs())
Attributes total(const Attributes&);                      // adds up those with the same id
Attributes change(const Attributes& now, const Attributes& next);  // sets `next` of each, to show both values

// Fills `list` with one cell for each attribute. Roles of a cell: "picture", "name", "value", "next" and "gain" (both
// hidden without a next value), and "line", a text with name and value. For `percentUnlessPlain` see attributeText.
void drawAttributes(Node& list, const Attributes&, bool percentUnlessPlain = false);
void drawAttribute(Node& cell, const Attribute&, bool percentUnlessPlain = false);
