// Red dots: how a hero can grow now.
#include <algorithm>

#include "cache/CardCache.h"
#include "cache/HandbookCache.h"
#include "cache/HeroCache.h"
#include "cache/ItemCache.h"
#include "cache/MissionCache.h"
#include "cache/ResonanceCache.h"
#include "cache/SacristyCache.h"
#include "cache/SkinCache.h"
#include "cache/materials.h"
#include "cache/player.h"
#include "cache/souls.h"
#include "frame/reddot.h"
#include "tables/attribute.h"
#include "tables/collection.h"
#include "tables/common.h"
#include "tables/global_value.h"
#include "tables/local_data.h"
#include "tables/treasure.h"

static int64_t at(const std::vector<int64_t>& list, int64_t index) {  // from 1
    return index >= 1 && size_t(index) <= list.size() ? list[size_t(index) - 1] : 0;
}

// --- all heroes together: only heroes of the main line-up show that they can grow ---
bool HeroState::reddotMainLineup() const {
    return HandbookCache->reddotHandbook() || reddotHeroTabMain() || SacristyCache->heroReddot() ||
           MissionCache->reddotRelieferTask();
}

bool HeroState::reddotHeroTabMain() const {
    const lineup::Lineup& main = g_player.lineups[MAIN_LINEUP];
    std::vector<int64_t> ids = main.heroid;
    ids.push_back(main.relieferid);
    for (const int64_t id : ids)
        if (getHeroInfo(id) && (reddotHeroUpper(id) || reddotHeroStar(id) || reddotHeroEquip(id) ||
                                SkinCache->reddotSkinStateByid(id) || reddotHeroTreasure(id) || reddotTalent(id)))
            return true;
    return SkinCache->reddotSkinMain();
}

bool HeroState::reddotHeroEach(int64_t id) const {
    const lineup::Lineup& main = g_player.lineups[MAIN_LINEUP];
    const bool fights =
        main.relieferid == id || std::find(main.heroid.begin(), main.heroid.end(), id) != main.heroid.end();
    return (fights && (reddotHeroUpper(id) || reddotHeroStar(id) || reddotHeroEquip(id) || reddotHeroTreasure(id) ||
                       reddotTalent(id))) ||
           SkinCache->reddotSkinEach(id);
}

// --- level and star ---
bool HeroState::reddotHeroUpper(int64_t id) const {
    const HeroPtr hero = getHeroInfo(id);
    if (!hero || ResonanceCache->isResonateHero(id)) return false;
    const auto row = g_tab<TAB_Hero>(hero->configid);
    const int64_t starCap = getElevateStarInfo(row->StarID, hero->star)->MaxLevel;
    const auto broken = getHeroBreakInfo(row->BreakID, hero->breaklv);
    if (hero->lv == row->Maxlv || hero->lv == starCap) return false;
    if (hero->lv == broken->MaxLevel) return ItemCache->checkItemEnough(broken->u_NeedItem);
    const auto level = g_tab<TAB_HeroExp>(hero->lv);
    return level && g_player.hero_exp >= level->Exp && g_player.gold >= level->u_Consume[0][1];
}

HeroPtr HeroState::nextToGrow(bool (HeroState::*question)(int64_t) const, int64_t goal) const {
    HeroPtr next;
    for (const int64_t id : g_player.lineups[MAIN_LINEUP].heroid) {
        const HeroPtr hero = getHeroInfo(id);
        if (!hero || (question && !(this->*question)(id)) || (goal && hero->lv >= goal)) continue;
        if (!next || (goal ? hero->lv > next->lv : hero->lv < next->lv)) next = hero;
    }
    return next;
}

bool HeroState::reddotHeroStar(int64_t id) const { return canRaiseStar(id); }

// --- talents and the aid project ---
bool HeroState::reddotTalent(int64_t id) const {
    const HeroPtr hero = getHeroInfo(id);
    if (!hero) return false;
    RedDot gift;
    gift.screen = "UIMyHero";
    gift.widget = "Button_gift";
    gift.clickArg = std::to_string(id);
    if (hero->star >= 6 && ItemCache->free().book && !gift.seenThisLogin()) {
        const List slots = g_tab<TAB_Hero>(hero->configid)->u_Talent;
        for (size_t i = 0; i < std::min<size_t>(slots.size(), 3); i++)
            if (slots[i].size() > 1 && hero->star >= slots[i][1] && at(hero->learn_skill, int64_t(i) + 1) == 0)
                return true;
    }
    return (hero->star >= globalValue(AID_STAR) && aidreddot(id)) || aidhaveSkill(id);
}

