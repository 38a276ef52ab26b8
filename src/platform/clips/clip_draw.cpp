#include "platform/clips/clip_draw.h"

#include <algorithm>

#include "platform/clips/clip_stance.h"
#include "platform/paint/color.h"

// Calls `use` with every drawn group of the part: its name, its place at rest and the layer.
template <class Use>
static void eachGroup(const ClipModel::Part& part, const Costume& costume, int look, Use use) {
    if (!costume.fits(part.conditions)) return;
    Costume looking = costume;
    if (look >= 0) looking.set("look", std::to_string(look));
    for (const ClipModel::Layer& layer : part.layers) {
        if (layer.shapes.empty() || !looking.fits(layer.conditions)) continue;
        const std::string group = looking.fill(layer.shapes);
        if (group.empty() || group.back() == '-') continue;  // "gear-{gear}" when the figure wears none
        const Point joint = shapeJoint(group);
        use(group, moved(layer.at.x, layer.at.y) * scaled(layer.size, layer.size) * moved(-joint.x, -joint.y), layer);
    }
}

void drawPart(Drawing& to, const Transform& place, const ClipModel::Part& part, const Costume& costume, int look,
              bool rim) {
    eachGroup(part, costume, look, [&](const std::string& group, const Transform& at, const ClipModel::Layer& layer) {
        if (rim) {
            if (part.bare) return;
            if (layer.cast.empty()) to.rim(group, place * at, {}, layer.from, layer.to);
            return;
        }
        Inks inks = costume.inks;
        inks.shade = layer.shade;
        inks.opacity = layer.opacity;
        if (!layer.cast.empty()) {
            // A shadow takes the colour of the slot it falls on.
            const auto under = std::find_if(inks.slots.begin(), inks.slots.end(),
                                            [&layer](const auto& slot) { return slot.first == layer.cast; });
            const Color color = under == inks.slots.end() ? Color{} : under->second;
            for (auto& slot : inks.slots) slot.second = color;
            inks.flat = true;
        }
        to.draw(group, place * at, inks, layer.from, layer.to);
    });
}

ShapeBox partBox(const ClipModel::Part& part, const Costume& costume, int look, bool rim, const Transform& turn) {
    ShapeBox box;
    bool first = true;
    eachGroup(part, costume, look, [&](const std::string& group, const Transform& at, const ClipModel::Layer&) {
        const ShapeBox own = shapeBox(group, rim, turn);
        const Transform place = turn * at * turn.inverse();
        for (const Point corner : {Point{own.left, own.top}, Point{own.right, own.bottom}}) {
            const Point p = place(corner);
            if (first) box = {p.x, p.y, p.x, p.y};
            first = false;
            box = {std::min(box.left, p.x), std::min(box.top, p.y), std::max(box.right, p.x),
                   std::max(box.bottom, p.y)};
        }
    });
    return box;
}

void drawModel(Drawing& to, const Transform& place, ClipKind kind, std::string_view id, std::string_view pose) {
    const ClipModel& model = *ClipModel::standIn(kind, id);
    const Costume costume = costumeOf(model, kind, id);
    const ClipModel::Stance stance = stanceOf(model, pose, costume);
    const std::vector<PartPlace> places = placesOf(model, stance);
    const auto draw = [&](size_t from, size_t until, bool rim) {
        for (size_t i = from; i < until; ++i)
            if (places[i].opacity > 0)
                drawPart(to, place * places[i].at, model.parts[i], costume, int(stance[i][ClipModel::Look]), rim);
    };
    draw(0, model.behind, false);
    draw(model.behind, places.size(), true);
    draw(model.behind, places.size(), false);
}

ShapeBox modelBox(ClipKind kind, std::string_view id, std::string_view pose) {
    const ClipModel& model = *ClipModel::standIn(kind, id);
    const Costume costume = costumeOf(model, kind, id);
    const ClipModel::Stance stance = stanceOf(model, pose, costume);
    const std::vector<PartPlace> places = placesOf(model, stance);
    ShapeBox all;
    for (size_t i = model.behind; i < places.size(); ++i) {
        if (places[i].opacity <= 0) continue;
        const ShapeBox own = partBox(model.parts[i], costume, int(stance[i][ClipModel::Look]), true);
        for (const Point corner : {Point{own.left, own.top}, Point{own.right, own.top}, Point{own.left, own.bottom},
                                   Point{own.right, own.bottom}}) {
            const Point p = places[i].at(corner);
            all = {std::min(all.left, p.x), std::min(all.top, p.y), std::max(all.right, p.x),
                   std::max(all.bottom, p.y)};
        }
    }
    return all;
}
