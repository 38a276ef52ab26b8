#include "platform/widgets/scroller.h"

#include <algorithm>
#include <cmath>

#include "platform/widgets/arranger.h"
#include "platform/widgets/complaint.h"
#include "platform/widgets/stage.h"

using Kind = Node::Kind;

static constexpr float EMPTY_HEIGHT = 230;  // the height of the picture and text of an empty list
static constexpr float SLIP = 16;           // a finger that moves less than this still taps

bool Scroller::across() const { return _view.kind == Kind::PageView || _view.arrangement().across; }

Point Scroller::shift() const { return {-_at.x, _view._size.height - _content.height + _at.y}; }

Point Scroller::room() const {
    const Point all{std::max(0.f, _content.width - _view._size.width),
                    std::max(0.f, _content.height - _view._size.height)};
    if (_view.kind == Kind::ScrollView) return all;
    return across() ? Point{all.x, 0} : Point{0, all.y};
}

bool Scroller::moves(Point by) const {
    if (!_view.touchable()) return false;
    const Point most = room();
    const float x = std::fabs(by.x), y = std::fabs(by.y);
    return (most.x > 0 && x > SLIP && (x >= y || most.y > 0)) || (most.y > 0 && y > SLIP && (y >= x || most.x > 0));
}

int Scroller::page() const { return _view._size.width > 0 ? int(std::lround(_at.x / _view._size.width)) : 0; }

void Scroller::moveTo(Point to) {
    if (to.x == _at.x && to.y == _at.y) return;
    _at = to;
    if (draw) _view.changedInside();
    if (_view._handlers && _view._handlers->moved) {
        const Fn run = _view._handlers->moved;
        guarded(run, _view);
    }
}

// --- the finger ----------------------------------------------------------------------------------------------------
void Scroller::grab() {
    _held = true;
    _glide = 0;
    _speed = _dragged = {};
    _view.awake();
}

void Scroller::follow(Point way) {
    const auto beyondSlip = [](float by) { return by - std::clamp(by, -SLIP, SLIP); };
    grab();
    drag({beyondSlip(way.x), beyondSlip(way.y)});
}

void Scroller::drag(Point by) {
    const Point most = room();
    const auto moved = [](float at, float by, float most) {
        const bool outside = (at < 0 && by < 0) || (at > most && by > 0);
        return at + (outside ? by / 3 : by);
    };
    const Point to{most.x > 0 ? moved(_at.x, -by.x, most.x) : _at.x, most.y > 0 ? moved(_at.y, by.y, most.y) : _at.y};
    _dragged = {_dragged.x + to.x - _at.x, _dragged.y + to.y - _at.y};
    moveTo(to);
}

void Scroller::release() {
    _held = false;
    if (_view.kind != Kind::PageView) return;
    const float wide = _view._size.width, turn = _speed.x > 300 ? .5f : _speed.x < -300 ? -.5f : 0;
    const float page = wide > 0 ? std::round(_at.x / wide + turn) : 0;
    glide({std::clamp(page * wide, 0.f, room().x), 0}, .25);
}

void Scroller::push(Point by) {
    const Point most = room();
    _glide = 0;
    _speed = {};
    moveTo({std::clamp(_at.x - by.x, 0.f, most.x), std::clamp(_at.y + by.y, 0.f, most.y)});
}

void Scroller::glide(Point to, double seconds) {
    _speed = {};
    _glide = 0;
    if (seconds <= 0) return moveTo(to);
    _glide = seconds;
    _glided = 0;
    _from = _at;
    _to = to;
    _view.awake();
}

// Slides on and slows down; beyond an end it is drawn back.
static void slide(float& at, float& speed, float most, float seconds) {
    const float end = std::clamp(at, 0.f, most);
    if (at != end) {
        speed *= std::exp(-25 * seconds);
        at += speed * seconds;
        at += (end - at) * (1 - std::exp(-12 * seconds));
        if (std::fabs(at - end) < .5f && std::fabs(speed) < 20) {
            at = end;
            speed = 0;
        }
        return;
    }
    at += speed * seconds;
    speed *= std::exp(-2.5f * seconds);
    if (std::fabs(speed) < 12) speed = 0;
}

bool Scroller::settles() const {
    constexpr float SEEN = 90;  // units a second; slower movement isn't noticed
    const Point most = room();
    const bool inside = _at.x >= 0 && _at.y >= 0 && _at.x <= most.x && _at.y <= most.y;
    return inside && !_held && _glide <= 0 && std::hypot(_speed.x, _speed.y) < SEEN;
}

