#include "platform/clip_player.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/clip_pictures.h"
#include "platform/clip_stance.h"
#include "platform/color.h"

// The picture, which follows the clock and decides nothing.
struct ClipPlayer::Figure {
    std::shared_ptr<ClipPictures> pictures;
    ClipMotion motion;
    ClipModel::Stance from, now;  // from: where the running clip found the parts
    double shown = 0, blend = 0;  // seconds since it began, and that it takes to lead over
    std::vector<Canvas::Corner> corners;

    const ClipModel& model() const { return *pictures->model; }

    void play(std::string_view clip, const ClipInfo& info, bool loop, std::string_view id) {
        const bool first = now.empty();
        const ClipModel::Clip* movement = model().clip(clip);
        if (loop && movement && !movement->looped.empty()) movement = model().clip(movement->looped);
        motion = ClipMotion(model(), movement, pictures->costume, loop);
        from = now;
        shown = blend = 0;
        if (!first) blend = std::min(.08, info.length / 4);
        // A row of heroes doesn't breathe as one.
        if (loop && info.events.empty())
            for (const char letter : id) shown += .37 * letter;
        begun = shown;
        stand();
    }
    void stand() {
        motion.at(shown, now);
        if (shown - begun >= blend) return;
        const float part = float((shown - begun) / blend);
        for (size_t i = 0; i < now.size(); ++i)
            for (size_t channel = 0; channel < ClipModel::Look; ++channel)
                now[i][channel] = from[i][channel] + (now[i][channel] - from[i][channel]) * part;
    }
    void step(double seconds) {
        shown += seconds;
        moved = true;
    }

    void paint(Canvas& canvas) {
        if (std::exchange(moved, false)) stand();
        const std::vector<PartPlace> places = placesOf(model(), now);
        const size_t behind = model().behind;
        paint(canvas, places, 0, behind, false);
        paint(canvas, places, behind, places.size(), true);
        paint(canvas, places, behind, places.size(), false);
    }

private:
    double begun = 0;
    bool moved = false;

    void paint(Canvas& canvas, const std::vector<PartPlace>& places, size_t from, size_t to, bool rim) {
        for (size_t i = from; i < to; ++i) {
            if (places[i].opacity <= .004f) continue;
            for (const ClipPictures::Sprite& sprite : pictures->sprites(i, int(now[i][ClipModel::Look]), rim))
                paint(canvas, sprite, places[i]);
        }
    }
    void paint(Canvas& canvas, const ClipPictures::Sprite& sprite, const PartPlace& place) {
        Color color = mix({255, 255, 255}, {0x24, 0x16, 0x38}, place.dark);
        color.a = uint8_t(std::clamp(place.opacity, 0.f, 1.f) * 255 + .5f);
        const ShapeBox& box = sprite.box;
        const auto corner = [&](float x, float y, Point uv) {
            const Point at = place.at({x, y});
            return Canvas::Corner{{at.x, -at.y}, uv, color};
        };
        const Canvas::Corner a = corner(box.left, box.bottom, {0, 0}), b = corner(box.right, box.bottom, {1, 0}),
                             c = corner(box.right, box.top, {1, 1}), d = corner(box.left, box.top, {0, 1});
        corners = {a, b, c, a, c, d};
        canvas.triangles(sprite.picture, corners);
    }
};

ClipPlayer::ClipPlayer(ClipKind kind, std::string_view id, ClipUse use)
    : _kind(kind), _use(use), _id(id), _figure(std::make_unique<Figure>()) {
    skin("");
}
ClipPlayer::~ClipPlayer() = default;

std::unique_ptr<Node> ClipPlayer::make(ClipKind kind, std::string_view id, ClipUse use) {
    auto node = std::make_unique<Node>();
    node->setPainter(std::make_unique<ClipPlayer>(kind, id, use));
    return node;
}
ClipPlayer* ClipPlayer::of(Node& node) { return dynamic_cast<ClipPlayer*>(node.painter()); }

