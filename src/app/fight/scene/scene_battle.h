#pragma once
#include <algorithm>

#include "kit/field_view.h"

// One battle on the field of the scene. Everybody stands at once; nothing moves before `start`.
class SceneBattle : public FieldView {
public:
    // With `guestsRunIn` the companions of a story wait outside until then.
    SceneBattle(Node& layout, std::shared_ptr<const BattleTable>, BattlePosition from, bool guestsRunIn);

    BattlePlayer player;

    void start();
    void update(double seconds);
    BattlePosition position() const { return std::max(_from, player.position()); }  // also while it catches up

private:
    Node& _layout;
    const BattlePosition _from;
    std::vector<Node*> _guests;  // their panels
    bool _started = false;

    void round(int64_t) override;
};
