#pragma once
#include <string>

#include "battle/battle_table.h"
#include "platform/words.h"
#include "tables/skill.h"

// Decides how a recorded action is shown: which row of TAB_EffectPerfor describes it, and where the fighter moves.
// BattleRules holds the differences between the screens that play battles. Nothing here needs a screen.

struct BattleRules {
    // Does a fighter walk home after its action? When somebody else acts next, it always does.
    enum class Home : uint8_t { UnlessNext, UnlessNextMovesAlike, Always } home = Home::UnlessNext;
    bool endsAtGap = false;           // a missing first volley ends the battle, instead of being passed over
    bool camera = false;              // moves before every staged attack, not only on arrival
    bool captions = false;            // artifacts and supporters have one too
    bool revivesOnlyUnposed = false;  // a revival effect with a pose is shown like any other effect
    bool guestsRunIn = false;         // fighters marked as guests stand outside until the battle starts
    // The shake is mirrored for the right side. Otherwise its sideways steps grow there with each repetition.
    bool shakesMirrored = false;
    bool buffsLast = false;           // buffs change with the last hit, not with the first segment
    bool plainArtifacts = false;      // artifacts always use the clip "att"
    bool posesWithoutTarget = false;  // an action that hits nobody is played all the same
    double pause = 0;                 // before each volley but the first
    double runInAfter = 0;            // how long guests wait outside
};

extern const BattleRules replayRules, sceneRules, prologueRules;

int64_t effectOf(const TAB_Skill&);  // the first effect in the skill's script
// The row that describes how this warrior performs the effect, with its skin taken into account. It is the empty row if
// only the result is shown.
RowOf<TAB_EffectPerfor> performanceOf(int64_t effect, const battle::WarriorInfo& caster);
bool isStaged(const battle::Action&);
// The action that this one is part of, or null. A part is shown together with its main action.
const battle::Action* mainOf(const std::vector<const battle::Action*>& volley, const battle::Action&);
bool isRevival(const battle::Action&, const BattleRules&);
bool showsBuffs(int64_t effect);

// The body that a warrior shows, and the animation of an attack.
std::string bodyOf(const battle::WarriorInfo&);
const char* attackOf(int64_t actionType);  // "" for unknown types

// The effect that is shown on a hero with a star of the aid project, and its clips. The list is empty without such a
// star.
constexpr int64_t AID_EFFECT = 187;
std::vector<std::string> aidClips(int64_t configid, int64_t aidstarid);

// A spot on the field, independent of the field's size.
struct Spot {
    enum class Kind : uint8_t { Home, Before, SideFront, SideCentre, Centre, Outside } kind = Kind::Home;
    int place = 0;       // for Home, Before and Outside a place; for SideFront and SideCentre the side
    int64_t offset = 0;  // distance that the fighter keeps from it
};

Spot spotOf(const TAB_EffectPerfor&, const battle::Action&, int64_t ownPlace);

struct FieldPoints {
    Point home[PLACES + 1];             // index: the place
    Size panel;                         // the size of one place
    Point front[2], centre[2], middle;  // front, centre: of the left and the right side; middle: of the field
    float width = 0;                    // the width of the screen, for fighters who enter from outside
};

Point pointOf(const Spot&, const FieldPoints&, int64_t ownPlace);

// Is this the fighter's last action before it walks home?
bool goesHome(const battle::Round&, const BattlePosition&, const BattleRules&);

// One part of a recorded amount, which is distributed over several hits. The parts always add up to the whole amount.
struct Share {
    int64_t segment = 1, segments = 1, part = 1, parts = 1;
    bool last() const { return segment == segments && part == parts; }
    int64_t of(int64_t whole) const;  // the total of all parts up to and including this one
};

int64_t sum(int64_t, int64_t);  // adds; on overflow the result is the largest or smallest number

// The words and numbers of an event's name: "chufa_1_3_2".
struct ClipWords {
    explicit ClipWords(std::string_view event);
    std::vector<std::string_view> words;
    int64_t number(size_t index, int64_t missing) const;
    Share share() const;  // reads the last three: group, number of segments, and how many are left
};

struct Shake {
    double seconds;
    Point by;
};

std::vector<Shake> shakesOf(int64_t row, int side, const BattleRules&);
