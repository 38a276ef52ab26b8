#include "kit/quantity_slider.h"

#include <algorithm>

QuantitySlider::QuantitySlider(Node& screen, std::function<void(int64_t)> chosen)
    : _panel(screen.find("Panel_slippage")),
      _knob(screen.find("Button_slippage")),
      _bar(screen.find("LoadingBar_slippage")) {
    if (!_panel || !_knob || !_bar) {
        _panel = nullptr;
        return;
    }
    _knob->onTouch([this, chosen](const Touch& touch) {
        if (_most <= 0 || touch.phase != Touch::Moved) return;
        const double width = _panel->size().width;
        const double along = std::clamp<double>(_panel->fromStage(touch.at).x, 0, width);
        chosen(std::max<int64_t>(1, int64_t(along * double(_most) / width)));
    });
}

void QuantitySlider::draw(int64_t now, int64_t limit) {
    _current = now;
    _most = limit;
    if (!_panel) return;
    const double part = _most > 0 ? double(_current) / double(_most) : 0;
    const Point along = _panel->toStage({float(int(part * _panel->size().width)), 0});
    _knob->setPosition(_knob->parent->fromStage(along).x, _knob->position().y);
    _bar->setPercent(part * 100);
}
