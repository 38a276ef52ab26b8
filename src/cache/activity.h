#pragma once
#include <memory>
#include <optional>

#include "cache/goal.h"
#include "proto/activity.h"

// Kinds of activities, by `activityid`. If a kind has several pages, `picture` tells them apart.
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

constexpr int64_t FIRST_SPECIAL = 6000;  // kinds from 6000 on have messages of their own
}  // namespace activities

// One step of an activity: a task, a box, an offer. What its conditions mean depends on its type.
using Rule = activity::ActivityRule;

enum RuleType : int64_t {
    CHARGE_1001 = 1001,  // claimed after recharging
    RULE_1001 = 1001,
    GIFT_1002 = 1002,       // a login, or a free gift
    CHARGE_1003 = 1003,     // diamonds spent
    EXCHANGE_1023 = 1023,   // exchanges `cost` for `award`; the first condition is the limit
    RULE_1024 = 1024,       // a box for points
    RULE_1033 = 1033,       // a step of recharging
    SEVENDAY_1034 = 1034,   // sold for diamonds
    RULE_1035 = 1035,       // sold for money
    RULE_1040 = 1040,       // a journal's milestone
    RULE_1061 = 1061,       // a number of draws
    ACTIVE_1055 = 1055,     // a reward of the wish board
    BOX_1058 = 1058,        // a number of collected items
    LEVEL_4004 = 4004,      // the player's level
    VIP_4012 = 4012,        // the VIP level
    STORE_9008 = 9008,      // rewards of the lifetime card
    SETTING_9015 = 9015,    // a setting of the page, no goal
    FREE_RUNS_9017 = 9017,  // free runs of the hero return
    POINTS_9020 = 9020,     // a fund's points for sale
    SETTING_9021 = 9021,
    SPOTGOLD_9999 = 9999,  // as the first rule: the activity has a dot after its end
};

int64_t conditionOf(const Rule&, size_t n = 1);  // n counts from 1; the first is the target. 0 if it is missing

// Values of `n`. Those of single activities are in cache/activity_rules.h.
namespace sale {  // sold for money; the first condition is the limit
enum : size_t { PRODUCT = 2, VIP_LEVEL, LIST_PRICE };
}

namespace offer {  // sold for diamonds; also gifts that the server has a limited number of
enum : size_t { FULL_PRICE = 1, PRICE, VIP_LEVEL, TAKEN, COPIES };
}

int64_t copiesLeft(const Rule& offer);
inline bool reached(const Rule& rule) { return !rule.condition.empty() && rule.progress >= rule.condition[0]; }
inline bool claimed(const Rule& rule) { return rule.rewardstatus > 0; }
inline bool claimable(const Rule& rule) { return !claimed(rule) && reached(rule); }

inline bool isFundStep(const Rule& rule) {  // a reward of a fund, not its purchase or a setting
    return rule.ruletype != RULE_1035 && rule.ruletype != POINTS_9020 && rule.ruletype != SETTING_9021;
}

std::vector<item::Award> awardsOf(const std::vector<activity::ActivityReward>&);
activity::ActivityReward firstOf(const std::vector<activity::ActivityReward>&);  // an empty one if the list is empty
Goal goalOf(const Rule&);                                                        // its key is the rule's index
std::vector<Goal> goalsOf(const std::vector<Rule>&);

// A published activity. A special one (kinds from 6000) has no rules. It has `sinfo`, whose ids and times are also
// copied to the plain fields. The rest of its data is in ActivityCache, in a member for its kind.
struct ActivityRecord : activity::ActivityData {
    std::optional<activity::SpecialActivityInfo> sinfo;

    const Rule* ruleAt(int64_t index) const;  // null when there is none
    Rule* ruleAt(int64_t index);
    const Rule* firstRule(int64_t type) const;
    const Rule* lastRule(int64_t type) const;
    std::vector<Rule> rulesOf(int64_t type) const;
};

using ActivityPtr = std::shared_ptr<ActivityRecord>;
