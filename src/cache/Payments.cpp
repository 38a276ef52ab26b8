#include "cache/Payments.h"

#include <algorithm>
#include <optional>

#include "cache/ActivityCache.h"
#include "cache/RechargeCache.h"
#include "cache/player.h"
#include "frame/durations.h"
#include "frame/frame.h"
#include "frame/game_user_default.h"
#include "frame/week.h"
#include "proto/player.h"

Module<PaymentState> Payments;

// How often the player has bought a product. No value if the server doesn't count it.
static std::optional<int64_t> timesBought(const std::string& product) {
    const auto countIn = [&](const std::vector<GiftPack>& packs) -> std::optional<int64_t> {
        for (const GiftPack& pack : packs)
            if (pack.product == product) return pack.buycount;
        return {};
    };
    if (const auto count = countIn(RechargeCache->giftlist)) return count;
    for (const auto& [type, packs] : RechargeCache->openGiftList)
        if (const auto count = countIn(packs)) return count;
    for (const RechargeProduct& sold : RechargeCache->rechargelist)
        if (sold.product == product && sold.activityid)
            for (const auto& [gmid, record] : ActivityCache->datacaches)
                for (const activity::ActivityRule& rule : record->rule)
                    if (conditionOf(rule, sale::PRODUCT) == sold.activityid) return rule.progress;
    return {};
}

PaymentState::PaymentState() {
    on([this](const player::MSG_PLAYER_ENTER_SECEN_RESP& answer) {
        _key = Words{"payments_", answer.player.serverid, "_", answer.player.id}.text;
        _wasAway = _awaitsActivities = true;
        load();
    });
    on([this](const activity::MSG_ACTIVITY_LIST_RESP& answer) {  // the records of listed activities arrive later
        if (answer.list.empty()) activitiesAreHere();
    });
    onAny([this](const activity::MSG_ACTIVITY_GETDATA_RESP&) { activitiesAreHere(); });
    on([this](const player::MSG_PLAYER_UPDATE_RESP& push) {  // for goods of an activity no message confirms the payment
        if (!_all.empty() && push.player.vipexp > _vipexp) send(recharge::MSG_RECHARGE_GETRECHARGELIST_REQ{});
    });
    on([this](const recharge::MSG_RECHARGE_GETRECHARGELIST_RESP&) {
        if (!_awaitsActivities) lookSoon();
    });
}

void PaymentState::activitiesAreHere() {
    _awaitsActivities = false;
    lookSoon();
}

void PaymentState::lookSoon() {  // in the next frame, when all modules have taken the answer
    g_manager->after(0, [] { Payments->lookForGoods(); });
}

void PaymentState::load() {
    _all.clear();
    const Value kept = GameUserDefault::getLocalData(_key);
    for (const Value& one : kept["all"].items())
        if (const int64_t time = one["time"].toInt(); g_server_time - time < DAY)
            _all.push_back({one["product"].toText(), one["title"].toText(), time, one["bought"].toInt()});
    _vipexp = kept["vipexp"].toInt();
}

void PaymentState::save() const {
    std::vector<Value> all;
    for (const Payment& one : _all)
        all.push_back({{"product", one.product}, {"title", one.title}, {"time", one.time}, {"bought", one.bought}});
    GameUserDefault::saveLocalData(_key, {{"all", Value::list(std::move(all))}, {"vipexp", _vipexp}});
}

void PaymentState::begin(const PayArgs& args) {
    if (_all.empty()) _vipexp = g_player.vipexp;
    _all.push_back({args.recharId, args.productName, g_server_time, timesBought(args.recharId).value_or(0)});
    save();
}

void PaymentState::fail() {
    if (_all.empty()) return;
    _all.pop_back();
    save();
}

bool PaymentState::isUnderWay(const std::string& product) const {
    return std::any_of(_all.begin(), _all.end(),
                       [&](const Payment& one) { return one.product == product && g_server_time - one.time < DAY; });
}

Words PaymentState::question(const std::string& product) { return {"paid ", product}; }

bool PaymentState::isRecent(const std::string& product) const {
    return std::any_of(_all.begin(), _all.end(), [&](const Payment& one) {
        return one.product == product && g_server_time - one.time < 5 * MINUTE;
    });
}

// Finds out which payments have been delivered, because the server doesn't name the product. If a purchase count has
// grown, that product has arrived. Else it was the last payment without a count, or from an earlier day, whose counts
// are reset. If several different products are possible, the message names none.
void PaymentState::lookForGoods() {
    if (g_manager->find("UILoading")) return g_manager->after(1, [] { Payments->lookForGoods(); });
    const bool wasAway = std::exchange(_wasAway, false);
    if (_all.empty()) return;
    std::vector<Payment> come;
    const auto take = [&](auto payment) {
        come.push_back(*payment);
        _all.erase(payment);
    };
    const auto counted = [](const Payment& one) { return timesBought(one.product).value_or(0) > one.bought; };
    for (auto one = _all.begin(); (one = std::find_if(_all.begin(), _all.end(), counted)) != _all.end();) take(one);
    if (come.empty()) {
        if (g_player.vipexp <= _vipexp) return;
        const auto uncounted = [](const Payment& one) {
            return !timesBought(one.product) || dayStart(one.time) != dayStart(g_server_time);
        };
        const auto last = std::find_if(_all.rbegin(), _all.rend(), uncounted);
        if (last != _all.rend()) {
            const bool sure = std::none_of(
                last + 1, _all.rend(), [&](const Payment& one) { return uncounted(one) && one.title != last->title; });
            take(last.base() - 1);
            if (!sure) come.back().title.clear();
        }
    }
    _vipexp = g_player.vipexp;
    save();
    for (const Payment& one : come) {
        if (UIBase* asks = g_manager->findMore("UISureAgain", question(one.product))) asks->close();
        const Words words = one.title.empty() ? Words("你的充值已到账") : Words{"“", one.title, "”已到账"};
        if (wasAway)
            g_confirm(words, [] {}, {.key = "arrived " + one.product, .hideCancel = true});
        else
            g_openTips(words);  // its reward is shown, too
    }
}