bool HeroState::aidreddot(int64_t id) const {
    const HeroPtr hero = getHeroInfo(id);
    if (!hero) return false;
    static PairIndex<TAB_AidProject> steps(&TAB_AidProject::GroupId, &TAB_AidProject::StarId);
    const auto step = steps(g_tab<TAB_Hero>(hero->configid)->AidProject, hero->starid + 1);
    if (!step) return false;
    for (const List cost : step->u_Consume1) {  // {kind, star, count, …} of the same hero
        if (cost.size() < 3) continue;
        const int64_t free = std::count_if(heroInfo.begin(), heroInfo.end(), [&](const HeroPtr& other) {
            return other->configid == hero->configid && other->star == cost[1] && other->id != hero->id &&
                   !isPlaced(other->id);
        });
        if (free < cost[2]) return false;
    }
    return ItemCache->checkItemEnough(step->u_Consume2);
}

bool HeroState::aidhaveSkill(int64_t id) const {
    const HeroPtr hero = getHeroInfo(id);
    if (!hero || hero->starid <= 0) return false;
    const int64_t group = g_tab<TAB_Hero>(hero->configid)->AidProject;
    for (const TAB_AidProject& step : g_tabSrc<TAB_AidProject>())
        if (step.GroupId == group && step.u_Skill.size() && step.StarId >= 1 && step.StarId <= hero->starid &&
            size_t(step.StarId) <= hero->aid_skill_index.size() && at(hero->aid_skill_index, step.StarId) == 0)
            return true;
    return false;
}

// --- what a hero wears ---
bool HeroState::reddotEquipPart(int64_t id, int64_t index) const {
    const HeroPtr hero = getHeroInfo(id);
    if (!hero || index < 1 || index > 4) return false;
    const int64_t worn = at(hero->equip_hole, index), best = ItemCache->free().equipScore[index];
    return best >= 0 && (worn == 0 || best > g_getEquipScore(worn));
}

bool HeroState::reddotHeroOneKeyEquip(int64_t id) const {
    const HeroPtr hero = getHeroInfo(id);
    if (!hero) return false;
    for (int64_t index = 1; index <= 4; index++)
        if (reddotEquipPart(id, index)) return true;
    for (int64_t index = 1; index <= 4 && hero->star > 9; index++)
        if (at(hero->equip_hole, index) != 0 && reddotDoSoul(id, index)) return true;
    return false;
}

bool HeroState::reddotHeroEquip(int64_t id) const {
    const HeroPtr hero = getHeroInfo(id);
    return hero && (reddotHeroOneKeyEquip(id) || reddotHeroRunePart(id, 1) || reddotHeroRunePart(id, 2) ||
                    checkTotemReddot(id));
}

bool HeroState::reddotSoulTab(int64_t id) const {
    const HeroPtr hero = getHeroInfo(id);
    for (int64_t index = 1; index <= 4 && hero; index++)
        if (reddotDoSoul(id, index)) return true;
    return false;
}

bool HeroState::reddotDoSoul(int64_t id, int64_t index) const {
    const HeroPtr hero = getHeroInfo(id);
    if (!hero || index < 1 || size_t(index) > hero->fixed_skill.size()) return false;
    const Soul soul(*hero, index);
    if (!soul.group || soul.isFull()) return false;
    if (soul.level == Soul::CLOSED) return soul.hasFinePiece() && checkRaceHeroRedDot(id, index);
    return soul.now && soul.now->u_Cost.size() && ItemCache->checkItemEnough(soul.now->u_Cost) && soul.next &&
           soul.meets(*soul.next);
}

