#include "kit/quantity.h"

#include <algorithm>

#include "frame/numbers.h"
#include "frame/texts.h"

Quantity::Quantity(Node& screen, Fn changed) : _screen(screen), _changed(std::move(changed)) {
    on("minus", [this] { want(_value - 1); });
    on("plus", [this] { want(_value + 1); });
    on("least", [this] { set(_least); });
    on("most", [this] { set(_most); });
    if (Node* field = screen.role("field")) field->onTyped([this](const std::string& text) { typed(text); });
    if (Node* knob = screen.role("knob")) knob->onTouch([this](const Touch& touch) { dragged(touch); });
}
void Quantity::on(const char* role, Fn tapped) {
    if (Node* button = _screen.role(role)) button->onTap(std::move(tapped));
}

void Quantity::range(int64_t least, int64_t most) {
    _least = least, _most = std::max(least, most);
    set(_value);
}
void Quantity::set(int64_t number) {
    _value = within(number, _least, _most);
    draw();
    if (_changed) _changed();
}
void Quantity::want(int64_t number) {
    const int64_t toast = number < _least ? lowToast : number > _most ? highToast : 0;
    if (toast) g_showTipsById(toast);
    set(number);
}
void Quantity::typed(const std::string& text) {
    const std::optional<int64_t> number = g_wholeNumber(text);
    if (!number) g_showTipsById(904);
    if (!number || text.empty()) return set(_least);
    want(*number);
}
void Quantity::dragged(const Touch& touch) {
    Node* const track = _screen.role("track");
    if (!track || _most <= 0 || touch.phase != Touch::Moved) return;
    const float part = track->fromStage(touch.at).x / std::max(1.f, track->size().width);
    set(int64_t(std::clamp(part, 0.f, 1.f) * float(_most)));
}

void Quantity::draw() {
    const auto grey = [this](const char* role, bool on) {
        if (Node* button = _screen.role(role)) button->setGrey(on);
    };
    for (const char* role : {"minus", "least"}) grey(role, _value <= _least);
    for (const char* role : {"plus", "most"}) grey(role, _value >= _most);
    if (Node* number = _screen.role("number")) number->setText(_value);
    const double part = _most > 0 ? double(_value) / double(_most) : 0;
    if (Node* bar = _screen.role("bar")) bar->setPercent(part * 100);
    Node *const knob = _screen.role("knob"), *const track = _screen.role("track");
    if (!knob || !track) return;
    const Point at = track->toStage({float(part) * track->size().width, 0});
    knob->setPosition(knob->parent->fromStage(at).x, knob->position().y);
}
