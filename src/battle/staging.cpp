#include "battle/staging.h"

#include <algorithm>
#include <charconv>

#include "tables/artifact.h"
#include "tables/local_data.h"
#include "tables/monster.h"

const BattleRules replayRules;
const BattleRules sceneRules = [] {
    BattleRules rules;
    rules.home = BattleRules::Home::UnlessNextMovesAlike;
    rules.endsAtGap = rules.camera = rules.captions = rules.revivesOnlyUnposed = rules.guestsRunIn = true;
    return rules;
}();
const BattleRules prologueRules = [] {
    BattleRules rules;
    rules.home = BattleRules::Home::Always;
    rules.guestsRunIn = rules.shakesMirrored = rules.buffsLast = rules.posesWithoutTarget = rules.plainArtifacts = true;
    rules.pause = .1;
    rules.runInAfter = .2;
    return rules;
}();

int64_t effectOf(const TAB_Skill& skill) {
    return ClipWords(skill.s_Script.substr(!skill.s_Script.empty())).number(0, 0);
}

RowOf<TAB_EffectPerfor> performanceOf(int64_t effect, const battle::WarriorInfo& caster) {
    int64_t id = g_tab<TAB_Effect>(effect)->PerforID;
    if (id != 0 && caster.skinid > 0 && caster.wtype != artifactType && caster.wtype != supporterType)
        for (const List::Pair& swap : g_tab<TAB_Skin>(caster.skinid)->u_EffectPerforID.pairs())
            if (swap.id == id) {
                id = swap.count;
                break;
            }
    return g_tab<TAB_EffectPerfor>(id);
}

bool isStaged(const battle::Action& action) { return g_tab<TAB_Effect>(action.configid)->PerforID > 0; }

const battle::Action* mainOf(const std::vector<const battle::Action*>& volley, const battle::Action& action) {
    if (action.byeffectid == 0) return nullptr;
    for (const battle::Action* main : volley)
        if (main != &action && main->byeffectid == 0 && main->configid == action.byeffectid) return main;
    return nullptr;
}

bool isRevival(const battle::Action& action, const BattleRules& rules) {
    const auto effect = g_tab<TAB_Effect>(action.configid);
    if (effect->Type != REVIVAL_EFFECT) return false;
    const auto performance = g_tab<TAB_EffectPerfor>(effect->PerforID);
    return !rules.revivesOnlyUnposed || (performance && performance->ActionType == 0);
}

bool showsBuffs(int64_t effect) {
    const auto row = g_tab<TAB_Effect>(effect);
    return !row || row->SycFlag == 2;
}

std::vector<std::string> aidClips(int64_t configid, int64_t aidstarid) {
    const int64_t group = g_tab<TAB_Hero>(configid)->AidProject;
    const auto rows = g_tabSrc<TAB_AidProject>([&](const TAB_AidProject& row) {
        return aidstarid > 0 && row.Round > 0 && row.GroupId == group && row.StarId == aidstarid;
    });
    std::vector<std::string> clips;
    for (int64_t level = 1; !rows.empty() && level <= std::min<int64_t>(rows[0]->Round, 10); level++)
        clips.push_back("level" + std::to_string(level) + "_start");
    return clips;
}

std::string bodyOf(const battle::WarriorInfo& warrior) {
    if (warrior.wtype == artifactType) {
        const auto skin = g_tab<TAB_ArtifactTrans>(warrior.skinid);
        return std::to_string(skin ? skin->RoleShapesID : g_tab<TAB_Artifact>(warrior.configid)->RoleShapesID);
    }
    const int64_t body = warrior.wtype == monsterType ? g_tab<TAB_Monster>(warrior.configid)->RoleShapesID
                                                      : getHeroBaseInfo(warrior.configid, warrior.star)->RoleShapesID;
    return std::to_string(body).append(g_tab<TAB_Skin>(warrior.skinid)->s_ModelId);
}

const char* attackOf(int64_t actionType) {
    static const char* const attacks[] = {"", "att", "skill", "ultimateskill", "superskill", "superskill2"};
    return attacks[actionType >= 1 && actionType <= 5 ? actionType : 0];
}

Spot spotOf(const TAB_EffectPerfor& performance, const battle::Action& action, int64_t ownPlace) {
    using Kind = Spot::Kind;
    const int64_t offset = performance.SkillOffset;
    const int own = sideOf(ownPlace);
    // A side has three lines of three places. Line 0 is nearest to the enemy.
    const auto place = [](int side, int64_t line, int64_t row) { return int(side > 0 ? 1 : 10) + int(line * 3 + row); };
    int64_t first = 0, highest = 0;
    for (const battle::Target& target : action.target)
        if (isPlace(target.position)) {
            if (!first) first = target.position;
            highest = std::max(highest, target.position);
        }
    if (!first) return {Kind::Home, int(ownPlace), 0};
    switch (performance.WhetherMove) {
        case ToTarget:
            return {Kind::Before, int(first), offset};
        case ToOtherFront:
            return {Kind::SideFront, -own, offset};
        case ToOtherCentre:
            return {Kind::SideCentre, -own, offset};
        case ToMiddle:
            return {Kind::Centre, 0, offset};
        case ToOwnCentre:
            return {Kind::SideCentre, own, offset};
        case ToFirstLine:
            return {Kind::Before, place(sideOf(first), 0, (first - 1) % 3), offset};
        case ToHitLine:
        case ToLineAhead: {
            const int64_t line = (highest - 1) % 9 / 3 - (performance.WhetherMove == ToLineAhead);
            return {Kind::Before, place(sideOf(highest), std::max<int64_t>(line, 0), 1), offset};
        }
        default:
            return {Kind::Home, int(ownPlace), 0};
    }
}

