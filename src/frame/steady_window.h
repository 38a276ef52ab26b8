#pragma once
#include "frame/ui_base.h"

// An open window may change its height, after an answer or with another tab. The widget that the player has tapped last
// then stays under his finger. If that widget is gone, the nearer edge of the window stays where it is.
class SteadyWindows {
public:
    void tapped(UIBase& screen, Node& widget);
    void arranged();  // call it after the layout of each frame
    void centre();    // call it when the stage has another shape: windows return to their places

private:
    struct Held {
        ScreenRef screen;
        Node* window;        // the part of the screen that may change its height
        const Node* widget;  // that was tapped last; null for a row of a list
        float foot, height;
        float at = 0;     // the widget's y in the window
        float moved = 0;  // how far the window is from its place in the layout
    };

    std::vector<Held> _all;
};
