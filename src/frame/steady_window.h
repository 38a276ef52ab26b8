#pragma once
#include "frame/ui_base.h"

// When an open window changes its height, for an answer or another tab, what the player has last tapped in it stays
// under his finger, or where that is gone the nearer edge in its place.
class SteadyWindows {
public:
    void tapped(UIBase& screen, Node& widget);
    void arranged();  // everything has taken its new place
    void centre();    // the stage has another shape

private:
    struct Held {
        ScreenRef screen;
        Node* window;        // a part of the screen
        const Node* widget;  // that was tapped
        float foot, height;
        float at = 0;     // how high in the window it stands
        float moved = 0;  // from where it would stand
    };
    std::vector<Held> _all;
};
