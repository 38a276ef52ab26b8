#include "platform/widgets/stage.h"

#include <algorithm>
#include <utility>

#include "platform/text/text_flow.h"
#include "platform/widgets/scroller.h"

using Kind = Node::Kind;

static Stage* running = nullptr;
Stage* Stage::current() { return running; }

Stage::Stage(Size size) {
    running = this;
    root.name = "stage";
    root.layOut(size);
}

Stage::~Stage() {
    root.clear();
    while (!_removed.empty()) std::exchange(_removed, {});
    running = nullptr;
}

void Stage::setSize(Size size) { root.layOut(size); }

void Stage::frame(double seconds) {
    _schedule.newFrame();
    for (const Fn& input : std::exchange(_input, {})) guarded(input, "the player");
    if (services) guarded(services, "the services");
    _schedule.advance(seconds);
    Node* node = nullptr;
    bool on = false;
    const Fn step = [&] { on = node->step(seconds); };  // only one object, since creating a function allocates memory
    for (size_t i = 0; i < _awake.size(); i++) {        // a step may wake others, or end them
        node = _awake[i];
        on = false;
        if (node) guarded(step, *node);
        if (!on && node && _awake[i] == node) {
            node->_awake = false;
            _awake[i] = nullptr;
        }
    }
    _awake.erase(std::remove(_awake.begin(), _awake.end(), nullptr), _awake.end());
    if (update) guarded([&] { update(seconds); }, "the screens");
    arrange();
    while (!_removed.empty()) std::exchange(_removed, {});  // destroying a widget may remove others
}

void Stage::arrange() {
    // Drawing a list's cells can change the list's size, and with it the widgets around the list.
    for (int round = 0; round < 4 && (root._changed || root._changedBelow); round++) {
        root.layOut(root._size);
        for (Node* list : std::exchange(_resized, {})) list->changed();
    }
}

// When an answer redraws the screen, a widget may be replaced by a new one while the finger is on it. The tap then
// counts for the new widget if it has the same names in its path and all replaced texts are the same. This doesn't
// apply when the whole screen was replaced.
namespace {
struct Replaced {
    std::vector<std::string> names;  // from the widget up to the outermost removed one
    std::string words;               // all texts in the removed widgets

    explicit Replaced(const Node& widget) {
        const Node* gone = &widget;
        for (names.push_back(gone->name); gone->parent; names.push_back(gone->name)) gone = gone->parent;
        if (gone->companion) names.clear();
        addWords(*gone, words);
    }

    bool by(const Node* widget) const {
        for (size_t i = 0; i < names.size(); i++, widget = widget->parent) {
            if (!widget || widget->name != names[i]) return false;
            if (i + 1 < names.size()) continue;
            std::string now;
            addWords(*widget, now);
            return now == words;
        }
        return false;
    }

    static void addWords(const Node& node, std::string& to) {
        to += node.text() + "\n";
        for (const auto& child : node.children) addWords(*child, to);
    }
};
}  // namespace

static std::optional<Replaced> replaced;  // describes the touched widget after it was removed

void Stage::forget(Node& node) {
    if (_touched == &node) {
        _touched = nullptr;
        replaced.emplace(node);
    }
    if (_scrolling == &node) _scrolling = nullptr;
    if (_focused == &node) {
        _focused = nullptr;
        if (onFocus) guarded([&] { onFocus(nullptr); }, "the frame");
    }
    if (node._awake) std::replace(_awake.begin(), _awake.end(), &node, static_cast<Node*>(nullptr));
    if (!_filters.empty()) removeFilter(node);
    if (!_resized.empty()) _resized.erase(std::remove(_resized.begin(), _resized.end(), &node), _resized.end());
}

// --- touches -------------------------------------------------------------------------------------------------------
static bool inside(Size size, Point at) { return at.x >= 0 && at.y >= 0 && at.x <= size.width && at.y <= size.height; }
bool Node::covers(Point onStage) const { return inside(size(), fromStage(onStage)); }

Node* Node::hit(Point inParent) {
    if (!_state.visible || _state.scale.x == 0 || _state.scale.y == 0) return nullptr;
    const Point at = toParent().inverse()(inParent);
    const bool in = inside(_size, at);
    if (_state.clips && !in) return nullptr;
    for (auto child = children.rbegin(); child != children.rend(); ++child)
        if (Node* found = (*child)->hit(at)) return found;
    if (!in || !_state.touchable) return nullptr;
    if (!_scroller || (_handlers && (_handlers->tap || _handlers->touch))) return this;
    const Point room = _scroller->room();  // a list that can't scroll lets touches through
    return room.x > 0 || room.y > 0 ? this : nullptr;
}

Node* Stage::hit(Point at) { return root.hit(at); }

void Stage::setFilter(Node& owner, std::function<bool(const Touch&)> filter) {
    removeFilter(owner);
    _filters.emplace_back(&owner, std::make_shared<Filter>(std::move(filter)));
}

