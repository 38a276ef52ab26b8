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

// The skip button of a battle, by the player's level or the VIP level. A store's reviewers see only the first way.
bool showsSkip(const TAB_FightGround&, int64_t lv, int64_t vip, bool review);
bool canSkip(const TAB_FightGround&, int64_t lv, int64_t vip, bool review);
