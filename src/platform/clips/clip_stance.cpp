#include "platform/clips/clip_stance.h"

#include <algorithm>
#include <cmath>

namespace {
using Ease = ClipModel::Ease;

float eased(Ease ease, float part) {
    switch (ease) {
        case Ease::Soft:
            return part * part * (3 - 2 * part);
        case Ease::Even:
            return part;
        case Ease::In:
            return part * part;
        case Ease::Out:
            return 1 - (1 - part) * (1 - part);
        case Ease::Over: {
            constexpr float OVER = 2.2f;
            const float rest = part - 1;
            return 1 + rest * rest * ((OVER + 1) * rest + OVER);
        }
        case Ease::Hold:
            return part < 1 ? 0.f : 1.f;
    }
    return part;
}

void apply(const std::vector<ClipModel::Move>& moves, ClipModel::Stance& to) {
    for (const ClipModel::Move& move : moves) {
        float& value = to[move.part][move.channel];
        value = move.more ? value + move.value : move.value;
    }
}

}  // namespace

ClipModel::Stance stanceOf(const ClipModel& model, std::string_view name, const Costume& costume) {
    ClipModel::Stance stance(model.parts.size());
    for (const bool usual : {true, false})
        for (const ClipModel::Pose& pose : model.poses)
            if (pose.name == (usual ? "" : name) && costume.fits(pose.conditions)) apply(pose.moves, stance);
    return stance;
}

ClipMotion::ClipMotion(const ClipModel& model, const ClipModel::Clip* clip, const Costume& costume, bool loop) {
    for (const ClipModel::Part& part : model.parts) _late.push_back(part.late);
    if (clip) {
        _length = clip->span;
        this->_loop = loop || clip->span < clip->info.length;
    }
    for (const ClipModel::Key& key : clip ? clip->keys : std::vector<ClipModel::Key>()) {
        if (!costume.fits(key.conditions)) continue;
        _keys.push_back({key.at, key.ease, stanceOf(model, key.pose, costume)});
        apply(key.moves, _keys.back().stance);
    }
    if (_keys.empty()) _keys.push_back({0, Ease::Soft, stanceOf(model, "", costume)});
}

double ClipMotion::part(double time) const { return time / _length - std::floor(time / _length); }

void ClipMotion::at(double time, ClipModel::Stance& into) const {
    into.resize(_late.size());
    for (size_t i = 0; i < _late.size(); ++i) {
        double now = time - double(_late[i]);
        if (_loop)
            now -= std::floor(now / _length) * _length;
        else
            now = std::max(now, 0.);
        size_t next = 0;
        while (next < _keys.size() && _keys[next].at <= now) ++next;
        const Key& before = _keys[next ? next - 1 : 0];
        const Key& after = _keys[std::min(next, _keys.size() - 1)];
        const double way = after.at - before.at;
        const float part = way > 0 ? eased(after.ease, float(std::clamp((now - before.at) / way, 0., 1.))) : 1.f;
        for (size_t channel = 0; channel < ClipModel::channels; ++channel) {
            const float start = before.stance[i][channel], end = after.stance[i][channel];
            into[i][channel] = channel == ClipModel::Look ? (part < 1 ? start : end) : start + (end - start) * part;
        }
    }
}

std::vector<PartPlace> placesOf(const ClipModel& model, const ClipModel::Stance& stance) {
    std::vector<PartPlace> places;
    places.reserve(model.parts.size());
    for (size_t i = 0; i < model.parts.size(); ++i) {
        const ClipModel::Part& part = model.parts[i];
        const ClipModel::Moves& moves = stance[i];
        PartPlace place{{}, 1 - moves[ClipModel::Fade], moves[ClipModel::Dark]};
        Transform under;
        Point joint = part.joint;
        if (part.parent >= 0) {
            const PartPlace& parent = places[size_t(part.parent)];
            const int above = model.parts[size_t(part.parent)].parent;
            joint = parent.at(joint);
            under = !part.steady ? parent.at : above >= 0 ? places[size_t(above)].at : Transform{};
            place.opacity *= parent.opacity;
            place.dark = 1 - (1 - place.dark) * (1 - parent.dark);
        }
        under.x = joint.x, under.y = joint.y;
        place.at = under * turned(part.turn) * moved(moves[ClipModel::X], moves[ClipModel::Y]) *
                   turned(moves[ClipModel::Turn]) *
                   scaled(part.size * moves[ClipModel::Wide], part.size * moves[ClipModel::High]) *
                   moved(-part.joint.x, -part.joint.y);
        places.push_back(place);
    }
    return places;
}
