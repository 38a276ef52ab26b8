#include "cache/guide_step.h"

#include "cache/player.h"
#include "frame/ui_base.h"
#include "tables/guide.h"

static constexpr int64_t NO_BATTLE = 100;  // value of the column Fight in TAB_GuideTask

template <class Table>
static GuideStep stepOf(int64_t id, bool weak) {
    const auto row = g_tab<Table>(id);
    return {.id = row ? id : 0,
            .weak = weak,
            .JumpId = row->JumpId,
            .Fight = row->Fight,
            .Operate = row->Operate,
            .Type = row->Type,
            .BubbleText = row->BubbleText,
            .Mask = row->Mask,
            .Abscissa = weak ? 0 : int64_t(row->Abscissa),
            .locked = row->Locked == 1,
            .u_InitialScript = row->u_InitialScript,
            .u_ExecuteScript = row->u_ExecuteScript,
            .u_TypeParameter = row->u_TypeParameter,
            .u_Other = row->u_Other,
            .u_Dialogue = row->u_Dialogue,
            .u_Sound = row->u_Sound};
}

GuideStep strongStep(int64_t id) { return stepOf<TAB_Guide>(id, false); }
GuideStep weakStep(int64_t id) { return stepOf<TAB_GuideTask>(id, true); }

bool fitsLevel(int64_t strongId) {
    const List levels = g_tab<TAB_Guide>(strongId)->u_Factor;
    const auto is = [&](size_t index) { return int64_t(levels[index]) == g_player.lv; };
    return (levels.size() > 0 && is(0)) || (levels.size() == 3 && is(2));
}

// Most steps of the strong guide that point at a hero mean a cell of the line-up scene. Only these three, known by
// their ids, mean cells of other screens.
static bool isBagStep(const GuideStep& step) {
    constexpr int64_t IN_THE_BAG = 1015;
    return !step.weak && step.id == IN_THE_BAG;
}

static bool isRosterStep(const GuideStep& step) {
    constexpr int64_t FIRST_IN_THE_ROSTER = 1019, SECOND_IN_THE_ROSTER = 1033;
    return step.weak ? step.Fight == NO_BATTLE : step.id == FIRST_IN_THE_ROSTER || step.id == SECOND_IN_THE_ROSTER;
}

bool GuideStep::pointsAtHero() const {
    return Operate == TapHero && !isBagStep(*this) && (!weak || isRosterStep(*this));
}

std::string_view GuideStep::screenName() const {
    if (Operate == TapItem || isBagStep(*this)) return "UIBag";
    if (pointsAtHero()) return isRosterStep(*this) ? "UIMyHeroBag" : "UILine";
    return Operate == TapInScene ? "UILine" : u_ExecuteScript[0].text();
}

UIBase* GuideStep::screen() const {
    if (UIBase* keyed = g_manager->findMore(screenName(), Fight)) return keyed;
    return g_manager->find(screenName());
}

std::string_view GuideStep::widgetName() const {
    return u_ExecuteScript.size() > 1 ? u_ExecuteScript[u_ExecuteScript.size() - 1].text() : "";
}
