// The products and gift packs, and their delivery.
#include "practice/rules/recharge.h"

#include "cache/purchase.h"
#include "practice/activity.h"
#include "practice/rules/limited_packs.h"
#include "practice/rules/purchases.h"
#include "practice/rules/vip.h"
#include "proto/recharge.h"

using namespace recharge;

namespace practice {
namespace {
constexpr int64_t EXPERIENCE_PER_YUAN = 10, UNLISTED = 1, PRIVILEGE = 4, FOR_MONEY = 1, FOR_DIAMONDS = 2;

struct Bought {
    std::set<std::string> packages;      // bought packages: only the first purchase of each is doubled
    std::map<int64_t, Purchases> packs;  // by giftid
    KEEP(packages, packs)
};

const Kept<Bought> bought("recharge");

// All packages, and the packs for the role's level, with its purchases.
MSG_RECHARGE_GETRECHARGELIST_RESP catalogue(Session& session) {
    auto all = session.world.canned<MSG_RECHARGE_GETRECHARGELIST_RESP>(MSG_RECHARGE_GETRECHARGELIST_REQ{});
    std::erase_if(all.giftlist, [&](const Gift& pack) { return pack.lv > session.role->player.lv; });
    const Bought& own = bought(session);
    for (Product& package : all.rechargelist)
        if (own.packages.count(package.product)) package.isdouble = 0;
    for (Gift& pack : all.giftlist) {
        const Purchases made = own.packs.count(pack.giftid) ? own.packs.at(pack.giftid) : Purchases();
        pack.buycount = made.within(pack.gifttype, session.now());
        if (pack.rechargetype != PRIVILEGE || pack.surplustime == 0) continue;
        const int64_t end = made.last + pack.surplustime;
        pack.buycount = session.now() < end;
        pack.surplustime = pack.buycount ? end : 0;
    }
    return all;
}

std::vector<Gift> packsOnSale(Session& session) {
    std::vector<Gift> packs = catalogue(session).giftlist;
    for (const Gift& pack : limitedPacks(session)) packs.push_back(pack);
    return packs;
}

// A product of an activity. `rule` is null if it is from the list `products`.
struct Ware {
    int64_t number;
    const Value& given;
    const Rule* rule;
    std::string product() const { return practiceProduct + std::to_string(number); }
};

std::vector<Ware> waresOf(const ActivityPlan& plan) {
    std::vector<Ware> wares;
    int place = 0;
    for (const Rule& rule : plan.data.rule)
        if (const Value& given = plan.file["rule"][place++]; given.has("price"))
            wares.push_back({conditionOf(rule, sale::PRODUCT), given, &rule});
    for (const Value& given : plan.file["products"].items()) wares.push_back({given["id"].toInt(), given, nullptr});
    return wares;
}

void countMoney(Session& session, double price, int64_t subject) {
    const int64_t experience = int64_t(price * EXPERIENCE_PER_YUAN);
    player::Player& player = session.role->player;
    player.hero_bag_max -= vipAllowance(session, HERO_BAG_ROOM);
    player.vipexp += experience;
    player.hero_bag_max += vipAllowance(session, HERO_BAG_ROOM);
    session.role->did(Recharged, experience, subject);
}

std::vector<item::Award> deliverPack(Session& session, const Gift& pack) {
    require(pack.buymax == 0 || pack.buycount < pack.buymax, ERR_SOLD_OUT);
    require(vipLevel(session) >= pack.viplv, ERR_VIP_LEVEL);
    require(session.role->player.lv >= pack.lv, ERR_LEVEL);
    if (pack.rechargetype == LIMITED_PACK)
        countLimitedPack(session, pack);
    else
        bought(session).packs[pack.giftid].add(1, pack.gifttype, session.now());
    Amounts contents;
    for (const ObjNum& one : pack.award) contents.push_back({one.objid, one.num});
    return session.give(contents);
}

static void countPurchase(const Activity& act, const Rule& rule) {
    ActivityStep& step = act.step(rule.index);
    const int64_t limit = conditionOf(rule);
    require(limit == 0 || step.progress < limit, ERR_SOLD_OUT);
    step.status = ++step.progress == limit;
}

void deliverWare(const Activity& act, const Ware& ware) {
    Session& session = act.session;
    require(session.now() < act.end, ERR_ACTIVITY_OVER);
    // A bundle gives as much VIP experience as all its packs.
    countMoney(session, double(ware.given["worth"].toInt(ware.given["price"].toInt())), ware.number);
    if (!ware.rule) {
        Amounts contents;
        for (const Value& one : ware.given["award"].items()) contents.push_back({one[0].toInt(), one[1].toInt()});
        return session.push(MSG_RECHARGE_BUY_RESP{.award = session.give(contents)});
    }
    const Amounts contents = amountsOf(act.record().ruleAt(ware.rule->index)->award);  // with the player's picks
    for (const auto& one : contents) require(one.id);
    const auto isOfBundle = [&ware](const Rule& rule) {  // a bundle contains all packs of its group
        return ware.given.has("worth") && rule.ruletype == ware.rule->ruletype &&
               conditionOf(rule, 4) == conditionOf(*ware.rule, 4);
    };
    for (const Rule& rule : act.plan.data.rule)
        if (rule.index == ware.rule->index || isOfBundle(rule)) countPurchase(act, rule);
    session.push(activity::MSG_ACTIVITY_ONREWARD_RESP{.gmid = act.gmid,
                                                      .index = ware.rule->index,
                                                      .rewardstatus = act.step(ware.rule->index).status,
                                                      .award = session.give(contents)});
}
}  // namespace

int64_t packsBought(Session& session, int64_t giftid) {
    for (const Gift& pack : catalogue(session).giftlist)
        if (pack.giftid == giftid) return pack.buycount;
    return 0;
}

bool hasPass(Session& session, int64_t giftid) { return !session.world.options.sparse || packsBought(session, giftid); }

static const Handler list([](Session& session, const MSG_RECHARGE_GETRECHARGELIST_REQ&,
                             MSG_RECHARGE_GETRECHARGELIST_RESP& answer) {
    answer = catalogue(session);
    for (const ActivityPlan& plan : activityPlans())
        for (const Ware& ware : waresOf(plan)) {
            const std::string title = ware.given["title"].toText();
            answer.rechargelist.push_back({.product = ware.product(),
                                           .price = std::to_string(ware.given["price"].toInt()),
                                           .rechargetype = UNLISTED,
                                           .title = title.empty() ? plan.data.activityname : title,
                                           .describe = ware.given["text"].toText(),
                                           .currency = "cny",
                                           .rechargeproduct = ware.product(),
                                           .commodityid = ware.product(),
                                           .activityid = ware.number});
        }
});

static const Handler pay([](Session& session, const MSG_RECHARGE_PRACTICE_PAY_REQ& request,
                            MSG_RECHARGE_PRACTICE_PAY_RESP&) {
    const auto all = catalogue(session);
    for (const Product& package : all.rechargelist) {
        if (package.product != request.product) continue;
        bought(session).packages.insert(package.product);
        countMoney(session, priceOf(package.price), package.activityid);
        const int64_t diamonds = package.diamond * (package.isdouble == 1 ? 2 : 1);
        return session.push(MSG_RECHARGE_BUY_RESP{.award = session.give({{DIAMONDS, diamonds}})});
    }
    for (const Gift& pack : packsOnSale(session)) {
        if (pack.costtype != FOR_MONEY || pack.product != request.product) continue;
        session.push(MSG_RECHARGE_BUY_RESP{.award = deliverPack(session, pack)});
        return countMoney(session, priceOf(pack.costnum), pack.giftid);
    }
    for (const Activity& act : runningActivities(session))
        for (const Ware& ware : waresOf(act.plan))
            if (ware.product() == request.product) return deliverWare(act, ware);
    refuse(ERR_ACTIVITY_OVER);
});

static const Handler buyPack([](Session& session, const MSG_RECHARGE_BUY_REQ& request, MSG_RECHARGE_BUY_RESP& answer) {
    for (const Gift& pack : packsOnSale(session)) {
        if (pack.giftid != request.giftid || pack.costtype == FOR_MONEY) continue;
        session.pay({{pack.costtype == FOR_DIAMONDS ? DIAMONDS : GOLD, int64_t(priceOf(pack.costnum))}});
        answer.award = deliverPack(session, pack);
        return;
    }
    refuse();
});
}  // namespace practice
