#include "platform/xml.h"

#include <algorithm>
#include <utility>

#include "platform/device/files.h"
#include "platform/text/utf8.h"
#include "platform/words.h"

XmlFile::XmlFile(std::string_view path) : _name(path) {
    parse(contentOf(_name));
    if (root()) return;
    if (const std::string installed = installedInstead(_name); !installed.empty()) *this = XmlFile(installed);
}

XmlFile::XmlFile(std::string_view name, std::string text) : _name(name) { parse(std::move(text)); }

XmlFile XmlFile::stored(std::string_view given) {
    const std::string file = g_getdecode(given);
    return file.empty() ? XmlFile(given, "") : XmlFile(file);
}

void XmlFile::parse(std::string text) {
    if (text.empty()) return report({_name, " is missing or empty"});
    for (size_t end = text.find('\n'); end != text.npos; end = text.find('\n', end + 1)) _ends.push_back(end);
    if (const size_t broken = brokenLetter(text); broken != text.npos)
        report({placeAt(ptrdiff_t(broken)), ": the text is not UTF-8"});
    _text = std::make_unique<std::string>(std::move(text));
    const pugi::xml_parse_result result = _document.load_buffer_inplace(_text->data(), _text->size());
    if (!result) {
        report({placeAt(result.offset), ": ", result.description()});
        _document.reset();
    }
}

std::string XmlFile::place(pugi::xml_node node) const {
    while (node && node.offset_debug() < 0)  // a copied element: take the place of its neighbour or parent
        node = node.previous_sibling() ? node.previous_sibling() : node.parent();
    return placeAt(node.offset_debug());
}

std::string XmlFile::placeAt(ptrdiff_t offset) const {
    const auto line = std::lower_bound(_ends.begin(), _ends.end(), size_t(std::max<ptrdiff_t>(offset, 0)));
    return _name + ":" + std::to_string(line - _ends.begin() + 1);
}