bool Scroller::step(double seconds) {
    if (seconds <= 0) return true;
    const float time = float(seconds);
    if (_held) {
        _speed = {(_speed.x + _dragged.x / time) / 2, (_speed.y + _dragged.y / time) / 2};
        _dragged = {};
        return true;
    }
    if (_glide > 0) {
        _glided += seconds;
        const float rest = float(std::max(0., 1 - _glided / _glide)), part = 1 - rest * rest;
        if (rest <= 0) _glide = 0;
        moveTo({_from.x + (_to.x - _from.x) * part, _from.y + (_to.y - _from.y) * part});
        return true;
    }
    Point to = _at;
    const Point most = room();
    slide(to.x, _speed.x, most.x, time);
    slide(to.y, _speed.y, most.y, time);
    const bool moving = to.x != _at.x || to.y != _at.y || !resting();
    moveTo(to);
    return moving;
}

// --- places --------------------------------------------------------------------------------------------------------
void Scroller::arrange() {
    const Size view = _view._size;
    if (draw) return arrangeCells();
    if (_view.kind == Kind::PageView) {
        float x = 0;
        for (auto& child : _view.children) {
            child->layOut(view);
            child->place({x, 0});
            x += view.width;
        }
        _content = {std::max(x, view.width), view.height};
    } else {
        _content = Arranger::content(_view, view);
        Arranger::arrange(_view, _content);
    }
    if (resting()) push({});
}

// --- cells ---------------------------------------------------------------------------------------------------------
Node* Scroller::cell(int index) const {
    for (auto& child : _view.children)
        if (child->_index == index) return child.get();
    return nullptr;
}

void Scroller::redraw(Node& cell) {
    const auto run = draw;  // a copy: the callback may fill the list again
    guarded([&] { (*run)(cell, cell._index); }, _view);
}

void Scroller::make(int index) {
    auto fresh = sample->clone();
    Node& cell = *fresh;
    cell._index = index;
    cell.parent = &_view;
    auto& all = _view.children;
    all.insert(std::find_if(all.begin(), all.end(), [&](auto& other) { return other->_index > index; }),
               std::move(fresh));
    redraw(cell);
}

// On a tablet a row gets more cells of the same width, in proportion to the list's width. Otherwise there would be
// large gaps.
int Scroller::columns(float width) const {
    constexpr float PHONE = 720;
    const Arrangement& own = _view.arrangement();
    const int given = std::max(1, own.columns);
    const Stage* const stage = Stage::current();
    if (!stage || !sample || across() || width <= PHONE || sample->arrangement().width < 0) return given;
    const float more = stage->size().width - PHONE, room = width - own.left - own.right + own.gap;
    return more > 0 && more < room ? std::max(given, int(float(given) * room / (room - more))) : given;
}

Scroller::Grid Scroller::grid(Size view) const {
    const Arrangement &own = _view.arrangement(), &its = sample->arrangement();
    const int columns = this->columns(view.width), rows = (count + columns - 1) / columns;
    if (_view.kind == Kind::PageView) return {1, count, 0, view.height, view.width, true};
    const float breadth = across() ? view.height - own.top - own.bottom : view.width - own.left - own.right;
    const float slot = std::max(0.f, (breadth - own.gap * float(columns - 1)) / float(columns));
    const bool fixed = (across() ? its.width : its.height) >= 0;
    float length = across() ? Arranger::width(*sample) : Arranger::height(*sample, its.width >= 0 ? its.width : slot);
    if (fixed && !across() && its.grow > 0 && rows > 0) {  // the rows grow to fill the free room
        const float share = std::floor((view.height - own.top - own.bottom + own.gap) / float(rows) - own.gap);
        length = std::clamp(share, length, std::round(length * (1 + its.grow)));
    }
    return {columns, rows, own.gap, slot, std::max(1.f, length), fixed};
}

float Scroller::lengthOf(const Grid& all) const {
    float sum = all.gap * float(std::max(0, all.rows - 1));
    for (int row = 0; row < all.rows; row++)
        sum += !all.fixed && size_t(row) < _lengths.size() ? _lengths[size_t(row)] : all.length;
    return sum;
}

