#pragma once
#include "cache/attempts.h"
#include "platform/words.h"
#include "tables/ids.h"

class UIBase;

// How a mode sells one more attempt.
struct Buying {
    bool waits = false;    // `buy` goes on by itself once the server has answered: `act` does not follow it
    TextId shortText = 0;  // a toast that takes the currency's name, in place of the offer of diamonds
};

// Asks `offer` (rich text) and runs `buy` after OK, while the screen is open. Without a purchase left the player is
// shown the text `noneLeft`; with too few diamonds he is told so, and nothing is bought.
void offerAttempt(UIBase&, const Attempts&, const std::string& offer, TextId noneLeft, Fn buy, Buying = {});

// Runs `act` where an attempt is left; else offers one, and runs `buy` and then `act`.
//     withAttempt(*this, attempts, g_getStrById(2032, {Attempts::CURRENCY, attempts.price(), 1}), 1731,
//                 [this] { submit(treasure::MSG_TREASURE_BUY_REQ{}); }, [this] { fight(); });
void withAttempt(UIBase&, const Attempts&, const std::string& offer, TextId noneLeft, Fn buy, Fn act, Buying = {});
