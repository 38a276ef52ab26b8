// Items and skills can be told apart, and so can the numbers of a battle.
#include <map>
#include <set>

#include "client.h"
#include "kit/hit_number.h"
#include "standin/drawn_pictures.h"
#include "tables/common.h"
#include "tables/hero.h"
#include "tables/local_data.h"
#include "tables/skill.h"

static auto pixelsOf(const char* family, int64_t icon) {
    return drawnPicture(Words{family, icon}.text, .3f).paint().rgba;
}

TEST(ThingsLook, NoTwoItemIconsAreTheSamePicture) {
    Client client;
    std::set<int64_t> icons;
    std::map<std::vector<uint8_t>, std::string_view> seen;
    for (const TAB_Item& item : g_tabSrc<TAB_Item>()) {
        if (item.ItemType == IT_HERO_ITEM || item.ItemType == IT_HERO_FRAGMENT) continue;
        if (!icons.insert(item.Icon).second) continue;
        const auto [first, fresh] = seen.emplace(pixelsOf("item_", item.Icon), item.s_Name);
        EXPECT_TRUE(fresh) << item.s_Name << " looks like " << first->second << ": add an <Icon> to res/look/items.xml";
    }
    EXPECT_EQ(pixelsOf("itemsmall_", 8003), pixelsOf("item_", 8003));
}

TEST(ThingsLook, NoHeroHasOneSkillPictureTwice) {
    Client client;
    for (const TAB_Hero& hero : g_tabSrc<TAB_Hero>()) {
        std::set<std::vector<uint8_t>> seen;
        for (const int64_t skill : hero.u_SkillID)
            EXPECT_TRUE(seen.insert(pixelsOf("skill_", skillAtLevel(skill, 1)->Icon)).second) << hero.s_Name;
    }
}

TEST(ThingsLook, PartsOfABlowCountUpAndNumbersKeepApart) {
    Client client;
    Node& field = client.stage().root.add(std::make_unique<Node>()).setFill();
    for (int64_t part = 1; part <= 3; part++) {
        for (const int64_t place : {1, 4, 7})
            showHit(field, {300 + float(place), 500}, {.position = place}, -1000 * place, {1, 1, part, 3}, 0);
        client.advance(.1);
    }
    std::map<float, std::string> byHeight;
    for (const auto& number : field.children)
        if (number->visible()) byHeight[number->position().y] = number->children.front()->text();
    std::set<std::string> texts;
    float below = 0;
    for (const auto& [y, text] : byHeight) {
        EXPECT_GT(y - std::exchange(below, y), 26) << text;
        texts.insert(text);
    }
    EXPECT_EQ(texts, (std::set<std::string>{"-3000", "-12000", "-21000"}));
    client.advance(1);
    EXPECT_TRUE(field.children.empty());
}
