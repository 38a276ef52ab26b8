#include "cache/RechargeCache.h"

#include "cache/ItemCache.h"
#include "cache/TowerPurgatoryCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "proto/player.h"
#include "tables/fight.h"
#include "tables/offer.h"

Module<RechargeState> RechargeCache;

static constexpr int POP_UP_TIMER = 1000123;

template <class T>
static const T* firstWith(const std::vector<T>& all, int64_t T::*member, int64_t wanted) {
    for (const T& one : all)
        if (one.*member == wanted) return &one;
    return nullptr;
}

template <class T>
static std::vector<T> ofTypes(const std::vector<T>& all, std::initializer_list<int64_t> types) {
    std::vector<T> found;
    for (const int64_t type : types)
        for (const T& one : all)
            if (one.rechargetype == type) found.push_back(one);
    return found;
}

template <class T>
static std::vector<T> translated(std::vector<T> all) {
    for (T& one : all) {
        one.title = g_str_i188n(one.title);
        one.describe = g_str_i188n(one.describe);
    }
    return all;
}

static void drawActivityBar() {
    if (UIBase* bar = g_manager->find("UICityActivity")) bar->drawUI();
}

bool hasSmallMonthCard() { return g_player.vipcardlow != 0 && g_server_time <= g_player.vipcardlow; }
bool hasLargeMonthCard() { return g_player.vipcardhigh != 0 && g_server_time <= g_player.vipcardhigh; }

RechargeState::RechargeState() {
    using namespace recharge;
    on([this](const MSG_RECHARGE_GETRECHARGELIST_RESP& answer) { takeList(answer); });
    on([](const MSG_RECHARGE_BUY_RESP&) {  // doesn't name the product: it may be any pass or privilege
        send(MSG_RECHARGE_GETRECHARGELIST_REQ{});
        send(player::MSG_PLAYER_PLAN_REQ{});
        TowerPurgatoryCache->refresh();
    });
    on([this](const MSG_RECHARGE_LIMITGIFTPACK_RESP& answer) {
        openGiftList.clear();
        for (const GiftPack& pack : translated(answer.giftlist)) openGiftList[pack.rechargetype].push_back(pack);
    });
    on([this](const MSG_RECHARGE_UPDATE_LIMITGIFTPACK_RESP& push) {
        const bool added = push.optype != 0;
        if (added)
            for (const GiftPack& pack : translated(push.giftlist)) openGiftList[push.rechargetype].push_back(pack);
        else
            packBought(push.rechargetype, push.giftid);
        drawActivityBar();
        if (added) pushStoreData(push.rechargetype, push.giftlist);
    });
    on([this](const MSG_RECHARGE_VIPGIFT_RESP& answer) {
        vipgiftlist = answer.vipgiftlist;
        vipweekgiftlist = answer.weekgiftlist;
    });
    on([this](const MSG_RECHARGE_GETVIPGIFT_RESP& answer) {
        if (answer.gifttype == DAILY_GIFT)  // the player can take only one a day, so the others are gone
            for (VipGift& gift : vipgiftlist) gift.status = gift.vipid == answer.vipid ? answer.status : 1;
        if (answer.gifttype == WEEKLY_GIFT)
            for (VipGift& gift : vipweekgiftlist)
                if (gift.vipid == answer.vipid) gift.status = answer.status;
    });
    on([this](const MSG_RECHARGE_BARGAINGIFT_RESP& answer) { bargaingift = answer.list; });
    on([this](const MSG_RECHARGE_BUYBARGAINGIFT_RESP& answer) {
        const auto line = std::find_if(bargaingift.begin(), bargaingift.end(),
                                       [&](const BargainGift& one) { return one.type == answer.type; });
        if (line != bargaingift.end()) line->curlevel = answer.curlevel;
    });
}

void RechargeState::takeList(const recharge::MSG_RECHARGE_GETRECHARGELIST_RESP& answer) {
    rechargelist = translated(answer.rechargelist);
    giftlist = translated(answer.giftlist);
    const auto bought = [this](int64_t giftid) {
        return std::any_of(giftlist.begin(), giftlist.end(),
                           [&](const GiftPack& pack) { return pack.giftid == giftid && pack.buycount > 0; });
    };
    fastSpace = bought(QUICK_IDLE_PACK);
    chaosVip = bought(CHAOS_PACK);
    risksVip = bought(MORE_DISPATCHES_PACK);
    risksVip1 = bought(BETTER_DISPATCHES_PACK);
}

// --- lookups -------------------------------------------------------------------------------------------------------
std::optional<PayArgs> RechargeState::getRechargeDataByChargeid(int64_t activityid) const {
    if (activityid == 0) return {};  // products without an activity have 0, too
    if (const auto* product = firstWith(rechargelist, &RechargeProduct::activityid, activityid))
        return payArgsOf(*product);
    if (const auto* pack = firstWith(giftlist, &GiftPack::activityid, activityid)) return payArgsOf(*pack);
    return {};
}

std::vector<RechargeProduct> RechargeState::getShopList() const { return ofTypes(rechargelist, {PACKAGE}); }
std::vector<GiftPack> RechargeState::packsOf(int64_t type) const { return ofTypes(giftlist, {type}); }

std::vector<GiftPack> RechargeState::getGuildRedPack() const {
    enum : int64_t { SMALL_ENVELOPE = 32, MIDDLE_ENVELOPE, LARGE_ENVELOPE };
    return ofTypes(giftlist, {SMALL_ENVELOPE, MIDDLE_ENVELOPE, LARGE_ENVELOPE});
}

