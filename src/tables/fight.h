#pragma once
#include "tables/table.h"

struct TAB_FightGround : Row {
    COLUMN(Ground);
    COLUMN(FightType);
    COLUMN(Round);
    COLUMN(Pvep);
    COLUMN(ShowMVP);
    COLUMN(ShowDamage);
    COLUMN(ShowStar);
    COLUMN(BalanceRound);
    COLUMN(BalanceEffect);
    COLUMN(s_Describe);
    COLUMN(JumpLv);
    COLUMN(JumpVipLv);
    COLUMN(ShowJump);
    COLUMN(ShowJumpVip);
};
TABLE(TAB_FightGround)

// The rows of TAB_FightGround that the code refers to. Battle records use the same numbers as types of fights.
enum : int64_t {
    FIGHT_TYPE_100 = 100,      // sparring with another player
    FIGHT_TYPE_1001 = 1001,    // a stage of the idle campaign
    FIGHT_TYPE_2000 = 2000,    // climb tower
    FIGHT_TYPE_2001 = 2001,    // purgatory tower
    FIGHT_TYPE_2002 = 2002,    // its master
    FIGHT_TYPE_3000 = 3000,    // daily instance
    FIGHT_TYPE_3001 = 3001,    // trial
    FIGHT_TYPE_3002 = 3002,    // plane war
    FIGHT_TYPE_3003 = 3003,    // star trial
    FIGHT_TYPE_4000 = 4000,    // guild copy
    FIGHT_TYPE_4002 = 4002,    // guild war
    FIGHT_TYPE_5000 = 5000,    // arena
    FIGHT_TYPE_5002 = 5002,    // ladder
    FIGHT_TYPE_6001 = 6001,    // chaos realm
    FIGHT_TYPE_6002 = 6002,    // dimensional raid
    FIGHT_TYPE_7001 = 7001,    // team league
    FIGHT_TYPE_8000 = 8000,    // awakening trial
    FIGHT_TYPE_9000 = 9000,    // maze
    FIGHT_TYPE_10000 = 10000,  // trial activity
    FIGHT_TYPE_10001 = 10001,  // challenge of the artifact activity
    FIGHT_TYPE_10002 = 10002,  // all-hero arena
    FIGHT_TYPE_12000 = 12000,  // treasure war
    FIGHT_TYPE_13001 = 13001,  // supreme competition: rank match
    FIGHT_TYPE_13002 = 13002,  // its heats
    FIGHT_TYPE_13003 = 13003,  // its final
    FIGHT_TYPE_14001 = 14001   // expedition
};

struct TAB_FirstFightHero : Row {
    COLUMN(BattleId);
    COLUMN(WarType);
    COLUMN(ConfigId);
    COLUMN(Position);
    COLUMN(HeroHp);
    COLUMN(HeroLv);
    COLUMN(Isinit);
};
TABLE(TAB_FirstFightHero)

struct TAB_FirstFightPlay : Row {
    COLUMN(Battle_id);
    COLUMN(Round);
    COLUMN(Qipao_id);
    COLUMN(StoryGroup_id);
    COLUMN(Position);
    COLUMN(Skill_id);
    COLUMN(Effect_id);
    COLUMN(u_Hp);
    COLUMN(u_Strike);
    COLUMN(u_BuffId);
    COLUMN(u_BuffShow);
};
TABLE(TAB_FirstFightPlay)

struct TAB_FirstFightBubble : Row {
    COLUMN(s_Content);
    COLUMN(Time);
};
TABLE(TAB_FirstFightBubble)

struct TAB_FirstFightDialogue : Row {
    COLUMN(BattleId);
    COLUMN(StoryGroup);
    COLUMN(s_Des);
    COLUMN(Isbig);
    COLUMN(s_RoleName);
    COLUMN(RoleDrawing);
    COLUMN(DrawingDir);
    COLUMN(s_Sound);
};
TABLE(TAB_FirstFightDialogue)

// Whether a battle has a skip button, depending on the player's level or VIP level. In the store's review mode only the
// player's level counts.
bool showsSkip(const TAB_FightGround&, int64_t lv, int64_t vip, bool review);
bool canSkip(const TAB_FightGround&, int64_t lv, int64_t vip, bool review);
