#include "platform/clips/clip_player.h"

#include <algorithm>
#include <cmath>

#include "platform/clips/clip_figure.h"

ClipPlayer::ClipPlayer(ClipKind kind, std::string_view id, ClipUse use)
    : _kind(kind), _use(use), _id(id), _figure(std::make_unique<ClipFigure>()) {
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
    _figure->wear(ClipPictures::of(model, _kind, _id, _skin));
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

ClipPlayer& ClipPlayer::light(Color ahead, Color behind) {
    _figure->light(ahead, behind);
    return *this;
}

void ClipPlayer::start(std::string_view clip, bool loop) {
    const std::string name(clip);  // a copy: `clip` may point into the running clip
    _info = clipInfo(_kind, _id, name, _use);
    _clip = name;
    _loop = loop;
    _time = 0;
    _event = 0;
    _playing = true;
    _figure->play(_clip, _info, loop, _id);
}

void ClipPlayer::step(double seconds) {
    const std::weak_ptr<char> alive = _alive;  // an event's handler may remove this player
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

void ClipPlayer::paint(Canvas& canvas, const Node& node) {
    if (_clip.empty()) return;
    const float unit = _figure->unit();
    const Point foot = node.toStage({0, 0}), above = node.toStage({0, unit});
    canvas.save();
    canvas.transform(scaled(_mirrored ? -unit : unit, unit));
    _figure->paint(canvas, std::hypot(above.x - foot.x, above.y - foot.y) < 1);
    canvas.restore();
}

Point ClipPlayer::anchor(std::string_view name) const {
    const Point at = clipAnchor(_kind, _id, name);
    return {_mirrored ? -at.x : at.x, at.y};
}

Rect ClipPlayer::box() const {
    const Rect box = _figure->box();
    const float unit = _figure->unit();
    return {(_mirrored ? -box.x - box.width : box.x) * unit, box.y * unit, box.width * unit, box.height * unit};
}
