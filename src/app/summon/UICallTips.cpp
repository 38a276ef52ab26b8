#include "frame/frame.h"

// The help of the summoning hall: what each kind of summon can give.
class UICallTips : public UIBase {};
SCREEN(UICallTips)
