#pragma once
#include "app/activity/recharge/sale_page.h"
#include "kit/amount.h"
#include "kit/rewards.h"

inline bool soldOut(const Rule& rule) { return rule.progress >= conditionOf(rule); }

inline Offer packOffer(const Rule& rule, const ActivityRecord& record) {
    Offer offer = offerOf(rule, saleEnd(record));
    offer.limit = 1;
    offer.bought = soldOut(rule);  // a limit of 0 sells nothing here
    return offer;
}

// A page on which every rule is for sale. Each grant counts as a purchase until the server sends the record again.
class OfferPage : public SalePage {
public:
    void updateItem(const activity::MSG_ACTIVITY_ONREWARD_RESP& answer) override {
        if (Rule* rule = reader->ruleAt(answer.index)) rule->progress++;
        drawUI();
    }

protected:
    Offer offerFor(const Rule& rule) const { return packOffer(rule, *reader); }
};

inline std::string limitOf(const Rule& rule) { return limitText(rule.progress, conditionOf(rule)); }
inline int64_t nextMidnight() { return g_getAppointTimestamp(0, 0, 24); }

// By `key`, then by index.
template <class Key>
std::vector<Rule> sortedRules(std::vector<Rule> rules, Key key) {
    std::stable_sort(rules.begin(), rules.end(), [&](const Rule& a, const Rule& b) {
        return std::pair(key(a), a.index) < std::pair(key(b), b.index);
    });
    return rules;
}

template <class Wanted>
std::vector<Rule> rulesWhere(const ActivityRecord& record, Wanted wanted) {
    std::vector<Rule> rules;
    std::copy_if(record.rule.begin(), record.rule.end(), std::back_inserter(rules), wanted);
    return rules;
}

// The order of tasks: claimable ones, open ones, claimed ones.
inline int taskOrder(const Rule& rule) { return claimed(rule) ? 2 : reached(rule) ? 0 : 1; }
