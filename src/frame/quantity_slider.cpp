#include "frame/quantity_slider.h"

#include <algorithm>

QuantitySlider::QuantitySlider(Node& screen, std::function<void(int64_t)> chosen)
    : panel(screen.find("Panel_slippage")),
      knob(screen.find("Button_slippage")),
      bar(screen.find("LoadingBar_slippage")) {
    if (!panel || !knob || !bar) {
        panel = nullptr;
        return;
    }
    knob->onTouch([this, chosen](const Touch& touch) {
        if (most <= 0 || touch.phase != Touch::Moved) return;
        const float width = panel->size().width, step = width / float(most);
        const float along = std::clamp(panel->fromStage(touch.at).x, step, width);
        chosen(std::max<int64_t>(1, int64_t(along / step)));
    });
}
void QuantitySlider::draw(int64_t now, int64_t limit) {
    current = now, most = limit;
    if (!panel) return;
    const double part = most > 0 ? double(current) / double(most) : 0;
    const Point along = panel->toStage({float(int(part * panel->size().width)), 0});
    knob->setPosition(knob->parent->fromStage(along).x, knob->position().y);
    bar->setPercent(part * 100);
}
