#include "app/expedition/board_view.h"

#include "app/expedition/expedition_widgets.h"
#include "cache/player.h"
#include "kit/effect.h"
#include "kit/stand.h"
#include "platform/clips/clip_player.h"
#include "platform/paint/canvas.h"
#include "platform/widgets/stage.h"
#include "tables/local_data.h"

namespace expedition {
static constexpr float TILE_WIDTH = 164, TILE_HEIGHT = 189, ROW_HEIGHT = TILE_HEIGHT * .75f;
static constexpr float LAND_HEIGHT = 96;  // of "Panel_land": the tile without its two points
static constexpr float EDGE_DROP = 68;    // from the middle of a tile to that of its edge
static constexpr float FIGURE_SCALE = .33f;
static constexpr float ABOVE = 70;   // room for who stands in the first row, below the horizon
static constexpr float BELOW = 110;  // water in front of the land, behind the buttons
static constexpr int FIGURE_Z = 99999;
enum TileZ { FREE, LIGHT, STEP, BLOCKED, MIST };  // blocked tiles stand higher
static constexpr double STEP_SECONDS = .5;
static constexpr int64_t SIGNET_EFFECT = 181, FIGURE_EFFECT = 143;
static constexpr int64_t MARKED = 5;  // the type of monsters with a mark above them

static void showPicture(Node& image, const std::string& picture) { image.setPicture(picture).setVisible(true); }

// An art pack has one picture for each kind of tile. The drawn tiles vary, and some thickets look inhabited.
static std::string tilePicture(const Block& block, int64_t levelid) {
    const int64_t id = block.blockid;
    const bool blocked = block.kind() == Kind::Obstacle, crag = blocked && id % 3 == 0;
    const std::string look = crag ? "crag" : blocked ? "thicket" : "ground";
    int64_t drawn = 1 + id / 3 % (crag ? 2 : 3);
    if (look == "thicket" && id % 9 == 5) drawn = 4 + id % 2;
    const auto named = [levelid](const Words& kind) {
        return Words{"res/icon/UIExped/exped_", kind.text, "_", levelid, ".png"}.text;
    };
    const std::string own = named(look);
    return pictureOf(own).fromFile ? own : named({look, "-", drawn});
}

static void drawMonster(Node& node, const Block& block) {
    node["Image_ring"].setVisible(true);
    const auto monster = block.monster();
    const Kind kind = block.kind();
    standBody(node["Panel_hero"], getHeroBaseInfo(monster->u_Model[0], monster->u_Model[1])->RoleShapesID,
              FIGURE_SCALE);
    if (kind == Kind::Ambush) {
        if (monster->Type == MARKED) showPicture(node["Image_title"], propPicture({monster->ModelAdd, "_1"}));
        return;
    }
    if (monster->Type == 2 || monster->Type == 4)
        loopEffect(node["Panel_effect"], monster->ModelAdd, "holdon").setScale(FIGURE_SCALE);
    if (kind == Kind::Monster)
        node["Image_title"].setVisible(monster->Type == MARKED);
    else
        showPicture(node["Image_title"], Words{"res/icon/UIExped/exped_foe_", int64_t(kind), ".png"}.text);
}

// The picture of the prop on a block; "" if there is none.
static std::string propOf(const Block& block, const ExpeditionBlock& record) {
    const bool opened = record.opened == 1;
    const int64_t kind = int64_t(block.kind()), subType = block.event()->SubType;
    switch (block.kind()) {
        case Kind::Healing:
        case Kind::Revival:
        case Kind::Roadblock:
        case Kind::Intelligence:
        case Kind::Reinforcement:
            return opened ? "" : propPicture(kind);
        case Kind::Switch:
            return propPicture(opened ? "3_1" : "3");
        case Kind::MagicCircle:
            return buildingPicture(block, opened);
        case Kind::Teleport:
            return opened ? propPicture({"7_", subType}) : "";
        case Kind::Chest:
            return opened ? "" : propPicture(subType == 1 ? "11" : "11_1");
        case Kind::Ambush:
            return "";
        default:
            return block.isEnemy() && opened && record.canpick == 1 ? propPicture({kind, "_1"}) : "";
    }
}

static void drawEvent(Node& node, const Block& block, const ExpeditionBlock& record) {
    const bool opened = record.opened == 1;
    if (const std::string prop = propOf(block, record); !prop.empty()) showPicture(node["Image_prop"], prop);
    if (block.kind() == Kind::Signet && !opened)
        loopEffect(node["Panel_effect"], SIGNET_EFFECT, block.event()->SubType == 2 ? "animation_1" : "animation_2");
    if (block.kind() == Kind::Ambush ? opened && isStanding(record) : block.isEnemy() && !opened)
        drawMonster(node, block);
}

static void bounceAt(Node& node, Point home) {
    const auto to = [home](float scale, float rise, double seconds) {
        return together({scaleTo(scale, seconds), moveTo({home.x, home.y + rise}, seconds)});
    };
    node.stopAll();
    node.run(sequence({to(.96f, -4, .01), to(1.08f, 4, .1), to(1, 0, .05)}));
}

BoardView::BoardView(Node& screen, const Board& board, int64_t levelid, const Tap& tap)
    : _board(board),
      _templates(screen["Panel_templates"]),
      _view(screen["ScrollView_1"]),
      _map(_view.show(_templates["Panel_map"].clone())) {
    _map.setSize((float(board.width) + .5f) * TILE_WIDTH,
                 BELOW + float(board.height) * ROW_HEIGHT + 2 * LAND_HEIGHT + ABOVE);
    for (const Block& block : board.blocks)
        if (block.blockid) addBlock(block, levelid, tap);
    addMist();
    addFerry();
    addFigure();
    Stage::current()->arrange();
}

Point BoardView::getBlockPos(int64_t blockid) const {
    const Cell cell = _board.cellOf(blockid);
    const bool shifted = cell.row % 2 == 0 && (_board.pathfindingType == 1 || _board.pathfindingType == 2);
    const float x = TILE_WIDTH * (float(cell.col) - (shifted ? .5f : 1));
    return {x, BELOW + ROW_HEIGHT * float(_board.height - cell.row) + LAND_HEIGHT};
}

Point BoardView::middleOf(int64_t blockid) const {
    const Point corner = getBlockPos(blockid);
    return {corner.x + TILE_WIDTH / 2, corner.y + LAND_HEIGHT / 2};
}

void BoardView::addBlock(const Block& block, int64_t levelid, const Tap& tap) {
    const int64_t id = block.blockid;
    const Point middle = middleOf(id);
    Drawn& parts = _drawn[id];
    parts.block = &_map.role("blocks")->add(_templates["Panel_land"].clone(), int(id));
    parts.block->name = Words{"Panel_land_", id}.text;
    parts.block->setAnchor(.5f, .5f).setPosition(middle);
    for (const auto& area : (*parts.block)["Panel_land_touch"].children) area->onTap([tap, id] { tap(id); });
    if (block.ground) {
        const int z = block.kind() == Kind::Obstacle ? BLOCKED : FREE;
        parts.tile = &_map.role("tiles")->add(_templates["Image_tile"].clone(), z);
        parts.tile->setPicture(tilePicture(block, levelid)).setPosition(middle);
        parts.edge = &_map.role("edges")->add(_templates["Image_edge"].clone());
        parts.edge->setPicture({"res/icon/UIExped/exped_base_", levelid, ".png"});
        parts.edge->setPosition(middle.x, middle.y - EDGE_DROP);
    }
    updateSingleBlock(id);
}

void BoardView::updateSingleBlock(int64_t blockid) {
    const auto found = _drawn.find(blockid);
    if (found == _drawn.end()) return;
    Node& node = *found->second.block;
    for (const char* holder : {"Panel_hero", "Panel_effect"}) node[holder].clear();
    node["Image_prop"].setVisible(false);
    node["Image_ring"].setVisible(false);
    node["Image_title"].setVisible(false).setPicture(_templates["Image_title"].picture());
    if (const ExpeditionBlock* record = ExpeditionCache->record(blockid)) drawEvent(node, _board.at(blockid), *record);
    node["Panel_body"].setVisible(!node["Panel_hero"].children.empty());
    if (_board.landid.count(blockid)) loopEffect(node["Panel_hero"], _board.landeffect);
}

void BoardView::bounce(int64_t blockid) {
    const Drawn& parts = _drawn.at(blockid);
    if (!parts.tile) return;
    const Point middle = middleOf(blockid);
    bounceAt(*parts.block, middle);
    bounceAt(*parts.tile, middle);
    bounceAt(*parts.edge, {middle.x, middle.y - EDGE_DROP});
}

void BoardView::lockBlockScreen(int64_t blockid) {
    const Point middle = middleOf(blockid);
    const Size all = _map.size(), seen = _view.size();
    const auto centring = [](float at, float whole, float window) {
        return whole > window ? 100 * (at - window / 2) / (whole - window) : 0;
    };
    _view.scrollTo(
        Point{centring(middle.x, all.width, seen.width), centring(all.height - middle.y, all.height, seen.height)});
}

void BoardView::hideWhatIsFar() {
    const Point now = _figure->position(), lit = _light->position();
    if (now.x != lit.x || now.y != lit.y) _light->setPosition(now);
    const Size seen = _view.size();
    const Point low = _map.fromStage(_view.toStage({-TILE_WIDTH, -2 * TILE_HEIGHT}));
    const Point high = _map.fromStage(_view.toStage({seen.width + TILE_WIDTH, seen.height + TILE_HEIGHT}));
    for (const auto& [id, parts] : _drawn) {
        const Point at = parts.block->position();
        const bool near = at.x > low.x && at.x < high.x && at.y > low.y && at.y < high.y;
        for (Node* part : {parts.block, parts.tile, parts.edge})
            if (part) part->setOpacity(near ? 1 : 0);
    }
}

// Mist hides what would lie beyond the first row.
void BoardView::addMist() {
    for (int col = 0; col <= _board.width + 1; ++col)
        _map.role("tiles")
            ->add(_templates["Image_mist"].clone(), MIST)
            .setPicture({"look/expedition/tile-mist-", col * 2 % 3 + 1})
            .setPosition(TILE_WIDTH * (float(col) - .2f),
                         BELOW + ROW_HEIGHT * float(_board.height) + 1.5f * LAND_HEIGHT + 20);
}

// The ferry that has brought the heroes. It waits in the water, below the block where they began.
void BoardView::addFerry() {
    if (!_board.start) return;
    _map.role("tiles")->add(_templates["Image_ferry"].clone(), FREE).setPosition(middleOf(_board.start).x - 160, 62);
}

void BoardView::addFigure() {
    _light = &_map.role("tiles")->add(_templates["Image_light"].clone(), LIGHT);
    for (Node*& step : _steps) step = &_map.role("tiles")->add(_templates["Image_step"].clone(), STEP);
    _figure = &_map.role("blocks")->add(_templates["Panel_role"].clone(), FIGURE_Z);
    _figure->setAnchor(.5f, .5f);
    loopEffect((*_figure)["Panel_effect"], FIGURE_EFFECT).setScale(FIGURE_SCALE);
    _body = &stand((*_figure)["Panel_hero"], g_player.modelid, FIGURE_SCALE);
}

void BoardView::putFigure(int64_t blockid) {
    _figure->stopAll();
    _figure->setPosition(middleOf(blockid));
    _stand = blockid;
    restFigure();
}

void BoardView::stepFigure(int64_t from, int64_t to, Fn arrived) {
    showSteps(false);
    _stand = to;
    const bool left = getBlockPos(from).x >= getBlockPos(to).x;
    _body->setScale(left ? -FIGURE_SCALE : FIGURE_SCALE, FIGURE_SCALE);
    if (ClipPlayer* player = ClipPlayer::of(*_body); player->clip() != "move") player->play("move", true);
    _figure->run(sequence({moveTo(middleOf(to), STEP_SECONDS), call(std::move(arrived))}));
}

void BoardView::restFigure() {
    ClipPlayer::of(*_body)->play("holdon", true);
    showSteps(true);
}

void BoardView::showSteps(bool shown) {
    const std::vector<Cell> around = neighboursOf(_board.cellOf(_stand));
    for (size_t i = 0; i < _steps.size(); ++i) {
        const int64_t id = _board.idOf(around[i]);
        const Block& block = _board.at(id);
        _steps[i]->setVisible(shown && block.ground && block.kind() != Kind::Obstacle);
        if (id) _steps[i]->setPosition(middleOf(id));
    }
}

}  // namespace expedition
