#pragma once
#include "cache/CompetitionCache.h"
#include "frame/frame.h"
#include "tables/fight.h"
#include "tables/national.h"

// What the screens of the all-hero arena share.

// What the result screen of a series needs from the hub, whose figure stands on the new tier by then.
struct AllHeroHub {
    virtual ~AllHeroHub() = default;
    virtual void setActionPos(bool isUp) = 0;   // puts the figure back on the tier that it came from
    virtual void scrollByIndex(bool isUp) = 0;  // after a rise, brings that tier into view
    virtual void jumpAction() = 0;              // lets the figure jump to the tier of the score
};

std::string arenaPicture(const char* kind, int64_t number);  // ("box_", 2)
std::string scorePicture();
bool isTopTier(int64_t tier);                      // it has no upper end
std::string scoreRange(const TAB_NationalArena&);  // "1800~2399", "6000+"
std::string teamTitle(int64_t index);              // from 0
std::string nameWithZone(int64_t serverid, const std::string& name);
void drawTier(Node& badge, Node& name, int64_t tier);
void drawScoreChange(Node& arrow, Node& label, int64_t change);  // no arrow for 0
void showStandardHero(Node& slot, hero::Hero, bool reliefer = false);

void openArenaScene(const Value& args = {});  // the line-up scene, which leads back to the hub
void startMatch();                            // buys a challenge first where none is left
void offerChallenge(Fn bought = nullptr);     // the question stays open when the screen that asks it closes
