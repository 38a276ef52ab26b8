#include "cache/souls.h"

#include "cache/roster.h"
#include "tables/common.h"
#include "tables/hero.h"
#include "tables/local_data.h"

static RowOf<TAB_ForgeLevel> forgeLevel(int64_t slot, int64_t level) {
    static PairIndex<TAB_ForgeLevel> levels(&TAB_ForgeLevel::Position, &TAB_ForgeLevel::Level);
    return levels(slot, level);
}

Soul::Soul(const hero::Hero& hero, int64_t slot)
    : slot(slot),
      level(size_t(slot - 1) < hero.soul_hole.size() ? inSlot(hero.soul_hole, slot) : CLOSED),
      piece(inSlot(hero.equip_hole, slot)),
      group(g_tab<TAB_Hero>(hero.configid)->u_SkillID[size_t(slot - 1)]),
      skillLevel(size_t(slot - 1) < hero.fixed_skill.size() ? hero.fixed_skill[size_t(slot - 1)].lv : 1),
      camp(campOf(hero)),
      now(forgeLevel(slot, level)),
      next(forgeLevel(slot, level + 1)) {}

std::vector<const TAB_Skill*> Soul::skillRows() const {
    return g_tabSrc<TAB_Skill>([this](const TAB_Skill& row) { return row.GroupID == group; });
}

RowOf<TAB_ForgeOpen> Soul::opening() const {
    const auto rows = g_tabSrc<TAB_ForgeOpen>([this](const TAB_ForgeOpen& row) { return row.HeroRace == camp; });
    return g_tab<TAB_ForgeOpen>(size_t(slot - 1) < rows.size() ? rows[size_t(slot - 1)]->id : -1);
}

bool Soul::isFull() const { return skillLevel >= skillAtLevel(group, INT64_MAX)->Level; }
bool Soul::hasFinePiece() const { return g_tab<TAB_Item>(piece)->Quality >= QUALITY; }

bool Soul::meets(const TAB_ForgeLevel& row) const {
    const auto worn = g_tab<TAB_Item>(piece);
    return worn && std::pair(worn->Quality, worn->Star) >= std::pair(row.EffQuality, row.EffStar);
}
