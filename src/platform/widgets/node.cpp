#include "platform/widgets/node.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/text/text_flow.h"
#include "platform/widgets/arranger.h"
#include "platform/widgets/complaint.h"
#include "platform/widgets/page_cover.h"
#include "platform/widgets/scroller.h"
#include "platform/widgets/stage.h"
#include "platform/widgets/text_field.h"
#include "platform/widgets/theme.h"

using Kind = Node::Kind;

static constexpr std::string_view KINDS[] = {"Panel",     "Text",       "Image",    "Button",     "CheckBox",
                                             "TextField", "LoadingBar", "ListView", "ScrollView", "PageView"};

std::string_view Node::kindName() const { return KINDS[size_t(kind)]; }

std::optional<Kind> kindNamed(std::string_view name) {
    const auto found = std::find(std::begin(KINDS), std::end(KINDS), name);
    if (found == std::end(KINDS)) return {};
    return Kind(found - std::begin(KINDS));
}

float Touch::distance() const { return std::hypot(at.x - started.x, at.y - started.y); }

Node::Node(Kind kind) : kind(kind) {
    const bool scrolls = kind >= Kind::ListView, corner = scrolls || kind == Kind::Panel;
    _state.anchor = corner ? Point{} : Point{.5f, .5f};
    _state.clips = scrolls || kind == Kind::TextField;
    _state.touchable = scrolls;
    if (scrolls) _scroller = std::make_unique<Scroller>(*this);
    if (kind == Kind::ListView) _state.arrangement.direction = Arrangement::Column;
    if (kind == Kind::TextField) _field = std::make_unique<TextField>(*this);
    setStyle("");
}

Node::~Node() {
    end();
    pageCover.forget(*this);
    companion.reset();
}

void Node::end() {
    Schedule::stopAll(*this);
    if (Stage* stage = Stage::current()) stage->forget(*this);
    _awake = false;
}

void Node::leave() {
    end();
    for (auto& child : children) child->leave();
}

Node::Handlers& Node::handlers() {
    if (!_handlers) _handlers = std::make_unique<Handlers>();
    return *_handlers;
}

// --- what it shows ---
static bool hasWords(Kind kind) {
    return kind == Kind::Text || kind == Kind::Button || kind == Kind::TextField || kind == Kind::LoadingBar;
}

Node& Node::setText(const Words& words) {
    if (!hasWords(kind) && kind != Kind::ListView)  // an empty list shows them
        complainOf(*this, {" (", kindName(), ") shows no text"});
    if (_flow && !_flow->runs.empty()) setRuns({});
    if (_state.text == words.text) return *this;
    _state.text = words.text;
    if (_field) _field->caretToEnd();
    changed();
    return *this;
}

Node& Node::setRuns(std::vector<Run> runs) {
    if (!hasWords(kind)) complainOf(*this, {" (", kindName(), ") shows no text"});
    clear();
    _flow = std::make_unique<TextFlow>();
    _state.text.clear();
    for (Run& run : runs) {
        _state.text += run.text;
        if (run.tap) _state.touchable = true;
        _flow->widgets.push_back(run.node ? &add(std::move(run.node)) : nullptr);
    }
    _flow->runs = std::move(runs);
    changed();
    return *this;
}

Node& Node::setColor(Color color) {
    _state.color = color;
    return *this;
}

Node& Node::setFontSize(float size) {
    _state.fontSize = size;
    changed();
    return *this;
}

Node& Node::setWrap(bool on) {
    _state.arrangement.wrap = on;
    changed();
    return *this;
}

Node& Node::setPicture(const Words& path) {
    _state.picture = path.text;
    return *this;
}

Node& Node::setVisible(bool on) {
    if (_state.visible == on) return *this;
    _state.visible = on;
    if (parent) parent->changed();
    return *this;
}

Node& Node::setGrey(bool on) {
    _state.grey = on;
    return *this;
}

Node& Node::setBright(bool on) {
    _state.bright = on;
    return *this;
}

Node& Node::setPercent(double percent) {
    _state.percent = std::clamp(percent, 0., 100.);
    return *this;
}

Node& Node::setChecked(bool on) {
    _state.checked = on;
    return *this;
}

Node& Node::setDot(bool on, float dx, float dy, int64_t number) {
    _state.dot = {on, dx, dy, number};
    return *this;
}

