#include "kit/scenery.h"

#include <cmath>

#include "cache/ChapterCache.h"
#include "frame/frame.h"
#include "platform/device/files.h"
#include "platform/paint/canvas.h"
#include "platform/paint/color.h"
#include "platform/widgets/stage.h"
#include "tables/fight.h"

static constexpr float STRIP_WIDTH = 2180;
static constexpr double WALK = STRIP_WIDTH / 12;  // units of the road in a second

// Each strip consists of two copies, one behind the other. A copy passes in `seconds`.
static constexpr struct {
    const char *widgets, *picture;
    double seconds;
} STRIPS[] = {{"Image_fight_up_", "up", 60}, {"Image_fight_down_", "down", 12}};

static Words mapPicture(std::string_view layer) { return {"res/map/map_", layer, "_", idleChapter()->MapID, ".png"}; }
static bool hasFile(std::string_view layer) { return !g_getdecode(mapPicture(layer).text).empty(); }

static void scroll(Node& strip, double seconds) {
    const float from = strip.position().x;
    strip.run(repeat(during(seconds * 2, [&strip, from](float part) {
        const float x = from - 2 * STRIP_WIDTH * part;
        strip.setPosition(x > -STRIP_WIDTH ? x : x + 2 * STRIP_WIDTH, strip.position().y);
    })));
}

namespace {
// If the map has no files, it is drawn in layers, from back to front. Each layer has its own speed and consists of a
// few pictures as wide as a phone. A single picture alternates with its mirror image. `strip` is the file that replaces
// the layer.
constexpr struct Layer {
    const char *name, *strip;
    float speed;  // relative to the road
    int pictures;
    bool before = false;  // in front of the fighters
    // Sinks in the middle of the screen, where it would hide the fighters' feet. Its tall parts stand in the middle of
    // a picture, so it starts half a picture further.
    bool sinks = false;
    // Lies where a phone's buttons are, so it is drawn only on taller screens, above the buttons.
    bool tall = false;
} LAYERS[] = {{"far", "up", .15f, 1},
              {"beyond", "up", .15f, 2},
              {"road", "down", 1, 1},
              {"wall", "up", .5f, 1},
              {"back", "up", .5f, 3},
              {"near", "down", 1, 2},
              {"wing", "front", 1.5f, 2, true, true},
              {"front", "front", 1.5f, 1, true},
              {"deep", "front", 1.5f, 1, true, false, true},
              {"air", "front", 0, 1, true}};
constexpr float WIDTH = 720, HEIGHT = 1280;
constexpr float OVERLAP = 1 + 3 / WIDTH;  // avoids gaps where 720 units are no whole pixels
constexpr double ROUND = 172800;          // units of the road after which all layers stand as at the beginning

class DrawnLand {
public:
    explicit DrawnLand(Node& holder, bool before) : _holder(holder) {
        for (const Layer& layer : LAYERS) {
            if (layer.before != before) continue;
            const int count = layer.pictures == 3 ? 3 : 4;  // enough for a tablet, and for two mirror images
            for (int i = 0; i < count; i++) {
                Node& tile = holder.add(std::make_unique<Node>(Node::Kind::Image)).setSize(WIDTH, HEIGHT);
                tile.setScale(layer.pictures == 1 && i % 2 ? -OVERLAP : OVERLAP, 1);
                _tiles.push_back({&tile, &layer, i, count});
            }
        }
    }

    void draw() {
        for (const auto& [tile, layer, index, count] : _tiles) {
            const int number = index % layer->pictures;
            tile->setPicture(mapPicture(number ? Words{layer->name, "_", number}.text : layer->name));
            const bool isTall = Stage::current()->size().height > HEIGHT;
            const bool isDrawn = pictureOf(tile->picture()).size.width > WIDTH - 2;  // rounded; some maps lack a layer
            tile->setVisible((isTall || !layer->tall) && !hasFile(layer->strip) && isDrawn);
        }
        place();
    }

    void walk(bool moving) {
        _holder.stopAll();
        _holder.every(0, [this] { place(); });
        if (moving)
            _holder.run(repeat(during(ROUND / WALK, [this, from = _gone](float part) {
                _gone = std::fmod(from + ROUND * double(part), ROUND);
            })));
    }

private:
    struct Tile {
        Node* image;
        const Layer* layer;
        int index, count;
    };

    Node& _holder;
    std::vector<Tile> _tiles;
    double _gone = 0;  // units of the road

