#include "platform/tile_map.h"

#include <zlib.h>

#include <sstream>

#include "platform/words.h"

static constexpr int MOST_CELLS = 128;  // along a side
static constexpr size_t TILE_BYTES = 4;

static TileMap::Properties propertiesOf(pugi::xml_node owner) {
    TileMap::Properties found;
    for (const pugi::xml_node one : owner.child("properties").children("property"))
        found[one.attribute("name").value()] = one.attribute("value").value();
    return found;
}

static std::string fromBase64(std::string_view text) {
    constexpr std::string_view DIGITS = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
    std::string bytes;
    uint32_t held = 0;
    int bits = 0;
    for (const char letter : text) {
        const size_t digit = DIGITS.find(letter);
        if (digit == DIGITS.npos) continue;
        held = held << 6 | uint32_t(digit);
        bits += 6;
        if (bits < 8) continue;
        bits -= 8;
        bytes += char(held >> bits);
    }
    return bytes;
}

// Unpacks zlib or gzip data. Returns "" when the result would be longer than `most` bytes.
static std::string inflated(std::string packed, size_t most) {
    constexpr int EITHER_HEADER = MAX_WBITS + 32;
    std::string bytes(most, '\0');
    z_stream stream{};
    if (inflateInit2(&stream, EITHER_HEADER) != Z_OK) return "";
    stream.next_in = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_in = uInt(packed.size());
    stream.next_out = reinterpret_cast<Bytef*>(bytes.data());
    stream.avail_out = uInt(most);
    const bool whole = inflate(&stream, Z_FINISH) == Z_STREAM_END;
    bytes.resize(whole ? stream.total_out : 0);
    inflateEnd(&stream);
    return bytes;
}

static std::vector<bool> tilesOf(pugi::xml_node data, size_t cells) {
    const std::string_view encoding = data.attribute("encoding").value();
    std::vector<bool> tiles;
    if (encoding == "csv") {
        std::istringstream numbers(data.child_value());
        for (std::string one; std::getline(numbers, one, ',');) tiles.push_back(strtoull(one.c_str(), nullptr, 10));
    } else if (encoding == "base64") {
        std::string bytes = fromBase64(data.child_value());
        if (*data.attribute("compression").value()) bytes = inflated(bytes, cells * TILE_BYTES);
        for (size_t at = 0; at + TILE_BYTES <= bytes.size(); at += TILE_BYTES)
            tiles.push_back(bytes.compare(at, TILE_BYTES, std::string(TILE_BYTES, '\0')) != 0);
    } else {
        for (const pugi::xml_node tile : data.children("tile")) tiles.push_back(tile.attribute("gid").as_uint());
    }
    return tiles;
}

std::string TileMap::Properties::operator()(std::string_view name) const {
    const auto found = find(name);
    return found == end() ? "" : found->second;
}

TileMap::TileMap(const XmlFile& file) {
    const pugi::xml_node map = file.root();
    if (!map) return;
    const int across = map.attribute("width").as_int(), down = map.attribute("height").as_int();
    if (across < 1 || down < 1 || across > MOST_CELLS || down > MOST_CELLS) {
        report({file.place(map), ": a map has 1 to ", MOST_CELLS, " cells along each side"});
        return;
    }
    width = across;
    height = down;
    properties = propertiesOf(map);
    const size_t cells = size_t(width * height);
    for (const pugi::xml_node layer : map.children("layer")) {
        std::vector<bool> tiles = tilesOf(layer.child("data"), cells);
        if (tiles.size() != cells)
            report({file.place(layer), ": the layer has ", tiles.size(), " of ", cells, " cells"});
        tiles.resize(cells);
        _layers[layer.attribute("name").value()] = std::move(tiles);
    }
    for (const pugi::xml_node given : map.children("objectgroup")) {
        Group& group = groups.emplace_back(Group{given.attribute("name").value(), propertiesOf(given), {}});
        for (const pugi::xml_node object : given.children("object")) {
            const char* const type = object.attribute("type").as_string(object.attribute("class").value());
            group.objects.push_back({object.attribute("name").value(), type, object});
        }
    }
}

bool TileMap::hasTile(std::string_view layer, int column, int row) const {
    const auto found = _layers.find(layer);
    if (found == _layers.end() || column < 0 || column >= width || row < 0 || row >= height) return false;
    return found->second[size_t(row * width + column)];
}
