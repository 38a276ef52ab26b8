#pragma once
#include "frame/ui_base.h"

// A screen whose pages are classes of their own. They listen, ask and send through it, so all of that ends with it.
class HostScreen : public UIBase {
public:
    using UIBase::addReddot;
    using UIBase::bound;
    using UIBase::confirm;
    using UIBase::delayFunc;
    using UIBase::drawOn;
    using UIBase::isAwaiting;
    using UIBase::on;
    using UIBase::remReddot;
    using UIBase::submit;
};
