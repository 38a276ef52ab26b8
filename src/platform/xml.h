#pragma once
#include <memory>
#include <pugixml.hpp>
#include <string>
#include <vector>

// An XML file of the client's own; problems are told by file and line. One that is missing or broken is reported and
// has an empty root.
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
    std::unique_ptr<std::string> _text;  // where the document's names and values lie
    std::vector<size_t> _ends;           // of its lines: elements are asked for their place by the thousand
    pugi::xml_document _document;

    void parse(std::string text);
    std::string placeAt(ptrdiff_t offset) const;
};
