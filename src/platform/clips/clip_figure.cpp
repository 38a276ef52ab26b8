#include "platform/clips/clip_figure.h"

#include <algorithm>

#include "platform/paint/color.h"

void ClipFigure::wear(std::shared_ptr<ClipPictures> pictures) {
    _pictures = std::move(pictures);
    _now.clear();
    _quiets.clear();
    _quiet = nullptr;
}

void ClipFigure::play(std::string_view clip, const ClipInfo& info, bool loop, std::string_view id) {
    const ClipModel& model = *_pictures->model;
    const bool first = _now.empty();
    if (!first) stand();
    const ClipModel::Clip* movement = model.clip(clip);
    if (loop && movement && !movement->looped.empty()) movement = model.clip(movement->looped);
    _motion = ClipMotion(model, movement, _pictures->costume, loop);
    _from = _now;
    _blend = first ? 0 : std::min(.08, info.length / 4);
    _shown = 0;
    // Heroes in a row don't breathe at the same moment.
    if (loop && info.events.empty())
        for (const char letter : id) _shown += .37 * letter;
    _begun = _shown;
    stand();
    _quiet = loop && movement && movement->frames > 0 ? &_quiets[movement] : nullptr;
    if (!_quiet || !_quiet->frames.empty()) return;
    _quiet->frames.resize(size_t(movement->frames));
    constexpr float ROOM = 12;  // for parts that move a little
    const Rect rest = box();
    _quiet->box = {rest.x - ROOM, rest.y - ROOM, rest.width + 2 * ROOM, rest.height + 2 * ROOM};
}

void ClipFigure::stand() {
    _motion.at(_shown, _now);
    if (_shown - _begun >= _blend) return;
    const float part = float((_shown - _begun) / _blend);
    for (size_t i = 0; i < _now.size(); ++i)
        for (size_t channel = 0; channel < ClipModel::Look; ++channel)
            _now[i][channel] = _from[i][channel] + (_now[i][channel] - _from[i][channel]) * part;
}

void ClipFigure::paint(Canvas& canvas, bool small) {
    if (!small || !_quiet || _shown - _begun < _blend) {
        stand();
        return paintParts(canvas);
    }
    const Rect& box = _quiet->box;
    const double count = double(_quiet->frames.size());
    const auto frame = std::min(size_t(_motion.part(_shown) * count), _quiet->frames.size() - 1);
    canvas.save();
    canvas.transform(moved(box.x, box.y));
    canvas.baked(_quiet->frames[frame], {box.width, box.height}, [&](Canvas& inner) {
        _motion.at(_motion.span() * (double(frame) + .5 + count) / count, _now);
        inner.transform(moved(-box.x, -box.y));
        paintParts(inner);
    });
    canvas.restore();
}

void ClipFigure::paintParts(Canvas& canvas) {
    const std::vector<PartPlace> places = placesOf(*_pictures->model, _now);
    const size_t behind = _pictures->model->behind;
    paintParts(canvas, places, 0, behind, false);
    paintParts(canvas, places, behind, places.size(), true);
    paintParts(canvas, places, behind, places.size(), false);
}

void ClipFigure::paintParts(Canvas& canvas, const std::vector<PartPlace>& places, size_t from, size_t to, bool rim) {
    for (size_t i = from; i < to; ++i) {
        if (places[i].opacity <= .004f) continue;
        for (const ClipPictures::Sprite& sprite : _pictures->sprites(i, int(_now[i][ClipModel::Look]), rim))
            paintSprite(canvas, sprite, places[i], !rim);
    }
}

// The paper rim is never tinted.
void ClipFigure::paintSprite(Canvas& canvas, const ClipPictures::Sprite& sprite, const PartPlace& place, bool lit) {
    constexpr float DEEP = 150;  // units from its back to its front; the tint changes over this distance
    const Color color = mix({255, 255, 255}, {0x24, 0x16, 0x38}, place.dark);
    const auto colorAt = [&](float x) {
        Color tint = color;
        if (lit) {
            const Color light = mix(_behind, _ahead, std::clamp(.5f + x / DEEP, 0.f, 1.f));
            tint = {uint8_t(color.r * light.r / 255), uint8_t(color.g * light.g / 255),
                    uint8_t(color.b * light.b / 255)};
        }
        tint.a = uint8_t(std::clamp(place.opacity, 0.f, 1.f) * 255 + .5f);
        return tint;
    };
    const ShapeBox& box = sprite.box;
    const auto corner = [&](float x, float y, Point uv) {
        const Point at = place.at({x, y});
        return Canvas::Corner{{at.x, -at.y}, uv, colorAt(at.x)};
    };
    const Canvas::Corner a = corner(box.left, box.bottom, {0, 0}), b = corner(box.right, box.bottom, {1, 0}),
                         c = corner(box.right, box.top, {1, 1}), d = corner(box.left, box.top, {0, 1});
    _corners = {a, b, c, a, c, d};
    _edge.clear();
    for (const Point point : sprite.edge) {
        const Point at = place.at(point);
        _edge.push_back({at.x, -at.y});
    }
    canvas.triangles(sprite.picture, _corners, _edge);
}

Rect ClipFigure::box() const {
    const ClipModel& model = *_pictures->model;
    const ClipModel::Stance stance = stanceOf(model, "", _pictures->costume);
    const std::vector<PartPlace> places = placesOf(model, stance);
    ShapeBox all{1e9f, 1e9f, -1e9f, -1e9f};
    for (size_t i = 0; i < places.size(); ++i) {
        if (places[i].opacity <= 0) continue;
        for (const ClipPictures::Sprite& sprite : _pictures->sprites(i, int(stance[i][ClipModel::Look]), false))
            for (const float x : {sprite.box.left, sprite.box.right})
                for (const float y : {sprite.box.top, sprite.box.bottom}) {
                    const Point at = places[i].at({x, y});
                    all = {std::min(all.left, at.x), std::min(all.top, at.y), std::max(all.right, at.x),
                           std::max(all.bottom, at.y)};
                }
    }
    if (all.left > all.right) return {};
    return {all.left, -all.bottom, all.right - all.left, all.bottom - all.top};
}
