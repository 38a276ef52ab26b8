#include "platform/node.h"

#include <algorithm>
#include <cmath>

Node::Node(std::string kind) : kind(std::move(kind)) {}
Node::~Node() { companion.reset(); }

void Node::changed() {
    for (Node* n = this; n; n = n->parent)
        if (!n->parent) n->width = -1;
}  // the root lays out anew

Node& Node::setText(const Words& words) {
    if (kind != "Text" && kind != "Button" && kind != "TextField") report({name, " (", kind, ") shows no text"});
    if (_text == words.text) return *this;
    _text = words.text;
    changed();
    return *this;
}
Node& Node::setColor(Color color) {
    _color = color;
    return *this;
}
Node& Node::setPicture(const Words& path) {
    picture = path.text;
    return *this;
}
Node& Node::setVisible(bool on) {
    if (_visible != on) {
        _visible = on;
        changed();
    }
    return *this;
}
Node& Node::setGrey(bool on) {
    _grey = on;
    return *this;
}
Node& Node::setBright(bool on) {
    _bright = on;
    return *this;
}
Node& Node::setPercent(double percent) {
    _percent = percent;
    return *this;
}
Node& Node::setPosition(float nx, float ny) {
    x = nx;
    y = ny;
    place.byCode = true;
    return *this;
}
Node& Node::setDot(bool on, float, float) {
    dot = on;
    return *this;
}
Node& Node::onTap(Fn fn) {
    tap = std::move(fn);
    touchable = true;
    return *this;
}
void Node::onTyped(std::function<void(const std::string&)> fn) {
    typed = std::move(fn);
    touchable = true;
}
void Node::onDrag(std::function<void(float)> fn) {
    drag = std::move(fn);
    touchable = true;
}

Node* Node::find(std::string_view wanted) {
    if (name == wanted) return this;
    for (auto& child : children)
        if (Node* found = child->find(wanted)) return found;
    return nullptr;
}
Node& Node::operator[](std::string_view wanted) {
    if (Node* found = find(wanted)) return *found;
    report({name, " has no widget ", wanted});
    auto inert = std::make_unique<Node>("Button");
    inert->setVisible(false);
    inert->name = wanted;
    return add(std::move(inert));
}
Node& Node::add(std::unique_ptr<Node> child) {
    child->parent = this;
    children.push_back(std::move(child));
    changed();
    return *children.back();
}
void Node::clear() {
    children.clear();
    changed();
}
void Node::show(std::unique_ptr<Node> child) {
    clear();
    add(std::move(child));
}

std::unique_ptr<Node> Node::clone() const {
    auto copy = std::make_unique<Node>(kind);
    copy->name = name, copy->picture = picture, copy->place = place, copy->arrange = arrange, copy->gap = gap;
    copy->padding = padding, copy->fontSize = fontSize, copy->columns = columns, copy->wrap = wrap;
    copy->touchable = touchable, copy->look = look, copy->label = label, copy->centre = centre, copy->across = across,
    copy->x = x, copy->y = y, copy->_text = _text, copy->_color = _color;
    copy->_visible = _visible, copy->_grey = _grey, copy->_bright = _bright;
    if (_template)
        copy->_template = _template->clone();
    else
        for (auto& child : children) copy->add(child->clone());
    return copy;
}

// --- lists ---------------------------------------------------------------------------------------------------------
void Node::fillCells(size_t count, std::function<void(Node&, int)> draw) {
    if (!_template) return report({name, " is no list with a template"});
    _count = count, _draw = std::move(draw);
    for (auto& child : children)
        if (size_t(child->columns) < _count) _draw(*child, child->columns);  // `columns` of a cell holds its index
    makeCells();
    changed();
}
Node* Node::cell(int index) {
    for (auto& child : children)
        if (child->columns == index) return child.get();
    return nullptr;
}
void Node::makeCells() {
    if (across) {  // one row, all of it
        const float w = _template->naturalWidth(), all = float(_count) * (w + gap) - gap;
        for (int i = 0; i < int(_count); i++) {
            Node* made = cell(i);
            if (!made) {
                auto fresh = _template->clone();
                fresh->columns = i, fresh->parent = this;
                children.push_back(std::move(fresh));
                made = children.back().get();
                _draw(*made, i);
            }
            made->layOut(w, _template->naturalHeight(w));
            made->x = float(i) * (w + gap) + (centre && all < width ? (width - all) / 2 : 0);
            made->y = (height - made->height) / 2;
        }
        return;
    }
    const float cellWidth = (width - gap * (columns - 1)) / columns;
    const float cellHeight =
        _template->place.height > 0 ? _template->place.height : _template->naturalHeight(cellWidth);
    const float row = cellHeight + gap;
    const int rows = int(_count + columns - 1) / columns;
    _scroll = std::clamp<float>(_scroll, 0, std::max<float>(0, rows * row - gap - height));
    const int first = std::max(0, int((_scroll - 2 * row) / row)) * columns;
    const int last = std::min<int>(int(_count), (int((_scroll + height) / row) + 3) * columns);
    children.erase(std::remove_if(children.begin(), children.end(),
                                  [&](auto& c) { return c->columns < first || c->columns >= last; }),
                   children.end());
    for (int i = first; i < last; i++) {
        Node* made = cell(i);
        if (!made) {
            auto fresh = _template->clone();
            fresh->columns = i, fresh->parent = this;
            children.push_back(std::move(fresh));
            made = children.back().get();
            _draw(*made, i);
        }
        made->layOut(cellWidth, cellHeight);
        made->x = (i % columns) * (cellWidth + gap);
        made->y = height - (i / columns) * row - cellHeight + _scroll;
    }
}

