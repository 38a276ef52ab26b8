// The badges of guilds, an emblem on one of four shields, and the rewards on the way to a guild boss's end.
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

PICTURES(bossRewards, "uiguild (*") {  // 26 to 28, and claimed 42 to 44
    return fittedPicture(wanted.name.find("(4") == std::string::npos ? "item-chest" : "item-chesto", density);
}
