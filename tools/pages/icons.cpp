#include <algorithm>

#include "kit/icon.h"
#include "kit/skill_icon.h"
#include "pages/page.h"
#include "platform/widgets/stage.h"
#include "platform/xml.h"
#include "tables/hero.h"

// Heroes as their bag shows them, and every mark that icons can have.
PAGE(icons) {
    stage.setSize({1400, 1280});
    Node& sheet = stage.root.add(readLayout(XmlFile("icons", R"(<Layout><Panel style="sheet" fill="true">
        <ListView name="ListView_icons" columns="10" grow="1"><Panel style="slot"/></ListView></Panel></Layout>)")));
    sheet.setFill();
    std::vector<std::function<void(Node&)>> all;
    const auto hero = [&](int64_t configid, int64_t lv, int64_t star, std::vector<Mark> marks = {}) {
        all.push_back([=](Node& slot) {
            slot.show(itemIcon(configid, {.star = star, .lv = lv}));
            for (const Mark mark : marks) setMark(slot, mark);
        });
    };
    const int64_t levels[] = {120, 120, 100, 96, 96, 80, 80, 72, 60, 60}, stars[] = {11, 9, 8, 7, 9, 6, 6, 6, 5, 5};
    int i = 0;
    for (const TAB_Hero& row : g_tabSrc<TAB_Hero>()) {
        if (i == 30) break;
        hero(row.id, levels[i % 10] - i, std::max<int64_t>(1, stars[i % 10] - i / 10 * 2));
        i++;
    }
    for (const Mark mark : {Mark::Selected, Mark::InLineup, Mark::Locked, Mark::Dead, Mark::Got, Mark::Help,
                            Mark::Reliefer, Mark::Usable})
        hero(11512, 60, 5, {mark});
    hero(11512, 60, 5, {Mark::Selected, Mark::InLineup});
    all.push_back([](Node& slot) {
        slot.show(itemIcon(11512, {.star = 5, .lv = 60}));
        setIconGrey(slot);
    });
    for (const Mark mark : {Mark::Selected, Mark::Locked, Mark::Got, Mark::Usable, Mark::Double, Mark::Floor})
        all.push_back([=](Node& slot) {
            slot.show(itemIcon(8002, 60));
            setMark(slot, mark);
        });
    all.push_back([](Node& slot) {
        slot.show(itemIcon(8002, 60));
        setIconGrey(slot);
    });
    all.push_back([](Node& slot) {
        slot.show(itemIcon(8002, 60));
        setMark(slot, Mark::Frame, false);
    });
    all.push_back([](Node& slot) { slot.show(itemIcon(1003, {.count = 3, .most = 10})); });
    all.push_back([](Node& slot) { slot.show(itemIcon(1400116, {.count = 1, .soulLv = 12})); });
    all.push_back([](Node& slot) { slot.show(itemIcon(11512, {.star = 5, .haveNum = 1, .needNum = 3})); });
    all.push_back([](Node& slot) { slot.show(itemIcon(1001, {.lv = 51, .monster = true})); });
    all.push_back([](Node& slot) { slot.show(skillIcon(1, {.lv = 3})); });
    all.push_back([](Node& slot) { slot.show(skillIcon(1, {.lv = 9, .dark = true})); });
    all.push_back([](Node& slot) { slot.show(itemIcon(-5)); });
    sheet["ListView_icons"].fill(all, [](Node& cell, const std::function<void(Node&)>& draw) { draw(cell); });
}
