#include "app/fight/scene/hero_list.h"

#include "kit/icon.h"
#include "tables/hero.h"

HeroList::HeroList(Node& layout, const FightMode& mode, const Draft& draft)
    : _list(layout["ListView_hero"]), _mode(mode), _draft(draft), _camps(layout["Panel_camps"], [this](int64_t) {
          drawHeros();
          _list.scrollTo(0.);
      }) {}

void HeroList::drawHeros() {
    std::vector<std::pair<FightMode::Rank, HeroPtr>> ranked;
    for (const HeroPtr& hero : _mode.heroes())
        if (selectRace() == ALL_CAMPS || g_tab<TAB_Hero>(hero->configid)->HeroRace == selectRace())
            ranked.emplace_back(_mode.rank(*hero), hero);
    std::stable_sort(ranked.begin(), ranked.end(), [](auto& a, auto& b) { return a.first > b.first; });
    _listed.clear();
    if (const HeroPtr guest = _mode.guest()) _listed.push_back(guest);
    for (const auto& [rank, hero] : ranked) _listed.push_back(hero);
    _list.fill(_listed, [this](Node& cell, const HeroPtr& hero) { drawCell(cell, hero); });
}

void HeroList::updateAllHeroItem() {
    for (size_t i = 0; i < _listed.size(); i++)
        if (Node* cell = _list.cell(int(i))) drawMarks(*cell, *_listed[i]);
}

Node* HeroList::cellOf(int64_t configid) {
    for (size_t i = 0; i < _listed.size(); i++)
        if (_listed[i]->configid == configid) {
            _list.showRow(int(i));
            return _list.cell(int(i));
        }
    return nullptr;
}

void HeroList::drawCell(Node& cell, const HeroPtr& hero) {
    enum { PRESS = 1 };
    showIcon(cell["Panel_heroicon"], heroIcon(*hero));
    drawMarks(cell, *hero);
    cell.onTouch([this, hero](const Touch& touch) {
        if (touch.phase == Touch::Moved) return;
        _list.stop(PRESS);
        if (touch.phase != Touch::Began) return;
        _held = false;
        if (g_is_ios_check || g_IsInGuide()) return;
        const auto showDetails = [this, hero] {
            _held = true;
            _mode.showDetails(hero);
        };
        _list.after(1, showDetails, PRESS);
    });
    cell.onTap([this, hero] {
        if (!std::exchange(_held, false)) onTap(*hero);
    });
}

void HeroList::drawMarks(Node& cell, const hero::Hero& hero) const {
    Node& icon = cell["Panel_heroicon"];
    const bool placed = holds(_draft.line(), hero.id) && !_mode.hasTeams();
    const bool reinforces = _draft.at(BENCH_SLOT) == hero.id, lent = _mode.isLent(hero);
    setMark(icon, Mark::Selected, placed);
    setMark(icon, Mark::InLineup, placed && !reinforces && !lent);  // these three marks share one spot
    setMark(icon, Mark::Reliefer, reinforces);
    setMark(icon, Mark::Help, lent);
    cell["Image_refer"].setVisible(_mode.isRecommended(hero));

    const std::optional<double> health = _mode.health(hero);
    cell["LoadingBar_hp"].setVisible(health.has_value()).setPercent(health.value_or(100));
    setMark(icon, Mark::Dead, health.value_or(100) <= 0);

    const std::optional<size_t> team = _mode.hasTeams() ? _draft.pageOf(hero.id) : std::nullopt;
    cell["Image_line_team"].setVisible(team.has_value());
    if (team) cell["Image_line_num"].setPicture({"res/icon/UIFight/line_team_", *team + 1, ".png"});
}
