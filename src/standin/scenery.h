#pragma once
#include <string_view>

#include "platform/paint/figures.h"

// Large pictures of places that have no file, in 720 x 1280 design units:
//   login_bg  the theatre with five heroes; loding_bg the ground of a battle behind its curtain

std::vector<Figures::Standing> loginCompany();  // the heroes who stand in login_bg
