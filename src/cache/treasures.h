#pragma once
#include "tables/treasure.h"

// Treasures and the suits that they form, by kind and star.
std::string treasureName(int64_t configid);  // with its grade: "[珍品]晨露灯座"
std::string suitName(int64_t kind);          // "晨露"
std::string suitPicture(int64_t kind);

struct SuitStep {
    enum Kind : int64_t { OfAttribute = 1, OfSkill };
    int64_t pieces = 0, kind = 0, id = 0, value = 0;
};
std::vector<SuitStep> suitSteps(int64_t kind, int64_t star);

// A suit whose bonus a hero has: at the lowest star among its pieces, and with the pieces of the step it has reached.
struct ActiveSuit {
    int64_t kind = 0, star = 0, pieces = 0;
};
std::vector<ActiveSuit> activeSuits(const std::vector<int64_t>& wornConfigids);

// The words for one: what stands before the lines, and a line.
std::string activeSuitCaption();
std::string activeSuitLine(const ActiveSuit&);
