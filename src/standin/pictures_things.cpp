// Chests, artifacts, attributes, and the items and skills that have no <Icon> in res/look/.
#include "standin/drawn_pictures.h"
#include "standin/picture_family.h"
#include "tables/common.h"

static const TAB_Item& itemWithIcon(int64_t icon) {  // the empty row when there is none
    const auto own = g_tab<TAB_Item>(icon);
    if (own && own->Icon == icon) return *own;
    for (const TAB_Item& row : g_tabSrc<TAB_Item>())
        if (row.Icon == icon) return row;
    return *g_tab<TAB_Item>(-1);
}

// Items of the large families look like what they are called: the first word that the name contains decides.
static const char* groupByName(std::string_view name) {
    static constexpr std::pair<std::string_view, const char*> WORDS[] = {
        {"金币", "item-chest"}, {"经验", "item-exp"},   {"幻化", "item-lamp"},   {"称号", "item-cup"},
        {"召唤", "item-card2"}, {"替身", "item-card1"}, {"自选", "item-chest3"}, {"礼", "item-gift"},
        {"币", "item-gcoin"},   {"券", "item-ticket"},  {"积分", "item-acoin"},  {"点", "item-heart"},
        {"石", "item-stone"},   {"晶", "item-stone2"},  {"粉", "item-flask"},    {"尘", "item-flask2"},
        {"颜料", "item-flask"}, {"卷", "item-scroll"},  {"信", "item-scroll"},   {"证", "item-scroll"},
        {"书", "item-book"},    {"册", "item-book2"},   {"羽", "item-feather"},  {"章", "item-cup"},
        {"贡献", "sign-guild"}, {"公会", "sign-guild"}, {"活跃", "sign-fire"},   {"荣誉", "item-cup"}};
    for (const auto& [word, group] : WORDS)
        if (name.find(word) != name.npos) return group;
    return nullptr;
}

static std::string itemGroup(const Wanted& wanted, const TAB_Item& item) {
    const int64_t type = item.id > 0 ? item.ItemType : wanted.number;  // items are numbered after their types
    const auto from = [&](std::initializer_list<const char*> names) {
        return std::string("item-") + names.begin()[wanted.among(names.size())];
    };
    static constexpr std::pair<int, const char*> OWN[] = {
        {8001, "gold"},  {8002, "diamond"}, {8005, "exp"},    {1002, "card1"},  {1003, "card2"},
        {1008, "card3"}, {1004, "scroll"},  {1005, "scroll"}, {1006, "scroll"}, {1007, "ticket"},
        {4001, "sword"}, {4002, "armour"},  {4003, "amulet"}, {4004, "boots"}};
    for (const auto& [number, name] : OWN)
        if (number == type) return std::string("item-") + name;
    const int64_t family = type / 1000;
    if (family == 2) return "sign-skin";
    if (family == 1 || family == 3 || family == 8)
        if (const char* group = groupByName(item.s_Name)) return group;
    switch (family) {
        case 1:
            return from({"stone", "stone2", "flask", "flask2", "key", "feather", "dice"});
        case 3:
            return from({"gift", "gift2", "chest", "chest2", "chest3"});
        case 7:
            return from({"rune0", "rune1", "rune2", "rune3"});
        case 8:
            return from({"gcoin", "acoin", "heart"});
        case 9:
            return from({"book", "book2"});
        case 10:
            return from({"cup", "lamp", "bell", "mirror"});
        default:
            return from({"card1", "card2", "card3"});
    }
}

PICTURES(items, "item", "itemsmall", "item_big") {
    const std::string usual = "item_" + std::to_string(wanted.number);  // the small and the big one look the same
    if (wanted.family != "item") return drawnPicture(usual, density);
    const TAB_Item& item = itemWithIcon(wanted.number);
    if (item.ItemType == IT_HERO_ITEM || item.ItemType == IT_HERO_FRAGMENT) return headPicture(wanted.model(), density);
    return iconPicture(itemGroup(wanted, item), .79f, density);
}

PICTURES(chests, "box", "box_open") {
    static constexpr const char* CHESTS[] = {"item-chest", "item-chest2", "item-chest3"};
    return iconPicture(wanted.family == "box" ? CHESTS[wanted.among(3)] : "item-chesto", .79f, density);
}

PICTURES(artifacts, "magic") {
    return iconPicture("artifact-" + std::to_string(1 + (wanted.number + 4) % 5), .79f, density);
}

PICTURES(skills, "skill", "magic_skill") {
    return iconPicture("skill-" + std::to_string(wanted.among(12)), .72f, density);
}

PICTURES(attributes, "attribute") {
    const std::string own = "attribute-" + std::to_string(wanted.number);
    return tightPicture(hasShapes(own) ? own : "attribute-999", density);
}
