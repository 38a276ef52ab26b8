#include "frame/frame.h"

// A popup that has no content yet; nothing leads to it.
class UITreasureFightMeet : public UIBase {};
SCREEN(UITreasureFightMeet)
