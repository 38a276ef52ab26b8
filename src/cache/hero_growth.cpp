#include "cache/hero_growth.h"

#include "cache/HeroCache.h"
#include "cache/player.h"
#include "cache/roster.h"
#include "tables/common.h"
#include "tables/equip.h"
#include "tables/treasure.h"

RowOf<TAB_ElevateStar> starStep(const hero::Hero& hero, int64_t ahead) {
    return getElevateStarInfo(g_tab<TAB_Hero>(hero.configid)->StarID, hero.star + ahead);
}

RowOf<TAB_BreakThrough> breakStep(const hero::Hero& hero, int64_t ahead) {
    return getHeroBreakInfo(g_tab<TAB_Hero>(hero.configid)->BreakID, hero.breaklv + ahead);
}

bool hasNextStar(const hero::Hero& hero) { return bool(getHeroBaseInfo(hero.configid, hero.star + 1)); }

LevelCaps levelCaps(const hero::Hero& hero) {
    return {getHeroBaseInfo(hero.configid, hero.star)->Level, breakStep(hero)->MaxLevel};
}

LevelsBought getHeroCanLvUp(const hero::Hero& hero, int64_t haveExp, int64_t haveGold) {
    const int64_t room = levelCaps(hero).level() - hero.lv;
    if (room <= 0) return {};
    const LevelCost next = heroLevelCost(hero.lv, 1);
    if (hero.lv >= SINGLE_LEVELS_FROM) return {1, next.exp, next.gold};
    for (int64_t levels = std::min<int64_t>(room, 5); levels > 0; levels--)
        if (const LevelCost cost = heroLevelCost(hero.lv, levels); cost.exp <= haveExp && cost.gold <= haveGold)
            return {levels, cost.exp, cost.gold};
    return {0, next.exp, next.gold};
}

static int64_t heroesFromStar(int64_t star) {
    int64_t count = 0;
    for (size_t i = size_t(std::max<int64_t>(star, 1)); i < HeroCache->starNum.size(); i++)
        count += HeroCache->starNum[i];
    return count;
}

StarGate starGate(const hero::Hero& hero) {
    if (hero.star < 10) return StarGate::Open;
    const auto step = starStep(hero);
    if (!step) return StarGate::NoStep;
    for (const List::Pair& need : step->u_NeedStar.pairs())
        if (heroesFromStar(need.id) < need.count) return StarGate::Closed;
    return StarGate::Open;
}

int64_t funcHaveStarnums(const List& u_NeedStar) {
    int64_t have = 0, needed = 0;  // the counts are cumulative
    for (const List::Pair& need : u_NeedStar.pairs()) {
        have += std::min(heroesFromStar(need.id) - have, need.count - needed);
        needed = need.count;
    }
    return have;
}

bool haveMoreStarHero(int64_t star) { return heroesFromStar(star + 1) > 0; }

std::vector<SkillRise> getSkillUp(int64_t configid, int64_t fromStar, int64_t toStar) {
    const auto row = g_tab<TAB_Hero>(configid);
    const auto now = getElevateStarInfo(row->StarID, fromStar)->u_Unlock.pairs();
    std::vector<SkillRise> rises;
    for (const List::Pair& next : getElevateStarInfo(row->StarID, toStar)->u_Unlock.pairs())
        for (size_t i = 0; i < now.size(); i++)
            if (now[i].id == next.id && now[i].count < next.count && i < row->u_SkillID.size())
                rises.push_back({row->u_SkillID[i], now[i].count, next.count});
    return rises;
}

bool wearsTreasures(const hero::Hero& hero) {
    const auto rule = g_tab<TAB_TreasureRule>(1);
    return hero.star >= rule->Star &&
           ((g_player.lv >= rule->OpenLv && g_player.worldLv >= rule->OpenWorldLv) || g_player.lv >= rule->OpenLv2);
}

bool hasSouls(const hero::Hero& hero) { return hero.star >= 10 && hero.fixed_skill.size() == 4; }

int64_t soulLevelBorne(int64_t pieceId, int64_t slot, int64_t soulLv) {
    const auto piece = g_tab<TAB_Item>(pieceId);
    int64_t level = 0;
    for (const TAB_ForgeLevel& row : g_tabSrc<TAB_ForgeLevel>())
        if (row.Position == slot && row.Level <= soulLv &&
            std::pair(row.EffQuality, row.EffStar) <= std::pair(piece->Quality, piece->Star))
            level = row.Level;
    return level;
}

int64_t shownSoulLevel(const hero::Hero& hero, int64_t slot) {
    return hasSouls(hero) ? soulLevelBorne(inSlot(hero.equip_hole, slot), slot, inSlot(hero.soul_hole, slot)) : 0;
}
