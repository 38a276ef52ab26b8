#include "tables/local_data.h"

#include "tables/adventure.h"
#include "tables/campaign.h"
#include "tables/device.h"
#include "tables/national.h"
#include "tables/skill.h"

RowOf<TAB_StarModel> getHeroBaseInfo(int64_t configid, int64_t star) {
    static PairIndex<TAB_StarModel> models(&TAB_StarModel::HeroId, &TAB_StarModel::Star);
    return models(configid, star ? star : g_tab<TAB_Hero>(configid)->InitialStar);
}

RowOf<TAB_BreakThrough> getHeroBreakInfo(int64_t BreakID, int64_t BreakLv) {
    static PairIndex<TAB_BreakThrough> steps(&TAB_BreakThrough::BreakID, &TAB_BreakThrough::BreakLv);
    return steps(BreakID, BreakLv);
}

static PairIndex<TAB_ElevateStar> stars(&TAB_ElevateStar::StarID, &TAB_ElevateStar::StarLevel);
RowOf<TAB_ElevateStar> getElevateStarInfo(int64_t StarID, int64_t StarLevel) { return stars(StarID, StarLevel); }
RowOf<TAB_ElevateStar> topStar(int64_t StarID) { return stars.upTo(StarID, INT64_MAX); }

RowOf<TAB_Skill> skillAtLevel(int64_t GroupID, int64_t level) {
    static PairIndex<TAB_Skill> skills(&TAB_Skill::GroupID, &TAB_Skill::Level);
    return skills.upTo(GroupID, level);
}

RowOf<TAB_StageClear> getStageClearData(int64_t Type, int64_t RewardIndex) {
    static PairIndex<TAB_StageClear> steps(&TAB_StageClear::Type, &TAB_StageClear::RewardIndex);
    return steps(Type, RewardIndex);
}

RowOf<TAB_EndlessLevel> getEndlessLevelData(int64_t type, int64_t level) {
    static PairIndex<TAB_EndlessLevel> waves(&TAB_EndlessLevel::Type, &TAB_EndlessLevel::Level);
    return waves(type, level);
}

RowOf<TAB_Area> getAreaData(int64_t ProvinceId, int64_t CityId) {
    static PairIndex<TAB_Area> areas(&TAB_Area::ProvinceId, &TAB_Area::CityId);
    return areas(ProvinceId, CityId);
}

RowOf<TAB_NationalHero> getNationalData(int64_t Heroid, int64_t Rank) {
    static PairIndex<TAB_NationalHero> heroes(&TAB_NationalHero::Heroid, &TAB_NationalHero::Rank);
    return heroes(Heroid, Rank);
}
