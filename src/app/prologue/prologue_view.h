#pragma once
#include "kit/field_view.h"
#include "tables/fight.h"

// The field of the prologue. Its fighters keep their titles while they act, and their casting effects are larger. Its
// artifacts act without a portrait. Shouts and floating words come from the script.
class PrologueView : public FieldView {
public:
    explicit PrologueView(Node& layout);

    // Called before each row of the script. If it returns true, the battle waits until its hold is lifted.
    std::function<bool(const TAB_FirstFightPlay&)> onRow;

    void stage(int64_t battleId, const BattlePlayer&);   // empties the field for that battle, before it starts
    void showQipao(const TAB_FirstFightPlay&, Fn then);  // shows the row's shout above the acting fighter

    bool waits(const BattlePosition&, const battle::Action&) override;
    void round(int64_t) override;
    void moves(const Fighter&) override;
    void changes(const Fighter&) override;
    void hit(const Fighter&, const battle::Target&, int64_t, const Share&, int64_t) override;
    void gains(const Fighter&, const battle::Buffer&, int) override {}
    void effect(const BattleEffect&) override;
    void sound(BattleSound, int64_t) override;
    void portrait(const Fighter&) override;

private:
    Node& _nodes;
    int64_t _battleId = 0;
    const BattlePlayer* _player = nullptr;
    const TAB_FirstFightPlay* _row = nullptr;  // the row that is being played

    bool artifactActs() const { return _row && !isPlace(_row->Position); }
    Point headOf(int64_t place);
};
