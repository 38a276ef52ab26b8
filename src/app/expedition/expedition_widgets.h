#pragma once
#include "cache/ExpeditionCache.h"
#include "frame/frame.h"
#include "kit/icon.h"

// What the expedition's screens share.
namespace expedition {

// The argument `block` of the popups: {blockid, type, btype}.
Value blockArgument(const Block&);
Block blockFrom(const Value&);

std::string propPicture(const Words& suffix);
std::string buildingPicture(const Block&, bool opened);  // only magic circles differ by `opened`

// A cell of "Panel_heroicon", "LoadingBar_hp" and "Image_dead".
void drawFighter(Node& cell, std::unique_ptr<Node> icon, int64_t hpper);
void drawRunHero(Node& cell, const hero::Hero&, bool reliefer = false);  // with its health in the run
void showHeroDetails(const LentHero&);                                   // an own hero has no `item`

}  // namespace expedition
