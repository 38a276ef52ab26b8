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

// The opponents that the scene shows before a battle.
struct Foes {
    std::string name;
    std::vector<battle::WarriorInfo> warriors{};  // on the places 10 to 18; a reinforcement on place 0
    std::optional<int64_t> power{};               // "???" is shown without it
};

// The scene in which the player arranges his heroes and then watches the battle, as its FightMode sees it.
class FightScene : public UIBase {
public:
    using Listener::on;
    using Listener::onAny;
    using UIBase::confirm;
    using UIBase::delayFunc;

    const Value& args = _args;
    const int64_t type = _args["_type"].toInt(FIGHT_TYPE_1001);
    const int64_t line_type = std::clamp<int64_t>(_args["line_type"].toInt(1), 1, Player::LINEUP_TYPES);

    // Closed: the scene was opened for a challenge that is sent at once, so it has no editing view. Asked: the
    // challenge is pending. Opening: the battle has arrived, but hasn't started.
    enum class State : uint8_t { Closed, Editing, Asked, Opening, Fighting } state = State::Closed;
    bool isLocked() const { return state >= State::Asked; }

    Draft draft;
    RunningBattlePtr battle;  // null until the server has sent it
    bool resumed = false;     // the scene was opened for a battle that was already running
    std::string rightName;
    Foes foes;

    static FightScene* of(int64_t type);  // the open scene of this type, or null

    virtual void showPage(size_t index) = 0;  // shows a page of the draft

    virtual Fight fight() const = 0;  // describes the next battle; the mode may add to it
    // Keeps the battle in FightCache until its result is shown, and plays it. It may follow another one in the scene.
    virtual void playBattle(RunningBattlePtr) = 0;
    // Call this if the challenge has failed. The player can edit the line-up again. A scene without an editing view
    // closes.
    virtual void refused() = 0;
    virtual void release() = 0;  // starts a battle that the mode has held back, see `holdsBack`
    virtual void finish() = 0;   // removes the battle from FightCache, opens its result and closes the scene
    virtual void leave() = 0;    // closes the scene without a question; the screen from which it was opened returns
    virtual UIBase* overlay(const char* screen) = 0;  // an open screen that belongs to this scene, or null
    virtual UIBase& openOverlay(const char* screen, const Value& args) = 0;
};

// Opponents from a table's list of monsters, {{monster, slot}, …}. Without a `recommended` power, the monsters' own is
// added up.
Foes monsterFoes(std::string_view name, const List& monsters, int64_t recommended = 0);
Foes monsterFoes(std::string_view name, const std::vector<List::Pair>& monsters, int64_t recommended = 0);
Foes teamFoes(std::string name, const lineup::Lineup&, const std::vector<hero::Hero>&, int64_t power);
battle::WarriorInfo standingWarrior(const hero::Hero&, int64_t place);  // with 100 of 100 health

// What differs in the scene between the fight types. To add a type, write a class in NAME_mode.cpp in its feature's
// folder, and register it with FIGHT_MODE(Class, type). Override only what differs. A type without a class uses all the
// defaults.
class FightMode {
    template <class Answer>
    static auto awardOf(const Answer& answer, int) -> decltype(answer.award) {
        return answer.award;
    }

