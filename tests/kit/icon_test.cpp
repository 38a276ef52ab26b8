#include "kit/icon.h"

#include "cache/player.h"
#include "client.h"
#include "kit/effect.h"
#include "kit/skill_icon.h"
#include "proto/hero.h"
#include "tables/local_data.h"
#include "tables/monster.h"
#include "tables/skill.h"

// Describes what an icon shows: "frame picture", then all its marks and texts.
static std::string seen(Node& icon) {
    std::string all = icon["Image_bg"].picture() + " " + (icon.find("Image_icon") ? icon["Image_icon"].picture() : "");
    for (const char* name : {"Image_race_type", "Panel_star", "Image_piece", "Image_skin", "Image_tre_rate",
                             "Image_help_player", "Image_use"})
        if (Node* mark = icon.find(name); mark && mark->visible())
            all += std::string(" ") + (mark->picture().empty() ? name : mark->picture());
    for (const char* name : {"Text_lv", "Text_num", "Text_god_equip_quality", "Text_soul_lv"})
        if (Node* text = icon.find(name); text && !text->text().empty()) all += " '" + text->text() + "'";
    for (const char* part : {"quality_bg_", "res/icon/", ".png", "look/"})
        for (size_t at; (at = all.find(part)) != all.npos;) all.erase(at, strlen(part));
    return all;
}

TEST(Icon, EveryFamilyShowsWhatItKnows) {
    Client client;

    const struct {
        int64_t id;
        IconOf of;
        const char* seen;
    } cases[] = {
        {8001, {.count = 112000000}, "1 Item/item_8001 '1.1亿'"},
        {8001, {.count = 0}, "1 Item/item_8001"},
        {1003, {.count = 3, .most = 10}, "4 Item/item_1003 '3/10'"},
        {2023, {}, "5 HeroHead/herohead_115121_1 sign-skin"},
        {1400116, {.count = 0}, "5 Item/item_1400116 stars-6 '0'"},
        {1400116, {.star = 0}, "5 Item/item_1400116"},  // without stars, as requested
        {1400210, {.count = 2, .soulLv = 12}, "4 Item/item_1400210 stars-4 '2' '魂12级'"},
        {4101, {.count = 24}, "1 HeroHead/herohead_112021 Race/race_1 stars-2 mark-piece '24'"},
        {1600046, {.count = 0}, "3 Item/item_1600046 Race/race_6 mark-piece '0'"},
        {1401111, {.count = 3}, "3 Item/item_1401111 '3'"},
        {111111, {.count = 7}, "3 Item/item_111001 stars-1 common_358"},
        {111111, {.uiFrom = true}, "ui_myhero_102 Item/item_111001 stars-1 common_358"},
        {100001, {}, "4 Item/item_100001 stars-3"},  // a whole scheme
        {10014, {.count = 2}, "3 Item/item_10014 common_36 '2'"},
        {11512, {.star = 5, .lv = 60}, "4 HeroHead/herohead_115121 common_33 stars-5 '60'"},
        {11512,
         {.star = 5, .skinid = 101, .haveNum = 1, .needNum = 3},
         "4 HeroHead/herohead_115121_1 common_33 stars-5 '1/3'"},
        {11512, {.count = 0, .reliefer = true}, "4 HeroHead/herohead_115121 common_33 mark-up"},
        {1001, {.lv = 51, .monster = true}, "2 HeroHead/herohead_315131 common_35 '51'"},
        {1001, {}, "2 Item/item_1001"},  // an item has the same number
        {-5, {}, "1 "},
    };

    for (const auto& c : cases) EXPECT_EQ(seen(*itemIcon(c.id, c.of)), c.seen) << c.id;

    TAB_Monster boss = *g_tab<TAB_Monster>(1001);
    boss.Quality = 6;
    EXPECT_EQ(seen(*itemIcon(11512, {.row = &boss})), "4 HeroHead/herohead_115121 common_35");  // with a hero's id
    EXPECT_EQ(seen(*itemIcon(7, {.row = &boss})), "6 HeroHead/herohead_315131 common_35");
}

TEST(Icon, OwnedHeroesTellWhereTheyServe) {
    Client client;
    hero::Hero hero{.id = 9, .configid = 11512, .lv = 60, .star = 10};
    g_player.lineups[ARENA_LINEUP].lineuptype = ARENA_LINEUP;
    g_player.lineups[ARENA_LINEUP].relieferid = 9;
    EXPECT_FALSE(hasMark(*heroIcon(hero), Mark::Reliefer));
    EXPECT_FALSE(hasMark(*heroIcon(hero, {.linetype = 1}), Mark::Reliefer));
    EXPECT_TRUE(hasMark(*heroIcon(hero, {.linetype = 6}), Mark::Reliefer));
    EXPECT_TRUE(hasMark(*heroIcon(hero, {.linetype = 0}), Mark::Reliefer));
}

TEST(Icon, MarksAreSwitchedOnItsSlotToo) {
    Client client;
    Node& slot = client.stage().root.add(std::make_unique<Node>());
    setMark(slot, Mark::Selected);  // an empty one has none
    EXPECT_FALSE(hasMark(slot, Mark::Selected));
    slot.show(itemIcon(11512, {.lv = 60}));
    for (const Mark mark : {Mark::Selected, Mark::InLineup, Mark::Locked, Mark::Dead, Mark::Got, Mark::Usable}) {
        EXPECT_FALSE(hasMark(slot, mark));
        setMark(slot, mark);
        EXPECT_TRUE(hasMark(slot, mark));
        setMark(slot, mark, false);
        EXPECT_FALSE(hasMark(slot, mark));
    }
    EXPECT_TRUE(hasMark(slot, Mark::Frame) && hasMark(slot, Mark::Level));
    setMark(slot, Mark::Frame, false);
    EXPECT_FALSE(hasMark(slot, Mark::Frame));
    setMark(slot, Mark::Stars);  // an icon without this mark can't show it
    EXPECT_FALSE(hasMark(slot, Mark::Stars));
}

TEST(Icon, SkillsOpenTheirDetails) {
    Client client;
    const auto open = [&](int64_t id, const SkillOf& of) {
        Node& icon = client.stage().root.add(skillIcon(id, of));
        const std::string level = icon["Text_lv"].visible() ? icon["Text_lv"].text() : "-";
        icon.remove();
        return icon["Image_skill_icon"].picture() + " " + level;
    };
    EXPECT_EQ(open(1, {.lv = 2}), "res/icon/Skill/skill_4464.png 2");
    EXPECT_EQ(open(1, {.lv = 999}), "res/icon/Skill/skill_4464.png " + std::to_string(skillAtLevel(1, 999)->Level));
    EXPECT_EQ(open(1, {.lv = 2, .hideLv = true}), "res/icon/Skill/skill_4464.png -");
    EXPECT_EQ(open(-3, {.lv = 1}), " ");
}

TEST(Effect, GoesWithItsEndAndLetsOthersGoOn) {
    Client client;
    Node& place = client.stage().root.add(std::make_unique<Node>());
    int ended = 0;
    playEffect(place, 987654, "animation", [&] { ended++; });  // has no file
    client.advance(.05);
    EXPECT_EQ(place.children.size(), 1u);
    client.advance(3);
    EXPECT_EQ(ended, 1);
    EXPECT_TRUE(place.children.empty());
}
