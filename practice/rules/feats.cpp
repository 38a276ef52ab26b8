#include "practice/rules/feats.h"

#include "battle/battle_table.h"
#include "practice/fight.h"
#include "practice/rules.h"
#include "practice/rules/chaos.h"
#include "practice/rules/maze.h"
#include "tables/common.h"
#include "tables/fight.h"
#include "tables/hero.h"

namespace practice {

struct Feats {
    int64_t dealt = 0, taken = 0, healed = 0;  // records of a single hero in a battle against another player
    int64_t copyDamage = 0;                    // record damage in one battle of the guild copy
    std::map<int64_t, int64_t> upsets;         // victories over stronger players, by the number of rounds
    std::map<int64_t, int64_t> wins;           // by fight ground
    int64_t guildCoins = 0, recharged = 0;
    std::map<int64_t, std::map<int64_t, int64_t>> reported;  // counts by feat and subject
    int64_t betsWon = 0, mostBetsWon = 0;                    // in a row
    KEEP(dealt, taken, healed, copyDamage, upsets, wins, guildCoins, recharged, reported, betsWon, mostBetsWon)
};

static const Kept<Feats> feats("feats");

static void noteBest(int64_t& best, int64_t now) { best = std::max(best, now); }

static void noteHeroes(Feats& own, const battle::BattleData& data) {
    std::map<int64_t, int64_t> taken;
    for (const battle::Round& round : data.round)
        for (const battle::Action& action : round.action)
            for (const battle::Target& target : action.target) taken[target.id] += std::max<int64_t>(-target.off_hp, 0);
    for (const battle::WarriorInfo& warrior : data.atk.warrior) {
        if (warrior.wtype != heroType && warrior.wtype != reinforcementType) continue;
        noteBest(own.taken, taken[warrior.id]);
        for (const battle::NoteItem& note : data.notes) {
            if (note.id != warrior.id) continue;
            noteBest(own.dealt, note.hurt);
            noteBest(own.healed, note.cure);
        }
    }
}

static const OnFought noteBattle([](Session& session, const Fight& fought) {
    Feats& own = feats(session);
    if (fought.data.goundid == FIGHT_TYPE_4000) noteBest(own.copyDamage, fought.damage);
    if (!fought.foe.isPlayer) return;
    noteHeroes(own, fought.data);
    if (fought.won && fought.foe.power() > fought.own.power()) own.upsets[fought.rounds]++;
});
static const OnDeed noteGains([](Session& session, const Deed& deed) {
    if (deed.goal == Gained && deed.subject == GUILD_COIN) feats(session).guildCoins += deed.count;
    if (deed.goal == Recharged) feats(session).recharged += deed.count;
    if (deed.goal == Won) feats(session).wins[deed.subject] += deed.count;
});
static const OnDeed noteReported([](Session& session, const Deed& deed) {
    for (const Feat feat :
         {SelectionEnded, TournamentEnded, InvasionCleared, Divined, BetSettled, LuckiestShare, HeroSummoned})
        if (deed.goal == feat) feats(session).reported[feat][deed.subject] += deed.count;
    if (deed.goal != BetSettled) return;
    Feats& own = feats(session);
    own.betsWon = deed.subject ? own.betsWon + 1 : 0;
    noteBest(own.mostBetsWon, own.betsWon);
});

std::optional<int64_t> featOf(Session& session, int64_t goal, const List& param) {
    enum {
        DamageDealt = 64,
        DamageTaken = 65,
        LifeHealed = 66,
        Upsets = 71,
        SelectionWins = 72,
        ChaosFloors = 86,
        ChaosRank = 87,
        CopyDamage = 88,
        GuildWarWins = 90,
        MazeLayer = 91,
        MazeWins = 92,
        HeroesOfCamp = 97,
        DiamondsRecharged = 99,
        SkillsLearned = 100,
        GuildCoins = 102
    };

    Feats& own = feats(session);
    const std::vector<hero::Hero>& heroes = session.role->heroes;
    const auto count = [&](auto fits) { return std::count_if(heroes.begin(), heroes.end(), fits); };
    const auto learned = [](const hero::Hero& hero) {
        return std::count_if(hero.learn_skill.begin(), hero.learn_skill.end(), [](int64_t skill) { return skill; });
    };
    const auto times = [&](auto fits) {
        int64_t all = 0;
        for (const auto& [subject, often] : own.reported[goal]) all += fits(subject) ? often : 0;
        return all;
    };
    int64_t sum = 0;
    switch (goal) {
        case SelectionEnded:
        case TournamentEnded:
            return times([&](int64_t rank) { return rank <= param[0]; });
        case InvasionCleared:
            return times([&](int64_t layer) { return !param[0] || layer == param[0]; });
        case Divined:
        case LuckiestShare:
            return times([](int64_t) { return true; });
        case BetSettled:
            return own.mostBetsWon;
        case HeroSummoned:
            return times([&](int64_t hero) { return hero == param[0] * 10 + param[1]; });
        case ChaosFloors:
            return chaosFloors(session);
        case ChaosRank:
            return chaosFloors(session) > 0 && chaosRank(session) <= param[0];
        case MazeLayer:
            return mazeOf(session).maxlayer;
        case DamageDealt:
            return own.dealt;
        case DamageTaken:
            return own.taken;
        case LifeHealed:
            return own.healed;
        case Upsets:
            for (const auto& [rounds, times] : own.upsets) sum += rounds <= param[0] ? times : 0;
            return sum;
        case SelectionWins:
            return own.wins[FIGHT_TYPE_5000];
        case CopyDamage:
            return own.copyDamage;
        case GuildWarWins:
            return own.wins[FIGHT_TYPE_4002];
        case MazeWins:
            return own.wins[FIGHT_TYPE_9000];
        case HeroesOfCamp:
            return count([&](auto& hero) {
                return g_tab<TAB_Hero>(hero.configid)->HeroRace == param[0] && hero.star >= param[1];
            });
        case DiamondsRecharged:
            return own.recharged;
        case SkillsLearned:  // the number of skills, or with a parameter the number of heroes with so many skills
            if (param[0]) return count([&](auto& hero) { return learned(hero) >= param[0]; });
            for (const hero::Hero& hero : heroes) sum += learned(hero);
            return sum;
        case GuildCoins:
            return own.guildCoins;
    }
    return std::nullopt;
}
}  // namespace practice
