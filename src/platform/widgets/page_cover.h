#pragma once
#include <algorithm>
#include <utility>
#include <vector>

#include "platform/paint/canvas.h"
#include "platform/widgets/node.h"

// Nothing is seen of what lies below a page, and most pages stay for many frames: each begins with the widget that has
// covered the whole canvas in the frame before.
class PageCover {
public:
    bool below() const { return _next < _way.size(); }  // what is drawn now would be covered
    // False: this widget lies below the cover, with all that is in it.
    bool lets(const Node& node) {
        if (!below()) return true;
        if (_way[_next] != &node) return false;
        _next = node.still() ? _way.size() : _next + 1;
        return true;
    }
    template <class Draw>
    void watch(const Node& node, const Canvas& canvas, Draw draw) {
        const uint32_t covers = canvas.drawn().covers;
        draw();
        if (&canvas == _canvas && canvas.drawn().covers != covers) _found = &node;
    }
    void forget(const Node& node) {  // it is no more: another one may get its address
        if (std::find(_way.begin(), _way.end(), &node) != _way.end()) _way.clear();
    }
    template <class Draw>
    void frame(const Node& root, Canvas& canvas, Draw draw) {
        constexpr int ONCE_IN = 64;  // frames: pictures that nobody uses make room for those below the cover
        if (++_frames % ONCE_IN == 0 && !_way.empty()) {
            const std::vector<const Node*> way = std::exchange(_way, {});
            Canvas::keep(root.size(), draw);
            _way = way;
        }
        const Canvas::Drawn before = canvas.drawn();
        _canvas = &canvas;
        _found = nullptr;
        _next = 0;
        draw(canvas);
        if (!_found && !_way.empty()) {  // it has gone
            canvas.undo(before);
            _way.clear();
            draw(canvas);
        }
        _way.clear();
        for (const Node* node = _found; node; node = node == &root ? nullptr : node->parent)
            _way.insert(_way.begin(), node);
        _canvas = nullptr;
    }

private:
    const Canvas* _canvas = nullptr;
    const Node* _found = nullptr;
    std::vector<const Node*> _way;  // to it from the root
    size_t _next = 0;
    unsigned _frames = 0;
};
inline PageCover pageCover;
