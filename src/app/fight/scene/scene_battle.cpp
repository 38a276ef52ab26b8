#include "app/fight/scene/scene_battle.h"

#include <utility>

static BattleRules rulesOf(bool guestsRunIn) {
    BattleRules rules = sceneRules;
    rules.guestsRunIn = guestsRunIn;
    return rules;
}

SceneBattle::SceneBattle(Node& layout, std::shared_ptr<const BattleTable> table, BattlePosition from, bool guestsRunIn)
    : FieldView(layout, layout["Panel_heros"]),
      player(std::move(table), rulesOf(guestsRunIn), *this),
      _layout(layout),
      _from(from) {
    shakesInJolts = true;
    follow(player);
    player.hold(true);
    player.start(from);
    for (int place = 1; place <= PLACES; place++)
        if (const Fighter* fighter = player.at(place); fighter && fighter->to.kind == Spot::Kind::Outside)
            _guests.push_back(&layout[{"Panel_hero_", place}].setVisible(false));
}

void SceneBattle::start() {
    if (std::exchange(_started, true)) return;
    for (Node* panel : _guests) panel->setVisible(true).setPosition(-panel->size().width, panel->position().y);
    player.hold(false);
}

void SceneBattle::update(double seconds) {
    if (!_started) return;
    player.update(seconds);
    FieldView::update();
}

void SceneBattle::round(int64_t number) {
    FieldView::round(number);
    _layout["Text_round_num"].setText({number, "/", player.table().maxround});
}
