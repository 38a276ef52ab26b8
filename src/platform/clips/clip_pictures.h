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
        std::vector<Point> edge;  // around what is seen of it, if that is much less
    };
    const std::vector<Sprite>& sprites(size_t part, int look, bool rim);

    ClipPictures(std::shared_ptr<const ClipModel>, Costume);

private:
    std::vector<float> _sharp;  // how much larger than at rest each part ever gets
    std::map<std::tuple<size_t, int, bool>, std::vector<Sprite>> _sprites;
};
