#pragma once

class Node;

// True while a widget's text must not be drawn, since its content isn't known yet. src/frame sets this function.
extern bool (*isUnsaid)(const Node&);