void Stage::removeFilter(Node& owner) {
    _filters.erase(std::remove_if(_filters.begin(), _filters.end(), [&](auto& f) { return f.first == &owner; }),
                   _filters.end());
}

bool Stage::passes() {
    bool on = true;
    const auto filters = _filters;  // a filter may end itself or others
    for (const auto& [owner, filter] : filters) guarded([&, run = filter] { on &= (*run)(_touch); }, "a touch filter");
    return on;
}

void Stage::touch(Touch::Phase phase, Point at) {
    _input.push_back([=, this] { deliver(phase, at); });
}

namespace {
// A tap is judged by the place where the widget was when the finger went down, even if the widget grows or moves
// meanwhile. Only if it was scrolled must it still be under the finger.
struct Stand {
    Transform toStage;
    Size size;
    Point scrolled;
    bool shown = true;

    explicit Stand(const Node& widget) : size(widget.size()) {
        for (const Node* node = &widget; node; node = node->parent) {
            toStage = node->toParent() * toStage;
            shown &= node->visible();
            scrolled.x += node->scrolledBoth().x;
            scrolled.y += node->scrolledBoth().y;
        }
    }

    bool isTapped(const Node& widget, Point at) const {
        const Stand now(widget);
        if (!now.shown || !widget.touchable()) return false;
        const bool stays = now.scrolled.x == scrolled.x && now.scrolled.y == scrolled.y;
        return stays ? inside(size, toStage.inverse()(at)) : widget.covers(at);
    }
};
}  // namespace

static std::optional<Stand> stood;  // of the touched widget

void Stage::press(bool on) {
    if (_touched) _touched->_pressed = on;
}

void Stage::tell() {
    if (!_touched || !_touched->_handlers || !_touched->_handlers->touch) return;
    const auto run = _touched->_handlers->touch;
    guarded([&] { run(_touch); }, *_touched);
}

void Stage::deliver(Touch::Phase phase, Point at) {
    const Point before = _touch.at;
    if (phase == Touch::Began) {
        if (_down) deliver(Touch::Cancelled, before);  // only one finger counts
        _touch.started = at;
        _tappable = true;
        replaced.reset();
    } else if (!_down)
        return;
    _touch.phase = phase;
    _touch.at = at;
    _down = phase == Touch::Began || phase == Touch::Moved;
    const bool passed = passes();
    if (phase == Touch::Ended) _tappable &= passed;
    if (phase == Touch::Began)
        fingerDown(passed);
    else if (_scrolling && phase == Touch::Moved)
        _scrolling->_scroller->drag({at.x - before.x, at.y - before.y});
    else if (_scrolling)
        std::exchange(_scrolling, nullptr)->_scroller->release();
    else if (phase == Touch::Moved)
        fingerMoves();
    else
        fingerUp();
}

void Stage::fingerDown(bool passed) {
    _down = passed;  // a touch that a filter rejects is over for all widgets
    _touched = passed ? hit(_touch.at) : nullptr;
    if (passed && _focused && _focused != _touched) {
        // The tap only closes the keyboard if it hits the area behind the text field, or if the field has a label: the
        // label now shows a number that may have been corrected, and the player must see it before he pays.
        if (_touched && (_touched->covers(_focused->centre()) || !_focused->_state.label.empty())) _tappable = false;
        focus(nullptr);
    }
    for (Node* node = _touched; node; node = node->parent)
        if (node->_scroller && node->_scroller->settles()) {
            node->_scroller->push({});
        } else if (node->_scroller && !node->_scroller->resting()) {
            // The finger stops the scrolling list, and taps nothing.
            node->_scroller->grab();
            _scrolling = node;
            _touched = nullptr;
            return;
        }
    if (_touched) stood.emplace(*_touched);
    press(true);
    if (_touched && _touched->_field) placeCaret();
    tell();
}

void Stage::fingerMoves() {
    const Point way{_touch.at.x - _touch.started.x, _touch.at.y - _touch.started.y};
    for (Node* node = _touched; node; node = node->parent)
        if (node->_scroller && node->_scroller->moves(way)) {
            press(false);
            _touch.phase = Touch::Cancelled;
            tell();
            _touched = nullptr;
            _scrolling = node;
            return node->_scroller->follow(way);
        }
    if (_touched) press(stood->isTapped(*_touched, _touch.at));
    if (_touched && _touched->_field && _selecting) _touched->_field->tap(_touched->fromStage(_touch.at), true);
    tell();
}

void Stage::fingerUp() {
    const bool lifted = _touch.phase == Touch::Ended;  // false: the touch was cancelled
    if (const auto gone = std::exchange(replaced, {}); gone && lifted)
        if (Node* const anew = hit(_touch.at); anew == hit(_touch.started) && gone->by(anew)) {
            if (_tappable) tap(*anew);
            return;
        }
    const bool tapped = lifted && _touched && stood->isTapped(*_touched, _touch.at);
    press(false);
    tell();
    if (tapped && _tappable && _touched) tap(*_touched);
    _touched = nullptr;
}

