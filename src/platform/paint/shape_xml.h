#pragma once
#include "platform/paint/shape_groups.h"

class XmlFile;

namespace pugi {
class xml_node;
}

// Reads the elements of res/look/. Mistakes in them are reported.
void readOwn(const XmlFile&, pugi::xml_node group, Group&);  // reads the group's attributes, but not its shapes
// Adds a shape to the group; the group of a <Put> is found later.
void readShape(const XmlFile&, pugi::xml_node shape, Group&);
bool readPath(const char* text, Shape& into);  // of absolute M, L, C and Z commands
