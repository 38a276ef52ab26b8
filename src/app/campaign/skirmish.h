#pragma once
#include <array>

#include "app/campaign/HookHero.h"

// The show on the idle stage: the first heroes of the main line-up walk on, talk, and beat wave after wave of the
// chapter's monsters. The server knows nothing of it.
class Skirmish {
public:
    explicit Skirmish(Node& layout);

    void drawHeros();  // starts the show anew, and drops a running wave
    void update();
    void paseBgAciton();
    void gameBackIn();

    // Used by the fighters.
    const FieldPoints points;
    Node& effects;
    std::vector<int> monsters;  // the places of those that still stand
    Node& panelOf(int place) const { return _layout[{"Panel_hero_", place}]; }
    HookHero* getHeroByPos(int place) const;  // null unless such a monster stands there
    int64_t getDamage() const;                // the damage of a whole attack, below 0
    void playItemGetAction(Point from);
    void checkNextFight();

private:
    Node& _layout;
    std::array<std::unique_ptr<HookHero>, PLACES + 1> _fighters;  // by place
    std::vector<HookHero*> _heros;                                // in the order in which they attack
    std::vector<battle::WarriorInfo> _entering;                   // all heroes of the show; they appear one a frame
    int64_t _life = 0;                                            // the highest life of any of the heroes
    size_t _fightIndex = 0;
    int _lastMonser = 0;
    bool _isInFight = false, _rested = true;
    int64_t _lastBubbleShowTime = 0;

    HookHero& put(const battle::WarriorInfo&);
    void monsterShow();
    void fightBegin();
    void endWave();
    void showBubble();
    void hideBubbles();
};
