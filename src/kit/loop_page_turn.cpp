#include "kit/loop_page_turn.h"

#include <algorithm>

enum Tag { TURNING = 1, SLIDING };

LoopPageTurn& LoopPageTurn::on(Node& view, Pages pages) {
    const std::shared_ptr<LoopPageTurn> made(new LoopPageTurn(view, std::move(pages)));
    view.companion = made;
    return *made;
}

LoopPageTurn::LoopPageTurn(Node& view, Pages pages) : _view(view), _pages(std::move(pages)), _width(view.size().width) {
    const int count = _pages.count;
    for (int i = 0; i < count; i++) {
        const int page = i ? i : count;  // the last one stands before the first
        const Node& pattern = _pages.page ? *_pages.page : *_pages.pages[size_t(page) - 1];
        Node& node = view.add(pattern.clone());
        node.setVisible(true).setAnchor(0, 0).setPosition(float(i) * _width, 0);
        _items.push_back({&node, page, float(i) * _width});
        if (_pages.create) _pages.create(node, page);
    }
    for (int i = 1; _pages.dots && i <= count; i++) {
        Node& dot = _pages.dots->add(std::make_unique<Node>(Node::Kind::Image));
        const Size room = _pages.dots->size();
        dot.setPicture("look/glyph-bullet")
            .setSize(18, 18)
            .setPosition(room.width / float(count) * float(i), room.height);
        _dots.push_back(&dot);
    }
    _current = count;
    if (count < 2) return;
    view.setTouchable(true).onTouch([this](const Touch& touch) { drag(touch); });
    runAuto();
}

int LoopPageTurn::getCurPageIndex() const {
    for (const Item& item : _items)
        if (item.x == 0) return item.page;
    return -1;
}

size_t LoopPageTurn::place() const {
    size_t at = 0;
    while (at + 1 < _items.size() && _items[at].page != _current) at++;
    return at;
}

void LoopPageTurn::runAuto() { run(0); }
void LoopPageTurn::stopRun() { _view.stop(TURNING); }

void LoopPageTurn::run(double first) {
    stopRun();
    const auto turn = call([this] { moveTo((place() + 1) % _items.size()); });
    _view.run(sequence({wait(first), repeat(sequence({turn, wait(_pages.delay)}))}), TURNING);
}

void LoopPageTurn::moveTo(size_t at) {
    constexpr double SLIDE = .25;
    _current = _items[at].page;
    for (size_t i = 0; i < _dots.size(); i++) _dots[i]->setVisible(int(i) + 1 == _current);
    const float way = -_items[at].x;
    if (way == 0) return;
    _settled = false;
    const auto slide = [this, way, done = 0.f](float part) mutable {
        shift(part < 1 ? way * part - done : -_items[place()].x);  // exactly there at the end
        done = way * part;
    };
    _view.stop(SLIDING);
    _view.run(sequence({during(SLIDE, slide), call([this] { recycle(); })}), SLIDING);
}

void LoopPageTurn::shift(float by) {
    for (Item& item : _items) item.node->setPosition(item.x += by, 0);
}

void LoopPageTurn::toEnd() {
    std::rotate(_items.begin(), _items.begin() + 1, _items.end());
    Item& moved = _items.back();
    moved.node->setPosition(moved.x = _items[_items.size() - 2].x + _width, 0);
    if (_pages.update) _pages.update(*moved.node, moved.page);
}

void LoopPageTurn::toFront() {
    std::rotate(_items.begin(), _items.end() - 1, _items.end());
    Item& moved = _items.front();
    moved.node->setPosition(moved.x = _items[1].x - _width, 0);
    if (_pages.update) _pages.update(*moved.node, moved.page);
}

void LoopPageTurn::recycle() {
    _settled = true;
    if (place() + 1 == _items.size())
        toEnd();
    else if (place() == 0)
        toFront();
    if (const int page = getCurPageIndex(); _moveOver && page > 0) _moveOver(page);
}

// While the finger drags, the pages don't turn by themselves.
void LoopPageTurn::drag(const Touch& touch) {
    const float x = _view.fromStage(touch.at).x;
    if (touch.phase == Touch::Began) {
        _dragged = false;
    } else if (touch.phase == Touch::Moved) {
        const float by = x - _touched;
        if (!_dragged) {
            stopRun();
            _view.stop(SLIDING);
        }
        _dragged = true;
        _rightwards = by >= 0;
        shift(by);
        if (_items.front().x > 0) toFront();
        if (_items.back().x < 0) toEnd();
    } else if (_dragged) {
        release();
    }
    _touched = x;
}

void LoopPageTurn::release() {
    _dragged = false;
    if (!_settled) recycle();
    size_t to = _rightwards ? 0 : _items.size() - 1;
    for (size_t i = 0; i < _items.size(); i++)
        if (_rightwards && _items[i].x <= 0)
            to = i;
        else if (!_rightwards && _items[i].x >= 0) {
            to = i;
            break;
        }
    moveTo(to);
    run(_pages.delay);
}
