#pragma once
#include <set>
#include <vector>

#include "proto/expedition.h"
#include "tables/expedition.h"

class XmlFile;

// The board of an expedition level, as its map file describes it. The progress is in the records of ExpeditionCache.
namespace expedition {

constexpr int64_t FULL_HEALTH = 10000;

enum class Kind : int64_t {
    Unknown = -1,  // its event has no row
    Plain,
    Healing,
    Revival,
    Switch,
    Roadblock,
    Intelligence,
    MagicCircle,
    Teleport,
    Signet,
    Monster,
    Obstacle,
    Chest,
    Reinforcement,
    TrapMonster,
    Ambush,
    RevivalMonster,
    RoadblockMonster
};

struct Block {
    int64_t blockid = 0;  // 0: the cell is empty
    int64_t type = 0;     // row of TAB_ExpeditionEvent, or 0
    bool ground = false;

    RowOf<TAB_ExpeditionEvent> event() const { return g_tab<TAB_ExpeditionEvent>(type); }
    RowOf<TAB_ExpeditionMonster> monster() const { return g_tab<TAB_ExpeditionMonster>(event()->u_Param[0]); }
    Kind kind() const;
    bool isEnemy() const;
    bool isBuilding() const;
};

enum class Passage { Never = -1, NotYet, Free };
Passage passageOf(const Block&, const ExpeditionBlock* record);  // a block without a record is free
bool isStanding(const ExpeditionBlock& ambush);

// Rows and columns count from 1 at the top left; even rows lie half a cell further right.
struct Cell {
    int row = 0, col = 0;
    bool operator==(const Cell& other) const { return row == other.row && col == other.col; }
};

std::vector<Cell> neighboursOf(Cell);  // all six, also those beyond the board

struct Board {
    int width = 0, height = 0;
    int64_t pathfindingType = 0;  // 1 and 2 are drawn staggered
    int64_t start = 0;            // where a run begins
    int64_t landeffect = 0;       // plays on the blocks `landid`
    std::set<int64_t> landid;
    std::vector<Block> blocks;  // row by row

    Board() = default;
    explicit Board(const XmlFile& map);
    static Board ofLevel(int64_t levelid);  // without cells for an unknown level

    const Block& at(int64_t blockid) const;  // an empty one beyond the board
    Cell cellOf(int64_t blockid) const;
    int64_t idOf(Cell) const;  // 0 beyond the board
};

}  // namespace expedition
