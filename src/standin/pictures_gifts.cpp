// The art of skin offers, named after a hero's model and skin.
#include "standin/drawn_pictures.h"
#include "standin/picture_family.h"

PICTURES(skinOffers, "remskin*") {
    const auto named = [&](const char* part) { return wanted.name.find(part) != std::string::npos; };
    if (named("_btn_")) return PictureSheet(2, 2, density).take();  // the button's own look stays
    if (named("_bg_")) return drawnPicture("scene/blossom", density);
    const bool heroAlone = wanted.model().find('_') == std::string::npos;  // a recommendation: in the first skin
    return drawnPicture("look/herodraw_" + wanted.model() + (heroAlone ? "_1" : ""), density);
}
