#pragma once
#include <algorithm>

#include "kit/field_view.h"

// One battle on the scene's field. The fighters are visible from the beginning, and act only after `start`.
class SceneBattle : public FieldView {
public:
    // With `guestsRunIn`, the story's companions stay off the field until `start`.
    SceneBattle(Node& layout, std::shared_ptr<const BattleTable>, BattlePosition from, bool guestsRunIn);

    BattlePlayer player;

    void start();
    void update(double seconds);
    // The position is valid also while `player` still catches up.
    BattlePosition position() const { return std::max(_from, player.position()); }

private:
    Node& _layout;
    const BattlePosition _from;
    std::vector<Node*> _guests;  // the companions' panels
    bool _started = false;

    void round(int64_t) override;
};
