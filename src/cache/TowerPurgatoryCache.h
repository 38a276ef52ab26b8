#pragma once
#include "cache/attempts.h"
#include "frame/state.h"
#include "proto/tower.h"

// The player's progress in the purgatory tower: floors, stars, attempts, the holders of master floors and star rewards.
struct TowerPurgatoryState : Listener {
    enum : int64_t { FREE = 1, PASS = 2 };  // the `Type` of a star reward
    static constexpr int64_t ALL_STARS = 3;

    int64_t curlayer = 0;             // the highest floor cleared
    int64_t count = 0, buycount = 0;  // attempts and purchases left today
    std::vector<tower::Occupant> occlist;
    std::vector<int64_t> star1, star2;  // floors cleared with one star and with two, ascending
    int64_t allStar = 0;
    std::vector<int64_t> getid_1, getid_2;  // claimed rewards
    int64_t activation = 0;                 // not 0: the player has bought the pass

    TowerPurgatoryState();
    void refresh() const;  // requests all of this state
    void wonFloor(int64_t layer);

    bool isOpen() const;  // depends on the progress in the climb tower
    int64_t starsOf(int64_t layer) const;
    const tower::Occupant* holderOf(int64_t layer) const;  // null if nobody holds it
    Attempts attempts() const;
    bool isClaimed(int64_t type, int64_t index) const;

    bool reddotPurTower() const;
    bool checkReddot() const { return reddotPriceType(FREE) || reddotPriceType(PASS); }
    bool reddotPriceType(int64_t type) const;  // a star reward of this type can be claimed

private:
    void initData(const tower::MSG_TOWER_PURGATORY_OPEN_RESP&);
    void initTask(const tower::MSG_TOWER_PURGATORY_TASKOPEN_RESP&);
    void initStar(const tower::MSG_TOWER_PURGATORY_STAR_RESP&);
    void takeHolder(const tower::Occupant&);
    template <class Answer>
    void takeCountsFrom();
};

extern Module<TowerPurgatoryState> TowerPurgatoryCache;
