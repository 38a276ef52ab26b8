// The badges of guilds: an emblem on one of four shields.
#include <iterator>

#include "standin/picture_family.h"

PICTURES(guildBadges, "guild_head_icon") {
    static constexpr const char* emblems[] = {"item-lamp",  "item-sword",  "item-crown",  "item-feather",
                                              "sign-fire",  "item-bell",   "item-key",    "star-gold",
                                              "item-cup",   "item-amulet", "item-book",   "item-heart",
                                              "item-flask", "item-dice",   "item-scroll", "item-diamond"};
    const size_t number = wanted.among(std::size(emblems));
    PictureSheet sheet(iconSide, iconSide, density);
    sheet.group("guild-shield-" + std::to_string(number % 4), iconSide / 2, iconSide / 2, .92f, {}, true);
    sheet.group(emblems[number], iconSide / 2, iconSide / 2 - 2, .54f);
    return sheet.bitmap();
}
