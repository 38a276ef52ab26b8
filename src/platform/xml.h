#pragma once
#include <memory>
#include <pugixml.hpp>
#include <string>
#include <vector>

// One of the client's own XML files. Problems are reported by file and line. If the file is missing or broken, that is
// reported and the root is empty.
class XmlFile {
public:
    explicit XmlFile(std::string_view path);
    static XmlFile stored(std::string_view given);     // by its given path, see g_getdecode
    XmlFile(std::string_view name, std::string text);  // from memory

    pugi::xml_node root() const { return _document.document_element(); }
    std::string place(pugi::xml_node) const;  // "res/theme.xml:12"
    const std::string& name() const { return _name; }

private:
    std::string _name;
    std::unique_ptr<std::string> _text;  // the document's names and values point into this text
    std::vector<size_t> _ends;           // of lines; kept since `place` is called for thousands of elements
    pugi::xml_document _document;

    void parse(std::string text);
    std::string placeAt(ptrdiff_t offset) const;
};
