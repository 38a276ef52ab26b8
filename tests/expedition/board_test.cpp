#include <algorithm>
#include <climits>
#include <random>

#include "app/expedition/AStar.h"
#include "platform/tile_map.h"
#include "practice/fight.h"
#include "practice_player.h"

using namespace expedition;

namespace {
std::string wayOver(const AStar::Grid& grid, Cell from, Cell to) {
    AStar finder;
    finder.init(grid, from, to);
    const auto path = finder.searchPath();
    if (!path) return "none";
    std::string told;
    for (const Cell cell : path->points) told += Words{cell.row, cell.col, " "}.text;
    return told + "costs " + std::to_string(path->cost);
}

// The cheapest way, found by trying all steps until nothing gets cheaper. -1 if there is no way.
int cheapest(const AStar::Grid& grid, Cell from, Cell to) {
    std::map<std::pair<int, int>, int> costs{{{from.row, from.col}, 0}};
    const auto isFree = [&](Cell cell) {
        const size_t row = size_t(cell.row - 1), col = size_t(cell.col - 1);
        return row < grid.size() && col < grid[row].size() && !grid[row][col];
    };
    for (auto before = decltype(costs)(); before != costs;) {
        before = costs;
        for (const auto& [at, cost] : before)
            for (const Cell next : neighboursOf({at.first, at.second})) {
                if (!isFree(next)) continue;
                int& known = costs.try_emplace({next.row, next.col}, INT_MAX).first->second;
                known = std::min(known, cost + (next.row != at.first && next.col != at.second ? 14 : 10));
            }
    }
    return isFree(to) && costs.count({to.row, to.col}) ? costs[{to.row, to.col}] : -1;
}

bool invincible = false;
const practice::OnSide blessing([](practice::Role&, const lineup::Lineup&, practice::Side& side) {
    if (invincible) side.scale(1'000'000);
});

// Does all that can be done on a level, by requests alone.
class Explorer {
public:
    std::set<Kind> used;

    Explorer(Gamer& gamer, int64_t levelid) : _gamer(gamer), _board(Board::ofLevel(levelid)) {
        const auto entered = gamer.ask<MSG_EXPEDITION_ENTER_RESP>(MSG_EXPEDITION_ENTER_REQ{.levelid = levelid});
        for (const ExpeditionBlock& record : entered.block) _records[record.blockid] = record;
    }

    void sweep() {
        for (const Block& block : _board.blocks) {
            if (!block.ground || block.kind() == Kind::Obstacle) continue;
            if (block.kind() == Kind::Teleport && _records[block.blockid].opened)
                visitBeyond(block);
            else if (block.kind() != Kind::Teleport)
                visit(block);
        }
    }

private:
    Gamer& _gamer;
    const Board _board;
    std::map<int64_t, ExpeditionBlock> _records;

    template <class Answer, class Request>
    bool granted(const Request& request) {
        const bool done = _gamer.ask<Answer>(request).returncode == 0;
        for (const ExpeditionBlock& record : _gamer.last<MSG_EXPEDITION_BLOCK_RESP>().block)
            _records[record.blockid] = record;
        return done;
    }

    bool standOn(int64_t id) { return granted<MSG_EXPEDITION_STAND_RESP>(MSG_EXPEDITION_STAND_REQ{.blockid = id}); }

    bool isFree(const Block& block) {
        return passageOf(block, block.type ? &_records[block.blockid] : nullptr) == Passage::Free;
    }

    bool standBeside(const Block& block) {
        for (const Cell cell : neighboursOf(_board.cellOf(block.blockid))) {
            const Block& near = _board.at(_board.idOf(cell));
            if (near.ground && near.kind() != Kind::Teleport && isFree(near) && standOn(near.blockid)) return true;
        }
        return false;
    }

    void visit(const Block& block) {
        const int64_t id = block.blockid;
        if (block.kind() == Kind::Signet && standOn(id)) used.insert(Kind::Signet);
        if (isFree(block) || !standBeside(block)) return;
        if (block.isEnemy()) granted<MSG_EXPEDITION_CHALLENGE_RESP>(MSG_EXPEDITION_CHALLENGE_REQ{.blockid = id});
        if (_records[id].canpick)
            granted<MSG_EXPEDITION_BLOCK_RESP>(MSG_EXPEDITION_PICK_REQ{.blockid = id, .select = 1});
        if (block.kind() == Kind::Reinforcement)
            granted<MSG_EXPEDITION_BLOCK_RESP>(MSG_EXPEDITION_SELECT_REQ{.blockid = id, .select = 1});
        if (block.isBuilding() || block.kind() == Kind::Chest)
            granted<MSG_EXPEDITION_CLICK_RESP>(MSG_EXPEDITION_CLICK_REQ{.blockid = id});
        if (_records[id].opened) used.insert(block.kind());
    }

