#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "platform/xml.h"

// The content of a map file in the TMX format. Nothing here draws it. Mistakes are reported by file and line, and the
// faulty part then reads as empty.
struct TileMap {
    struct Properties : std::map<std::string, std::string, std::less<>> {
        std::string operator()(std::string_view name) const;  // "" when there is none
    };

    struct Object {
        std::string name, type;
        pugi::xml_node source;  // for XmlFile::place, while the file lives
    };

    struct Group {
        std::string name;
        Properties properties;
        std::vector<Object> objects;
    };

    int width = 0, height = 0;  // in cells
    Properties properties;
    std::vector<Group> groups;

    explicit TileMap(const XmlFile&);
    bool hasTile(std::string_view layer, int column, int row) const;  // from 0, at the top left

private:
    std::map<std::string, std::vector<bool>, std::less<>> _layers;
};
