#pragma once
#include <string>
#include <vector>

#include "cache/purchase.h"
#include "frame/state.h"
#include "platform/words.h"

// Payments that the phone has been asked for, until their goods have come or the phone reports a failure. Few phones
// report one, so a payment is given up after a day. The device keeps them for the role, by product and title alone:
// whoever has paid and was away is told when he is back.
struct PaymentState : Listener {
    PaymentState();
    void begin(const PayArgs&);
    void fail();                                        // the last one
    bool isUnderWay(const std::string& product) const;  // it may be paid already: ask before it is paid again
    bool isRecent(const std::string& product) const;    // begun in the last minutes
    static Words question(const std::string& product);  // the key of the dialog that asks; it closes once they are here

private:
    struct Payment {
        std::string product, title;
        int64_t time, bought;  // bought: how often before, as the server counts it
    };
    std::vector<Payment> _all;       // oldest first
    std::string _key;                // on the device
    int64_t _vipexp = 0;             // before the last one that came: it grows with each
    bool _wasAway = false;           // since an entry, until the goods have been looked for
    bool _awaitsActivities = false;  // since an entry: their rules count purchases, and come last
    void load(), save() const;
    void activitiesAreHere();
    static void lookSoon();
    void lookForGoods();
};
extern Module<PaymentState> Payments;
