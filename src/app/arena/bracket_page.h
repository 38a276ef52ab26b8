#pragma once
#include "app/arena/variant.h"

// The knock-out of a champion tournament in the screen's "Panel_race": a page for each group, or the finals.
class BracketPage {
public:
    BracketPage(Node& panel, const Variant&, std::function<void(const Match&)> look);
    void showGroups() { _finals = false; }
    void draw();

private:
    Node& _panel;
    Node& _pages = _panel["PageView_match"];
    const Variant& _variant;
    const std::function<void(const Match&)> _look;
    bool _finals = false;

    bool isDecided(const Match&) const;
    void drawTree(Node& area, const std::vector<Match>&, int depth) const;
    void drawGroupTitle();
    void turn(int pages);
};
