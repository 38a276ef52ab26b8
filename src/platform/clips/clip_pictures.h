#pragma once
#include "platform/clips/clip_costume.h"
#include "platform/paint/canvas.h"

// The pictures of a model in one costume, shared by all that show it. Each is drawn when it is first seen.
class ClipPictures {
public:
    static std::shared_ptr<ClipPictures> of(std::shared_ptr<const ClipModel>, ClipKind, std::string_view id,
                                            std::string_view skin);

    const std::shared_ptr<const ClipModel> model;
    const Costume costume;

    struct Sprite {
        Picture picture;
        ShapeBox box;             // at rest, in the model's space
        std::vector<Point> edge;  // outline of its visible part, if that is much smaller than the box
    };

    const std::vector<Sprite>& sprites(size_t part, int look, bool rim);

    ClipPictures(std::shared_ptr<const ClipModel>, Costume);

private:
    std::vector<float> _sharp;  // for each part: the largest scale that it reaches in any clip
    std::map<std::tuple<size_t, int, bool>, std::vector<Sprite>> _sprites;
};