    void visitBeyond(const Block& circle) {  // uses a teleport, and comes back with the teleport on the other side
        if (!standOn(circle.blockid)) return;
        used.insert(Kind::Teleport);
        const std::vector<Cell> around = neighboursOf(_board.cellOf(circle.event()->u_Param[1]));
        for (const Cell cell : around)
            if (const Block& near = _board.at(_board.idOf(cell)); near.kind() == Kind::Chest) visit(near);
        for (const Cell cell : around)
            if (const Block& near = _board.at(_board.idOf(cell));
                near.kind() == Kind::Teleport && !standOn(_board.start))
                standOn(near.blockid);
    }
};
}  // namespace

TEST(ExpeditionPaths, KnownWays) {
    AStar::Grid grid(4, std::vector<int>(4));
    EXPECT_EQ(wayOver(grid, {1, 1}, {3, 3}), "33 22 12 11 costs 34");
    EXPECT_EQ(wayOver(grid, {2, 2}, {4, 2}), "42 32 22 costs 20");
    EXPECT_EQ(wayOver(grid, {2, 2}, {2, 2}), "22 costs 0");
    grid[1] = {0, 1, 1, 0};
    EXPECT_EQ(wayOver(grid, {1, 2}, {3, 2}), "32 21 12 costs 28");
    EXPECT_EQ(wayOver(grid, {1, 2}, {2, 2}), "none");
}

TEST(ExpeditionPaths, AreTheCheapestOnRandomMaps) {
    std::mt19937 luck(7);
    const auto anywhere = [&] { return Cell{int(luck() % 9) + 1, int(luck() % 8) + 1}; };
    for (int round = 0; round < 200; round++) {
        AStar::Grid grid(9, std::vector<int>(8));
        for (auto& row : grid)
            for (int& cell : row) cell = luck() % 3 == 0;
        const Cell from = anywhere(), to = anywhere();
        AStar finder;
        finder.init(grid, from, to);
        EXPECT_EQ(finder.searchPath().value_or(AStar::Path{{}, -1}).cost, cheapest(grid, from, to)) << round;
    }
}

TEST_F(Practice, ATileLayerReadsTheSameInEveryEncoding) {
    for (const char* data : {"<data encoding='csv'>0,\n7</data>", "<data><tile/><tile gid='7'/></data>",
                             "<data encoding='base64'>AAAAAAcAAAA=</data>",
                             "<data encoding='base64' compression='zlib'>eJxjYGBgYAdiAAAkAAg=</data>"}) {
        const TileMap map(
            XmlFile("a.tmx", Words{"<map width='2' height='1'><layer name='R'>", data, "</layer></map>"}.text));
        EXPECT_TRUE(!map.hasTile("R", 0, 0) && map.hasTile("R", 1, 0) && !map.hasTile("R", 2, 0)) << data;
    }
}

TEST_F(Practice, ABrokenExpeditionMapIsReportedWithItsPlace) {
    const Board board(XmlFile("a.tmx",
                              "<map width='2' height='1'>\n<layer name='Round'><data encoding='csv'>1</data></layer>\n"
                              "<objectgroup><object name='1' type='2'/><object name='3'/></objectgroup></map>"));
    EXPECT_EQ(board.at(1).kind(), Kind::Healing);
    EXPECT_EQ(std::exchange(reports, {}),
              (std::vector<std::string>{"a.tmx:2: the layer has 1 of 2 cells", "a.tmx:3: the map has no block \"3\""}));
    EXPECT_TRUE(Board(XmlFile("b.tmx", "<map width='2'")).blocks.empty());
    EXPECT_FALSE(std::exchange(reports, {}).empty());
}

TEST_F(Practice, EveryExpeditionMapCanBeCompleted) {
    Gamer gamer;
    gamer.role().player.levelid = 516;
    invincible = true;
    std::set<Kind> used;
    for (const TAB_ExpeditionLevel& level : g_tabSrc<TAB_ExpeditionLevel>()) {
        Explorer explorer(gamer, level.id);
        const auto progress = [&] {
            return gamer.ask<MSG_EXPEDITION_INIT_RESP>(MSG_EXPEDITION_INIT_REQ{})
                .level.at(size_t(level.id - 1))
                .progress;
        };
        for (int round = 0; round < 20 && progress() < 100; round++) explorer.sweep();
        EXPECT_EQ(progress(), 100) << level.id;
        EXPECT_EQ(gamer.role().held(1701100 + level.id), 1) << level.id;
        used.merge(explorer.used);
        gamer.ask<MSG_EXPEDITION_RESET_LEVEL_RESP>(MSG_EXPEDITION_RESET_LEVEL_REQ{.levelid = level.id});
    }
    invincible = false;
    for (const Kind kind : {Kind::Switch, Kind::Intelligence, Kind::MagicCircle, Kind::Teleport, Kind::Signet,
                            Kind::TrapMonster, Kind::Ambush, Kind::RevivalMonster, Kind::RoadblockMonster})
        EXPECT_TRUE(used.count(kind)) << int(kind);
}
