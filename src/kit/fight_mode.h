#pragma once
#include <optional>

#include "cache/FightCache.h"
#include "cache/HeroCache.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/draft.h"
#include "tables/fight.h"

class BattlePlayer;
struct SideBar;

// Who waits on the right side before a battle.
struct Foes {
    std::string name;
    std::vector<battle::WarriorInfo> warriors{};  // on the places 10 to 18; a reinforcement on place 0
    std::optional<int64_t> power{};               // "???" without
};

// The line-up and battle scene, as its fight mode sees it.
class FightScene : public UIBase {
public:
    using Listener::on;
    using Listener::onAny;
    using UIBase::confirm;
    using UIBase::delayFunc;

    const Value& args = _args;
    const int64_t type = _args["_type"].toInt(FIGHT_TYPE_1001);
    const int64_t line_type = std::clamp<int64_t>(_args["line_type"].toInt(1), 1, Player::LINEUP_TYPES);

    // Closed: without an editing view, for a challenge that comes at once. Asked: until the server has answered it.
    // Opening: the battle is there and has yet to start.
    enum class State : uint8_t { Closed, Editing, Asked, Opening, Fighting } state = State::Closed;
    bool isLocked() const { return state >= State::Asked; }

    Draft draft;
    RunningBattlePtr battle;  // null until there is one
    bool resumed = false;     // the scene has opened on a battle that was running already
    std::string rightName;
    Foes foes;

    static FightScene* of(int64_t type);  // null when it is not open

    virtual void showPage(size_t index) = 0;  // of the draft

    virtual Fight fight() const = 0;  // what its next battle is kept with; the mode may add to it
    // Keeps it in the store and shows it; where a battle has been shown before, in its place.
    virtual void playBattle(RunningBattlePtr) = 0;
    virtual void refused() = 0;  // the line-up can be edited again; a scene without an editing view is left
    virtual void release() = 0;  // the battle that the mode has held back starts
    virtual void finish() = 0;   // the store forgets the battle, its result opens and the scene is left
    virtual void leave() = 0;    // without a question; whoever opened the scene comes back
    virtual UIBase* overlay(const char* screen) = 0;  // one that is the scene's own, or null
    virtual UIBase& openOverlay(const char* screen, const Value& args) = 0;
};

// Monsters as tables list them, {{monster, slot}, …}. Their power is their sum unless one is recommended.
Foes monsterFoes(std::string_view name, const List& monsters, int64_t recommended = 0);
Foes monsterFoes(std::string_view name, const std::vector<List::Pair>& monsters, int64_t recommended = 0);
Foes teamFoes(std::string name, const lineup::Lineup&, const std::vector<hero::Hero>&, int64_t power);
battle::WarriorInfo standingWarrior(const hero::Hero&, int64_t place);  // with full health, of 100

// All that differs in the scene by fight type. Each type has a file NAME_mode.cpp in its feature's folder, with its
// class and FIGHT_MODE(Class, type); what that does not override is the usual way, and so is all of a type without one.
class FightMode {
    template <class Answer>
    static auto awardOf(const Answer& answer, int) -> decltype(answer.award) {
        return answer.award;
    }
    template <class Answer>
    static std::vector<item::Award> awardOf(const Answer&, long) {  // a battle without
        return {};
    }
    template <class Answer>
    static auto recordOf(const Answer& answer, int) -> const decltype(answer.datalist)& {
        return answer.datalist;
    }
    template <class Answer>
    static auto recordOf(const Answer& answer, long) -> const decltype(answer.data)& {
        return answer.data;
    }

public:
    explicit FightMode(FightScene& scene) : scene(scene), args(scene.args) {}
    virtual ~FightMode() = default;

    // --- the scene ---
    virtual void onInit() {}  // takes its answers here
    virtual void onEnter() {}
    virtual void update() {}
    virtual void onLeave() {}  // before whoever opened the scene comes back; not where the main bar closes it
    virtual bool returnsToOpener() const { return true; }
    virtual void onExit() {}
    virtual bool fights() const { return true; }  // false: the button only saves
    virtual int64_t ground() const;               // the row of TAB_FightGround whose picture is shown
    virtual Foes foes() const { return {rightname}; }
    virtual void drawSides(SideBar& own, SideBar& other) const {}  // corrects what the bars are about to show

