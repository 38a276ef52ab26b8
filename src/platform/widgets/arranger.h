#pragma once
#include "platform/widgets/node.h"

// Measures and places what a widget holds. A widget that did not change is neither measured nor placed again.
class Arranger {
public:
    static float width(Node&);                // the width that the widget wants
    static float height(Node&, float width);  // the height that it needs at this width
    static Size content(Node&, Size view);    // the size of its content, at least that of the view
    static void arrange(Node&, Size inside);  // places its children in a room of this size
    static void raise(Node&, float by);       // moves it up from its arranged place

private:
    using Nodes = std::vector<Node*>;
    static float contentWidth(Node&);
    static float contentHeight(Node&, float width);
    static Nodes flowing(Node&);
    static std::vector<float> widths(const Node&, const Nodes&, float room);
    static std::vector<Nodes> rows(const Node&, const Nodes&, float room);
    static void arrangeRow(Node&, const Nodes&, Rect room);
    static void arrangeColumn(Node&, const Nodes&, Rect room);
    static void arrangeFreely(Node&, const Nodes&, Rect room);
};
