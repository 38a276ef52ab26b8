#include "app/supreme/finals_bracket.h"

#include "frame/frame.h"
#include "kit/bracket.h"
#include "kit/players.h"
#include "kit/replay.h"

static constexpr int64_t GROUPS[] = {16, 4, 1}, GROUPS_BEFORE[] = {0, 16, 20};

void replayFinal(const Match& match) { watchBattle({match.battle, SupremeFinals::INSTANCE}); }

FinalsBracket::FinalsBracket(Node& own) : _panel(own), _stages(own, [this](int64_t) { choose(1); }) {
    _panel["Button_left"].onTap([this] { choose(_group - 1); });
    _panel["Button_right"].onTap([this] { choose(_group + 1); });
}

int64_t FinalsBracket::groups() const { return GROUPS[_stages.page() - 1]; }

void FinalsBracket::choose(int64_t wanted) {
    constexpr int64_t KEPT_IN_VIEW = 3;
    _group = within(wanted, 1, groups());
    draw();
    _panel["ListView_btns"].showRow(int(std::max<int64_t>(_group - KEPT_IN_VIEW, 0)), .15);
}

void FinalsBracket::draw() {
    const int64_t stage = _stages.page();
    if (!stage) return _stages.select(1);
    const Rounds rounds = _finals.getFightVersusList(stage, GROUPS_BEFORE[stage - 1] + _group);
    drawBracket(
        _panel["Panel_match_fight"], rounds, [this](const Match& match) { return _finals.isDecided(match); },
        replayFinal);
    drawGroupBar();
    drawWinner(rounds.back()[0]);
}

void FinalsBracket::drawGroupBar() {
    _panel["Image_round_bg"].setVisible(groups() > 1);
    _panel["ListView_btns"].fillCells(size_t(groups()), [this](Node& cell, int index) {
        cell["Button_race_round"]
            .setText(g_getStrById(3133 /*A组*/ + index))
            .setBright(index + 1 != _group)
            .onTap([this, index] { choose(index + 1); });
    });
}

void FinalsBracket::drawWinner(const Match& last) {
    const bool known = last && _finals.isDecided(last);
    Node& winner = _panel["Panel_winner"].setVisible(known);
    winner["Image_win"].setVisible(_stages.page() == SupremeFinals::STAGES);
    if (known) drawPlayer(winner, (last.attackerWon ? last.atk : last.def).who);
}
