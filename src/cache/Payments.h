#pragma once
#include <string>
#include <vector>

#include "cache/purchase.h"
#include "frame/state.h"
#include "platform/words.h"

// The pending payments: requested from the phone, and neither delivered nor failed. Few phones report failures, so a
// payment expires after a day. The device stores them for each role: a player who was away when his goods arrived is
// told when he comes back.
struct PaymentState : Listener {
    PaymentState();
    void begin(const PayArgs&);
    void fail();                                        // the last payment has failed
    bool isUnderWay(const std::string& product) const;  // pending, so maybe paid: ask before he pays again
    bool isRecent(const std::string& product) const;    // begun in the last minutes
    static Words question(const std::string& product);  // key of the dialog that asks; the delivery closes it

private:
    struct Payment {
        std::string product, title;
        int64_t time, bought;  // bought: the server's count of earlier purchases
    };

    std::vector<Payment> _all;       // oldest first
    std::string _key;                // of the payments on the device
    int64_t _vipexp = 0;             // VIP experience at the last delivery: each delivery raises it
    bool _wasAway = false;           // the player has just entered: goods may have arrived while he was away
    bool _awaitsActivities = false;  // he has just entered, and the activities, which count purchases, have yet to come
    void load(), save() const;
    void activitiesAreHere();
    static void lookSoon();
    void lookForGoods();
};

extern Module<PaymentState> Payments;
