#pragma once
#include "cache/card_board.h"
#include "frame/frame.h"

using Rules = std::vector<Rule>;
using WonPrizes = std::vector<activity::BeautyReward>;

Rules inPlaceOrder(Rules);                       // sorts faces or cards by their second condition
Words faceOf(const Rules& faces, int64_t kind);  // takes `faces` from inPlaceOrder
void drawTeam(Node& panel, const Rules& faces, const TAB_ActivityHeartenPrice&);  // "Image_specialcard_1" to 3
const TAB_ActivityHeartenPrice& grandPrize();
