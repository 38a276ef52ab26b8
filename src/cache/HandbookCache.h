#pragma once
#include <optional>

#include "frame/state.h"
#include "platform/words.h"
#include "proto/hero.h"

// The kinds of hero that the player has collected, each with one reward for its biography.
struct HandbookState : Listener {
    std::vector<hero::HandbookEntry> bookinfo;

    HandbookState();
    // The field "getreward" or "star" of a hero's entry; none for a hero that has not been collected.
    std::optional<int64_t> getBookvalueByKV(int64_t configid, std::string_view key) const;
    void setBookvalueByKV(int64_t configid, std::string_view key, int64_t value);
    bool isCollected(int64_t configid) const { return getBookvalueByKV(configid, "getreward").has_value(); }
    bool isWaiting(int64_t configid) const { return getBookvalueByKV(configid, "getreward") == 0; }
    // Claims a waiting reward. The answer marks it as claimed, even if the screen has been closed meanwhile.
    void claim(int64_t configid, Fn granted);

    bool reddotHandbook() const;
    bool reddotHandbookRace(int64_t race) const;                    // 6 for all
    bool reddotHandbookHero(int64_t configid, int64_t star) const;  // true only for the hero's highest star in the book

private:
    void initData(const std::vector<hero::HandbookEntry>&);
};

extern Module<HandbookState> HandbookCache;