    template <class Answer>
    static std::vector<item::Award> awardOf(const Answer&, long) {  // for battles without rewards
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
    virtual void onInit() {}  // register the handlers for answers here
    virtual void onEnter() {}
    virtual void update() {}
    // Called before the screen from which the scene was opened returns. It isn't called if the main bar closes the
    // scene.
    virtual void onLeave() {}
    virtual bool returnsToOpener() const { return true; }
    virtual bool fights() const { return true; }  // false: the button only saves the line-up
    virtual int64_t ground() const;               // row of TAB_FightGround: the background
    virtual Foes foes() const { return {rightname}; }
    virtual void drawSides(SideBar& own, SideBar& other) const {}  // may change what the bars will show

    // --- the line-up ---
    enum class Bench { None, Locked, Open };  // for a reinforcement
    virtual Bench bench() const;
    virtual std::vector<LinePage> pages() const;
    virtual lineup::Lineup saved(const lineup::Lineup& edited) const;
    virtual bool lendsArtifacts() const { return false; }
    // True if the pages are teams that fight together. Then a hero can be in only one of them.
    virtual bool hasTeams() const { return false; }

    // --- the heroes ---
    using Rank = std::array<int64_t, 6>;  // sort key of the hero list, highest first
    virtual HeroPtr hero(int64_t id) const { return HeroCache->getHeroInfo(id, scene.type); }
    virtual std::vector<HeroPtr> heroes() const { return HeroCache->heroInfo; }
    virtual HeroPtr guest() const { return nullptr; }  // always first in the list, whatever camp is chosen
    virtual Rank rank(const hero::Hero&) const;
    virtual std::optional<double> health(const hero::Hero&) const { return {}; }  // in percent; empty: always healthy
    virtual bool isLent(const hero::Hero& hero) const { return hero.lease; }
    virtual bool isRecommended(const hero::Hero&) const { return false; }
    virtual std::vector<HeroPtr> strongest(int64_t campFilter) const;  // for the one-key line-up; best first
    virtual void showDetails(const HeroPtr&) const;

    // --- the challenge ---
    virtual bool save();       // false if nothing was sent; the player has been told why
    virtual void onFight() {}  // sends the request with `sendChallenge`, or opens the screen that does
    virtual bool asksToLeave() { return false; }  // true: it asks the player, and then closes the scene itself
    virtual std::string description() const { return rightname; }

    // --- the battle ---
    virtual bool showsSkip() const { return true; }  // the battle ground must allow it, too
    virtual bool refusesSkip() const { return false; }
    virtual bool resumesFromStart() const { return false; }
    virtual void battleShown(bool inPlace) {}  // inPlace: it follows another one in the same scene
    // True if the battle must wait for `release`. The story's companions run onto the field then.
    virtual bool holdsBack() const { return false; }
    virtual void readyToStart() {}  // the opening animation is over
    virtual void storyOver(int64_t group) {}
    virtual void actionOver(const BattlePlayer&) {}
    virtual void recordOver() { scene.finish(); }

    // These are also called when no scene is open, so they are static. A class replaces them by its own functions of
    // the same name. See FightEnding.
    static void showResult(const RunningBattle& battle, bool watched) { showWinOrLose(battle, watched); }
    static bool goesOn(const RunningBattlePtr&) { return false; }

    // Call this with the battle that the server has sent for a challenge. The scene plays it. If the scene has been
    // closed, the battle goes on in the background.
    static void take(const RunningBattlePtr&);
    static void refused(int64_t type);  // the challenge was refused, or never answered

    static std::unique_ptr<FightMode> of(FightScene&);

    struct Entry {
        Entry(int64_t type, FightMode* (*make)(FightScene&));
    };

protected:
    FightScene& scene;
    const Value& args;
    const std::string rightname = args["rightname"].toText();

    // Sends the challenge, and locks the scene until the answer. `complete` adds to the Fight what the result screen
    // needs. It may be called after the scene has closed, so capture copies and not `this`.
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

    void playNextOfSeries();           // after the last one it finishes
    void playStartEffect(int64_t id);  // in the middle of the scene; the battle does not wait for it
};

#define FIGHT_MODE(Class, type)                                                                                        \
    static const FightMode::Entry mode##Class(type, [](FightScene& scene) -> FightMode* { return new Class(scene); }); \
    static const FightEnding ending##Class(type, &Class::showResult, &Class::goesOn);

void openResult(const char* screen, const Value& record);
Value duelRecord(const RunningBattle&, bool watched);  // the result screen's arguments for a fight between two players
Value valueOf(const std::vector<int64_t>&);
