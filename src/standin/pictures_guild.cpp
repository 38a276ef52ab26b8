// The badges of guilds: an emblem on one of four shields.
#include <iterator>

#include "standin/picture_family.h"

PICTURES(guildBadges, "guild_head_icon") {
    static constexpr const char* EMBLEMS[] = {"item-lamp",  "item-sword",  "item-crown",  "item-feather",
                                              "sign-fire",  "item-bell",   "item-key",    "star-gold",
                                              "item-cup",   "item-amulet", "item-book",   "item-heart",
                                              "item-flask", "item-dice",   "item-scroll", "item-diamond"};
    const size_t number = wanted.among(std::size(EMBLEMS));
    PictureSheet sheet(ICON_SIDE, ICON_SIDE, density);
    sheet.group("guild-shield-" + std::to_string(number % 4), ICON_SIDE / 2, ICON_SIDE / 2, .92f, {}, true);
    sheet.group(EMBLEMS[number], ICON_SIDE / 2, ICON_SIDE / 2 - 2, .54f);
    return sheet.take();
}
