#include "platform/xml.h"

#include <algorithm>

#include "platform/device/files.h"
#include "platform/words.h"

XmlFile::XmlFile(std::string_view path) : _name(path), _text(contentOf(_name)) {
    parse();
    if (root()) return;
    if (const std::string installed = installedInstead(_name); !installed.empty()) *this = XmlFile(installed);
}

XmlFile::XmlFile(std::string_view name, std::string text) : _name(name), _text(std::move(text)) { parse(); }

XmlFile XmlFile::stored(std::string_view given) {
    const std::string file = g_getdecode(given);
    return file.empty() ? XmlFile(given, "") : XmlFile(file);
}

void XmlFile::parse() {
    if (_text.empty()) return report({_name, " is missing or empty"});
    const pugi::xml_parse_result result = _document.load_buffer(_text.data(), _text.size());
    if (!result) {
        report({placeAt(result.offset), ": ", result.description()});
        _document.reset();
    }
}

std::string XmlFile::place(pugi::xml_node node) const {
    while (node && node.offset_debug() < 0)  // a copy: beside or in what has been read
        node = node.previous_sibling() ? node.previous_sibling() : node.parent();
    return placeAt(node.offset_debug());
}

std::string XmlFile::placeAt(ptrdiff_t offset) const {
    const size_t end = std::min(size_t(std::max<ptrdiff_t>(offset, 0)), _text.size());
    const auto lines = std::count(_text.begin(), _text.begin() + ptrdiff_t(end), '\n');
    return _name + ":" + std::to_string(lines + 1);
}