void Stage::tap(Node& node) {
    const Run* link = node._flow ? node._flow->at(node.fromStage(_touch.at)) : nullptr;
    if (node.kind == Kind::Text && !node._handlers && !link) {  // words right after a box tick it
        const auto& row = node.parent->children;
        const auto own = std::find_if(row.begin(), row.end(), [&node](auto& child) { return child.get() == &node; });
        if (own != row.begin() && own[-1]->kind == Kind::CheckBox) return tap(*own[-1]);
    }
    if (!node._handlers && !link && node.kind != Kind::CheckBox) return;
    if (onTapped) guarded([&] { onTapped(node); }, "the frame");
    if (link && link->tap) {
        const Fn run = link->tap;
        guarded(run, node);
        return;
    }
    const auto handlers = node._handlers ? std::make_unique<Node::Handlers>(*node._handlers) : nullptr;
    if (node.kind == Kind::CheckBox) {
        node._state.checked = !node._state.checked;
        const bool on = node._state.checked;
        if (handlers && handlers->checked) guarded([&] { handlers->checked(on); }, node);
    }
    if (handlers && handlers->tap) guarded(handlers->tap, node);
}

void Stage::wheel(Point at, Point by) {
    _input.push_back([=, this] {
        for (Node* node = hit(at); node; node = node->parent) {
            const Point room = node->_scroller ? node->_scroller->room() : Point{};
            if ((room.x > 0 && by.x != 0) || (room.y > 0 && by.y != 0)) return node->_scroller->push(by);
        }
    });
}

// --- typing --------------------------------------------------------------------------------------------------------
// The first tap begins to type, the next ones move the caret, two in short time select all.
void Stage::placeCaret() {
    TextField& field = *_touched->_field;
    _selecting = _focused == _touched;
    if (!_selecting)
        focus(_touched);
    else if (now() - _placed < .35)
        field.selectAll();
    else
        field.tap(_touched->fromStage(_touch.at), false);
    _placed = now();
}

static Node* labelOf(Node& field, const std::string& name) {
    if (name.empty()) return nullptr;
    for (Node* around = field.parent; around; around = around->parent)
        if (Node* label = around->find(name)) return label;
    return nullptr;
}

// The first text field in this widget, in the order of the layout.
static Node* fieldIn(Node& node) {
    if (!node.visible()) return nullptr;
    if (node.field()) return &node;
    for (auto& child : node.children)
        if (Node* found = fieldIn(*child)) return found;
    return nullptr;
}

static Node* fieldAfter(const Node& field) {
    for (const Node* node = &field; node->parent; node = node->parent) {
        const auto& all = node->parent->children;
        auto next = std::find_if(all.begin(), all.end(), [node](auto& child) { return child.get() == node; });
        while (++next != all.end())
            if (Node* found = fieldIn(**next)) return found;
    }
    return nullptr;
}

void Stage::focus(Node* field) {
    if (field == _focused) return;
    if (Node* before = std::exchange(_focused, nullptr)) {
        before->_field->focus(false);
        const std::string text = before->_state.text;
        if (Node* label = labelOf(*before, before->_state.label)) {
            before->setText("");
            label->setOpacity(1);
        }
        before->changed();
        if (const auto run = before->_handlers ? before->_handlers->typed : nullptr)
            guarded([&] { run(text); }, *before);
    }
    if (field && field->_field) {
        _focused = field;
        field->_field->focus(true);
        field->changed();
        if (Node* label = labelOf(*field, field->_state.label)) label->setOpacity(0);
    }
    if (onFocus) guarded([&] { onFocus(_focused); }, "the frame");
}

void Stage::typeText(std::string_view text) {
    _input.push_back([this, text = std::string(text)] {
        if (_focused) _focused->_field->type(text);
    });
}

void Stage::compose(std::string_view text) {
    _input.push_back([this, text = std::string(text)] {
        if (_focused) _focused->_field->compose(text);
    });
}

void Stage::key(Key key, bool select) {
    _input.push_back([=, this] {
        if (!_focused) {
            if (onKey) guarded([&] { onKey(key); }, "the frame");
            return;
        }
        const bool line = key == Key::Enter && _focused->_state.arrangement.wrap;
        if (key == Key::Escape) return focus(nullptr);
        if (key == Key::Tab || (key == Key::Enter && !line)) {
            const Fn enter = key == Key::Enter && _focused->_handlers ? _focused->_handlers->enter : nullptr;
            const Node& field = *_focused;
            focus(fieldAfter(*_focused));
            if (enter) guarded(enter, field);
            return;
        }
        if (line)
            _focused->_field->type("\n");
        else
            _focused->_field->key(key, select);
    });
}
