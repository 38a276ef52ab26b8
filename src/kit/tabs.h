#pragma once
#include "platform/widgets/node.h"

// Switches between pages with tabs. The tabs are the buttons in the panel of role "tabs", or in `bar` itself if there
// is no such panel. Call `select` to show the first page.
//     Tabs tabs{nodes, [this](int64_t page) { drawPage(page); }};
class Tabs {
public:
    // `show` draws a page; pages count from 1. If `may` returns false for a tapped tab, the old page stays.
    Tabs(Node& bar, std::function<void(int64_t page)> show, std::function<bool(int64_t page)> may = nullptr);

    void select(int64_t page);  // draws the page, even if it is open already
    int64_t page() const { return _page; }
    Node& button(int64_t page);  // a missing one is reported, and does nothing

private:
    Node& _bar;
    std::vector<Node*> _buttons;
    const std::function<void(int64_t)> _show;
    int64_t _page = 0;
};
