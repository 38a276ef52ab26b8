#pragma once
#include "tables/treasure.h"

// Treasures, and the suits that they form. A suit has a kind and a star.
std::string treasureName(int64_t configid);  // with its grade: "[珍品]晨露灯座"
std::string suitName(int64_t kind);          // "晨露"
std::string suitPicture(int64_t kind);

struct SuitStep {
    enum Kind : int64_t { OfAttribute = 1, OfSkill };
    int64_t pieces = 0, kind = 0, id = 0, value = 0;
};

std::vector<SuitStep> suitSteps(int64_t kind, int64_t star);

// A suit as pages show it. star: the lowest of the worn pieces; pieces: what the reached step requires.
struct ActiveSuit {
    int64_t kind = 0, star = 0, pieces = 0;
};

std::vector<ActiveSuit> activeSuits(const std::vector<int64_t>& wornConfigids);

// The text that describes active suits: the caption, and a line for each suit.
std::string activeSuitCaption();
std::string activeSuitLine(const ActiveSuit&);
