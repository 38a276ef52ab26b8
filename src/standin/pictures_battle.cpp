// What battles show beside the fighters.
#include "standin/picture_family.h"

// The states of fighters: the number of the icon beside their health, and that of the kind, which pops up large.
static const char* buffGroup(const Wanted& wanted) {
    static constexpr struct {
        int icon, kind;
        const char* group;
    } SIGNS[] = {{1, 3, "attribute-3"}, {2, 4, "skill-6"},   {3, 5, "item-boots"}, {4, 6, "skill-7"},
                 {11, 21, "skill-1"},   {12, 22, "fx-drop"}, {13, 23, "fx-chain"}, {14, 24, "mark-down"},
                 {15, 25, "skill-10"},  {16, 31, "skill-9"}, {17, 32, "fx-mute"},  {5, 108, "skill-11"}};

    for (const auto& sign : SIGNS)
        if (wanted.number == (wanted.family == "buff" ? sign.icon : sign.kind)) return sign.group;
    return nullptr;
}

PICTURES(buffs, "buff", "buff_image") {
    if (const char* group = buffGroup(wanted)) return tightPicture(group, density);
    return wanted.family == "buff" ? tightPicture("skill-" + std::to_string(wanted.among(12)), density)
                                   : clearPicture();
}

// The cut-in of an ultimate skill: head and shoulders, cut off by the lower edge.
PICTURES(busts, "bigmove", "bigmove_*") {
    PictureSheet sheet(600, 400, density);
    sheet.model(wanted.model(), "bust", 300, 510, 1.85f);
    return sheet.take();
}

PICTURES(results, "ui_fightdata") {
    return tightPicture(wanted.number == 1 ? "mark-tick" : "mark-cross", density, false);
}
