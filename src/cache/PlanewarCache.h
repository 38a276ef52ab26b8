#pragma once
#include "cache/invasion_road.h"
#include "cache/owned.h"
#include "frame/state.h"
#include "proto/planewar.h"

// The otherworld invasion: the cells of the present layer, and the heroes with the health that they carry through it.
struct PlanewarState : Listener {
    std::vector<planewar::Grid> mapData;
    std::vector<HeroPtr> heroData;  // own and hired (`lease`), by level
    int64_t layer = 0, bosreward = 0;
    int64_t resettime = 0;           // seconds until the reset, as of MSG_PLANEWAR_OPEN_RESP
    int64_t item_1 = 0, item_2 = 0;  // gold and badges won since the reset
    int64_t MonsterFightValue = 0;   // the enemy's power, for the line-up scene
    planewar::Grid faced;            // the cell that was challenged last

    PlanewarState();
    bool challenge(const planewar::Grid&);               // false if nothing was sent
    const planewar::Grid* cell(int64_t location) const;  // null when there is none; good until the next message
    HeroPtr getHeroInfo(int64_t id) const;
    bool reddotAdvChampion() const;

private:
    void keepBattle(const planewar::MSG_PLANEWAR_SELETE_RESP&) const;
    void initGridData(const planewar::MSG_PLANEWAR_OPEN_RESP&);
    void updateGridData(const planewar::Grid&);
    void updateHeroData(const planewar::MSG_PLANEWAR_HIREHEROLIST_RESP&);
};

extern Module<PlanewarState> PlanewarCache;
