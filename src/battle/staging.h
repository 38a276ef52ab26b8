#pragma once
#include <string>

#include "battle/battle_table.h"
#include "platform/words.h"
#include "tables/skill.h"

// How a recorded action is shown: which row of the performances tells it, where its fighter goes, and what differs
// between the places that play battles. All of it without a screen.

struct BattleRules {
    // Does a fighter walk home after its action? When somebody else acts next, it always does.
    enum class Home : uint8_t { UnlessNext, UnlessNextMovesAlike, Always } home = Home::UnlessNext;
    bool endsAtGap = false;           // the first missing step ends the battle, instead of being passed over
    bool camera = false;              // moves before every staged attack, not only on arrival
    bool captions = false;            // artifacts and supporters have one too
    bool revivesOnlyUnposed = false;  // an effect of the reviving kind with a pose is an ordinary one
    bool guestsRunIn = false;         // fighters marked as guests stand outside until the battle starts
    bool shakesMirrored = false;      // for the right side; otherwise its steps grow sideways
    bool buffsLast = false;           // buffs change with the last hit, not with the first segment
    bool plainArtifacts = false;      // they strike as "att", whatever their row says
    bool posesWithoutTarget = false;  // an action that hits nobody is played all the same
    double pause = 0;                 // before each volley but the first
    double runInAfter = 0;            // how long guests wait outside
};
extern const BattleRules replayRules, sceneRules, prologueRules;

int64_t effectOf(const TAB_Skill&);  // the first one of its script
// The row that stages an action of this warrior, after its skin; the empty row where there is only the outcome to show.
RowOf<TAB_EffectPerfor> performanceOf(int64_t effect, const battle::WarriorInfo& caster);
bool isStaged(const battle::Action&);
// An action that belongs to another one of its volley is shown with it and has no staging of its own.
const battle::Action* mainOf(const std::vector<const battle::Action*>& volley, const battle::Action&);
bool isRevival(const battle::Action&, const BattleRules&);
bool showsBuffs(int64_t effect);

// The body that a warrior shows, and the animation of an attack.
std::string bodyOf(const battle::WarriorInfo&);
const char* attackOf(int64_t actionType);  // "" for a number that names none

// The interface effect with which a hero lights up who has a star of his aid project, and its clips; none without.
constexpr int64_t AID_EFFECT = 187;
std::vector<std::string> aidClips(int64_t configid, int64_t aidstarid);

// A spot of the field, told without knowing how large the field is.
struct Spot {
    enum class Kind : uint8_t { Home, Before, SideFront, SideCentre, Centre, Outside } kind = Kind::Home;
    int place = 0;       // Home, Before, Outside: a place; SideFront, SideCentre: the side
    int64_t offset = 0;  // how far the fighter stops short of it
};
Spot spotOf(const TAB_EffectPerfor&, const battle::Action&, int64_t ownPlace);

struct FieldPoints {
    Point home[PLACES + 1];             // by place
    Size panel;                         // of a place
    Point front[2], centre[2], middle;  // left and right side; the middle of the field
    float width = 0;                    // of the screen, for who comes from outside
};
Point pointOf(const Spot&, const FieldPoints&, int64_t ownPlace);

// Is this the fighter's last action before it walks home?
bool goesHome(const battle::Round&, const BattlePosition&, const BattleRules&);

// A recorded amount, given out over the hits that show it. All parts together are exactly the whole.
struct Share {
    int64_t segment = 1, segments = 1, part = 1, parts = 1;
    bool last() const { return segment == segments && part == parts; }
    int64_t of(int64_t whole) const;  // what has been given out when this part has landed
};

int64_t sum(int64_t, int64_t);  // stops at the ends of what a number can be

// The words and numbers of an event's name: "chufa_1_3_2".
struct ClipWords {
    explicit ClipWords(std::string_view event);
    std::vector<std::string_view> words;
    int64_t number(size_t index, int64_t missing) const;
    Share share() const;  // ..., group, segments, how many are left
};

struct Shake {
    double seconds;
    Point by;
};
std::vector<Shake> shakesOf(int64_t row, int side, const BattleRules&);
