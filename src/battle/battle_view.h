#pragma once
#include "battle/fighter.h"

// An effect to be played. `performance` says where and how large it is; `id`, `order` and `clip` say which effect it
// is.
struct BattleEffect {
    enum class Use : uint8_t { Cast, Hit, Beside, Revival, Aid, Pose } use;
    const Fighter* caster;
    const Fighter* target;  // for a cast the first target; null if there is none
    const TAB_EffectPerfor* performance;
    int64_t id, order;
    std::string clip;
    double speed;
    bool helps = false;  // the effect heals or strengthens the target
};

struct BattleShot {
    const Fighter* caster;
    const Fighter* from;  // for a bouncing projectile the previous target, otherwise null
    const Fighter* target;
    const TAB_EffectPerfor* performance;
    double seconds;
};
enum class BattleSound : uint8_t { Start, Big, Orb, Hit };

// What a battle shows and sounds like. Nothing that happens here changes the course of the battle.
class BattleView {
public:
    virtual ~BattleView() = default;
    virtual void round(int64_t) {}                  // a round begins: all fighters are as the record says
    virtual void appears(const Fighter&) {}         // a new fighter stands on its place or beside the grid
    virtual void enters(const Fighter&, double) {}  // the fighter walks from the bench to its place in so many seconds
    virtual void animates(const Fighter&) {}        // the fighter's clip or its speed has changed
    virtual void moves(const Fighter&) {}           // the fighter has a new spot
    virtual void changes(const Fighter&) {}         // the fighter's health, buffs, body or visibility has changed
    virtual void hit(const Fighter&, const battle::Target&, int64_t /*amount*/, const Share&, int64_t /*effect*/) {}
    virtual void gains(const Fighter&, const battle::Buffer&, int /*how many before it*/) {}
    virtual void dodges(const Fighter&, int /*way*/, double /*out*/, double /*back*/) {}
    virtual void effect(const BattleEffect&) {}
    virtual void shot(const BattleShot&) {}
    virtual void sound(BattleSound, int64_t) {}
    virtual void caption(const Fighter&, const battle::Action&) {}
    virtual void portrait(const Fighter&) {}
    // `place` is the one to be centred, 0 the middle of the field. Kinds 2 and 3 then move on towards the side that is
    // hit.
    virtual void camera(int64_t /*kind*/, int /*place*/, int /*towards: 1 the right, -1 the left*/) {}
    virtual void darkens(bool) {}
    virtual void actionOver() {}  // the camera returns
    virtual void shakes(int64_t /*row*/, int /*side*/) {}
    virtual void combo(int64_t /*hits*/, int64_t /*damage to the right side*/, int64_t /*total*/) {}
    // Called before an action. If it returns true, the battle waits until `hold(false)`.
    virtual bool waits(const BattlePosition&, const battle::Action&) { return false; }
    virtual void begins(const BattlePosition&, const battle::Action&) {}
    virtual void finished(const BattlePosition&) {}
    virtual void over() {}
};
