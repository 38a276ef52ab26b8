#pragma once
#include <array>
#include <map>
#include <optional>

#include "battle/battle_clock.h"
#include "battle/battle_view.h"

// Plays a recorded battle: it decides what happens when, to whom, and with which numbers. All timing uses the battle's
// own clock and the lengths and events of the animations. These are plain data, so a battle runs the same with and
// without pictures. Each recorded change is applied exactly once.
class BattlePlayer {
public:
    BattlePlayer(std::shared_ptr<const BattleTable>, const BattleRules&, BattleView&);
    ~BattlePlayer();

    // To start at a later volley, the earlier volleys of that round are first replayed quickly, half a second each.
    void start(BattlePosition from = {});
    void update(double seconds);  // runs everything that is due, however long the frame was
    void hold(bool);              // true: pauses before the next action, while a story is shown
    void setSpeed(int index);     // 1 to 3

    double now() const { return _clock.now(); }
    double speed() const;
    bool over() const { return _over; }
    const BattleTable& table() const { return *_table; }
    const BattlePosition& position() const { return _at; }
    const battle::Action* action() const { return _action; }

    const Fighter* at(int64_t place) const;  // null where nobody stands
    // The side's artifact, supporter or reinforcement, depending on `type`. They stand beside the grid.
    const Fighter* beside(int64_t type, int side) const;

private:
    friend struct BattleRun;
    using FighterPtr = std::shared_ptr<Fighter>;
    using RunPtr = std::shared_ptr<BattleRun>;
    struct Step;

    const std::shared_ptr<const BattleTable> _table;
    const BattleRules _rules;
    BattleView& _view;
    BattleClock _clock;
    BattlePosition _at;
    const battle::Round* _round = nullptr;
    const battle::Action* _action = nullptr;
    using Volleys = std::map<int64_t, std::vector<Step>>;
    std::shared_ptr<Volleys> _volleys;  // the volleys of the current round
    std::array<FighterPtr, PLACES + 1> _places;
    std::map<std::pair<int64_t, int>, FighterPtr> _beside;  // key: type and side
    std::vector<std::weak_ptr<Fighter>> _made;
    std::map<std::string, ClipInfo, std::less<>> _clips;
    int _speed = 1, _freezes = 0;
    bool _held = false, _waiting = false, _asked = false, _stepping = false, _again = false, _over = false;

    // battle_player.cpp: goes through the record
    void makeFighters();
    FighterPtr place(battle::WarriorInfo, int64_t place);
    void beginRound();
    void catchUp(int64_t volley, int64_t until);
    void runIn();
    void aid();
    void next();
    void step();
    bool findStep();
    void play(Step&);
    bool playAttached(Step&);
    void playSync(Step&);
    void playRevival(Step&, const FighterPtr& caster);
    double enter(const Step&, const battle::WarriorInfo&);  // returns its duration in seconds
    FighterPtr casterOf(const battle::Action&, const battle::WarriorInfo*) const;

    // battle_body.cpp: animations and moves
    void animate(const FighterPtr&, const char* clip);
    void schedule(const FighterPtr&);
    void clipEvent(const FighterPtr&, const std::string& event);
    void clipEnd(const FighterPtr&);
    void freeze(bool);
    void setClipSpeed(const FighterPtr&, double);
    double moveTo(Fighter&, const Spot&);
    void dim(bool, const battle::Action&);
    const ClipInfo& clip(ClipKind, const std::string& id, const std::string& name, ClipUse = ClipUse::None);

    // battle_run.cpp: what an action does while it is shown
    RunPtr makeRun(Step&, const FighterPtr& caster);
    void stage(Step&, const FighterPtr& caster);
    void attack(const RunPtr&);
    void camera(const BattleRun&);
    void launch(const RunPtr&, const Share&);
    void fly(const RunPtr&, const Share&);
    void hit(const RunPtr&, const Share&, size_t target);
    void support(const RunPtr&);
    void feedCombo(const RunPtr&, const Share&);
    void returnHome(const RunPtr&);
    void endAction(const RunPtr&);
    void later(const RunPtr&, double seconds, Fn);
    void landRest(const BattleRun&);
    void shake(std::string_view event, int side);

    // battle_health.cpp: changes to a fighter's health, buffs and body
    void begin(Step&);
    void land(BattleChange&, const Share&, bool silent = false);
    void landWhole(Step&, bool silent = false);
    void landOpen(Fighter&, const BattleChange* until = nullptr);
    void landAll();
    void setBuffs(const FighterPtr&, const std::vector<battle::Buffer>&);
    void transform(const FighterPtr&, bool into);
    void refresh(const FighterPtr&, const battle::WarriorInfo&);
};

// What one action does to one fighter.
struct BattleChange {
    const battle::Action* action;
    const battle::Target* target;
    std::shared_ptr<Fighter> fighter;  // null when nobody stands there
    int64_t landed = 0;
    bool begun = false, buffed = false, done = false;
    std::optional<int64_t> synced;  // the health from the record, to be set when this change is complete
};

struct BattlePlayer::Step {
    const battle::Action* action;
    std::vector<BattleChange> changes;
    bool claimed = false;  // it is shown as part of another action
};

struct BattleRun {
    std::shared_ptr<BattlePlayer::Volleys> round;  // keeps `step` and `attached` alive
    BattlePlayer::Step* step;
    std::vector<BattlePlayer::Step*> attached;
    std::shared_ptr<Fighter> caster;
    const TAB_EffectPerfor* shown;   // how the fighter moves
    const TAB_EffectPerfor* styled;  // everything else that is shown and heard; an artifact's skin can replace it
    bool moved = false, goesHome = false, ended = false;
    int flying = 0;  // launches and hits that haven't happened yet
};
