#pragma once
#include <array>
#include <map>

#include "battle/battle_player.h"
#include "kit/fighter_view.h"

class CombatHud;
class UltimatePortrait;

// Shows a battle on the field of a screen. All battle screens have the same widget names, so this works for each of
// them. A BattlePlayer runs the battle and calls this view.
class FieldView : public BattleView {
public:
    // The camera zooms and moves `moving`, the widget with the field, its effects and its numbers.
    FieldView(Node& layout, Node& moving);
    ~FieldView() override;

    CombatHud* combat = nullptr;
    UltimatePortrait* bigmove = nullptr;
    std::function<void(const BattlePosition&)> onFinished;
    Fn onOver;
    const BattleRules* rules = &replayRules;  // for the shakes of the screen
    bool shakesInJolts = false;               // a shake jumps from step to step instead of gliding

    void follow(const BattlePlayer&);  // call before the battle starts
    void update();

    void round(int64_t) override;
    void appears(const Fighter&) override;
    void enters(const Fighter&, double) override;
    void animates(const Fighter&) override;
    void moves(const Fighter&) override;
    void changes(const Fighter&) override;
    void hit(const Fighter&, const battle::Target&, int64_t, const Share&, int64_t) override;
    void gains(const Fighter&, const battle::Buffer&, int) override;
    void dodges(const Fighter&, int, double, double) override;
    void effect(const BattleEffect&) override;
    void shot(const BattleShot&) override;
    void sound(BattleSound, int64_t) override;
    void caption(const Fighter&, const battle::Action&) override;
    void portrait(const Fighter&) override;
    void camera(int64_t, int, int) override;
    void darkens(bool) override;
    void actionOver() override;
    void shakes(int64_t, int) override;
    void combo(int64_t, int64_t, int64_t) override;
    void finished(const BattlePosition&) override;
    void over() override;

private:
    Node &_layout, &_moving, &_shaken, &_field, &_above, &_below;
    const BattlePlayer* _player = nullptr;
    FieldPoints _points;
    std::array<std::unique_ptr<FighterView>, PLACES + 1> _heroes;
    std::unique_ptr<FighterView> _waiting[2];  // reinforcements on the benches, left and right
    Point _captionText, _captionIcon;          // their places in the layout

    struct Beside;  // an artifact or a supporter
    std::map<std::pair<int64_t, int>, Beside> _beside;

    FighterView* viewOf(const Fighter&);
    Node& panelOf(int place);
    Node& lightOf(const Fighter& waiting);
    Point anchorOf(const Fighter&, int64_t hitEffectType);
    Point launchPoint(const Fighter&);
    Point castPoint(const BattleEffect&);
    Node& addEffect(ClipUse, const BattleEffect&, Point);
    void aidEffect(const BattleEffect&);
    void castEffect(const BattleEffect&);
    void poseEffect(const BattleEffect&);
    void hitEffect(const BattleEffect&);
    std::pair<float, float> spanOfAction();
    void stand(const Fighter&);
    void settle();
};
