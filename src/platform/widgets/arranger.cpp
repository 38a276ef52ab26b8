#include "platform/widgets/arranger.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "platform/schedule.h"
#include "platform/text/text_flow.h"
#include "platform/widgets/scroller.h"
#include "platform/widgets/text_field.h"
#include "platform/widgets/theme.h"

using Kind = Node::Kind;

static bool isText(const Node& node) { return node.kind == Kind::Text; }

// --- texts ---------------------------------------------------------------------------------------------------------
Font Node::font() const {
    Font font = _look->font;
    if (_state.fontSize > 0) font.size = _state.fontSize;
    const bool pair = _state.text.size() == 6 && uint8_t(_state.text[0]) >= 0xE0 && uint8_t(_state.text[3]) >= 0xE0;
    if (pair) font.spacing = _look->pairSpacing;  // two Chinese letters
    return font;
}

static int textAlign(const Node& node) {
    const Arrangement& own = node.arrangement();
    if (node.kind == Kind::Button) return 0;
    if (own.alignX != Arrangement::NONE) return own.alignX;
    if (node.kind == Kind::TextField) return -1;
    return node.parent && node.parent->arrangement().direction == Arrangement::Column ? -1 : 0;
}

static TextFlow::Style styleOf(const Node& node, const Font& font, float lineHeight) {
    const Arrangement& own = node.arrangement();
    const bool top = own.wrap && own.height >= 0;  // long texts begin at the top
    const bool placed =
        own.alignY != Arrangement::NONE && node.kind != Kind::Button;  // whose label stays in its middle
    return {font, lineHeight, own.wrap, textAlign(node), placed ? own.alignY : top ? 1 : 0};
}

TextFlow& Node::flow() const {
    if (!_flow) _flow = std::make_unique<TextFlow>();
    const Arrangement& own = _state.arrangement;
    // On a button the text may come closer to the edge than the padding says.
    const float closest = kind == Kind::Button ? 12 : 1000;
    const float left = std::min(own.left, closest), right = std::min(own.right, closest);
    Rect box{left, own.bottom, _size.width - left - right, _size.height - own.top - own.bottom};
    TextFlow::Style style = styleOf(*this, font(), _state.lineHeight);
    if (_field && _field->focused() && !own.wrap) {  // moved, not shrunk
        box.x -= _field->shift(box.width);
        box.width = 100000;
        style.alignX = -1;
    }
    if (_field)
        _flow->place(_field->shown(), style, box);
    else
        _flow->place(_state.text, style, box);
    return *_flow;
}

const std::vector<Piece>& Node::pieces() const { return flow().pieces(); }
bool Node::cut() const { return flow().cut(); }

// --- sizes ---------------------------------------------------------------------------------------------------------
void Node::changed() {
    // If a widget is marked already, so are its parents.
    Node* node = this;
    node->_changed = true;
    node->_naturalWidth = node->_heightFor = -1;
    for (; node->parent; node = node->parent) {
        Node& up = *node->parent;
        const Arrangement& own = node->_state.arrangement;
        const bool fixed = own.fill || (own.width >= 0 && own.height >= 0) || node->_index >= 0;
        if (fixed || !node->_changed) {
            if (up._changed || up._changedBelow) return;
            up._changedBelow = true;
        } else {
            if (up._changed && up._naturalWidth < 0 && up._heightFor < 0) return;
            up._changed = true;
            up._naturalWidth = up._heightFor = -1;
        }
    }
}

void Node::changedInside() {
    for (Node* node = this; node && !node->_changedBelow; node = node->parent) node->_changedBelow = true;
}

float Arranger::width(Node& node) {
    const Arrangement& own = node._state.arrangement;
    if (own.width >= 0) return own.width;
    if (node._naturalWidth < 0) {
        const Scroller* scroller = node._scroller.get();
        const bool isRow = scroller && scroller->draw && scroller->count && own.across;
        node._naturalWidth = std::max(own.leastWidth, isRow ? scroller->naturalWidth() : contentWidth(node));
    }
    return node._naturalWidth;
}

float Arranger::height(Node& node, float width) {
    const Arrangement& own = node._state.arrangement;
    if (own.height >= 0) return own.height;
    if (node._heightFor != width) {
        const Scroller* scroller = node._scroller.get();
        float high = scroller && scroller->draw ? scroller->naturalHeight(width) : contentHeight(node, width);
        if (scroller && node.kind != Kind::PageView)
            high = std::max(scroller->given.shortest, std::min(high, scroller->given.tallest));
        node._naturalHeight = high;
        node._heightFor = width;
    }
    return node._naturalHeight;
}

Size Arranger::content(Node& node, Size view) {
    const Arrangement& own = node._state.arrangement;
    const float wide = std::max(view.width, own.across || own.direction == Arrangement::Free ? contentWidth(node) : 0);
    return {wide, std::max(view.height, contentHeight(node, wide))};
}

