#include "app/city/town_layers.h"

#include <algorithm>
#include <cmath>

#include "app/city/walkers.h"
#include "frame/frame.h"
#include "kit/town_view.h"
#include "platform/paint/canvas.h"
#include "platform/widgets/stage.h"
#include "platform/widgets/theme.h"
#include "tables/city.h"

static constexpr double GLIDE = .3;
static constexpr float TOWN_HEIGHT = 1280;

TownLayers::TownLayers(Node& layout)
    : panel(layout["Panel_town"]),
      _heights(layout["Panel_heights"]),
      _town(*g_tab<TAB_CityMove>(marlo() && !g_is_ios_check ? 2 : 1)) {
    for (size_t i = 0; i < 6; i++) {
        Node& layer = layout[{"Panel_layer_", i + 1}];
        layer.setPosition(float(_middle[i]), layer.position().y);
        _grounds[i] = layer.find(Words{"Panel_ground_", i + 1}.text);
        _Image_bgs[i] = &layer;
    }
}

void TownLayers::stand() {
    fit();
    placeGrounds();
}

void TownLayers::fit() {
    const Size screen = panel.parent->size();
    if (screen.width == _fitted.width && screen.height == _fitted.height) return;
    _fitted = screen;
    const float scale = townScale(screen), width = screen.width / scale, more = width - panel.size().width;
    const float height = std::max(TOWN_HEIGHT, screen.height / scale), above = height - TOWN_HEIGHT;
    panel.setSize(width, height).setAnchor(.5f, 0).setScale(scale);
    // Only a taller screen has room for the decoration between the bars and the roofs.
    _heights.setVisible(above > 100).setPosition(0, std::round(above / 2));
    _town.widen(more);
    Layers at = places();
    for (double& x : at) x += more / 2;  // what is in the middle of the screen stays there
    at = _town.within(at);
    for (size_t i = 0; i < 6; i++) _Image_bgs[i]->setPosition(float(at[i]), _Image_bgs[i]->position().y);
}

// The contents of all layers share their coordinates, which count from the town's middle. They are moved to whole
// pixels: pictures are then drawn as they are, which is sharper and takes half the time.
void TownLayers::placeGrounds() {
    for (size_t i = 0; i < _grounds.size(); i++) {
        if (!_grounds[i]) continue;
        const double at = _Image_bgs[i]->position().x;
        _grounds[i]->setPosition(float(std::round(at - _middle[i]) - at), 0);
    }
}

Layers TownLayers::places() const {
    Layers at{};
    for (size_t i = 0; i < 6; i++) at[i] = _Image_bgs[i]->position().x;
    return at;
}

void TownLayers::move(const TownDrag::Move& move) {
    for (size_t i = 0; i < 6; i++) {
        const Point by{float(move.by[i]), 0}, at = _Image_bgs[i]->position();
        if (move.glides)
            _Image_bgs[i]->run(moveBy(by, GLIDE));
        else if (by.x != 0)
            _Image_bgs[i]->setPosition(at.x + by.x, at.y);
    }
}

void TownLayers::glideTo(const Layers& at) {
    for (size_t i = 0; i < at.size(); i++)
        _Image_bgs[i]->run(moveTo({float(at[i]), _Image_bgs[i]->position().y}, GLIDE));
}

void TownLayers::drag(const Touch& touch) {
    const double x = panel.fromStage(touch.at).x;
    if (touch.phase == Touch::Began) return _drag.pressed(x);
    if (touch.phase == Touch::Moved) return move(_drag.moved(places(), x));
    move(_drag.released(places()));
    _drag.pressed(x);
}

std::optional<Layers> TownLayers::placesFor(std::string_view building) const {
    constexpr double MARGIN = 130, STRIDE = 10;
    for (size_t layer = 0; layer < 6; layer++) {
        const Node* const found = _Image_bgs[layer]->find(building);
        if (!found) continue;
        const double width = panel.size().width;
        const double inLayer = _Image_bgs[layer]->fromStage(found->centre()).x;
        Layers at = places();
        const auto offMiddle = [&] { return at[layer] + inLayer - width / 2; };
        if (std::abs(offMiddle()) < width / 2 - MARGIN) return {};
        const double finger = offMiddle() > 0 ? -STRIDE : STRIDE;
        while (offMiddle() * finger < 0) {
            const Layers by = _town.moved(at, finger);
            if (by[layer] * finger < .1) break;  // the town ends
            for (size_t i = 0; i < 6; i++) at[i] += by[i];
        }
        return at;
    }
    return {};
}

void paintTownAhead() {
    Node& opened = g_manager->root.add(loadLayout("res/ccs/UICity.csb")).setFill();
    g_manager->stage->arrange();
    TownLayers(opened).stand();
    if (Node* const way = opened.find("Panel_walkers")) peopleTheWay(*way);
    g_manager->stage->arrange();
    const std::unique_ptr<Node> town = opened.take();
    Canvas::ahead(town->size(), [&town](Canvas& canvas) { draw(*town, canvas); });
}
