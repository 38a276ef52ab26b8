#pragma once
#include "platform/widgets/node.h"

// Pages behind tabs. The tabs are the buttons in the panel of role "tabs", in their order, or those of the bar itself.
//     Tabs tabs{nodes, [this](int64_t page) { drawPage(page); }};
class Tabs {
public:
    // `show` draws a page, counted from 1. Where `may` refuses a tapped one, the old page stays.
    Tabs(Node& bar, std::function<void(int64_t page)> show, std::function<bool(int64_t page)> may = nullptr);

    void select(int64_t page);  // draws it, also when it is the open one
    int64_t page() const { return _page; }
    Node& button(int64_t page);  // one that the bar lacks is reported and inert

private:
    Node& _bar;
    std::vector<Node*> _buttons;
    const std::function<void(int64_t)> _show;
    int64_t _page = 0;
};
