#include "cache/tournament.h"

#include <algorithm>

#include "cache/player.h"
#include "frame/time.h"

static Team readSide(const std::optional<AnyRecord>& record) {
    if (!record) return {};
    Team team = readTeam(*record);
    if (!team.who.power) {  // the message has none: add up that of the heroes
        team.who.power = team.reliefer.fight;
        for (const hero::Hero& hero : team.heroes) team.who.power += hero.fight;
    }
    return team;
}

Match readMatch(const AnyRecord& record) {
    return {.atk = readSide(record.part({"atk"})),
            .def = readSide(record.part({"def"})),
            .id = record.number({"versusid"}),
            .battle = record.number({"battleid"}),
            .group = record.number({"groupid"}),
            .attackerWon = record.number({"atkwin", "result"}) == 1};
}

static bool plays(const PlayerCard& who, const Match& match) {
    const auto same = [&](const PlayerCard& other) {
        return who.id == other.id && who.zoneId == other.zoneId && who.name == other.name;
    };
    return same(match.atk.who) || same(match.def.who);
}

// Puts each match where its winner reaches his match in `next`. Other matches fill the free places in order.
static std::vector<Match> placeRound(std::vector<Match> matches, const std::vector<Match>& next) {
    std::vector<Match> placed(std::max<size_t>(next.size() * 2, 1));
    for (size_t slot = 0; slot < next.size() * 2; slot++) {
        const Match& fed = next[slot / 2];
        const PlayerCard& who = (slot % 2 ? fed.def : fed.atk).who;
        const auto feeder = std::find_if(matches.begin(), matches.end(), [&](auto& one) { return plays(who, one); });
        if (!fed || feeder == matches.end()) continue;
        placed[slot] = std::move(*feeder);
        matches.erase(feeder);
    }
    auto left = matches.begin();
    for (Match& slot : placed)
        if (!slot && left != matches.end()) slot = std::move(*left++);
    return placed;
}

Rounds bracketOf(const std::vector<Match>& matches, int depth) {
    Rounds tree;
    for (int round = depth; round >= 1; round--) {
        std::vector<Match> ofRound;
        for (const Match& match : matches)
            if (match.round == round) ofRound.push_back(match);
        tree.insert(tree.begin(), placeRound(std::move(ofRound), tree.empty() ? std::vector<Match>() : tree.front()));
    }
    return tree;
}

void Bullets::add(Bullet bullet, int64_t cooldown) {
    if (bullet.playerid == g_player.id) {
        sent++;
        blockedUntil = deviceTime() + cooldown;
    }
    list.push_back(std::move(bullet));
}