Arranger::Nodes Arranger::flowing(Node& node) {
    Nodes all;
    for (auto& child : node.children)
        if (child->_state.visible && !child->_state.arrangement.fill) all.push_back(child.get());
    return all;
}

static float gaps(const Node& node, size_t count) {
    return node.arrangement().gap * float(std::max<size_t>(count, 1) - 1);
}

float Arranger::contentWidth(Node& node) {
    const Arrangement& own = node._state.arrangement;
    float widest = 0;
    if (!node._state.text.empty() && node.kind != Kind::TextField) {
        if (!node._flow) node._flow = std::make_unique<TextFlow>();
        const auto style = styleOf(node, node.font(), node._state.lineHeight);
        widest = std::ceil(node._flow->measure(node._state.text, style, 0).width);
    }
    if (!isText(node)) {
        const Nodes all = flowing(node);
        float sum = gaps(node, all.size());
        for (Node* child : all) {
            const float one = width(*child);
            sum += one;
            widest = std::max(widest, one);
        }
        if (own.direction == Arrangement::Row) widest = std::max(widest, sum);
    }
    return own.left + widest + own.right;
}

float Arranger::contentHeight(Node& node, float width) {
    const Arrangement& own = node._state.arrangement;
    const float room = std::max(0.f, width - own.left - own.right);
    float tallest = 0;
    if (isText(node) || (node.kind == Kind::Button && !node._state.text.empty())) {
        if (!node._flow) node._flow = std::make_unique<TextFlow>();
        const auto style = styleOf(node, node.font(), node._state.lineHeight);
        tallest = std::ceil(node._flow->measure(node._state.text, style, room).height);
    }
    if (!isText(node)) {
        const Nodes all = flowing(node);
        if (own.direction == Arrangement::Row) {
            float sum = 0;
            const auto lines = rows(node, all, room);
            for (const Nodes& line : lines) {
                const std::vector<float> wide = widths(node, line, room);
                float highest = 0;
                for (size_t i = 0; i < line.size(); i++) highest = std::max(highest, height(*line[i], wide[i]));
                sum += highest;
            }
            tallest = std::max(tallest, sum + gaps(node, lines.size()));
        } else {
            float sum = gaps(node, all.size());
            for (Node* child : all) {
                const float one = height(*child, std::min(room, std::max(Arranger::width(*child), 0.f)));
                sum += one;
                tallest = std::max(tallest, one);
            }
            if (own.direction == Arrangement::Column) tallest = std::max(tallest, sum);
        }
    }
    return own.top + tallest + own.bottom;
}

// --- places --------------------------------------------------------------------------------------------------------
// The widths of widgets in a row. Free room goes to widgets with `grow`. If there is too little room, texts become
// narrower.
std::vector<float> Arranger::widths(const Node& node, const Nodes& line, float room) {
    std::vector<float> wide;
    float grow = 0, texts = 0, used = gaps(node, line.size());
    for (Node* child : line) {
        const float part = child->_state.arrangement.grow;
        wide.push_back(part > 0 ? 0 : width(*child));
        grow += part;
        used += wide.back();
        if (isText(*child)) texts += wide.back();
    }
    const float left = room - used;
    for (size_t i = 0; i < line.size(); i++) {
        const float part = line[i]->_state.arrangement.grow;
        if (part > 0)
            wide[i] = std::max(0.f, left) * part / grow;
        else if (left < 0 && texts > 0 && isText(*line[i]))
            wide[i] = std::max(0.f, wide[i] + left * wide[i] / texts);
    }
    return wide;
}

std::vector<Arranger::Nodes> Arranger::rows(const Node& node, const Nodes& all, float room) {
    if (!node._state.arrangement.wrap) return {all};
    std::vector<Nodes> lines(1);
    float used = 0;
    for (Node* child : all) {
        const float one = width(*child);
        if (!lines.back().empty() && used + one > room + .01f) {
            lines.emplace_back();
            used = 0;
        }
        lines.back().push_back(child);
        used += one + node._state.arrangement.gap;
    }
    return lines;
}

void Arranger::arrange(Node& node, Size inside) {
    const Arrangement& own = node._state.arrangement;
    for (auto& child : node.children)
        if (child->_state.arrangement.fill) {
            child->layOut(inside);
            if (!child->_state.arrangement.moved) child->place({0, 0});
        }
    const Rect room{own.left, own.bottom, std::max(0.f, inside.width - own.left - own.right),
                    std::max(0.f, inside.height - own.top - own.bottom)};
    const Nodes all = flowing(node);
    if (own.direction == Arrangement::Column)
        arrangeColumn(node, all, room);
    else if (own.direction == Arrangement::Free)
        arrangeFreely(node, all, room);
    else {
        const auto lines = rows(node, all, room.width);
        if (lines.size() == 1) return arrangeRow(node, lines[0], room);
        float top = room.y + room.height;
        for (const Nodes& line : lines) {
            const std::vector<float> wide = widths(node, line, room.width);
            float highest = 0;
            for (size_t i = 0; i < line.size(); i++) highest = std::max(highest, height(*line[i], wide[i]));
            arrangeRow(node, line, {room.x, top - highest, room.width, highest});
            top -= highest + own.gap;
        }
    }
}

