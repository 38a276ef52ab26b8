#include "platform/widgets/attributes.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "platform/device/files.h"
#include "platform/widgets/theme.h"

bool isShownIn(std::string_view edition) {
    return edition.empty() || (edition == "marlo") == (folders.edition == "marlo");
}

std::optional<float> numberIn(std::string_view text) {
    if (text.empty() || text.size() > 12 || text.find_first_not_of("+-.0123456789") != text.npos) return {};
    const std::string digits(text);
    char* end;
    const float value = strtof(digits.c_str(), &end);
    if (*end || std::fabs(value) > 100000) return {};
    return value;
}

Attributes::Attributes(const XmlFile& file, pugi::xml_node node, std::initializer_list<std::string_view> known,
                       const Look* look)
    : _file(file), _node(node), _look(look) {
    for (const pugi::xml_attribute given : node.attributes())
        if (std::find(known.begin(), known.end(), given.name()) == known.end())
            complain({"no attribute ", given.name()});
}

void Attributes::complain(const Words& what) const { report({_file.place(_node), ": ", what}); }

std::string Attributes::word(const char* name) const {
    if (const pugi::xml_attribute own = _node.attribute(name)) return own.value();
    return _look ? std::string((*_look)[name]) : std::string();
}

float Attributes::number(const char* name, float missing) const {
    const std::string text = word(name);
    const auto value = numberIn(text);
    if (!value && !text.empty()) complain({"no number: ", name, "=", text});
    return value.value_or(missing);
}

bool Attributes::flag(const char* name, bool missing) const {
    const std::string text = word(name);
    if (text == "true" || text == "false") return text == "true";
    if (!text.empty()) complain({"neither true nor false: ", name, "=", text});
    return missing;
}
