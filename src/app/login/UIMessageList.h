#pragma once
#include <functional>
#include <string>

// Messages that concern the whole login rather than one screen: replays, rewards, the marquee, the strong guide. They
// are taken before the state modules and the screens see them. What others ask of it:
extern bool g_isNotOpenFight;  // set by a screen that only reads a replay: it is not played
