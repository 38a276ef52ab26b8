#pragma once
#include <memory>
#include <optional>

#include "cache/goal.h"
#include "proto/activity.h"

// Kinds of activities, by `activityid`. Those with several pages tell them apart by `picture`.
namespace activities {
enum : int64_t {
    Carnival = 1002,
    LevelGifts = 1004,
    BoxJournal = 1005,
    IdleFestival = 1007,
    MonthCards = 1009,
    GrowthFund = 1010,
    FirstRecharge = 1011,
    DailyRecharge = 1012,
    DispatchFestival = 1013,
    MazeFestival = 1015,
    InvasionFestival = 1016,
    BackToWork = 1017,
    HeroVisit = 1018,
    LuckyLoot = 1020,
    RechargeDays = 1023,
    RechargeReturn = 1024,
    Packs = 1025,
    Offers = 1026,
    BattlePass = 1029,
    CardFlip = 1030,
    SignIn = 1031,
    Posters = 1032,
    SkinPuzzle = 1033,
    PrizeTower = 1034,
    LuxuryFund = 1035,
    ArtifactActivation = 1036,
    ArtifactLottery = 1037,
    ArtifactBoard = 1038,
    HeroReturn = 1039,
    WishSummon = 1040,
    SkinPosters = 1042,
    WishBoard = 1043,
    WishPacks = 1044,
    HeroCollection = 1045,
    WeekCards = 1046,
    ValueCard = 1047,
    StageFund = 1048,
    SeasonFund = 1049,
    FestivalOpening = 1050,
    GrowthPath = 1051,
    LifetimeCard = 1052,
    BoxUpgrade = 1053,
    VipRecharge = 1054,
    ChosenPacks = 1055,
    AwakeningTrial = 6001,
    NewYearWish = 6002,
    Divination = 6003,
    EggMachine = 6004,
    LimitedSummon = 6005,
    BargainFund = 6007,
    ServerTrial = 7002,
    AllHeroArena = 7003
};
constexpr int64_t FIRST_SPECIAL = 6000;  // from here on a kind has an answer of its own
}  // namespace activities

// One step of an activity: a task, a box, an offer. What its conditions mean depends on its type.
using Rule = activity::ActivityRule;

enum RuleType : int64_t {
    CHARGE_1001 = 1001,  // claimed after recharging
    RULE_1001 = 1001,
    GIFT_1002 = 1002,       // a login, or a free gift
    CHARGE_1003 = 1003,     // diamonds spent
    EXCHANGE_1023 = 1023,   // `cost` buys `award`, up to the first condition
    RULE_1024 = 1024,       // a box for points
    RULE_1033 = 1033,       // a step of recharging
    SEVENDAY_1034 = 1034,   // sold for diamonds
    RULE_1035 = 1035,       // sold for money
    RULE_1040 = 1040,       // a journal's milestone
    RULE_1061 = 1061,       // so many draws
    BOX_1058 = 1058,        // so many of an item collected
    LEVEL_4004 = 4004,      // the player's level
    VIP_4012 = 4012,        // the VIP level
    STORE_9008 = 9008,      // what the lifetime card has ready
    SETTING_9015 = 9015,    // of a page: nothing to reach
    FREE_RUNS_9017 = 9017,  // of the hero return
    POINTS_9020 = 9020,     // a fund's points for sale
    SETTING_9021 = 9021,
    SPOTGOLD_9999 = 9999,  // as the first rule: the activity has a dot after its end
};

int64_t conditionOf(const Rule&, size_t n = 1);  // counted from 1, the first is the target; 0 when it is missing
// Places for it. What a single activity has stands in cache/activity_rules.h.
namespace sale {  // for money; the first is the limit
enum : size_t { PRODUCT = 2, VIP_LEVEL, LIST_PRICE };
}
namespace offer {  // for diamonds; gifts of which the server has only so many count them in the same places
enum : size_t { FULL_PRICE = 1, PRICE, VIP_LEVEL, TAKEN, COPIES };
}
int64_t copiesLeft(const Rule& offer);
inline bool reached(const Rule& rule) { return !rule.condition.empty() && rule.progress >= rule.condition[0]; }
inline bool claimed(const Rule& rule) { return rule.rewardstatus > 0; }
inline bool claimable(const Rule& rule) { return !claimed(rule) && reached(rule); }
inline bool isFundStep(const Rule& rule) {  // of a fund's rules: neither its purchase nor its own state
    return rule.ruletype != RULE_1035 && rule.ruletype != POINTS_9020 && rule.ruletype != SETTING_9021;
}
std::vector<item::Award> awardsOf(const std::vector<activity::ActivityReward>&);
activity::ActivityReward firstOf(const std::vector<activity::ActivityReward>&);  // an empty one when there is none
Goal goalOf(const Rule&);                                                        // its key is the rule's index
std::vector<Goal> goalsOf(const std::vector<Rule>&);

// A published activity. A special one (kinds from 6000) has `sinfo`, whose identity and times are also in the plain
// fields, and no rules: the rest of its answer is in the store of its kind in ActivityCache.
struct ActivityRecord : activity::ActivityData {
    std::optional<activity::SpecialActivityInfo> sinfo;

    const Rule* ruleAt(int64_t index) const;  // null when there is none
    Rule* ruleAt(int64_t index);
    const Rule* firstRule(int64_t type) const;
    const Rule* lastRule(int64_t type) const;
    std::vector<Rule> rulesOf(int64_t type) const;
};
using ActivityPtr = std::shared_ptr<ActivityRecord>;
