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
    knob->onDrag([this, chosen](float x) {
        if (most <= 0) return;
        const float step = panel->width / float(most);
        const float along = std::clamp(x - panel->x, step, panel->width);
        chosen(std::max<int64_t>(1, int64_t(along / step)));
    });
}
void QuantitySlider::draw(int64_t now, int64_t limit) {
    current = now, most = limit;
    if (!panel) return;
    const double part = most > 0 ? double(current) / double(most) : 0;
    knob->setPosition(panel->x + float(int(part * panel->width)), knob->y);
    bar->setPercent(part * 100);
}
