#include "app/league/league_widgets.h"
#include "cache/fight.h"
#include "frame/frame.h"
#include "frame/game_user_default.h"
#include "tables/fight.h"

using namespace league;

static constexpr const char* SKIP_KEY = "team_fight_skip_open";
static bool skipsBattles() { return GameUserDefault::getString(SKIP_KEY) == "open"; }

static void closeRivals() {
    for (const char* popup : {"UIHeroRaceChoose", "UIHeroRaceFight"}) g_closeDlgWithName(popup);
}

// The attempt is used up, so the battles are shown even if the player has left the screen. The log is stored with the
// battle, which may still run when a later fight begins.
static void showFight(const team::MSG_TEAM_CHALLENGE_RESP& answer) {
    const auto log = std::make_shared<FightLogs>(answer.fightlog);
    if (log->empty()) return g_openTips("没有收到战报，请稍后在战报中查看");
    if (log->back().result) send(team::MSG_TEAM_MATCHING_REQ{.refresh = 1});
    closeRivals();
    if (skipsBattles() || answer.data.empty()) {
        g_closeDlgWithName("UIHeroRaceArray");
        g_openDlgWithName("UIHeroRaceEnd", DlgManager::_window, {{"fightlog", log}});
        return;
    }
    playBattle(answer.data, {.type = FIGHT_TYPE_7001,
                             .lineup = LEAGUE_LINEUP,
                             .description = g_getStrById(2418 /*组队联赛*/),
                             .more = {{"fightlog", log}}});
}

// Three line-ups against three, before the challenge. Opened with a list that holds the team::RivalTeam.
class UIHeroRaceFight : public UIBase {
    const std::shared_ptr<team::RivalTeam> rival = _args[0].to<team::RivalTeam>();
    FightingOrder order;

    void onInit() override {
        nodes["Button_challenge"].onTap([this] { challenge(); });
        nodes["Button_array"].onTap([] { editLineup(LEAGUE_LINEUP, "UIHeroRaceMain"); });
        for (size_t gap = 1; gap < TEAM_SIZE; gap++)
            nodes[{"Button_replace_", gap}].onTap([this, gap] {
                FightingOrder changed = order;
                changed.moveUp(gap + 1);
                if (!checkCaptainRights() || !submit(changed.request(), {.once = true})) return;
                order = changed;
                drawOrder();  // at once: otherwise the player would tap again and change it back
            });
        nodes["Image_skip"].onTap([this] {
            GameUserDefault::setString(SKIP_KEY, skipsBattles() ? "close" : "open");
            nodes["Image_hook"].setChecked(skipsBattles());
        });
        nodes["Image_hook"].setChecked(skipsBattles());
        drawOn<team::MSG_TEAM_UPDATE_RESP, lineup::MSG_LINEUP_SAVE_RESP>();
        drawRival();
        drawUI();
    }

    void challenge() {
        if (!checkCaptainRights()) return;
        if (!skipsBattles() && resumeBattle(FIGHT_TYPE_7001, LEAGUE_LINEUP)) return closeRivals();  // one at a time
        g_submit(
            team::MSG_TEAM_CHALLENGE_REQ{.playerid = order.playerIds, .hidden = order.hidden, .teamid = rival->teamid},
            [](const team::MSG_TEAM_CHALLENGE_RESP& answer) { showFight(answer); }, {.alone = true, .costs = true});
    }

    void drawRival() {
        std::vector<Team> members;
        for (const team::Member& member : rival->teamlist) members.push_back(readTeam(member));
        nodes["Text_enemy_team"].setText(rival->teamname);
        drawSide(nodes["Panel_enemy"], members, rival->score);
        for (size_t index = 0; index < std::min(members.size(), TEAM_SIZE); index++)
            if (const team::Actor& actor = rival->teamlist[index].actor; actor.hidden == actor.playerid)
                mask(nodes["Panel_enemy"][{"Panel_player_", index + 1}]);
    }

    static void mask(Node& row) {
        row["Text_power"].setText("????");
        row["ListView_list"].setVisible(false).fillCells(0, [](Node&, int) {});
        row["Panel_hidden"].setVisible(true);
    }

    void drawUI() override {
        if (!isPending<team::MSG_TEAM_SAVE_LINE_REQ>()) order = FightingOrder::stored();
        drawOrder();
    }

    void drawOrder() {
        std::vector<Team> members;
        for (const int64_t id : order.playerIds) members.push_back(mateOf(orEmpty(TeamCache->member(id))));
        nodes["Text_my_team"].setText(TeamCache->myTeamInfo.name);
        drawSide(nodes["Panel_my_team"], members, TeamCache->myTeamInfo.score);
    }

    static void drawSide(Node& side, const std::vector<Team>& members, int64_t score) {
        int64_t power = 0;
        for (size_t index = 0; index < TEAM_SIZE; index++) {
            Node& row = side[{"Panel_player_", index + 1}].setVisible(index < members.size());
            if (index >= members.size()) continue;
            const Team& member = members[index];
            drawPlayer(row, member.who);
            drawStrip(row, member, heroesBySlot(member));
            power += member.who.power;
        }
        side["Text_integral_num"].setText(score);
        side.role("total")->setText(power);
    }

    static std::vector<hero::Hero> heroesBySlot(const Team& member) {
        std::vector<hero::Hero> heroes;
        for (int64_t slot = 1; slot <= 9; slot++)
            if (const hero::Hero* hero = member.inSlot(slot)) heroes.push_back(*hero);
        return heroes;
    }
};
SAMPLE(UIHeroRaceFight, Value::list({sampleRival()}))
SCREEN(UIHeroRaceFight)