void Arranger::raise(Node& node, float by) {
    node._state.arrangement.y += by;
    if (node.parent) node.parent->changed();
}

void Arranger::arrangeRow(Node& node, const Nodes& line, Rect room) {
    const std::vector<float> wide = widths(node, line, room.width);
    const float left = room.width - std::accumulate(wide.begin(), wide.end(), gaps(node, line.size()));
    float x = room.x + aligned(node._state.arrangement.alignX, std::max(0.f, left));
    for (size_t i = 0; i < line.size(); i++) {
        Node& child = *line[i];
        const Arrangement& its = child._state.arrangement;
        const float high = std::min(height(child, wide[i]), std::max(room.height, its.height));
        child.layOut({wide[i], high});
        if (!its.moved) child.place({x + its.x, room.y + aligned(its.alignY, room.height - high) + its.y});
        x += wide[i] + node._state.arrangement.gap;
    }
}

void Arranger::arrangeColumn(Node& node, const Nodes& all, Rect room) {
    float used = gaps(node, all.size()), grow = 0;
    std::vector<Size> sizes;
    for (Node* child : all) {
        const Arrangement& its = child->_state.arrangement;
        const bool asWide =
            its.width < 0 && child->kind != Kind::Button && child->kind != Kind::Image && child->kind != Kind::CheckBox;
        const float wide = asWide ? room.width : width(*child);
        sizes.push_back({wide, its.grow > 0 ? std::max(0.f, its.height) : height(*child, wide)});
        used += sizes.back().height;
        grow += its.grow;
    }
    const float left = room.height - used;
    const bool list = node.kind == Kind::ListView;  // begins at the top
    const int align = list ? 1 : node._state.arrangement.alignY;
    float top = room.y + room.height;
    if (grow <= 0) top -= aligned(align == Arrangement::NONE ? 0 : -align, std::max(0.f, left));
    for (size_t i = 0; i < all.size(); i++) {
        Node& child = *all[i];
        const Arrangement& its = child._state.arrangement;
        if (its.grow > 0) sizes[i].height = std::max(0.f, sizes[i].height + left * its.grow / grow);
        child.layOut(sizes[i]);
        top -= sizes[i].height;
        if (!its.moved) child.place({room.x + aligned(its.alignX, room.width - sizes[i].width) + its.x, top + its.y});
        top -= node._state.arrangement.gap;
    }
}

void Arranger::arrangeFreely(Node&, const Nodes& all, Rect room) {
    for (Node* child : all) {
        const Arrangement& its = child->_state.arrangement;
        const float wide = std::min(width(*child), std::max(room.width, its.width)), high = height(*child, wide);
        child->layOut({wide, high});
        float scale = 1;
        if (child->_look->fitted > 0 && wide > 0 && high > 0 && room.width > 0 && room.height > 0)
            child->setScale(scale = std::min({room.width / wide, room.height / high, child->_look->fitted}));
        const Point pivot{child->_state.anchor.x * wide, child->_state.anchor.y * high};
        if (!its.moved)
            child->place({room.x + aligned(its.alignX, room.width - wide * scale) + pivot.x * (scale - 1) + its.x,
                          room.y + aligned(its.alignY, room.height - high * scale) + pivot.y * (scale - 1) + its.y});
    }
}

void Node::place(Point corner) {
    _position = {corner.x + _state.anchor.x * _size.width, corner.y + _state.anchor.y * _size.height};
}

void Node::layOut(Size size) {
    const bool same = size.width == _size.width && size.height == _size.height;
    if (same && !_changed && !_changedBelow) return;
    _size = size;
    try {
        if (!same || _changed || _scroller) {
            if (_scroller)
                _scroller->arrange();
            else if (_flow && !_flow->runs.empty())
                placeWidgets();
            else
                Arranger::arrange(*this, size);
            for (auto& child : children)  // hidden ones have a size too, code may ask for it
                if (!child->_state.visible && !child->_state.arrangement.fill) {
                    const float wide = Arranger::width(*child);
                    child->layOut({wide, Arranger::height(*child, wide)});
                }
        } else
            for (auto& child : children) child->layOut(child->_size);
    } catch (...) {  // only this widget's arrangement is lost
        reportThrown("the arrangement of " + pathOf(*this));
    }
    _changed = _changedBelow = false;
}

void Node::placeWidgets() {  // places the widgets that stand within the text
    for (const Piece& piece : pieces())
        if (Node* widget = _flow->widgets[size_t(piece.run - _flow->runs.data())]) {
            const float wide = Arranger::width(*widget);
            widget->layOut({wide, Arranger::height(*widget, wide)});
            widget->setScale(wide > 0 ? piece.width / wide : 1);
            widget->place(piece.at);
        }
}
