#pragma once
#include "battle/staging.h"
#include "platform/clips/clip_player.h"

class Skirmish;

// A figure on the idle stage. It plays one attack at a time, on the target that its host names. When it is attacked
// itself, it dies of the last hit.
class HookHero {
public:
    HookHero(Skirmish& fightUI, const battle::WarriorInfo& heroData);  // replaces the figure on its position

    int position() const { return int(_heroData.position); }
    void move() { player().play("move", true); }
    void holdon() { player().play("holdon", true); }
    void moveToFight(Fn arrived);
    void playAttack(int target);  // ends with the host's checkNextFight

private:
    Skirmish& _fightUI;
    const battle::WarriorInfo _heroData;
    const int _side;
    Node& _panel;
    Node* _animation = nullptr;
    const float _heroScale = .3f;

    const TAB_EffectPerfor* _performance = nullptr;  // of the last attack
    int _attackMonster = 0;                          // the place of its target
    bool _away = false;                              // it has left its place to attack

    ClipPlayer& player() const { return *ClipPlayer::of(*_animation); }
    Point corner(Point feet) const;  // where the panel has to be for feet at this point
    Point anchor(std::string_view name) const;
    Point hitPoint(const TAB_EffectPerfor&) const;
    Point castPoint() const;
    Spot runUpSpot() const;

    void attack();
    void eventfunc(const std::string& name);
    void endfunc();
    void effectBegin(const Share&);
    void orbEffect(const Share&);
    void hitEffect(const TAB_EffectPerfor&, const Share&);  // plays a hit on this figure
    void backFunc();
};
