#pragma once
#include <random>

#include "cache/tournament.h"
#include "frame/ui_base.h"
#include "kit/cooldown.h"

// The comments that cross a tournament's screen. Both classes follow a `Bullets` of a state module, which adds what the
// server pushes; their layouts are "UIArenaHighSorv" and "UIArenaHighSorvShow".

// Writes one, for gold. It closes when the player's own comment has come back.
class BulletPopup : public UIBase {
protected:
    struct Rules {
        int64_t cost = 0, longest = 0;
        TextId tooLong = 0, empty = 0;  // the first may name the length
    };
    BulletPopup(const Bullets&, Rules);
    virtual void post(const std::string& text) = 0;

    void onInit() override;
    void update() override;

private:
    const Bullets& _bullets;
    const Rules _rules;
    const int64_t _sentBefore;
    Cooldown _rest;

    void sendSorvMsg();
};

// Shows them in turn, again and again, and new ones first, above all the player's own. It takes no taps.
class BulletLayer : public UIBase {
protected:
    explicit BulletLayer(const Bullets&, double slowness = 1);

    void onInit() override;
    void update() override;

private:
    const Bullets& _bullets;
    const double _slowness;
    size_t _known, _next = 0;
    double _speed = 0;  // of the last one
    std::minstd_rand _luck;

    size_t oneOf(size_t count) { return _luck() % count; }
    float end();
    void launchNext();
    void launch(const Bullets::Bullet&);
    Color anyColor();
    double anyCrossingTime();
};
