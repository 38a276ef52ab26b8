#include "app/all_hero/all_hero.h"
#include "cache/FightCache.h"
#include "cache/fight.h"
#include "kit/players.h"
#include "tables/global_value.h"

using namespace competition;

// Both sides of a match. When the countdown ends, the challenge starts by itself; while the line-up scene is open, the
// scene does that. The player can leave only after a challenge has failed.
class UIAllHeroFightNow : public UIBase {
    CompetitionState& state = *CompetitionCache;
    const RivalInfo rival = state.RivalInfo;
    bool challenged = false;  // from here or from the scene

    void onInit() override {
        nodes["Button_again"].onTap([this] { agin(); });
        nodes["Button_change"].onTap([this] { line(); });
        nodes["Button_challenge"].onTap([this] { fight(); });
        onAny([this](const MSG_COMPETITION_CHALLENGE_RESP&) { challenged = true; });
        drawOn<MSG_COMPETITION_SAVELIST_RESP, MSG_COMPETITION_SAVELINE_RESP>();
        drawUI();
        update();
    }

    static bool isChallenging() { return g_isPending<MSG_COMPETITION_CHALLENGE_REQ>(); }
    int64_t rematches() const { return globalValue(ALL_HERO_REMATCHES) - state.resetcount; }

    void update() override {
        const int64_t left = state.secondsToMatch();
        challenged |= isChallenging();
        if (left <= 0 && !challenged && state.hasRival() && !isSceneOpen(FIGHT_TYPE_10002)) {
            challenged = true;
            fight();
        }
        nodes["Text_time"].setVisible(left > 0 && !challenged).setText({left, "秒后自动挑战"});
        nodes["Button_back"].setVisible((challenged || !state.hasRival()) && !isChallenging());
    }

    void drawUI() override {
        PlayerCard other = readPlayer(rival.info);
        other.serverId = rival.info.serverid;
        drawCard(nodes["Panel_enemy"], ownCard(), state.score);  // the layout has the names the other way round
        drawCard(nodes["Panel_mine"], other, rival.info.score);
        drawTeams(nodes["ListView_own"], ownTeams(), state.score);
        drawTeams(nodes["ListView_rival"], rival.lines, rival.info.score);
        nodes["Text_last_0"].setText(rematches());
        nodes["Button_again"].setGrey(rematches() <= 0);
    }

    std::vector<LINEINFO> ownTeams() const {
        std::vector<LINEINFO> teams;
        for (const CompetitionState::Line& line : state.def_line)
            if (hasHero(line))
                teams.push_back({.heroid = line.heroid,
                                 .formationid = line.formationid,
                                 .reliefer = line.relieferid,
                                 .power = line.power});
        return teams;
    }

    static void drawCard(Node& card, const PlayerCard& who, int64_t score) {
        drawPlayer(card, who);
        card.role("zoneName")->setText(nameWithZone(who.serverId, who.name));
        drawTier(*card.role("badge"), *card.role("tier"), tierOfScore(score));
        card["Text_integral_num"].setText(score);
    }

    static void drawTeams(Node& list, std::vector<LINEINFO> teams, int64_t score) {
        list.fill(std::move(teams), [score](Node& row, const LINEINFO& team, int index) {
            row["Text_team"].setText(teamTitle(index));
            row["Text_team_power"].setText(team.power);
            row.role("formation")->setPicture({"ui_linearray_", team.formationid ? team.formationid : 1, ".png"});
            drawHeroes(row["ListView_hero"], team, score);
        });
    }

    static void drawHeroes(Node& list, const LINEINFO& team, int64_t score) {
        constexpr int64_t FIRST_HERO = 1001, LAST_CONFIG_ID = 1000000;
        std::vector<int64_t> ids;
        for (const int64_t id : team.heroid)
            if (id >= FIRST_HERO) ids.push_back(id);
        const int placed = int(ids.size());
        if (team.reliefer >= FIRST_HERO) ids.push_back(team.reliefer);
        list.fill(ids, [score, placed](Node& cell, int64_t id, int index) {
            const int64_t configid = id > LAST_CONFIG_ID ? id / CompetitionState::PER_HERO : id;
            showStandardHero(cell["Panel_hero_item"], CompetitionCache->getHero(configid, score), index == placed);
        });
    }

    void agin() {
        if (rematches() <= 0 || isChallenging()) return;
        close();
        g_openDlgWithName("UIAllHeroFightLoading", DlgManager::_border);
    }

    void line() {
        if (!isChallenging()) giveWayToScene({{"fightin", true}});
    }

    void fight() {
        if (!state.hasTeam()) return g_showListTips(g_getStrById(2841 /*请先编排阵容*/));
        state.challenge(bound([this](const RunningBattlePtr& series) {
            if (series)
                giveWayToScene({});
            else
                close();
        }));
    }

    void giveWayToScene(const Value& args) {
        ScreenRef(g_manager->find("UIAllHeroFight"))->hide();
        hide();
        openArenaScene(args.with("rightname", rival.info.actor.name));
    }
};
SCREEN(UIAllHeroFightNow)
KIND(UIAllHeroFightNow, OfScene)