// --- arrangement ---------------------------------------------------------------------------------------------------
static float textWidth(const std::string& text, float size) {
    float width = 0;
    for (unsigned char c : text) width += c < 0x80 ? size / 2 : c >= 0xc0 ? size : 0;
    return width;
}
float Node::textWidth() const { return wrap ? 0 : ::textWidth(_text, fontSize); }
float Node::naturalWidth() const {
    if (place.width >= 0) return place.width;
    if (kind == "Text") return ::textWidth(_text, fontSize);
    float sum = 0, widest = 0;
    int shown = 0;
    for (auto& child : children) {
        if (!child->_visible || child->place.fill) continue;
        const float w = child->naturalWidth();
        sum += w, widest = std::max(widest, w), shown++;
    }
    return 2 * padding + (arrange == Arrange::Row ? sum + gap * std::max(0, shown - 1) : widest);
}
float Node::naturalHeight(float given) const {
    if (place.height >= 0) return place.height;
    if (kind == "Text") {
        const int lines = wrap && given > 0 ? std::max(1, int(std::ceil(::textWidth(_text, fontSize) / given))) : 1;
        return std::ceil(lines * fontSize * 1.4f);
    }
    float sum = 0, tallest = 0;
    int shown = 0;
    for (auto& child : children) {
        if (!child->_visible || child->place.fill) continue;
        const float h = child->naturalHeight(given - 2 * padding);
        sum += h, tallest = std::max(tallest, h), shown++;
    }
    return 2 * padding + (arrange == Arrange::Column ? sum + gap * std::max(0, shown - 1) : tallest);
}
static float aligned(int align, float room, float size) {
    return align < 0 ? 0 : align == 1 ? room - size : (room - size) / 2;
}

void Node::layOut(float w, float h) {
    width = w, height = h;
    if (_template) return makeCells();
    const float innerW = w - 2 * padding, innerH = h - 2 * padding;
    if (arrange == Arrange::Free) {
        for (auto& c : children) {
            if (c->place.fill) {
                c->layOut(w, h);
                c->x = c->y = 0;
                continue;
            }
            const float cw = std::min(c->naturalWidth(), std::max(innerW, c->place.width));
            const float ch = c->naturalHeight(cw);
            c->layOut(cw, ch);
            if (c->place.byCode) continue;
            c->x = padding + aligned(c->place.alignX, innerW, cw) + c->place.x;
            c->y = padding + aligned(c->place.alignY, innerH, ch) + c->place.y;
        }
        return;
    }
    const bool row = arrange == Arrange::Row;
    float used = 0, grow = 0;
    std::vector<Node*> shown;
    for (auto& c : children) {
        if (!c->_visible) continue;
        if (c->place.fill) {
            c->layOut(w, h);
            c->x = c->y = 0;
            continue;
        }
        shown.push_back(c.get());
        grow += c->place.grow;
        if (!c->place.grow) used += row ? c->naturalWidth() : c->naturalHeight(innerW);
    }
    const float room = (row ? innerW : innerH) - used - gap * std::max<int>(0, int(shown.size()) - 1);
    const int spread = row ? place.alignX : place.alignY;  // where the content stands when there is room left
    float at = padding + (grow ? 0 : aligned(row ? spread : spread == 2 ? 0 : -spread, room, 0));
    for (Node* c : shown) {
        const bool stretch = !row && c->place.width < 0 && c->kind != "Button" && c->kind != "Image";
        float cw = row && c->place.grow ? room * c->place.grow / grow : stretch ? innerW : c->naturalWidth();
        float ch = !row && c->place.grow ? room * c->place.grow / grow : c->naturalHeight(cw);
        c->layOut(cw, ch);
        c->x = row ? at : padding + aligned(c->place.alignX, innerW, cw);
        c->y = row ? padding + aligned(c->place.alignY, innerH, ch) : h - at - ch;
        at += (row ? cw : ch) + gap;
    }
}

Node* Node::hit(float px, float py) {
    if (!_visible) return nullptr;
    if (_template && (px < 0 || py < 0 || px > width || py > height)) return nullptr;  // lists clip
    for (auto child = children.rbegin(); child != children.rend(); ++child)
        if (Node* found = (*child)->hit(px - (*child)->x, py - (*child)->y)) return found;
    return touchable && px >= 0 && py >= 0 && px <= width && py <= height ? this : nullptr;
}
