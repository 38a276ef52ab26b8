#pragma once
#include <cstdint>
#include <string_view>

#include "platform/paint/figures.h"
#include "platform/paint/shapes.h"

// Large pictures of places that have no file, in 720 x 1280 design units:
//   fight_bg   the battle grounds: forest, town, snow, canyon, ruins, abyss
//   myhero_bg  the stage of a camp, for heroes
//   login_bg   the theatre with five heroes; loding_bg the same with the curtain over a battle ground
//   city-      the layers of the city, from the nearest 1 to the sky 6; garland: lanterns across its sky

std::vector<Figures::Standing> loginCompany();  // the heroes who stand in login_bg

// Where a layer of the city belongs, from the top of a screen 1280 high. Layers are as wide as they scroll.
struct CityLayer {
    float width, top, height;
};
CityLayer cityLayer(int64_t number);
