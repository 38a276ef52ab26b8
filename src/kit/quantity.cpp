#include "kit/quantity.h"

#include <algorithm>

#include "frame/numbers.h"
#include "frame/texts.h"
#include "kit/follow.h"

Quantity::Quantity(Node& screen, Fn changed)
    : _screen(screen), _changed(std::move(changed)), _slider(screen, [this](int64_t number) { set(number); }) {
    on("minus", [this] { want(_value - 1, stepsTell); });
    on("plus", [this] { want(_value + 1, stepsTell); });
    on("least", [this] { set(_least); });
    on("most", [this] { set(_most); });
    if (Node* field = screen.role("field")) field->onTyped([this](const std::string& text) { typed(text); });
}

void Quantity::on(const char* role, Fn tapped) {
    if (Node* button = _screen.role(role)) button->onTap(std::move(tapped));
}

void Quantity::range(int64_t least, int64_t most) {
    _least = least;
    _most = std::max(least, most);
    set(_value);
}

void Quantity::upTo(std::function<int64_t()> most) {
    follow(_screen, std::move(most), [this](int64_t now) { range(std::min<int64_t>(now, 1), now); });
}

void Quantity::set(int64_t number) {
    _value = within(number, _least, _most);
    draw();
    if (_changed) _changed();
}

void Quantity::want(int64_t number, bool tells) {
    const TextId toast = number < _least ? lowToast : number > _most ? highToast : 0;
    if (toast && tells) g_showTipsById(toast);
    set(number);
}

void Quantity::typed(const std::string& text) {
    const std::optional<int64_t> number = g_wholeNumber(text);
    if (!number) g_showTipsById(904 /*请输入数字*/);
    if (!number || text.empty()) return set(_least);
    want(*number, true);
}

void Quantity::draw() {
    const auto grey = [this](const char* role, bool on) {
        if (Node* button = _screen.role(role)) button->setGrey(on);
    };
    for (const char* role : {"minus", "least"}) grey(role, _value <= _least);
    for (const char* role : {"plus", "most"}) grey(role, _value >= _most);
    if (Node* number = _screen.role("number")) number->setText(_value);
    _slider.draw(_value, _most);
}
