#include <sstream>

#include "cache/player.h"
#include "frame/frame.h"
#include "kit/stand.h"
#include "platform/xml.h"

namespace {
// Lays out a TMX map whose layers are CSV and whose tiles are pictures of their own. Gives its size.
Size layTiles(Node& map, const std::string& folder, const std::string& name) {
    const XmlFile file = XmlFile::stored(folder + name);
    const pugi::xml_node root = file.root();
    const int across = std::max(root.attribute("width").as_int(), 1), down = root.attribute("height").as_int();
    const Size tile{root.attribute("tilewidth").as_float(), root.attribute("tileheight").as_float()};
    std::map<int, std::string> pictures;
    for (const pugi::xml_node set : root.children("tileset"))
        for (const pugi::xml_node one : set.children("tile"))
            pictures[set.attribute("firstgid").as_int() + one.attribute("id").as_int()] =
                folder + one.child("image").attribute("source").value();
    for (const pugi::xml_node layer : root.children("layer")) {
        std::istringstream numbers(layer.child_value("data"));
        for (int place = 0, number = 0; numbers >> number; place++, numbers.ignore()) {
            if (!pictures.count(number)) continue;
            Node& image = map.add(std::make_unique<Node>(Node::Kind::Image));
            image.setPicture(pictures[number]).setSize(tile.width, tile.height).setAnchor(0, 0);
            image.setPosition(float(place % across) * tile.width, float(down - 1 - place / across) * tile.height);
        }
    }
    return {float(across) * tile.width, float(down) * tile.height};
}

// A tile map on which the player's figure takes one step towards each tap.
class UIRun : public UIBase {
    static constexpr float STEP = 32;
    Node &view = nodes["ScrollView_hook"], &map = nodes["Panel_map"], &figure = nodes["Panel_figure"];
    const Size size = layTiles(map, "res/maps/file/", "1001.tmx");
    Point at{100, 100};

    void onInit() override {
        map.setSize(size.width, size.height).onTouch([this](const Touch& touch) {
            if (touch.phase == Touch::Ended) stepTowards(map.fromStage(touch.at));
        });
        stand(figure.setAnchor(.5f, 0).setPosition(at), g_player.modelid, .3f);
        delayFunc([this] { centreView(); }, .05);  // once the view has its size
    }

    void stepTowards(Point goal) {
        const float dx = goal.x - at.x, dy = goal.y - at.y;
        if (std::abs(dx) > std::abs(dy))
            at.x = std::max(std::min(at.x + (dx > 0 ? STEP : -STEP), size.width), 0.f);
        else
            at.y = std::max(std::min(at.y + (dy > 0 ? STEP : -STEP), size.height), 0.f);
        figure.setPosition(at);
        centreView();
    }

    // Centres the view on the figure, but never scrolls beyond the edge of the map.
    void centreView() {
        const auto percent = [](float place, float window, float whole) {
            return whole > window ? 100 * std::clamp((place - window / 2) / (whole - window), 0.f, 1.f) : 0;
        };
        view.scrollTo(
            Point{percent(at.x, view.size().width, size.width), 100 - percent(at.y, view.size().height, size.height)});
    }
};
}  // namespace
SCREEN(UIRun)
