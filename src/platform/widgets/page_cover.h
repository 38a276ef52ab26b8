#pragma once
#include <algorithm>
#include <utility>
#include <vector>

#include "platform/paint/canvas.h"
#include "platform/widgets/node.h"

// Avoids drawing what is hidden below a page that covers the whole canvas. Most pages stay for many frames. So each
// frame starts drawing at the widget that covered the canvas in the last frame.
class PageCover {
public:
    bool below() const { return _next < _way.size(); }  // what is drawn now will be covered

    // False if this widget and everything in it lie below the cover.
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

    // Call it when a widget is destroyed, since a new one may get the same address.
    void forget(const Node& node) {
        if (std::find(_way.begin(), _way.end(), &node) != _way.end()) _way.clear();
    }

    template <class Draw>
    void frame(const Node& root, Canvas& canvas, Draw draw) {
        // So often, in frames, everything below the cover is marked as used. Otherwise its pictures would be freed
        // first.
        constexpr int ONCE_IN = 64;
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
        if (!_found && !_way.empty()) {  // the cover has disappeared: draw everything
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
    std::vector<const Node*> _way;  // the widgets from the root to the cover
    size_t _next = 0;
    unsigned _frames = 0;
};

inline PageCover pageCover;
