#pragma once
#include "cache/attempts.h"
#include "platform/words.h"
#include "tables/ids.h"

class UIBase;

// Options for selling one more attempt.
struct Buying {
    bool waits = false;    // `buy` itself continues after the server's answer, so `act` isn't called
    TextId shortText = 0;  // toast if diamonds are short, with a slot for their name; 0: a popup that sells them
};

// Asks the question `offer` (rich text). After OK it calls `buy`, if the screen is still open. If no more attempts can
// be bought today, the player sees the toast `noneLeft` instead. If he has too few diamonds, he is told so.
void offerAttempt(UIBase&, const Attempts&, const std::string& offer, TextId noneLeft, Fn buy, Buying = {});

// Calls `act` if an attempt is left. Otherwise offers one as above, and after OK calls `buy` and then `act`.
//     withAttempt(*this, attempts, g_getStrById(2032, {Attempts::CURRENCY, attempts.price(), 1}), 1731,
//                 [this] { submit(treasure::MSG_TREASURE_BUY_REQ{}); }, [this] { fight(); });
void withAttempt(UIBase&, const Attempts&, const std::string& offer, TextId noneLeft, Fn buy, Fn act, Buying = {});
