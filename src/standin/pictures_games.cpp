// The pictures of the event games that follow from their numbers.
#include "standin/drawn_pictures.h"
#include "standin/picture_family.h"
#include "tables/local_data.h"

PICTURES(dice, "dice_white", "dice_red") {
    constexpr float SIDE = 108, APART = 24;
    static constexpr std::string_view PIPS[] = {"4", "26", "246", "0268", "02468", "023568"};  // on a grid of nine
    const bool red = wanted.family == "dice_red";
    const Color paper{0xFF, 0xFC, 0xF3}, rose{0xE0, 0x44, 0x4E}, night{0x3D, 0x2F, 0x63};
    PictureSheet sheet(SIDE, SIDE, density);
    sheet.group("game-die", SIDE / 2, SIDE / 2, 1, {{{"ground", red ? rose : paper}}});
    for (const char pip : PIPS[size_t(wanted.number + 5) % std::size(PIPS)]) {
        const int column = (pip - '0') % 3 - 1, row = (pip - '0') / 3 - 1;
        sheet.group("game-pip", SIDE / 2 + APART * float(column), SIDE / 2 - 3 + APART * float(row), 1,
                    {{{"ground", red ? paper : night}}});
    }
    return sheet.take();
}

PICTURES(plates, "ui_activitydivine") {
    static constexpr Color METALS[] = {{0x8F, 0xE0, 0xFF}, {0xD9, 0x8E, 0x55}, {0xC4, 0xCC, 0xE4}, {0xFF, 0xC5, 0x3D}};
    PictureSheet sheet(108, 108, density);
    sheet.group("game-plate", 54, 54, 1, {{{"ground", METALS[wanted.among(std::size(METALS))]}}});
    return sheet.take();
}

// "activityskin_SHARD_PIECE" is a quarter of a hero in his skin, and "activityskin_mask_SHARD" all of him.
PICTURES(skinPieces, "activityskin*") {
    constexpr int64_t LANTERN_FESTIVAL = 201;
    constexpr float PIECE = 240;
    const bool whole = wanted.family == "activityskin_mask";
    const auto skin = g_tab<TAB_Skin>(LANTERN_FESTIVAL);
    const float x = whole || wanted.number % 2 ? PIECE : 0, y = whole || wanted.number <= 2 ? PIECE : 0;
    PictureSheet sheet(whole ? 2 * PIECE : PIECE, whole ? 2 * PIECE : PIECE, density);
    sheet.group("game-backcloth", x, y, 1);
    sheet.model(Words{getHeroBaseInfo(skin->HeroId)->RoleShapesID, skin->s_ModelId}.text, "ready", x - 14, y + 215,
                1.45f);
    return sheet.take();
}

PICTURES(featuredHeroes, "activitytitlecall") { return drawnPicture("look/herodraw_" + wanted.model(), density); }
PICTURES(wishedHeroes, "activitywishhero") { return headPicture(wanted.model(), density, ICON_SIDE / 2); }