Node& Node::setStyle(std::string_view names) {
    _state.styles = names;
    _look = &lookOf(kindName(), names);
    _state.touchable |= (*_look)["touch"] == "true";
    changed();
    return *this;
}

// --- where it stands ---
Node& Node::setPosition(Point at) {
    _position = at;
    _state.arrangement.moved = true;
    return *this;
}

Node& Node::setSize(float width, float height) {
    _state.arrangement.width = width, _state.arrangement.height = height;
    _state.arrangement.fill = false;
    changed();
    if (parent)
        parent->changed();
    else
        layOut({width, height});
    return *this;
}

Node& Node::setAnchor(float x, float y) {
    const Point before = _state.anchor;
    _state.anchor = {x, y};
    if (!_state.arrangement.moved)  // it stays where the arrangement has put it
        _position = {_position.x + (x - before.x) * _size.width, _position.y + (y - before.y) * _size.height};
    return *this;
}

Node& Node::setScale(float x, float y) {
    _state.scale = {x, y};
    return *this;
}

Node& Node::setRotation(float degrees) {
    _state.rotation = degrees;
    return *this;
}

Node& Node::setOpacity(float opacity) {
    _state.opacity = std::clamp(opacity, 0.f, 1.f);
    return *this;
}

Node& Node::setTouchable(bool on) {
    _state.touchable = on;
    return *this;
}

Node& Node::setFill() {
    _state.arrangement.fill = true;
    if (parent) parent->changed();
    return *this;
}

Node& Node::setClip(bool on) {
    _state.clips = on;
    return *this;
}

Size Node::wanted(float width) {
    const float wide = width > 0 ? width : Arranger::width(*this);
    return {wide, Arranger::height(*this, wide)};
}

float Node::pressScale() const {
    const bool shrinks = _pressed && taps() && kind != Kind::Button && !_state.arrangement.fill;
    return shrinks ? std::max(.9f, 1 - 8 / _size.width) : 1;
}

Transform Node::toParent() const {
    const Point shift = parent && parent->_scroller ? parent->_scroller->shift() : Point{};
    const Point foot{-_state.anchor.x * _size.width, -_state.anchor.y * _size.height};
    const float x = _position.x + _shift.x + shift.x, y = _position.y + _shift.y + shift.y;
    if (_state.rotation == 0) {
        const Point scale = _state.scale;
        return {scale.x, 0, 0, scale.y, x + foot.x * scale.x, y + foot.y * scale.y};
    }
    return moved(x, y) * turned(-_state.rotation) * scaled(_state.scale.x, _state.scale.y) * moved(foot.x, foot.y);
}

Point Node::toStage(Point inside) const {
    for (const Node* node = this; node; node = node->parent) inside = node->toParent()(inside);
    return inside;
}

Point Node::fromStage(Point at) const { return toParent().inverse()(parent ? parent->fromStage(at) : at); }

// --- the tree ---
Node* Node::find(std::string_view wanted) {
    Node* const own = search(wanted, false);
    return own ? own : search(wanted, true);
}

Node* Node::search(std::string_view wanted, bool everywhere) {
    if (name == wanted) return this;
    for (auto& child : children)
        if (everywhere || !child->embedded)
            if (Node* found = child->search(wanted, everywhere)) return found;
    return nullptr;
}

FoundNode Node::role(std::string_view wanted) {
    if (_state.role == wanted) return {this, *this, wanted};
    for (auto& child : children)
        if (Node* found = child->role(wanted)) return {found, *this, wanted};
    return {nullptr, *this, wanted};
}

Node& FoundNode::operator*() const { return _found ? *_found : _around.inert(_role); }

Node& Node::operator[](const Words& name) {
    const std::string_view wanted = name.text;
    Node* const found = find(wanted);
    return found ? *found : inert(wanted);
}

Node& Node::inert(std::string_view wanted) {
    if (!children.empty() && children.front()->embedded)  // what fills it comes from another layout
        return children.front()->inert(wanted);
    complainOf(*this, {" has no widget ", wanted});
    const size_t end = wanted.find('_');  // names begin with the kind
    auto made = std::make_unique<Node>(kindNamed(wanted.substr(0, end)).value_or(Kind::Button));
    made->name = made->_state.role = wanted;  // it is found the next time
    return add(std::move(made)).setVisible(false);
}

static auto placeFor(std::vector<std::unique_ptr<Node>>& children, int z) {
    return std::upper_bound(children.begin(), children.end(), z, [](int z, auto& other) { return z < other->z(); });
}

