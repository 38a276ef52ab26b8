#include "frame/frame.h"

// Which camp beats which. All of it is in the layout.
class UIMyHeroSubdue : public UIBase {};
SCREEN(UIMyHeroSubdue)
