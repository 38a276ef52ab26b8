// Habits that all layouts keep, so that one thing looks the same on every screen.
#include <gtest/gtest.h>

#include "platform/device/folder.h"
#include "platform/widgets/window_exit.h"
#include "platform/xml.h"

template <class Check>
static void forAllLayouts(Check check) {
    for (const char* folder : {"res/ccs", "res/marlo/ccs"})
        for (const std::string& path : filesIn(folder, ".xml")) {
            const XmlFile file(path);

            struct Walker : pugi::xml_tree_walker {
                const XmlFile& file;
                Check& check;
                Walker(const XmlFile& file, Check& check) : file(file), check(check) {}

                bool for_each(pugi::xml_node& node) override {
                    check(file, node);
                    return true;
                }
            } walker(file, check);
            file.root().traverse(walker);
        }
}

static bool is(pugi::xml_node node, const char* kind, std::string_view style) {
    return node.name() == std::string_view(kind) && hasStyle(node, style);
}

TEST(LayoutHabits, AWindowHasACloseButtonOrActions) {
    forAllLayouts([](const XmlFile& file, pugi::xml_node window) {
        if (!is(window, "Panel", "window")) return;
        const auto closes = [](pugi::xml_node child) { return is(child, "Button", "close"); };
        const auto acts = [&](pugi::xml_node child) {
            const bool button = child.name() == std::string_view("Button");
            return is(child, "Panel", "answers") || (button && !closes(child) && !hasStyle(child, "help"));
        };
        if (window.find_child(closes) && window.find_child(acts)) ADD_FAILURE() << file.place(window) << " has both";
    });
}

TEST(LayoutHabits, AWindowIsAsHighAsItsLists) {
    constexpr int A_ROW = 200;
    forAllLayouts([](const XmlFile& file, pugi::xml_node list) {
        if (list.name() != std::string_view("ListView") || list.attribute("across")) return;
        pugi::xml_node around = list.parent();
        while (around && !is(around, "Panel", "window")) around = around.parent();
        if (around && list.attribute("height").as_int() >= A_ROW)
            ADD_FAILURE() << file.place(list) << " has a height in place of `tallest`";
    });
}

TEST(LayoutHabits, AllShopsShowTheirGoodsOnTheSameCard) {
    forAllLayouts([](const XmlFile& file, pugi::xml_node cell) {
        const auto holds = [&](const char* role) {
            return bool(cell.find_node(
                [&](pugi::xml_node part) { return part.attribute("role").value() == std::string_view(role); }));
        };
        if (cell.parent().name() == std::string_view("ListView") && holds("icon") && holds("price"))
            EXPECT_TRUE(hasStyle(cell, "shop.goods")) << file.place(cell);
    });
}

TEST(LayoutHabits, PageTitlesBeginWithTheDiamond) {
    forAllLayouts([](const XmlFile& file, pugi::xml_node title) {
        if (is(title.parent(), "Panel", "heading") && is(title, "Text", "heading") && !title.previous_sibling())
            ADD_FAILURE() << file.place(title) << " has none";
    });
}

TEST(LayoutHabits, WhatIsEmptyShowsItsPictureInTheMiddle) {  // and not at the foot of a larger panel
    forAllLayouts([](const XmlFile& file, pugi::xml_node text) {
        const pugi::xml_node around = text.parent();
        if (!is(text, "Text", "empty") || around.attribute("arrange") || around.attribute("style")) return;
        const bool alone = !text.previous_sibling() && !text.next_sibling();
        if (!alone || around.attribute("grow") || around.attribute("fill"))
            ADD_FAILURE() << file.place(text) << " stands in no column";
    });
}

TEST(LayoutHabits, NoLetterIsTooSmall) {
    forAllLayouts([](const XmlFile& file, pugi::xml_node node) {
        if (const pugi::xml_attribute size = node.attribute("size"); size && size.as_int() < 16)
            ADD_FAILURE() << file.place(node) << ": " << size.as_int();
    });
}