    // --- the line-up ---
    enum class Bench { None, Locked, Open };  // for a reinforcement
    virtual Bench bench() const;
    virtual std::vector<LinePage> pages() const;
    virtual lineup::Lineup saved(const lineup::Lineup& edited) const;
    virtual bool lendsArtifacts() const { return false; }
    virtual bool hasTeams() const { return false; }  // its pages fight together: a hero stands in one of them only

    // --- the heroes ---
    using Rank = std::array<int64_t, 6>;  // the list shows the highest first
    virtual HeroPtr hero(int64_t id) const { return HeroCache->getHeroInfo(id, scene.type); }
    virtual std::vector<HeroPtr> heroes() const { return HeroCache->heroInfo; }
    virtual HeroPtr guest() const { return nullptr; }  // heads the list, whatever camp it shows
    virtual Rank rank(const hero::Hero&) const;
    virtual std::optional<double> health(const hero::Hero&) const { return {}; }  // in percent, where wounds last
    virtual bool isLent(const hero::Hero& hero) const { return hero.lease; }
    virtual bool isRecommended(const hero::Hero&) const { return false; }
    virtual std::vector<HeroPtr> strongest(int64_t campFilter) const;  // for the one-key line-up, the best first
    virtual void showDetails(const HeroPtr&) const;

    // --- the challenge ---
    virtual bool save();       // false: nothing was sent, and the player knows why
    virtual void onFight() {}  // asks for the battle with `sendChallenge`, or opens the screen that does
    virtual bool asksToLeave() { return false; }  // true: it has put a question to the player and leaves by itself
    virtual std::string description() const { return rightname; }

    // --- the battle ---
    virtual bool showsSkip() const { return true; }  // where the ground allows it
    virtual bool refusesSkip() const { return false; }
    virtual void skip() { scene.finish(); }
    virtual bool resumesFromStart() const { return false; }
    virtual void battleShown(bool inPlace) {}         // inPlace: it follows another one in the same scene
    virtual bool holdsBack() const { return false; }  // the battle waits for release(), and its guests run in then
    virtual void readyToStart() {}                    // the opening is over
    virtual void storyOver(int64_t group) {}
    virtual void actionOver(const BattlePlayer&) {}
    virtual void recordOver() { scene.finish(); }

    // Also without a scene; a class hides these with its own. See FightEnding.
    static void showResult(const RunningBattle& battle, bool watched) { showWinOrLose(battle, watched); }
    static bool goesOn(const RunningBattlePtr&) { return false; }

    // A battle that was asked for. The scene shows it; where that has been left, it goes on in the store.
    static void take(const RunningBattlePtr&);
    static void refused(int64_t type);  // or never answered

    static std::unique_ptr<FightMode> of(FightScene&);
    struct Entry {
        Entry(int64_t type, FightMode* (*make)(FightScene&));
    };

protected:
    FightScene& scene;
    const Value& args;
    const std::string rightname = args["rightname"].toText();

    // Sends the challenge; the scene is locked until it is answered. `complete` adds to the battle what its result will
    // need. It may run after the scene has been left, so it takes copies and no `this`.
    template <class Answer, class Request, class Complete>
    void sendChallenge(const Request& request, Complete complete) {
        const auto answered = [asked = scene.fight(), complete](const Answer& answer) {
            Fight fight = asked;
            fight.award = awardOf(answer, 0);
            complete(answer, fight);
            take(battleOf(recordOf(answer, 0), fight));
        };
        if (g_submit(request, answered, {.undo = [type = scene.type] { refused(type); }, .alone = true}))
            scene.state = FightScene::State::Asked;
    }
    template <class Answer, class Request>
    void sendChallenge(const Request& request) {
        sendChallenge<Answer>(request, [](const Answer&, Fight&) {});
    }
    void playNextOfSeries();           // or finishes after the last
    void playStartEffect(int64_t id);  // in the middle of the scene; the battle does not wait for it
};

#define FIGHT_MODE(Class, type)                                                                                        \
    static const FightMode::Entry mode##Class(type, [](FightScene& scene) -> FightMode* { return new Class(scene); }); \
    static const FightEnding ending##Class(type, &Class::showResult, &Class::goesOn);

void openResult(const char* screen, const Value& record);
void openRewards(const RunningBattle&, DlgManager::Layer);
Value duelRecord(const RunningBattle&, bool watched);  // the end record of a fight between two players, with `win`
Value valueOf(const std::vector<int64_t>&);
