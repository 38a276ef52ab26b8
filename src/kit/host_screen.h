#pragma once
#include "frame/ui_base.h"

// A screen whose pages are separate classes. The pages use these functions of the screen, so their handlers, questions
// and requests end with it.
class HostScreen : public UIBase {
public:
    using UIBase::addReddot;
    using UIBase::bound;
    using UIBase::confirm;
    using UIBase::delayFunc;
    using UIBase::drawOn;
    using UIBase::isPending;
    using UIBase::on;
    using UIBase::remReddot;
    using UIBase::submit;
};
