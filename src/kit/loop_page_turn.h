#pragma once
#include <functional>
#include <vector>

#include "platform/widgets/node.h"

// An endless carousel. Its pages turn by themselves or with the finger, and after the last one follows the first.
// `view` is a panel that hides what lies outside of it; each page is as wide. The carousel lives as long as `view`.
//     LoopPageTurn::on(nodes["Panel_banners"], {.count = 3, .delay = 5, .page = &nodes["Panel_banner"], .create = …});
class LoopPageTurn {
public:
    using Draw = std::function<void(Node&, int page)>;  // pages count from 1

    struct Pages {
        int count = 0;
        double delay = 1;                // seconds from one turn to the next
        const Node* page = nullptr;      // copied for each page,
        std::vector<const Node*> pages;  // or one widget for each page
        Node* dots = nullptr;            // where the dot of the current page is shown
        Draw create, update;             // draw a new page; redraw one that moved to the other end
    };

    static LoopPageTurn& on(Node& view, Pages);

    void runAuto();  // turns at once, and then again and again
    void stopRun();
    void setMoveOverFunc(std::function<void(int page)> run) { _moveOver = std::move(run); }  // after each turn
    int getCurPageIndex() const;                                                             // -1 while the pages move

private:
    struct Item {
        Node* node;
        int page;
        float x;
    };

    Node& _view;
    const Pages _pages;
    const float _width;
    std::vector<Item> _items;  // from the left
    std::vector<Node*> _dots;
    int _current = 0;  // the page that was last turned to
    bool _settled = true, _dragged = false, _rightwards = false;
    float _touched = 0;
    std::function<void(int)> _moveOver;

    LoopPageTurn(Node& view, Pages);
    size_t place() const;  // of the current page
    void run(double first);
    void moveTo(size_t);
    void shift(float by);
    void toEnd(), toFront();
    void recycle();
    void drag(const Touch&);
    void release();
};
