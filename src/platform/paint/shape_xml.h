#pragma once
#include "platform/paint/shape_groups.h"

class XmlFile;
namespace pugi {
class xml_node;
}

// The elements of res/look/ as they are written; what is wrong in them is reported.
void readOwn(const XmlFile&, pugi::xml_node group, Group&);    // its attributes, without its shapes
void readShape(const XmlFile&, pugi::xml_node shape, Group&);  // adds it; of a <Put> the group is still to be found
bool readPath(const char* text, Shape& into);                  // of absolute M, L, C and Z commands
