#include "tables/fight.h"

bool showsSkip(const TAB_FightGround& ground, int64_t lv, int64_t vip, bool review) {
    return lv >= ground.ShowJump || (!review && vip >= ground.ShowJumpVip);
}

bool canSkip(const TAB_FightGround& ground, int64_t lv, int64_t vip, bool review) {
    return lv >= ground.JumpLv || (!review && vip >= ground.JumpVipLv);
}
