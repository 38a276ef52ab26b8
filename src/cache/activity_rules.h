#pragma once
#include <algorithm>

#include "cache/activity.h"

// What the rules of single activities mean: their types, and the numbers of their conditions for `conditionOf`. The
// first condition of a goal is the target. For the card board see cache/card_board.h.

namespace rankPrize {  // prizes in the `rank` list of a race
enum Condition : size_t { FIRST = 1, LAST };
}

namespace battlePass {  // missions and levels
enum Condition : size_t { GROUP = 3, HIDDEN = 4 };
enum Group : int64_t { Others, Daily, Weekly };
}  // namespace battlePass

namespace coinFund {                                             // its rule POINTS_9020 sells the missing points
enum Condition : size_t { CURRENCY = 2, PRICE, SOLD_FROM = 5 };  // SOLD_FROM: a day of the season
}

namespace growthPacks {  // once another rule is fulfilled, a pack is sold for some days
enum Condition : size_t { DAYS = 4, UNLOCKED_BY = 7, SOLD_SINCE = 8 };
}

namespace heroCollection {  // goals in three tiers: `subid` 1 to 3
enum Condition : size_t { VIP_LEVEL = 7 };

inline bool followsUnfinished(const ActivityRecord& record, int64_t tier) {
    return std::any_of(record.rule.begin(), record.rule.end(),
                       [tier](const Rule& rule) { return rule.subid == tier - 1 && !reached(rule); });
}
}  // namespace heroCollection

namespace rechargeSteps {                  // rewards for the days after a recharge
enum Condition : size_t { RECHARGE = 2 };  // the amount
}

namespace diceBoard {  // the player's figure walks a ring of squares
enum Type : int64_t { SQUARE = 9006, POSITION = 9012, DIE = 9017, RECOVERY = 9018, WORLD = 9019, PURCHASE = 9020 };
enum SquareCondition : size_t { BUILDING = 4 };                        // 0: the square holds an item
enum DieCondition : size_t { COLOUR = 2 };                             // 1: white
enum PurchaseCondition : size_t { ITEM = 2, PRICE, LATER_PRICE = 5 };  // the second purchase costs PRICE twice
constexpr int64_t WHITE = 1, RISING_PURCHASES = 3;
}  // namespace diceBoard

namespace prizeLottery {  // a pool that shrinks with every draw, with one big prize of the player's choice
enum Type : int64_t { PRIZE = 9005, DRAW = 9011, CHOSEN = 9012, GUARANTEE = 9015, RESET = 9016 };
enum PrizeCondition : size_t { CANDIDATE = 3 };  // 1: may be chosen as the big prize
enum DrawCondition : size_t { ITEM = 2, PRICE = 4, DRAWS = 5 };
}  // namespace prizeLottery

namespace wishSummon {  // draws for a hero of the player's choice
enum Type : int64_t { CANDIDATE = 9003, CHANGE = 9011, WISHED = 9012, DRAW = 9020 };
enum CandidateCondition : size_t { HERO = 3 };
enum DrawCondition : size_t { DRAWS = 2, DRAW_ITEM, DRAW_PRICE };
enum ChangeCondition : size_t { CHANGE_ITEM = 2, CHANGE_PRICE = 4 };
}  // namespace wishSummon

namespace prizeTower {  // four floors of prizes, and two draws: with coins, and for diamonds up to a limit
enum Type : int64_t { DRAW = 9011, CLIMBED = 9012, PRIZE = 9013 };
enum DrawCondition : size_t { ITEM = 2, PRICE = 4, PRICE_OF_FIVE };
constexpr int64_t TOP_FLOOR = 4, SHOP_COIN = 3099;
}  // namespace prizeTower

namespace wishBoard {  // the player chooses a few of the rewards whose conditions he has met
enum Type : int64_t { PLACE = 9006, WISH = 9007 };

inline bool isMet(const Rule& reward) {
    constexpr int64_t MOST_ACTIVE = 100;  // whatever the rule's condition says
    if (reward.ruletype == ACTIVE_1055) return reward.progress >= MOST_ACTIVE;
    return reward.ruletype == CHARGE_1001 ? reward.progress > 0 : reward.ruletype == GIFT_1002 && reached(reward);
}
}  // namespace wishBoard

namespace lootWheel {
enum Type : int64_t { DRAW = 1041 };
enum DrawCondition : size_t { DRAWS = 1, ITEM, PRICE };
}  // namespace lootWheel