Point pointOf(const Spot& spot, const FieldPoints& field, int64_t ownPlace) {
    const float side = float(sideOf(ownPlace)), offset = float(spot.offset) * side;
    const auto before = [&](Point point) { return Point{point.x - offset, point.y - field.panel.height / 2}; };
    switch (spot.kind) {
        case Spot::Kind::Before: {
            const Point at = field.home[spot.place];
            return {at.x - field.panel.width * side - offset, at.y};
        }
        case Spot::Kind::SideFront:
            return before(field.front[spot.place < 0]);
        case Spot::Kind::SideCentre:
            return before(field.centre[spot.place < 0]);
        case Spot::Kind::Centre:
            return before(field.middle);
        case Spot::Kind::Outside:
            return {side > 0 ? -100 : field.width + 100, field.home[spot.place].y};
        case Spot::Kind::Home:
            break;
    }
    return field.home[isPlace(spot.place) ? spot.place : 0];
}

bool goesHome(const battle::Round& round, const BattlePosition& at, const BattleRules& rules) {
    if (rules.home == BattleRules::Home::Always) return true;
    const bool alike = rules.home == BattleRules::Home::UnlessNextMovesAlike;
    const auto current = volleyOf(round, at.volley);
    if (at.action < 1 || size_t(at.action) > current.size()) return true;
    const battle::Action& now = *current[size_t(at.action) - 1];
    size_t next = size_t(at.action);
    for (int64_t volley = at.volley;; next = 0) {
        const auto actions = volleyOf(round, volley);
        if (actions.empty()) return true;
        for (; next < actions.size(); next++) {
            const battle::Action& later = *actions[next];
            if (later.atype == syncAction || later.atype == entranceAction) continue;  // no fighter acts in these
            if (!isStaged(later) || mainOf(actions, later) || (alike && later.target.empty())) continue;
            if (later.position != now.position) return true;
            const auto moves = [](const battle::Action& action) {
                return g_tab<TAB_EffectPerfor>(g_tab<TAB_Effect>(action.configid)->PerforID)->WhetherMove;
            };
            return alike && moves(later) != moves(now);
        }
        if (++volley > int64_t(round.action.size()) + 1) return true;
    }
}

int64_t Share::of(int64_t whole) const {
    const int64_t all = segments * parts, given = (segment - 1) * parts + part;
    return whole / all * given + whole % all * given / all;
}

int64_t sum(int64_t a, int64_t b) {
    int64_t result;
    if (!__builtin_add_overflow(a, b, &result)) return result;
    return b > 0 ? INT64_MAX : INT64_MIN;
}

ClipWords::ClipWords(std::string_view event) {
    for (size_t begin = 0; begin <= event.size();) {
        const size_t end = std::min(event.find('_', begin), event.size());
        words.push_back(event.substr(begin, end - begin));
        begin = end + 1;
    }
}

int64_t ClipWords::number(size_t index, int64_t missing) const {
    if (index >= words.size()) return missing;
    int64_t value = missing;
    std::from_chars(words[index].data(), words[index].data() + words[index].size(), value);
    return value;
}

Share ClipWords::share() const {
    const int64_t most = std::clamp<int64_t>(number(2, 1), 1, 1000);
    return {most - std::clamp<int64_t>(number(3, 1), 1, most) + 1, most, 1, 1};
}

std::vector<Shake> shakesOf(int64_t id, int side, const BattleRules& rules) {
    const auto row = g_tab<TAB_ShakeScreen>(id);
    std::vector<Shake> shakes;
    const auto smaller = [](int64_t way, int64_t by) { return way > 0 ? way - by : way + by; };
    for (int64_t loop = 0; loop < std::min<int64_t>(row->NumLoop, 100); loop++)  // each faster and smaller
        for (const List step : row->u_ShakeMode) {
            const int64_t by = row->NumX * loop;
            const int64_t x = rules.shakesMirrored ? smaller(step[1], by) * side : smaller(step[1] * side, by * side);
            shakes.push_back({double(std::max<int64_t>(step[0] - row->NumSpeed * loop, 0)) / 1000,
                              {float(x), float(smaller(step[2], row->NumY * loop))}});
        }
    return shakes;
}
