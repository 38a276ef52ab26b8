#pragma once
#include "cache/TopCompetitionCache.h"
#include "platform/widgets/node.h"
#include "tables/ids.h"
#include "tables/table.h"

class UIBase;

// What the screens of the supreme competition share: tiers and tries.

using Supreme = TopCompetitionState;

int64_t topTier();
std::string tierName(int64_t tier);
std::string tierPicture(int64_t tier);
std::vector<item::Award> rewardsOfPairs(List);
void drawTier(Node& panel, int64_t tier);  // roles "emblem" and "tier"
// Roles "filled" and "cushion" (bars) and "score". True while protection points are left.
bool drawScore(Node& panel, int64_t tier, int64_t score);
// "Image_round_1" to 3 with the roles "won" and "lost"; a series of one match has the middle one alone.
void drawSeries(Node& panel, int64_t tier, const std::vector<int64_t>& results);

// The day's rank matches or peak challenges.
struct Tries {
    int64_t left, bought;
    Privilege granted, sold;
    int64_t priceRow;

    static Tries ofTiers();
    static Tries ofPeak();
    int64_t perDay() const;
    int64_t buyable() const;       // at the highest VIP level
    void draw(Node& panel) const;  // "Text_num" and "Text_last_num"
    // Asks with that text, and runs `buy` after OK; or tells why none can be bought.
    void offer(UIBase&, TextId question, Fn buy, TextId noneLeft = 2168 /*今日购买次数已用完*/) const;
};

bool refusesAfterClosing();  // true after the peak has closed for the day; tells the player
