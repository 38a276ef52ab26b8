#include "app/artifacts/artifact_widgets.h"
#include "cache/CompetitionCache.h"
#include "cache/fight.h"
#include "kit/effect.h"
#include "kit/line_scene.h"
#include "tables/fight.h"
#include "tables/national.h"

namespace {
using Lineups = std::vector<lineup::Lineup>;

// Chooses the artifact of line-up number `line_index` among `lineups`, for the scene `uiline`. Before a fight the
// choice is saved at once. The editor and the all-hero arena save it later, with their other changes. So does a scene
// without heroes: saving at once would store an empty line-up.
class UIMagicChange : public UIBase {
    const int64_t type = _args["_type"].toInt(), line_type = _args["line_type"].toInt();
    const int64_t line_index = _args["line_index"].toInt(1), uiline = _args["uiline"].toInt();
    Lineups lineups = *_args["lineups"].to<Lineups>();
    const bool allHero = type == FIGHT_TYPE_10002;

    void onInit() override { drawUI(); }

    void drawUI() override {
        std::vector<Artifact> offered = allHero ? lent() : ArtifactCache->artifact;
        std::sort(offered.begin(), offered.end(), g_sort_table_min(&Artifact::configid));
        nodes["ListView_magic"].fill(std::move(offered), [this](Node& row, const Artifact& one, int index) {
            drawArtifact(row, one);
            drawButtons(row, one.configid, index + 1);
        });
    }

    static std::vector<Artifact> lent() {
        const auto tier = g_tab<TAB_NationalArena>(CompetitionCache->getMyRank());
        std::vector<Artifact> all;
        for (const int64_t configid : tier->u_TeamArtifact)
            all.push_back({.configid = configid,
                           .lv = tier->ArtifactLv,
                           .skilllv = tier->ArtifactSkill,
                           .refinelv = tier->ArtifactRefine});
        return all;
    }

    static void drawArtifact(Node& row, const Artifact& one) {
        constexpr int64_t TWINKLE = 18;
        const std::string level = one.lv > 1 ? "+" + std::to_string(one.lv) : "";
        row["Text_magic_name"].setText({lookOf(one.configid, 0).name, level, refineMark(one.refinelv)});
        row["Panel_magic_item"].setPicture(lookOf(one.configid, one.skinid).picture());
        row["Image_change"].setVisible(one.skinid);
        if (row["Panel_eff"].children.empty()) loopEffect(row["Panel_eff"], TWINKLE, "animation_2");
        row["Text_magic_des"].setText(skillOfArtifact(one.configid, one.skilllv).s_Describe);
        row["Button_look"].onTap([configid = one.configid] { openArtifactDetails(configid, false); });
    }

    void drawButtons(Node& row, int64_t configid, int number) {
        const bool worn = edited() && edited()->weaponid == configid;
        const int64_t other = otherCarrier(configid);
        row["Button_unloads"].setVisible(worn && !other).onTap([this] { takeOff(); });
        Node& equip = row.role("equip")->setVisible(!worn && !other).onTap([this, configid] { putOn(configid); });
        equip.name = Words{"Button_equip_", number}.text;
        row["Image_line_num"].setVisible(other);
        if (other) row["Image_line_num"].setPicture({"res/icon/UIFight/line_team_", other, ".png"});
    }

    lineup::Lineup* edited() {
        return line_index >= 1 && size_t(line_index) <= lineups.size() ? &lineups[size_t(line_index) - 1] : nullptr;
    }

    int64_t otherCarrier(int64_t configid) const {  // the number of another team of the all-hero arena, or 0
        for (const lineup::Lineup& line : lineups)
            if (allHero && line.index + 1 != line_index && line.weaponid == configid) return line.index + 1;
        return 0;
    }

    void putOn(int64_t configid) {
        g_closeDlgWithName("UIWeakGuide");
        if (otherCarrier(configid)) return g_showTipsById(2857 /*已在其他队伍中上阵*/);
        choose(configid);
        close();
    }

    void takeOff() {
        choose(0);
        drawUI();
    }

    void choose(int64_t configid) {
        if (edited()) edited()->weaponid = configid;
        // The scene has to know the choice at once: a fight that begins before the answer saves the scene's line-up.
        if (LineScene* scene = findLineScene(uiline)) scene->setTempLineupWeapon(configid);
        if (type == 0 || allHero || lineups.empty() || !hasHero(lineups.front())) return;
        lineup::Lineup line = lineups.front();
        line.lineuptype = line_type;
        line.weaponid = configid;
        saveLineup(line);
    }
};
}  // namespace
SAMPLE(UIMagicChange,
       {{"_type", int64_t(FIGHT_TYPE_10002)},
        {"lineups", std::make_shared<Lineups>(Lineups{{.index = 0, .weaponid = 1}, {.index = 1, .weaponid = 3}})}})
SCREEN(UIMagicChange)
KIND(UIMagicChange, OfScene)