    // How far a sinking layer is down: from 0 at the sides to 1 around the middle.
    float sunk(float x) const {
        const float half = _holder.size().width / 2, aside = std::abs(x - half) / half;
        const float part = std::clamp((.98f - aside) / .38f, 0.f, 1.f);
        return part * part * (3 - 2 * part);
    }

    void place() {
        const float middle = _holder.size().height / 2;
        for (const auto& [tile, layer, index, count] : _tiles) {
            const double all = count * WIDTH;
            const double gone = _gone * layer->speed + (layer->sinks ? WIDTH / 2 : 0);
            const double x = std::fmod(index * WIDTH + WIDTH + all - std::fmod(gone, all), all) - WIDTH / 2;
            // Never half-way between two pixels: gaps could open between neighbours there.
            const float at = float(std::floor(x * 8) / 8) + .04f;
            constexpr float DEEP = 190;
            const float down = layer->sinks ? sunk(at) : 0;
            tile->setPosition(at, middle - DEEP * down).setOpacity(std::min(1.f, 2 - 2 * down));
        }
    }
};

}  // namespace

template <class Do>
static void withLands(Node& layout, Do what) {
    for (const bool before : {false, true}) {
        Node* const holder = layout.find(before ? "Panel_land_front" : "Panel_land");
        if (!holder) continue;
        if (!holder->companion) holder->companion = std::make_shared<DrawnLand>(*holder, before);
        what(*static_cast<DrawnLand*>(holder->companion.get()));
    }
}

void drawChapterMap(Node& layout) {
    layout["Image_map"].setPicture(mapPicture("up"));
    layout["Image_fight_front"].setPicture(hasFile("front") ? mapPicture("front") : Words(""));
    for (const auto& strip : STRIPS)
        for (int copy = 1; copy <= 2; copy++)
            layout[{strip.widgets, copy}].setPicture(hasFile(strip.picture) ? mapPicture(strip.picture) : Words(""));
    withLands(layout, [](DrawnLand& land) { land.draw(); });
}

void scrollChapterMap(Node& layout, bool moving) {
    for (const auto& strip : STRIPS)
        for (int copy = 1; copy <= 2; copy++) {
            Node& widget = layout[{strip.widgets, copy}];
            if (!widget.arrangement().moved) widget.setPosition(STRIP_WIDTH * float(copy - 1), widget.position().y);
            widget.stopAll();
            widget.every(0, [&widget] { widget.setPosition(widget.position().x, widget.parent->size().height / 2); });
            if (moving) scroll(widget, strip.seconds);
        }
    withLands(layout, [moving](DrawnLand& land) { land.walk(moving); });
}

FieldLight lightOn(Node& layout) {
    constexpr struct {
        Color light, dusk;
    } GROUNDS[] = {{{0xFF, 0xB4, 0x5E}, {0x2A, 0x12, 0x48}}, {{0xE6, 0xFF, 0xC0}, {0x0A, 0x22, 0x38}},
                   {{0xFF, 0xD0, 0x80}, {0x34, 0x10, 0x3A}}, {{0xFF, 0xD8, 0x90}, {0x1E, 0x14, 0x50}},
                   {{0xD8, 0xEC, 0xFF}, {0x1A, 0x12, 0x50}}, {{0xFF, 0xE0, 0xA8}, {0x1A, 0x28, 0x60}}};
    const Node* const map = layout.find("Image_map");
    const std::string picture = map ? map->picture() : "";
    if (picture.empty() || !g_getdecode(picture).empty()) return {};
    const auto number = size_t(atoi(picture.c_str() + picture.rfind('_') + 1));
    const auto& ground = GROUNDS[(number + std::size(GROUNDS) - 1) % std::size(GROUNDS)];
    constexpr Color PLAIN{0xFF, 0xFF, 0xFF};
    return {mix(PLAIN, ground.light, .17f), mix(PLAIN, ground.dusk, .36f)};
}

void drawScenery(Node& layout, int64_t ground) {
    const auto row = g_tab<TAB_FightGround>(g_tab<TAB_FightGround>(ground) ? ground : FIGHT_TYPE_1001);
    layout["Image_map"].setPicture({"res/images/UIFight/fight_bg_", row->Ground, ".png"});
    if (!marlo()) return;
    drawChapterMap(layout);
    scrollChapterMap(layout, true);
}