float Scroller::naturalWidth() const {
    const Arrangement& own = _view.arrangement();
    return own.left + lengthOf(grid({})) + own.right;
}

float Scroller::naturalHeight(float width) const {
    const Arrangement& own = _view.arrangement();
    const float around = own.top + own.bottom;
    if (across()) {
        const float one = Arranger::height(*sample, Arranger::width(*sample));
        return around + one * float(own.columns) + own.gap * float(own.columns - 1);
    }
    if (!count && !given.empty.empty()) return std::min(EMPTY_HEIGHT, given.tallest);
    return std::min(around + lengthOf(grid({width, 0})), given.tallest);  // then it scrolls
}

float Scroller::roomFor(Node& list) {
    const Arrangement& own = list.arrangement();
    const bool growsByRows = list.kind == Kind::ListView && own.height < 0 && own.grow <= 0 && !own.across;
    return growsByRows ? std::max(0.f, list._scroller->given.tallest - Arranger::height(list, list._size.width)) : 0;
}

void Scroller::measureRows(const Grid& grid) {
    const Arrangement& own = _view.arrangement();
    if (grid.fixed) _lengths.clear();
    _lengths.resize(size_t(grid.rows), grid.length);
    _starts.resize(size_t(grid.rows));
    float at = across() ? own.left : own.top;
    for (size_t row = 0; row < _lengths.size(); row++) {
        _starts[row] = at;
        at += _lengths[row] + grid.gap;
    }
    if (!_lengths.empty()) at -= grid.gap;
    const Size view = _view._size;
    _content = across() ? Size{std::max(view.width, at + own.right), view.height}
                        : Size{view.width, std::max(view.height, at + own.bottom)};
}

bool Scroller::makeCells(const Grid& grid) {
    // Two rows on each side are kept ready.
    const float seen = along(_at), view = across() ? _view._size.width : _view._size.height;
    const auto first = std::upper_bound(_starts.begin(), _starts.end(), seen) - _starts.begin() - 3;
    const auto last = std::lower_bound(_starts.begin(), _starts.end(), seen + view) - _starts.begin() + 2;
    const int from = std::max(0, int(first)) * grid.columns, to = std::min(count, int(last) * grid.columns);
    Stage* stage = Stage::current();
    auto& all = _view.children;
    const auto gone = std::stable_partition(all.begin(), all.end(),
                                            [&](auto& cell) { return cell->_index >= from && cell->_index < to; });
    std::vector<std::unique_ptr<Node>> far(std::make_move_iterator(gone), std::make_move_iterator(all.end()));
    all.erase(gone, all.end());
    for (auto& cell : far) {
        cell->leave();
        cell->parent = nullptr;
        if (stage) stage->_removed.push_back(std::move(cell));
    }
    for (int index = from; index < to; index++)
        if (!cell(index)) make(index);
    if (grid.fixed) return false;

    bool differs = false;
    float above = 0;  // adjusts the scroll position when earlier rows turn out to be longer
    for (auto cell = all.begin(); cell != all.end();) {
        const int row = (*cell)->_index / grid.columns;
        float length = 0;
        for (; cell != all.end() && (*cell)->_index / grid.columns == row; ++cell)
            length = std::max(length, across() ? Arranger::width(**cell) : Arranger::height(**cell, grid.slot));
        float& known = _lengths[size_t(row)];
        if (std::fabs(known - length) < .5f) continue;
        if (_starts[size_t(row)] + known <= seen) above += length - known;
        known = length;
        differs = true;
    }
    along(_at) += above;
    return differs;
}

void Scroller::placeCells(const Grid& grid) {
    const Arrangement& own = _view.arrangement();
    const Size view = _view._size;
    const float step = grid.slot + grid.gap;
    const bool few = own.centre && count < grid.columns;
    const float end = _lengths.empty() ? 0 : _starts.back() + _lengths.back() + (across() ? own.right : own.bottom);
    const float before = own.centre && across() ? std::max(0.f, view.width - end) / 2 : 0;
    for (auto& cell : _view.children) {
        const Arrangement& its = cell->arrangement();
        const size_t row = size_t(cell->_index / grid.columns);
        const float slot =
            float(cell->_index % grid.columns) * step + (few ? float(grid.columns - count) * step / 2 : 0);
        const float start = before + _starts[row], length = _lengths[row];
        if (across()) {
            const float high = its.height >= 0 ? its.height : grid.slot;
            cell->layOut({length, high});
            cell->place({start, _content.height - own.top - slot - (grid.slot + high) / 2});
        } else {
            const float wide = its.width >= 0 ? its.width : grid.slot;
            cell->layOut({wide, length});
            cell->place({own.left + slot + (grid.slot - wide) / 2, _content.height - start - length});
        }
    }
}

