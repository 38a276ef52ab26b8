#include "cache/balance.h"

#include <map>

#include "tables/common.h"

using player::Player;

int64_t Player::*balanceOf(int64_t item) {
    static const std::map<int64_t, int64_t Player::*> balances = {{GOLD, &Player::gold},
                                                                  {DIAMONDS, &Player::diamond},
                                                                  {ADVENTURE_POINTS, &Player::risk},
                                                                  {PLAYER_EXPERIENCE, &Player::exp},
                                                                  {HERO_EXP, &Player::hero_exp},
                                                                  {SUMMON_POINTS, &Player::catch_score},
                                                                  {GUILD_COIN, &Player::faction_money},
                                                                  {ARENA_COIN, &Player::arena_money},
                                                                  {INVASION_BADGES, &Player::badge},
                                                                  {HONOUR, &Player::honor},
                                                                  {ACTIVITY_POINTS, &Player::enliven},
                                                                  {PRAYERS, &Player::pray},
                                                                  {80031, &Player::active_money_1},
                                                                  {80032, &Player::active_money_2},
                                                                  {80033, &Player::active_money_3},
                                                                  {80034, &Player::active_money_4},
                                                                  {80035, &Player::active_money_5},
                                                                  {80036, &Player::active_money_6},
                                                                  {HERO_ESSENCE, &Player::instance_score},
                                                                  {8016, &Player::champion_score},
                                                                  {8017, &Player::adventure_score},
                                                                  {8018, &Player::task_score},
                                                                  {8021, &Player::reslove_score},
                                                                  {8023, &Player::treasure_score},
                                                                  {8026, &Player::prophet_crystal},
                                                                  {FRIENDSHIP, &Player::friend_gift},
                                                                  {RUNE_ESSENCE, &Player::rune_elite},
                                                                  {BET_COIN, &Player::guess_money},
                                                                  {LADDER_COIN, &Player::war_rank_score},
                                                                  {8037, &Player::dimensional_score},
                                                                  {8039, &Player::heroscore},
                                                                  {8040, &Player::unrealscore}};
    const auto found = balances.find(item);
    return found == balances.end() ? nullptr : found->second;
}