Node& Node::add(std::unique_ptr<Node> child, int z) {
    Node& added = *child;
    added.parent = this;
    added._state.z = z;
    children.insert(placeFor(children, z), std::move(child));
    changed();
    return added;
}

Node& Node::setZ(int z) {
    _state.z = z;
    if (!parent) return *this;
    auto& siblings = parent->children;
    const auto own = std::find_if(siblings.begin(), siblings.end(), [&](auto& child) { return child.get() == this; });
    std::unique_ptr<Node> self = std::move(*own);
    siblings.erase(own);
    siblings.insert(placeFor(siblings, z), std::move(self));
    return *this;
}

std::unique_ptr<Node> Node::take() {
    if (!parent) return nullptr;
    auto& siblings = parent->children;
    const auto own = std::find_if(siblings.begin(), siblings.end(), [&](auto& child) { return child.get() == this; });
    std::unique_ptr<Node> self = std::move(*own);
    siblings.erase(own);
    parent->changed();
    parent = nullptr;
    return self;
}

void Node::remove() {
    auto self = take();
    if (!self) return;
    leave();
    if (Stage* stage = Stage::current()) stage->_removed.push_back(std::move(self));
}

void Node::clear() {
    if (_scroller) {
        _scroller->count = 0;
        _scroller->draw = nullptr;
    }
    if (_flow) {
        _flow->runs.clear();
        _flow->widgets.clear();
    }
    Stage* stage = Stage::current();
    auto gone = std::exchange(children, {});
    for (auto& child : gone) {
        child->parent = nullptr;
        child->leave();
        if (stage) stage->_removed.push_back(std::move(child));
    }
    changed();
}

Node& Node::show(std::unique_ptr<Node> child) {
    clear();
    return add(std::move(child));
}

std::unique_ptr<Node> Node::clone() const {
    auto copy = std::make_unique<Node>(kind);
    copy->name = name;
    copy->_state = _state;
    copy->_look = _look;
    copy->_position = _position;
    if (_field) {
        copy->_field->hint = _field->hint;
        copy->_field->most = _field->most;
        copy->_field->secret = _field->secret;
    }
    if (_scroller) copy->_scroller->given = _scroller->given;
    if (_scroller && _scroller->sample) copy->_scroller->sample = _scroller->sample->clone();
    if ((!_scroller || !_scroller->draw) && (!_flow || _flow->runs.empty()))
        for (auto& child : children) copy->add(child->clone(), child->z());
    return copy;
}

Node& Node::setPainter(std::unique_ptr<Painter> painter) {
    _painter = std::move(painter);
    if (_painter) awake();
    return *this;
}

// --- input and time ---
Node& Node::onTap(Fn run) {
    handlers().tap = std::move(run);
    return setTouchable(true);
}

Node& Node::onTouch(std::function<void(const Touch&)> run) {
    handlers().touch = std::move(run);
    return setTouchable(true);
}

Node& Node::onTyped(std::function<void(const std::string&)> run) {
    handlers().typed = std::move(run);
    return *this;
}

Node& Node::onEnter(Fn run) {
    handlers().enter = std::move(run);
    return *this;
}

Node& Node::onChecked(std::function<void(bool)> run) {
    handlers().checked = std::move(run);
    return *this;
}

Node& Node::onMoved(Fn run) {
    handlers().moved = std::move(run);
    return *this;
}

void Node::run(const Action& action, int tag) {
    if (Stage* stage = Stage::current())
        stage->_schedule.start(*this, action, tag);
    else
        complainOf(*this, " runs an action without a stage");
}

void Node::after(double seconds, Fn done, int tag) { run(sequence({wait(seconds), call(std::move(done))}), tag); }

void Node::every(double seconds, Fn done, int tag) {
    run(repeat(sequence({wait(seconds), call(std::move(done))})), tag);
}

void Node::stop(int tag) { Schedule::stop(*this, tag); }
void Node::stopAll() { Schedule::stopAll(*this); }

void Node::awake() {
    if (_awake) return;
    if (Stage* stage = Stage::current()) {
        stage->_awake.push_back(this);
        _awake = true;
    }
}

bool Node::step(double seconds) {
    if (_painter) _painter->step(seconds);
    return (_scroller && _scroller->step(seconds)) || _painter;
}
