#pragma once
#include "platform/clips/clip_costume.h"
#include "platform/paint/transform.h"

// The movement of one clip in one costume. It gives the positions of all parts at any time.
class ClipMotion {
public:
    ClipMotion(const ClipModel&, const ClipModel::Clip*, const Costume&, bool loop);
    ClipMotion() = default;

    // `time` does not start again at 0 when the clip loops. It may exceed the clip's end, since late parts still move
    // then.
    void at(double time, ClipModel::Stance& into) const;
    double span() const { return _length; }
    double part(double time) const;  // the position within the running round, 0 to 1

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
    Transform at;  // from the part's place at rest to its current one, in the model's space
    float opacity, dark;
};

std::vector<PartPlace> placesOf(const ClipModel&, const ClipModel::Stance&);
