#pragma once
#include <map>
#include <optional>

#include "cache/purchase.h"
#include "frame/state.h"
#include "proto/recharge.h"

using RechargeProduct = recharge::Product;
using GiftPack = recharge::Gift;
using recharge::BargainGift;
using recharge::VipGift;

// What the server sells for money, its gift packs and the VIP gifts. Titles and descriptions are in the player's
// language. Pointers are null if nothing is found, and valid until the next message.
struct RechargeState : Listener {
    enum : int64_t { PACKAGE = 0, PRIVILEGE = 4, RECHANGE_6 = 6, ACTIVITY_PACK = 7 };  // recharge types; 6: limited
    enum : int64_t { MONEY = 1, DIAMONDS = 2, GOLD = 3 };                              // a pack's `costtype`
    enum : int64_t { DAILY_GIFT = 0, WEEKLY_GIFT = 1 };                                // `gifttype` of the VIP gifts

    std::vector<RechargeProduct> rechargelist;
    std::vector<GiftPack> giftlist;
    std::map<int64_t, std::vector<GiftPack>> openGiftList;  // offered to the player, by recharge type; no empty lists
    std::vector<VipGift> vipgiftlist, vipweekgiftlist;
    std::vector<BargainGift> bargaingift;
    int64_t RECHANGE_6_NEW = 0;  // new limited packs since UIActivityLimit was last opened, which resets it

    // The privileges that the player has bought: more quick fights, more chaos challenges, and on the mission board
    // more free refreshes and better missions.
    bool fastSpace = false, chaosVip = false, risksVip = false, risksVip1 = false;

    bool g_isBuyActivityFunc = false;  // the player has started to buy a growth fund: stop advertising funds

    RechargeState();

    // The product or pack that a rule of an activity sells. `activityid` is the rule's second condition.
    std::optional<PayArgs> getRechargeDataByChargeid(int64_t activityid) const;
    std::vector<RechargeProduct> getShopList() const;  // the diamond packages
    std::vector<GiftPack> packsOf(int64_t type) const;
    std::vector<GiftPack> getGuildRedPack() const;  // types 32 to 34
    std::vector<GiftPack> getLvPack() const;        // level packs: claimable, waiting, sold out, each by level
    std::vector<GiftPack> getOpenTypeByType(int64_t type) const;

    const VipGift* vipGift(int64_t gifttype, int64_t level) const;

    bool reddotPrivilegeGift() const;            // unseen in this login: a privilege for diamonds can be bought
    bool reddotBargainType(int64_t type) const;  // the next gift of this line is free
    bool reddotBargaingift() const;
    bool vipRedDot() const;  // the daily VIP gift waits
    bool reddotLimitgift() const { return RECHANGE_6_NEW > 0; }

    // Opens the next pushed limited pack, unless a guide, a battle or the artifact showcase is on screen.
    void pushGift();

private:
    std::vector<int64_t> _storeTypeList;  // rows of TAB_GiftPop that wait for their pop-up
    void takeList(const recharge::MSG_RECHARGE_GETRECHARGELIST_RESP&);
    void packBought(int64_t type, int64_t giftid);
    void pushStoreData(int64_t type, const std::vector<GiftPack>&);
    void showGiftpakNow();
};

extern Module<RechargeState> RechargeCache;

std::vector<item::Award> awardsOf(const std::vector<recharge::ObjNum>&);  // of a gift pack

// By the server's clock.
bool hasSmallMonthCard();
bool hasLargeMonthCard();