ClipPlayer& ClipPlayer::skin(std::string_view name) {
    const auto own = ClipModel::own(_kind, _id);
    const auto model = own && !own->parts.empty() ? own : ClipModel::standIn(_kind, _id, _use);
    _skin = name;
    _figure->pictures = ClipPictures::of(model, _kind, _id, _skin);
    if (!_clip.empty()) _figure->play(_clip, _info, _loop, _id);
    return *this;
}

ClipPlayer& ClipPlayer::play(std::string_view clip, bool loop) {
    _queue.clear();
    start(clip, loop);
    return *this;
}
ClipPlayer& ClipPlayer::queue(std::string_view clip, bool loop) {
    if (_playing)
        _queue.emplace_back(clip, loop);
    else
        start(clip, loop);
    return *this;
}
ClipPlayer& ClipPlayer::speed(double times) {
    _speed = std::isfinite(times) ? std::clamp(times, 0., 100.) : 1;
    return *this;
}
ClipPlayer& ClipPlayer::mirrored(bool on) {
    _mirrored = on;
    return *this;
}

void ClipPlayer::start(std::string_view clip, bool loop) {
    const std::string name(clip);  // it may be the running one's own
    _info = clipInfo(_kind, _id, name, _use);
    _clip = name;
    _loop = loop;
    _time = 0;
    _event = 0;
    _playing = true;
    _figure->play(_clip, _info, loop, _id);
}

void ClipPlayer::step(double seconds) {
    const std::weak_ptr<char> alive = _alive;  // what is told may end it
    double left = seconds * _speed;
    _figure->step(left);
    while (_playing) {
        const double due = _event < _info.events.size() ? _info.events[_event].at : _info.length;
        if (_time + left < due) {
            _time += left;
            return;
        }
        left -= due - _time;
        _time = due;
        if (_event < _info.events.size()) {
            const std::string name = _info.events[_event++].name;
            if (const auto tell = onEvent) tell(name);
        } else {
            endRound();
            if (const Fn tell = onComplete) tell();
        }
        if (alive.expired()) return;
    }
}

void ClipPlayer::endRound() {
    if (!_queue.empty()) {
        const auto [clip, loop] = _queue.front();
        _queue.erase(_queue.begin());
        start(clip, loop);
    } else if (_loop) {
        _time = 0;
        _event = 0;
    } else {
        _playing = false;
    }
}

void ClipPlayer::paint(Canvas& canvas, const Node&) {
    if (_clip.empty()) return;
    const float unit = _figure->model().unit;
    canvas.save();
    canvas.transform(scaled(_mirrored ? -unit : unit, unit));
    _figure->paint(canvas);
    canvas.restore();
}

Point ClipPlayer::anchor(std::string_view name) const {
    const Point at = clipAnchor(_kind, _id, name);
    return {_mirrored ? -at.x : at.x, at.y};
}

Rect ClipPlayer::box() const {
    const ClipModel& model = _figure->model();
    const Costume& costume = _figure->pictures->costume;
    const ClipModel::Stance stance = stanceOf(model, "", costume);
    const std::vector<PartPlace> places = placesOf(model, stance);
    ShapeBox all{1e9f, 1e9f, -1e9f, -1e9f};
    for (size_t i = 0; i < places.size(); ++i) {
        if (places[i].opacity <= 0) continue;
        for (const ClipPictures::Sprite& sprite : _figure->pictures->sprites(i, int(stance[i][ClipModel::Look]), false))
            for (const float x : {sprite.box.left, sprite.box.right})
                for (const float y : {sprite.box.top, sprite.box.bottom}) {
                    const Point at = places[i].at({x, y});
                    all = {std::min(all.left, at.x), std::min(all.top, at.y), std::max(all.right, at.x),
                           std::max(all.bottom, at.y)};
                }
    }
    if (all.left > all.right) return {};
    const float unit = model.unit;
    return {(_mirrored ? -all.right : all.left) * unit, -all.bottom * unit, (all.right - all.left) * unit,
            (all.bottom - all.top) * unit};
}
