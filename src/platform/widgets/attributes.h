#pragma once
#include <initializer_list>
#include <optional>
#include <string>

#include "platform/words.h"
#include "platform/xml.h"

class Look;

// The attributes of an element of a layout; what it does not say comes from its style. Unknown names and values that
// cannot be read are reported by file and line.
class Attributes {
public:
    Attributes(const XmlFile&, pugi::xml_node, std::initializer_list<std::string_view> known, const Look* = nullptr);
    std::string word(const char* name) const;
    float number(const char* name, float missing = 0) const;
    bool flag(const char* name, bool missing = false) const;
    void complain(const Words& what) const;

private:
    const XmlFile& _file;
    pugi::xml_node _node;
    const Look* _look;
};

// For elements with the attribute edition="marlo" or "standard"; true if there is none.
bool isShownIn(std::string_view edition);
std::optional<float> numberIn(std::string_view text);  // a plain decimal number of a sensible size
