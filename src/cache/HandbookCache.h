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
    // Asks for a reward that waits. It is booked for this hero, whatever is open when the answer comes.
    void claim(int64_t configid, Fn granted);

    bool reddotHandbook() const;
    bool reddotHandbookRace(int64_t race) const;                    // 6 for all
    bool reddotHandbookHero(int64_t configid, int64_t star) const;  // only the highest star in the book has it

private:
    void initData(const std::vector<hero::HandbookEntry>&);
};
extern Module<HandbookState> HandbookCache;
