#include "app/arena/match_view.h"

#include "frame/frame.h"
#include "kit/bets.h"
#include "kit/team.h"

static void drawBoard(Node& board, const Variant& variant, const Team& team, bool won) {
    drawTeam(board, team);
    board["Image_head"].setTouchable(true).onTap([variant, who = team.who] { variant.look(who); });
    board["Image_array"].setPicture({"ui_linearray_", team.lineup.formationid, ".png"});
    board["Image_result"].setVisible(won);
    for (const char* part : {"Image_head", "Text_power_num", "Image_array"})  // hidden until the heroes are known
        board[part].setOpacity(team.heroes.empty() ? 0 : 1);
}

void drawCompete(Node& panel, const Variant& variant, const Match& match) {
    const ChampionState& state = variant.state;
    const bool past = state.isPast(match), fought = past || state.section == arena::cs_battle;
    const bool decided = past || state.isResultOut();
    drawBoard(panel["Panel_blue_line"], variant, match.atk, decided && match.attackerWon);
    drawBoard(panel["Panel_red_line"], variant, match.def, decided && !match.attackerWon);
    panel["Image_vs"].setVisible(!fought);
    panel["Button_video"].setVisible(fought).onTap([variant, battle = match.battle] { variant.replay(battle); });
}

static void vote(const Variant& variant, bool attacker) {
    if (variant.state.guessed.placed) return g_showTipsById(1069 /*本场已经竞猜过了*/);
    if (variant.state.section != arena::cs_guess) return g_showTipsById(1771 /*现在不是竞猜时间*/);
    g_openDlgWithName("UIArenaHighGuessCost", DlgManager::_window, Value::list({attacker ? 1 : 2, variant.type}));
}

void drawInfo(Node& panel, const Variant& variant) {
    drawBet(panel, variant.state.guessed, {.open = variant.state.section == arena::cs_guess},
            [variant](bool attacker) { vote(variant, attacker); });
}
