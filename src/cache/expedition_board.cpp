#include "cache/expedition_board.h"

#include <algorithm>

#include "frame/numbers.h"
#include "frame/texts.h"
#include "platform/tile_map.h"

namespace expedition {

Kind Block::kind() const {
    if (!type) return Kind::Plain;
    return event() ? Kind(event()->Type) : Kind::Unknown;
}

static bool isAmong(Kind kind, std::initializer_list<Kind> kinds) {
    return std::find(kinds.begin(), kinds.end(), kind) != kinds.end();
}

bool Block::isEnemy() const {
    return isAmong(kind(),
                   {Kind::Monster, Kind::TrapMonster, Kind::Ambush, Kind::RevivalMonster, Kind::RoadblockMonster});
}

bool Block::isBuilding() const {
    return isAmong(kind(), {Kind::Healing, Kind::Revival, Kind::Switch, Kind::Intelligence, Kind::MagicCircle});
}

bool isStanding(const ExpeditionBlock& ambush) {
    const auto lives = [](const ExpeditionBlockItem& unit) { return unit.hpper != 0; };
    return ambush.item.empty() || std::any_of(ambush.item.begin(), ambush.item.end(), lives);
}

Passage passageOf(const Block& block, const ExpeditionBlock* record) {
    if (!record) return Passage::Free;
    const bool opened = record->opened == 1;
    const auto freeIf = [](bool free) { return free ? Passage::Free : Passage::NotYet; };
    switch (block.kind()) {
        case Kind::Plain:
        case Kind::Teleport:
        case Kind::Signet:
            return Passage::Free;
        case Kind::Healing:
        case Kind::Revival:
        case Kind::Intelligence:
        case Kind::Chest:
        case Kind::Reinforcement:
            return freeIf(opened);
        case Kind::Switch:
        case Kind::MagicCircle:
            return Passage::NotYet;
        case Kind::Roadblock:
            return opened ? Passage::Free : Passage::Never;
        case Kind::Ambush:
            return freeIf(!opened || !isStanding(*record));
        default:
            return block.isEnemy() ? freeIf(opened && record->canpick == 0) : Passage::Never;
    }
}

std::vector<Cell> neighboursOf(Cell cell) {
    const auto [row, col] = cell;
    const int aside = row % 2 == 0 ? col + 1 : col - 1;
    return {{row, col + 1}, {row, col - 1}, {row + 1, col}, {row - 1, col}, {row + 1, aside}, {row - 1, aside}};
}

static int64_t numberIn(std::string_view text) { return strtoll(std::string(text).c_str(), nullptr, 10); }

Board::Board(const XmlFile& file) {
    const TileMap map(file);
    width = map.width;
    height = map.height;
    pathfindingType = numberIn(map.properties("PathfindingType"));
    start = numberIn(map.properties("Start"));
    blocks.resize(size_t(width * height));
    for (const TileMap::Group& group : map.groups) {
        if (group.name == "Obstruct") {
            landeffect = numberIn(group.properties("effect"));
            const std::string land = landeffect ? group.properties("land") : "";
            for (const std::string_view id : splitText(land, ",")) landid.insert(numberIn(id));
        }
        for (const TileMap::Object& object : group.objects) {
            const int64_t id = numberIn(object.name);
            if (id < 1 || id > width * height) {
                report({file.place(object.source), ": the map has no block \"", object.name, "\""});
                continue;
            }
            const Cell cell = cellOf(id);
            blocks[size_t(id - 1)] = {id, numberIn(object.type), map.hasTile("Round", cell.col - 1, cell.row - 1)};
        }
    }
}

Board Board::ofLevel(int64_t levelid) {
    const auto level = g_tab<TAB_ExpeditionLevel>(levelid);
    return level ? Board(XmlFile::stored(Words{"res/maps/", level->Map_c, ".tmx"}.text)) : Board();
}

const Block& Board::at(int64_t blockid) const {
    return orEmpty(blockid >= 1 && blockid <= int64_t(blocks.size()) ? &blocks[size_t(blockid - 1)] : nullptr);
}

Cell Board::cellOf(int64_t blockid) const {
    const int64_t index = within(blockid, 1, width * height) - 1;
    return {int(divided(index, width)) + 1, int(remainderOf(index, width)) + 1};
}

int64_t Board::idOf(Cell cell) const {
    const bool inside = cell.row >= 1 && cell.row <= height && cell.col >= 1 && cell.col <= width;
    return inside ? (cell.row - 1) * width + cell.col : 0;
}

}  // namespace expedition
