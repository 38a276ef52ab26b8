#pragma once
#include "platform/clips/clip_costume.h"
#include "platform/paint/transform.h"

// The movement of one clip for one costume, ready to be asked for any moment.
class ClipMotion {
public:
    ClipMotion(const ClipModel&, const ClipModel::Clip*, const Costume&, bool loop);
    ClipMotion() = default;

    // `time` counts on through loops, and beyond the end: parts that are late still come to theirs.
    void at(double time, ClipModel::Stance& into) const;
    double span() const { return _length; }
    double part(double time) const;  // of the running round, 0 to 1

private:
    struct Key {
        double at;
        ClipModel::Ease ease;
        ClipModel::Stance stance;
    };
    std::vector<Key> _keys;
    std::vector<float> _late;
    double _length = 1;
    bool _loop = false;
};

ClipModel::Stance stanceOf(const ClipModel&, std::string_view pose, const Costume&);

struct PartPlace {
    Transform at;  // from where the part is at rest, in the model's space
    float opacity, dark;
};
std::vector<PartPlace> placesOf(const ClipModel&, const ClipModel::Stance&);
