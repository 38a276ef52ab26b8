#include "app/adventure/invasion.h"

#include "cache/player.h"
#include "frame/frame.h"
#include "frame/game_user_default.h"
#include "kit/camp_strip.h"
#include "tables/skill.h"

List::Pair mineBoss(const planewar::Grid& cell) {
    const List boss = g_tab<TAB_ConquerCaveMonster>(cell.monsterlv)->u_Monster[0];
    return {boss[0], boss[1]};
}

static std::string skipKey() { return Words{g_player.id, "ChampionFight"}.text; }
bool skipsInvasionBattles() { return GameUserDefault::getString(skipKey()) == "1"; }
void setSkipsInvasionBattles(bool skips) { GameUserDefault::setString(skipKey(), skips ? "1" : "0"); }

RowOf<TAB_ConquerSkill> relicRow(int64_t skillId) {
    const auto rows =
        g_tabSrc<TAB_ConquerSkill>([skillId](const TAB_ConquerSkill& row) { return row.SkillId == skillId; });
    return g_tab<TAB_ConquerSkill>(rows.empty() ? -1 : rows.back()->id);
}

static std::string targetMark(const List& target) {
    enum : int64_t { ALL, CAMP, PROFESSION };
    const int64_t kind = target[0], which = target[1];
    if (kind == CAMP) return campMark(which);
    if (kind != ALL && kind != PROFESSION) return "";
    return Words{"res/icon/UIChampion/champion_state_", kind == ALL ? 5 : which, ".png"}.text;
}

void drawRelic(Node& card, int64_t skillId) {
    if (!card.find("Panel_relic")) card.add(widgetFrom("res/ccs/RelicCard.csb", "Panel_relic"));
    const auto relic = relicRow(skillId);
    const auto skill = g_tab<TAB_Skill>(skillId);
    card["Image_quality_item"].setPicture({"res/icon/UIChampion/champion_pro_bg_", relic ? relic->Quality : 2, ".png"});
    card["Image_bg"]
        .setVisible(bool(relic))
        .setPicture({"res/icon/UIChampion/champion_sacred_", relic->ShowPic, ".png"});
    card["Image_nature"].setPicture(relic ? targetMark(relic->u_TargetType) : "");
    card["Text_name"].setText(skill->s_Name);
    card["Text_des"].setText(skill->s_Describe);
}

int64_t sampleLocation(invasion::GridType kind) {
    for (const planewar::Grid& cell : PlanewarCache->mapData)
        if (cell.gtype == kind) return cell.location;
    return 0;
}