std::vector<GiftPack> RechargeState::getLvPack() const {
    std::vector<GiftPack> packs;
    for (const GiftPack& pack : giftlist) {
        const bool over = pack.surplustime != 0 && pack.surplustime <= g_server_time && !pack.commodityid.empty();
        if (pack.lv > 0 && !over) packs.push_back(pack);
    }
    const auto order = [](const GiftPack& pack) {
        const bool claimable = g_player.lv >= pack.lv && pack.commodityid.empty();
        return std::pair(pack.buycount >= pack.buymax ? 2 : claimable ? 0 : 1, pack.lv);
    };
    std::stable_sort(packs.begin(), packs.end(), [&](const auto& a, const auto& b) { return order(a) < order(b); });
    return packs;
}

std::vector<GiftPack> RechargeState::getOpenTypeByType(int64_t type) const {
    const auto found = openGiftList.find(type);
    return found == openGiftList.end() ? std::vector<GiftPack>() : found->second;
}

const VipGift* RechargeState::vipGift(int64_t gifttype, int64_t level) const {
    return firstWith(gifttype == DAILY_GIFT ? vipgiftlist : vipweekgiftlist, &VipGift::vipid, level);
}

// --- red dots ------------------------------------------------------------------------------------------------------
bool RechargeState::reddotPrivilegeGift() const {
    if (RedDot{.screen = "UIRechargeTitle", .widget = "Button_shop"}.seenThisLogin()) return false;
    return std::any_of(giftlist.begin(), giftlist.end(), [](const GiftPack& pack) {
        return pack.rechargetype == PRIVILEGE && pack.costtype == DIAMONDS && g_player.vipLv >= pack.viplv &&
               pack.buycount == 0 && double(ItemCache->getItemCount(::DIAMONDS)) >= priceOf(pack.costnum);
    });
}

bool RechargeState::reddotBargainType(int64_t type) const {
    if (const BargainGift* line = firstWith(bargaingift, &BargainGift::type, type))
        for (const TAB_ExtraGift& step : g_tabSrc<TAB_ExtraGift>())
            if (step.Type == line->type && step.Level == line->curlevel) return step.Discount == 0;  // free
    return false;
}

bool RechargeState::reddotBargaingift() const {
    return std::any_of(bargaingift.begin(), bargaingift.end(),
                       [this](const BargainGift& line) { return reddotBargainType(line.type); });
}

bool RechargeState::vipRedDot() const {
    const VipGift* const gift = vipGift(DAILY_GIFT, g_player.vipLv);
    return gift && gift->status == 0 && hasSmallMonthCard();
}

// --- limited packs -------------------------------------------------------------------------------------------------
void RechargeState::packBought(int64_t type, int64_t giftid) {
    if (!openGiftList.count(type)) return;
    std::vector<GiftPack>& packs = openGiftList[type];
    const auto pack = std::find_if(packs.begin(), packs.end(), [&](const auto& one) { return one.giftid == giftid; });
    if (pack == packs.end()) return;
    const bool counted = type == RECHANGE_6 || type == ACTIVITY_PACK;
    if (!counted || ++pack->buycount == pack->buymax) packs.erase(pack);
    if (packs.empty()) openGiftList.erase(type);
}

void RechargeState::pushStoreData(int64_t type, const std::vector<GiftPack>& packs) {
    if (openGiftList.count(RECHANGE_6)) {
        _storeTypeList.clear();
        for (const GiftPack& pack : packs) _storeTypeList.push_back(pack.popid);
        g_manager->root.stop(POP_UP_TIMER);
        g_manager->root.every(
            1, [] { RechargeCache->pushGift(); }, POP_UP_TIMER);
        pushGift();
    }
    if (type != RECHANGE_6) return;
    RECHANGE_6_NEW++;  // last, because UIActivityLimit resets it when it opens: the red dot must stay
}

void RechargeState::pushGift() {
    const auto grounds = g_tabSrc<TAB_FightGround>();
    const bool fighting = std::any_of(grounds.begin(), grounds.end(), [](const TAB_FightGround& ground) {
        return g_manager->findMore("UILine", ground.id);
    });
    if (g_is_ios_check || g_manager->find("UIGuildTask") || fighting) return;
    if (g_manager->find("UIActivityLimit")) return g_manager->root.stop(POP_UP_TIMER);
    if (!g_manager->find("UIMagicShow")) showGiftpakNow();
}

void RechargeState::showGiftpakNow() {
    constexpr int64_t TREASURE_OFFER = 8;
    if (_storeTypeList.empty()) return;
    const int64_t popid = _storeTypeList.front();
    _storeTypeList.erase(_storeTypeList.begin());
    g_manager->root.stop(POP_UP_TIMER);
    if (g_tab<TAB_GiftPop>(popid)->Type == TREASURE_OFFER) g_closeDlgWithName("UITreasureFete");
    g_openDlgWithName("UIActivityLimit", DlgManager::_ui, {{"popid", popid}});
}

std::vector<item::Award> awardsOf(const std::vector<recharge::ObjNum>& contents) {
    std::vector<item::Award> awards;
    for (const recharge::ObjNum& one : contents) awards.push_back({.configid = one.objid, .count = one.num});
    return awards;
}
