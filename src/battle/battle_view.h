#pragma once
#include "battle/fighter.h"

// An effect that a performance plays: the row tells where and how large, the triple which one.
struct BattleEffect {
    enum class Use : uint8_t { Cast, Hit, Beside, Revival, Aid, Pose } use;
    const Fighter* caster;
    const Fighter* target;  // of a hit; the first one of a cast, null when there is none
    const TAB_EffectPerfor* performance;
    int64_t id, order;
    std::string clip;
    double speed;
    bool helps = false;  // the target, who is healed or strengthened
};
struct BattleShot {
    const Fighter* caster;
    const Fighter* from;  // where the projectile comes from when it bounces, else null
    const Fighter* target;
    const TAB_EffectPerfor* performance;
    double seconds;
};
enum class BattleSound : uint8_t { Start, Big, Orb, Hit };

// What a battle shows and sounds like. Nothing that happens here changes the course of the battle.
class BattleView {
public:
    virtual ~BattleView() = default;
    virtual void round(int64_t) {}                  // all fighters stand as the record has them
    virtual void appears(const Fighter&) {}         // a new one, at its place or beside the grid
    virtual void enters(const Fighter&, double) {}  // walks from the bench to its place in these seconds
    virtual void animates(const Fighter&) {}        // another clip, or another speed
    virtual void moves(const Fighter&) {}           // another spot
    virtual void changes(const Fighter&) {}         // health, buffs, body, or whether it is shown
    virtual void hit(const Fighter&, const battle::Target&, int64_t /*amount*/, const Share&, int64_t /*effect*/) {}
    virtual void gains(const Fighter&, const battle::Buffer&, int /*how many before it*/) {}
    virtual void dodges(const Fighter&, int /*way*/, double /*out*/, double /*back*/) {}
    virtual void effect(const BattleEffect&) {}
    virtual void shot(const BattleShot&) {}
    virtual void sound(BattleSound, int64_t) {}
    virtual void caption(const Fighter&, const battle::Action&) {}
    virtual void portrait(const Fighter&) {}
    // `place` in the middle, 0 for that of the field; kinds 2 and 3 then go on towards the side that is hit.
    virtual void camera(int64_t /*kind*/, int /*place*/, int /*towards: 1 the right, -1 the left*/) {}
    virtual void darkens(bool) {}
    virtual void actionOver() {}  // the camera returns
    virtual void shakes(int64_t /*row*/, int /*side*/) {}
    virtual void combo(int64_t /*hits*/, int64_t /*damage to the right side*/, int64_t /*total*/) {}
    // Asked before an action; with true nothing goes on until the player's hold is lifted.
    virtual bool waits(const BattlePosition&, const battle::Action&) { return false; }
    virtual void begins(const BattlePosition&, const battle::Action&) {}
    virtual void finished(const BattlePosition&) {}
    virtual void over() {}
};
