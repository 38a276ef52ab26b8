// Writes a showcase battle, which these heroes win, to res/report/ID.bin; see res/report/README.md.
//     showcase ID HERO[:SKIN]...
#include <cstdio>
#include <fstream>
#include <iterator>
#include <string>

#include "battle/make_battle.h"
#include "tables/hero.h"
#include "tables/load.h"

static constexpr int64_t STAR = 10, LEVEL = 200, GROUND = 1001, ROUNDS = 12, FORMATION = 5;
static constexpr int64_t OWN_PLACES[] = {5, 1, 3, 7, 9}, FOE_PLACES = 9;
static constexpr int64_t FOES[] = {12516, 22516, 32516, 41511, 31511};

static battle::EntiyInfo side(int64_t id, const char* name) {
    return {.id = id, .etype = 2, .name = name, .formationid = FORMATION};
}

// The first one that is won and lasts long enough for everybody to show a skill.
static bool findBattle(const BattleOptions& options, battle::BattleData& found) {
    constexpr uint64_t TRIES = 1000;
    for (uint64_t seed = 1; seed <= TRIES; seed++) {
        found = makeBattle(seed, options);
        if (found.returncode == 1 && found.round.size() >= 3 && found.round.size() <= 6) return true;
    }
    return false;
}

int main(int count, char** words) {
    if (count < 3 || size_t(count - 2) > std::size(OWN_PLACES)) {
        fprintf(stderr, "showcase ID HERO[:SKIN]..., with up to five heroes\n");
        return 1;
    }
    initLocalDatasTab();
    BattleOptions options{GROUND, ROUNDS, AttachedActions, side(1, "登场英雄"), side(2, "陪练剧团")};
    for (int i = 0; i < count - 2; i++) {
        long hero = 0, skin = 0;
        sscanf(words[i + 2], "%ld:%ld", &hero, &skin);
        if (!g_tab<TAB_Hero>(hero)) {
            fprintf(stderr, "no hero %s\n", words[i + 2]);
            return 1;
        }
        options.atk.warrior.push_back(makeWarrior(hero, STAR, LEVEL, OWN_PLACES[i]));
        options.atk.warrior.back().skinid = skin;
        options.def.warrior.push_back(makeWarrior(FOES[i], STAR, LEVEL, FOE_PLACES + OWN_PLACES[i]));
    }
    battle::BattleData record;
    if (!findBattle(options, record)) {
        fprintf(stderr, "these heroes win no short battle\n");
        return 1;
    }

    const std::string file = "res/report/" + std::string(words[1]) + ".bin";
    std::ofstream out(file, std::ios::binary);
    out << encode(typeOf(&record), &record);
    if (!out.flush()) {
        fprintf(stderr, "%s cannot be written\n", file.c_str());
        return 1;
    }
    printf("%s: %zu rounds\n", file.c_str(), record.round.size());
}