void Scroller::arrangeCells() {
    const Grid all = grid(_view._size);
    const auto natural = [&] { return all.fixed ? 0 : across() ? naturalWidth() : naturalHeight(_view._size.width); };
    const float wanted = natural();
    const Point before = room();
    const bool atEnd = count == _arranged && along(_at) > 0 && along(_at) >= (across() ? before.x : before.y) - .5f;
    _arranged = count;
    for (int round = 0; round < 6; round++) {
        measureRows(all);
        if (resting()) {
            const Point most = room();
            if (atEnd) _at = most;  // stay at the end, even if the last rows are longer than estimated
            _at = {std::clamp(_at.x, 0.f, most.x), std::clamp(_at.y, 0.f, most.y)};
        }
        if (!makeCells(all)) break;
    }
    measureRows(all);
    placeCells(all);
    Stage* const stage = Stage::current();
    if (stage && natural() != wanted) stage->_resized.push_back(&_view);
}

Point Scroller::placeOf(int index) const {
    const int row = std::clamp(index / columns(_view._size.width), 0, std::max(0, int(_starts.size()) - 1));
    const float start = _starts.empty() ? 0 : _starts[size_t(row)] - _starts[0];  // below the list's padding
    const Point most = room();
    return across() ? Point{std::min(start, most.x), 0} : Point{0, std::min(start, most.y)};
}

// --- the calls of the widget ---------------------------------------------------------------------------------------
void Node::fillCells(size_t count, std::function<void(Node&, int)> draw) {
    if (!_scroller || (!_scroller->sample && children.empty()))
        return complainOf(*this, " is no list with a cell to copy");
    if (!_scroller->sample) _scroller->sample = children.front()->take();
    if (!_scroller->draw) {  // remove the children that were not made by fillCells
        auto sample = std::move(_scroller->sample);
        clear();
        _scroller->sample = std::move(sample);
    }
    _scroller->count = int(count);
    _scroller->draw = std::make_shared<const std::function<void(Node&, int)>>(std::move(draw));
    if (!_scroller->given.empty.empty()) _state.text = count ? "" : _scroller->given.empty;
    for (size_t i = 0; i < children.size(); i++)
        if (children[i]->_index < int(count)) _scroller->redraw(*children[i]);
    changed();
    _scroller->arrange();
}

Node* Node::cell(int index) { return _scroller ? _scroller->cell(index) : nullptr; }

void Node::redraw(int index) {
    if (Node* one = cell(index)) _scroller->redraw(*one);
}

int Node::cells() const { return _scroller ? _scroller->count : 0; }

void Node::showRow(int index, double seconds) {
    if (!_scroller) return;
    _scroller->glide(_scroller->placeOf(index), seconds);
    if (seconds > 0 || !_scroller->draw) return;
    _scroller->arrange();  // now the estimated lengths are replaced by real ones
    _scroller->glide(_scroller->placeOf(index), 0);
}

void Node::scrollTo(double percent, double seconds) { scrollTo(Point{float(percent), float(percent)}, seconds); }

void Node::scrollTo(Point percent, double seconds) {
    if (!_scroller) return complainOf(*this, {" (", kindName(), ") cannot be scrolled"});
    const Point room = _scroller->room();
    _scroller->glide(
        {room.x * std::clamp(percent.x, 0.f, 100.f) / 100, room.y * std::clamp(percent.y, 0.f, 100.f) / 100}, seconds);
}

Point Node::scrolledBoth() const {
    if (!_scroller) return {};
    const Point at = _scroller->at(), room = _scroller->room();
    return {room.x > 0 ? at.x / room.x * 100 : 0, room.y > 0 ? at.y / room.y * 100 : 0};
}

double Node::scrolled() const {
    const Point both = scrolledBoth();
    return _scroller && _scroller->room().y > 0 ? both.y : both.x;
}

int Node::page() const { return _scroller ? _scroller->page() : 0; }

void Node::showPage(int index) {
    if (_scroller) _scroller->glide({std::clamp(float(index) * _size.width, 0.f, _scroller->room().x), 0}, .3);
}
