// Every picture of the shipped items and skills.
#include <set>

#include "pages/page.h"
#include "platform/widgets/stage.h"
#include "platform/xml.h"
#include "tables/common.h"
#include "tables/skill.h"

namespace {
struct Shown {
    std::string name, picture;
};

// Each as large as in a cell, and as small as in a price.
void showAll(Stage& stage, const std::vector<Shown>& all) {
    constexpr size_t COLUMNS = 20;
    constexpr float WIDTH = 104, HEIGHT = 112;
    stage.setSize({COLUMNS * WIDTH + 16, float((all.size() + COLUMNS - 1) / COLUMNS) * HEIGHT + 16});
    std::string sheet = "<Layout><Panel style='sheet' arrange='row' wrap='true' align='left' gap='0' padding='8'>";
    for (const auto& [name, picture] : all)
        sheet += "<Panel width='104' height='112'><Image width='84' height='84' align='left top' picture='" + picture +
                 "'/><Image width='30' height='30' align='right top' y='-58' picture='" + picture +
                 "'/><Text size='14' width='102' align='center bottom' text='" + name + "'/></Panel>";
    stage.root.add(readLayout(XmlFile("things", sheet + "</Panel></Layout>"))).setFill();
}
}  // namespace

// All items except for heroes and their fragments.
PAGE(items) {
    std::vector<Shown> all;
    std::set<int64_t> seen;
    for (const TAB_Item& item : g_tabSrc<TAB_Item>())
        if (item.ItemType != IT_HERO_ITEM && item.ItemType != IT_HERO_FRAGMENT && seen.insert(item.Icon).second)
            all.push_back({std::string(item.s_Name), Words{"item_", item.Icon}.text});
    showAll(stage, all);
}

// Each name once; a hero's skills stand side by side.
PAGE(skills) {
    std::vector<Shown> all;
    std::set<std::string_view> seen;
    for (const TAB_Skill& skill : g_tabSrc<TAB_Skill>())
        if (seen.insert(skill.s_Name).second)
            all.push_back({std::string(skill.s_Name), Words{"skill_", skill.Icon}.text});
    showAll(stage, all);
}
