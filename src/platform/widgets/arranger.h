#pragma once
#include "platform/widgets/node.h"

// Measures and places what a widget holds. A widget that did not change is neither measured nor placed again.
class Arranger {
public:
    static float width(Node&);                // that it would like to have
    static float height(Node&, float width);  // that it needs then
    static Size content(Node&, Size view);    // what it holds needs, its own size aside
    static void arrange(Node&, Size inside);  // places what it holds in a room of this size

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