bool HeroState::checkRaceHeroRedDot(int64_t id, int64_t index) const {
    const HeroPtr hero = getHeroInfo(id);
    if (!hero || index < 1 || index > Soul::SLOTS) return false;
    const Soul soul(*hero, index);
    const auto opening = soul.opening();
    if (!opening) return false;
    const int64_t star = opening->u_Cost[0][1], camp = soul.camp;
    for (const HeroPtr& other : heroInfo)
        if (other->star == star && g_tab<TAB_Hero>(other->configid)->HeroRace == camp) return true;
    for (const ItemPtr& item : ItemCache->free().substitutes)
        if (const auto row = g_tab<TAB_Item>(item->configid); row->Star == star && row->HeroRace == camp) return true;
    return false;
}

bool HeroState::reddotHeroRunePart(int64_t id, int64_t index) const {
    const HeroPtr hero = getHeroInfo(id);
    const List slot = hero && index >= 1 ? g_tab<TAB_Hero>(hero->configid)->u_Rune[size_t(index) - 1] : List();
    return slot.size() && hero->lv >= slot[1] && hero->star >= slot[2] &&
           !ItemCache->getItemInfo(at(hero->rune_hole, index)) && ItemCache->free().rune;
}

bool HeroState::reddotTreasurePostion(int64_t id, int64_t index) const {
    const HeroPtr hero = getHeroInfo(id);
    return hero && index >= 1 && index <= 4 && at(hero->treasure_hole, index) == 0 && ItemCache->free().treasure[index];
}

bool HeroState::reddotHeroTreasure(int64_t id) const {
    const HeroPtr hero = getHeroInfo(id);
    const auto rule = g_tab<TAB_TreasureRule>(1);
    if (!hero || hero->star < rule->Star) return false;
    if ((g_player.lv < rule->OpenLv || g_player.worldLv < rule->OpenWorldLv) && g_player.lv < rule->OpenLv2)
        return false;
    for (int64_t index = 1; index <= 4; index++)
        if (reddotTreasurePostion(id, index)) return true;
    return false;
}

// --- totem cards ---
bool HeroState::checkTotemReddot(int64_t id) const {
    const HeroPtr hero = getHeroInfo(id);
    if (!hero || g_player.levelid < globalValue(CARD_STAGE) || hero->star < globalValue(CARD_STAR)) return false;
    return hero->totemid == 0 ? CardCache->hasFree() : checkTotemLeveUp(id);
}

bool HeroState::checkTotemLeveUp(int64_t id) const {
    const HeroPtr hero = getHeroInfo(id);
    return hero && hero->totemid && cardStep(CardCache->getCard(hero->totemid)).ready();
}

// --- the research building ---
std::pair<int64_t, int64_t> HeroState::getRiseNum(const TAB_ElevateStar& recipe) const {
    std::vector<Material> needs = materialsOf(recipe.u_Consume1);
    needs.insert(needs.begin(), {Material::Copy, recipe.StarLevel, 1});  // the hero that rises
    std::set<int64_t> used;
    int64_t needed = 0;
    for (const Material& need : needs) {
        needed += need.count;
        int64_t missing = need.count;
        for (const HeroPtr& hero : heroInfo) {
            if (missing <= 0) break;
            if (need.fits(*hero, recipe.StarID) && used.insert(hero->id).second) missing--;
        }
    }
    return {int64_t(used.size()), needed};
}

bool HeroState::reddotRaceHero(const TAB_ElevateStar& recipe, int64_t placed, int64_t wanted) const {
    const auto [have, needed] = getRiseNum(recipe);
    return have >= needed && placed < wanted;
}

bool HeroState::reddotRaceReseach(int64_t race) const {
    constexpr int64_t ALL = 6;
    for (const TAB_ElevateStar& recipe : g_tabSrc<TAB_ElevateStar>()) {
        if (recipe.StarLevel < 4 || recipe.StarLevel > 5 || recipe.u_Consume1[0].size() < 2) continue;
        const bool wanted =
            race == ALL || (g_tab<TAB_Hero>(recipe.StarID)->HeroRace == race &&
                            std::any_of(heroInfo.begin(), heroInfo.end(), [&](const HeroPtr& hero) {
                                return hero->configid == recipe.StarID && hero->star == recipe.StarLevel;
                            }));
        if (!wanted) continue;
        const auto [have, needed] = getRiseNum(recipe);
        if (have >= needed) return true;
    }
    return false;
}
