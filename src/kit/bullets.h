#pragma once
#include <random>

#include "cache/tournament.h"
#include "frame/ui_base.h"
#include "kit/cooldown.h"

// Comments of players that fly across a tournament's screen. Both classes read them from the `Bullets` of a state
// module. Their layouts are "UIArenaHighSorv" (BulletPopup) and "UIArenaHighSorvShow" (BulletLayer).

// The popup in which the player writes a comment, for gold. It closes when the server has published the comment.
class BulletPopup : public UIBase {
protected:
    struct Rules {
        int64_t cost = 0, longest = 0;
        TextId tooLong = 0, empty = 0;  // toasts; the popup shows `tooLong`, too, with the allowed length in its slot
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

// The layer in which the comments fly, again and again. New ones come first, and the player's own before all others. It
// takes no taps.
class BulletLayer : public UIBase {
protected:
    explicit BulletLayer(const Bullets&, double slowness = 1);

    void onInit() override;
    void update() override;

private:
    const Bullets& _bullets;
    const double _slowness;
    size_t _known, _next = 0;
    double _speed = 0;  // of the last comment
    std::minstd_rand _luck;

    size_t oneOf(size_t count) { return _luck() % count; }
    float end();
    void launchNext();
    void launch(const Bullets::Bullet&);
    Color anyColor();
    double anyCrossingTime();
};
