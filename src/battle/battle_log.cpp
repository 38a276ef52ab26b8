#include "battle/battle_log.h"

static Words who(const Fighter& fighter) {
    static const char* const types[] = {"", "hero", "artifact", "supporter", "monster", "hero"};
    const int64_t type = fighter.warrior.wtype;
    return {types[type >= 1 && type <= 5 ? type : 0], " ", fighter.warrior.configid, " (", fighter.place(), ")"};
}

void BattleLog::round(int64_t number) { say({"round ", number}); }

void BattleLog::appears(const Fighter& fighter) {
    _bodies[&fighter] = fighter.body;
    say({who(fighter), " stands as ", fighter.body, " with ", fighter.health});
}

void BattleLog::changes(const Fighter& fighter) {
    if (const auto known = _bodies.find(&fighter); known != _bodies.end() && known->second != fighter.body)
        say({who(fighter), " turns into ", known->second = fighter.body});
}

void BattleLog::enters(const Fighter& fighter, double) { say({who(fighter), " comes from the bench"}); }

void BattleLog::animates(const Fighter& fighter) {
    if (fighter.clipTime(fighter.clipSince) == 0) say({who(fighter), " plays ", fighter.clip});
}

void BattleLog::moves(const Fighter& fighter) {
    static const char* const spots[] = {
        "home", "before", "to the front of side", "to the centre of side", "to the middle of the field", "outside"};
    say({who(fighter), " moves ", spots[size_t(fighter.to.kind)], " ", fighter.to.place});
}

void BattleLog::hit(const Fighter& fighter, const battle::Target& target, int64_t amount, const Share& share, int64_t) {
    std::string flags;
    static const char* const names[] = {"", " missed", " critical", " absorbed", " immune", " resisted"};
    for (const battle::Flag& flag : target.flag) flags += names[flag.flag >= 0 && flag.flag <= 5 ? flag.flag : 0];
    say({who(fighter), " ", amount, " -> ", fighter.health, flags, share.segments * share.parts > 1 ? " (part)" : ""});
}

void BattleLog::gains(const Fighter& fighter, const battle::Buffer& buff, int) {
    say({who(fighter), " carries ", g_tab<TAB_Buffer>(buff.configid)->s_Show, " x", buff.layers});
}

void BattleLog::dodges(const Fighter& fighter, int, double, double) { say({who(fighter), " dodges"}); }

void BattleLog::effect(const BattleEffect& effect) {
    static const char* const uses[] = {"cast", "hit", "beside", "revival", "aid", "pose"};
    say({"effect ", effect.id, " ", effect.clip, " (", uses[size_t(effect.use)], ")"});
}

void BattleLog::shot(const BattleShot& shot) {
    say({"projectile ", shot.performance->OrbEffect, " to ", shot.target->place()});
}

void BattleLog::sound(BattleSound kind, int64_t number) {
    static const char* const kinds[] = {"start", "big", "orb", "hit"};
    say({"sound ", kinds[size_t(kind)], " ", number});
}

void BattleLog::caption(const Fighter& fighter, const battle::Action& action) {
    say({who(fighter), " announces ", g_tab<TAB_Skill>(action.skillid)->s_Name});
}

void BattleLog::portrait(const Fighter& fighter) { say({"portrait of ", who(fighter)}); }
void BattleLog::camera(int64_t kind, int place, int) { say({"camera ", kind, " at ", place}); }

void BattleLog::darkens(bool on) {
    if (on) say("the field darkens");
}

void BattleLog::shakes(int64_t row, int) { say({"the field shakes ", row}); }

void BattleLog::combo(int64_t hits, int64_t, int64_t total) {
    if (hits > 1) say({"combo ", hits, total ? " total " : "", total ? Words(total) : Words("")});
}

void BattleLog::begins(const BattlePosition& at, const battle::Action& action) {
    say({"action ", at.round, ".", at.volley, ".", at.action, " effect ", action.configid});
}

void BattleLog::over() { say("over"); }
