#include "kit/cooldown.h"

#include "frame/time.h"

static constexpr int COUNTING = 7302;

Cooldown::Cooldown(Node& button, Node& label, std::string words, Counting counting)
    : _button(button), _label(label), _words(std::move(words)), _counting(std::move(counting)) {
    draw();
}

void Cooldown::start(int64_t seconds) {
    _end = deviceTime() + seconds;
    _button.stop(COUNTING);
    _button.every(
        0, [this] { draw(); }, COUNTING);
    draw();
}

bool Cooldown::running() const { return deviceTime() < _end; }

void Cooldown::draw() {
    const int64_t left = _end - deviceTime();
    _button.setGrey(left > 0);
    _label.setText(left <= 0 ? Words(_words) : _counting ? _counting(left) : Words{left, "s"});
    if (left <= 0) _button.stop(COUNTING);
}
