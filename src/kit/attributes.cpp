#include "kit/attributes.h"

#include <algorithm>

#include "tables/attribute.h"

Attributes attributesOf(const std::vector<List::Pair>& pairs) {
    Attributes all;
    for (const List::Pair& pair : pairs) all.push_back({pair.id, pair.count});
    return all;
}

static Attribute& among(Attributes& all, int64_t id) {
    const auto known = std::find_if(all.begin(), all.end(), [id](const Attribute& one) { return one.id == id; });
    return known != all.end() ? *known : all.emplace_back(Attribute{id});
}

Attributes total(const Attributes& attributes) {
    Attributes all;
    for (const Attribute& one : attributes) among(all, one.id).value += one.value;
    return all;
}

Attributes change(const Attributes& now, const Attributes& next) {
    Attributes all = total(now);
    for (Attribute& one : all) one.next = 0;
    for (const Attribute& one : total(next)) among(all, one.id).next = one.value;
    return all;
}

void drawAttribute(Node& cell, const Attribute& one, bool percentUnlessPlain) {
    const auto row = g_tab<TAB_Attribute>(one.id);
    const auto text = [&](int64_t value) { return attributeText(one.id, value, percentUnlessPlain); };
    const auto set = [&cell](const char* role, const Words& words, bool shown = true) {
        if (Node* label = cell.role(role)) label->setText(words).setVisible(shown);
    };
    if (Node* picture = cell.role("picture"))
        picture->setPicture({"res/icon/UIAttribute/attribute_", row->Icon ? row->Icon : one.id, ".png"});
    set("name", row->s_Describe);
    set("value", text(one.value));
    set("line", {row->s_Describe, " ", text(one.value)});
    const int64_t next = one.next.value_or(one.value);
    set("next", text(next), one.next.has_value());
    set("gain", {next > one.value ? "+" : "", text(next - one.value)}, next != one.value);
}

void drawAttributes(Node& list, const Attributes& attributes, bool percentUnlessPlain) {
    list.fill(attributes,
              [percentUnlessPlain](Node& cell, const Attribute& one) { drawAttribute(cell, one, percentUnlessPlain); });
}
