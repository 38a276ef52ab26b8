#include "app/arena/bracket_page.h"

#include "frame/frame.h"
#include "kit/bracket.h"

static constexpr int GROUP_ROUNDS = 3;

BracketPage::BracketPage(Node& panel, const Variant& variant, std::function<void(const Match&)> look)
    : _panel(panel), _variant(variant), _look(std::move(look)) {
    while (int(_pages.children.size()) > variant.groups) _pages.children.back()->remove();
    if (variant.cross) {
        panel["Button_match_show"].setText(g_getStrById(994 /*分组赛*/));
        panel["Button_match_top"].setText(g_getStrById(991 /*决赛圈争夺*/));
    }
    panel["Button_match_show"].onTap([this] {
        _finals = false;
        draw();
    });
    panel["Button_match_top"].onTap([this] {
        _finals = true;
        draw();
    });
    panel["Button_left"].onTap([this] { turn(-1); });
    panel["Button_right"].onTap([this] { turn(1); });
    _pages.onMoved([this] { drawGroupTitle(); });
}

// In the groups a result is shown once the next round has begun, in the finals as soon as isResultOut() allows it.
bool BracketPage::isDecided(const Match& match) const {
    return _variant.state.isPast(match) || (match.stage == arena::cs_semifinals && _variant.state.isResultOut());
}

void BracketPage::drawTree(Node& area, const std::vector<Match>& matches, int depth) const {
    drawBracket(
        area, bracketOf(matches, depth), [this](const Match& match) { return isDecided(match); }, _look);
}

void BracketPage::draw() {
    const ChampionState& state = _variant.state;
    _panel["Button_match_show"].setBright(_finals);
    _panel["Button_match_top"].setBright(!_finals);
    _panel["Panel_match_top"].setVisible(_finals);
    _panel["Panel_groups"].setVisible(!_finals);
    if (_finals)
        return drawTree(_panel["Panel_match_top"], state.matchesOf(arena::cs_semifinals), _variant.finalRounds);
    for (int group = 1; group <= _variant.groups; group++) {
        std::vector<Match> matches;
        for (const Match& match : state.matchesOf(arena::cs_eliminate))
            if (match.group == group) matches.push_back(match);
        drawTree(_pages[{"Panel_match_show_", group}], matches, GROUP_ROUNDS);
    }
    drawGroupTitle();
}

void BracketPage::drawGroupTitle() {
    const ChampionState& state = _variant.state;
    const int page = _pages.page();
    const bool drawn = !state.matchesOf(arena::cs_eliminate).empty();
    const std::string round =
        state.stage == arena::cs_eliminate ? _variant.roundName(state.stage, state.round) + " " : "";
    _panel["Text_group"].setText({round, g_getStrById(1056 /*%s组*/, {std::string(1, char('A' + page))})});
    _panel["Button_left"].setVisible(drawn).setGrey(page == 0);
    _panel["Button_right"].setVisible(drawn).setGrey(page == _variant.groups - 1);
}

void BracketPage::turn(int pages) {
    _pages.showPage(std::clamp(_pages.page() + pages, 0, _variant.groups - 1));
    drawGroupTitle();
}
