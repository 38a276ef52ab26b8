#include "kit/growth.h"

#include "frame/texts.h"
#include "platform/widgets/stage.h"

static constexpr int REPEATING = 7301;  // the tag of the button's timer

GrowthButton::GrowthButton(Node& button, std::function<GrowthStep()> step, Fn send, Short told)
    : _button(button), _step(std::move(step)), _send(std::move(send)), _short(told) {
    _button.onTouch([this](const Touch& touch) { touched(touch); });
    _button.onTap([this] {
        const bool justRepeated = Stage::current()->now() - _lastRepeat < .01;
        if (!justRepeated && !_refusedWhileHeld) press();
    });
}

void GrowthButton::draw() {
    const GrowthStep step = _step();
    _button.setGrey(!step.refusal.empty() || (step.top && !atTop));
    if (costPanel) drawCost(costPanel->setVisible(!step.top), step.cost);
}

void GrowthButton::press() {
    if (pressed) pressed();
    const GrowthStep step = _step();
    if (!step.top && step.refusal.empty() && holds(step.cost)) return _send();
    stop();
    if (!step.refusal.empty()) {
        g_openTips(step.refusal);
    } else if (step.top) {
        if (atTop)
            atTop();
        else
            g_showTipsById(206 /*已满级*/);
    } else {
        tellShort(_short, step.cost);
    }
}

void GrowthButton::touched(const Touch& touch) {
    if (touch.phase == Touch::Began) _refusedWhileHeld = false;
    if (_repeat != Repeat::Held || touch.phase == Touch::Moved) return;
    stop();
    if (touch.phase != Touch::Began) return;
    _running = true;
    const auto again = [this] {
        _lastRepeat = Stage::current()->now();
        press();
        _refusedWhileHeld = !_running;
    };
    _button.every(_seconds, again, REPEATING);
}

void GrowthButton::start() {
    stop();
    _running = true;
    const auto again = [this] { press(); };
    if (_repeat == Repeat::Timed) _button.every(_seconds, again, REPEATING);
    press();
}

void GrowthButton::answered() {
    const auto again = [this] { press(); };
    if (_running && _repeat == Repeat::AfterAnswer) _button.after(_seconds, again, REPEATING);
}

void GrowthButton::stop() {
    _running = false;
    _button.stop(REPEATING);
}
