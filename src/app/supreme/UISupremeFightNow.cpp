#include "app/supreme/tiers.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "cache/rank_match.h"
#include "frame/frame.h"
#include "kit/team.h"
#include "tables/lineup.h"

using namespace topcompetition;

// Finds the rival of a rank match, and shows both sides until the title bar starts it.
class UISupremeFightNow : public UIBase {
    static constexpr int MOST_ASKED = 3;
    const Supreme& state = *TopCompetitionCache;
    int asked = 0;  // how often the running search has asked for a rival; 0: none runs
    size_t dots = 0;

    void onInit() override {
        nodes["Button_find"].onTap([this] { find(); });
        nodes["Button_add"].onTap([this] {
            Tries::ofTiers().offer(*this, 543 /*是否花费%s%s，购买%s次挑战…*/,
                                   [this] { submit(MSG_TOPCOMPETITION_BUY_REQ{}, {.costs = true}); });
        });
        nodes["Button_team_change"].onTap([this] {
            editLineup(SUPREME_LINEUP, name());
            close();
        });
        nodes["CheckBox_skip"].setChecked(matchFlag("fight_now_") == "true").onChecked([](bool ticked) {
            setMatchFlag("fight_now_", ticked);
        });
        _root.every(.2, [this] {
            nodes["Text_time_2"].setText({g_getStrById(2885 /*正在寻找对手*/), std::string(dots++ % 3 + 1, '.')});
        });
        drawOn<MSG_TOPCOMPETITION_INFO_RESP, lineup::MSG_LINEUP_LIST_RESP, lineup::MSG_LINEUP_SAVE_RESP,
               player::MSG_PLAYER_VIPCOUNT_UPDATE_RESP>();
        drawUI();
    }

    bool hasRival() const { return state.rival.actor.playerid != 0; }

    void find() {
        if (asked) return g_showTipsById(2885 /*正在寻找对手*/);
        if (g_manager->refusesBlindTap()) return;  // the player hasn't seen the page or his rival yet
        if (hasRival()) {
            TopCompetitionCache->leftOver = false;
            return startRankMatch();
        }
        asked = 1;
        drawUI();
        play("move");
    }

    void onEvent(const std::string& event) override {
        if (event == "action_over") askForRival();
    }

    void askForRival() {
        submit(MSG_TOPCOMPETITION_MATCHING_REQ{}, [this] { takeRival(); }, {.undo = [this] { asked = 0; }});
    }

    void takeRival() {
        if (!hasRival() && asked++ < MOST_ASKED) return askForRival();
        asked = 0;
        drawUI();
        if (!hasRival()) return g_showTipsById(2494 /*暂无对手*/);
        setMatchFlag("is_fight_", true);
        play("meet");
    }

    static void drawCard(Node& card, const Team& team, int64_t tier, int64_t gender) {
        drawTeam(card, team);
        drawTier(card, tier);
        card["Text_name_1"].setText({g_getStrById(1164 /*[%s区]*/, {team.who.serverId}), team.who.name});
        card["Image_gender_1"].setPicture({"ui_supremefightnow_", gender > 1 ? 9 : 8, ".png"});
        const int64_t formation = g_tab<TAB_Arrangment>(team.lineup.formationid)->u_IconShow[0];
        card["Image_formation"].setPicture({"ui_linearray_", formation, ".png"});
    }

    void drawUI() override {
        drawCard(nodes["Panel_mine"], ownTeam(SUPREME_LINEUP), state.currank, g_player.gender);
        if (hasRival())
            drawCard(nodes["Panel_enemy"], readTeam(state.rival), state.rival.currank, state.rival.actor.gender);
        nodes["Panel_them"].setVisible(hasRival());
        nodes["Panel_no_people"].setVisible(!hasRival());
        nodes["Text_time_2"].setVisible(asked > 0);
        nodes["Text_loading"].setVisible(!asked);
        nodes["Text_up_tips"].setVisible(!hasRival() && state.inSeries());
        nodes["Text_find"].setText(hasRival() ? g_getStrById(658 /*开始挑战*/) : "寻找对手");
        nodes["Button_find"].setGrey(asked > 0);
        Tries::ofTiers().draw(nodes);
        update();
    }

    void update() override {
        const bool counting = state.matchtime > 0, hurried = counting && nodes["CheckBox_skip"].checked();
        nodes["Text_time_1"].setVisible(counting);
        if (counting)
            nodes["Text_time_1"].setText(
                g_getStrById(2883 /*%s秒后开战*/, {std::max<int64_t>(state.matchStart() - g_server_time, 0)}));
        for (const char* button : {"Button_team_change", "Button_find"}) nodes[button].setVisible(!hurried);
    }
};
SCREEN(UISupremeFightNow)
