#pragma once
#include <map>

#include "frame/state.h"
#include "proto/player.h"
#include "tables/table.h"

// The portraits, frames, bodies and titles that the player owns, and the pets: heroes that follow the player. g_player
// says which of them are in use.
struct HeadState : Listener {
    enum Kind { Head, Frame, Body, Title, Pet };
    static constexpr int64_t PLAIN_FRAME = 2001;  // everybody has it
    std::vector<player::Appearance> owned[5];     // by kind
    std::vector<player::Appearance> newData;      // new ones that the player hasn't looked at

    HeadState();
    bool isHave(Kind, int64_t id) const;
    const player::Appearance* find(Kind, int64_t id) const;  // null when it is not owned
    int64_t getTime(Kind, int64_t id) const;                 // when it runs out: 0 never, -1 not owned
    static int64_t getCurUse(Kind);
    static bool isUse(Kind kind, int64_t id) { return getCurUse(kind) == id; }
    int64_t getBodyStarNum(int64_t id) const;
    int64_t getBodyNextStarNum(int64_t id) const;                          // 999 when there is none
    static List getUpLvTools(int64_t id, int64_t star);                    // cost of the next star
    static std::map<int64_t, int64_t> getAttrs(int64_t id, int64_t star);  // attribute bonuses of a body

    struct HeroBonus {
        int64_t heroType = 0, attrId = 0, attrSum = 0;
    };

    static HeroBonus getSpecialAttrs(int64_t id, int64_t star);  // a body's bonus for heroes of one type
    void findDataAndDel(Kind, int64_t id);
};

extern Module<HeadState> HeadCache;
