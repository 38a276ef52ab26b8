#include "platform/clips/clip_pictures.h"

#include <algorithm>
#include <cmath>

#include "platform/clips/clip_draw.h"
#include "platform/device/from_files.h"

std::shared_ptr<ClipPictures> ClipPictures::of(std::shared_ptr<const ClipModel> model, ClipKind kind,
                                               std::string_view id, std::string_view skin) {
    // Effects come and go; the latest pictures stay for the next one.
    constexpr size_t KEPT = 64;
    static FromFiles<std::vector<std::shared_ptr<ClipPictures>>> kept;
    std::vector<std::shared_ptr<ClipPictures>>& latest = *kept;
    Costume costume = costumeOf(*model, kind, id, skin);
    auto found = std::find_if(latest.begin(), latest.end(), [&](const std::shared_ptr<ClipPictures>& one) {
        return one->model == model && one->costume == costume;
    });
    if (found == latest.end()) {
        latest.push_back(std::make_shared<ClipPictures>(std::move(model), std::move(costume)));
        found = latest.end() - 1;
    }
    const std::shared_ptr<ClipPictures> pictures = *found;
    std::rotate(found, found + 1, latest.end());
    // Pictures that are being shown are never dropped, however many there are.
    for (auto one = latest.begin(); one != latest.end() && latest.size() > KEPT;)
        one = one->use_count() == 1 ? latest.erase(one) : one + 1;
    return pictures;
}

ClipPictures::ClipPictures(std::shared_ptr<const ClipModel> shared, Costume worn)
    : model(std::move(shared)), costume(std::move(worn)), _sharp(model->parts.size(), 1) {
    const auto look = [this](const std::vector<ClipModel::Move>& moves) {
        for (const ClipModel::Move& move : moves)
            if (move.channel == ClipModel::Wide || move.channel == ClipModel::High)
                _sharp[move.part] = std::max(_sharp[move.part], std::fabs(move.value));
    };
    for (const ClipModel::Pose& pose : model->poses) look(pose.moves);
    for (const auto& [name, clip] : model->clips)
        for (const ClipModel::Key& key : clip.keys) look(key.moves);
    for (size_t i = 0; i < _sharp.size(); ++i) {
        const ClipModel::Part& part = model->parts[i];
        _sharp[i] = std::clamp(_sharp[i] * std::fabs(part.size), .1f, 2.f);
    }
}

// The corners of `box`, cut off where they lie outside of `slanted`. `slanted` is the bounding box of the same content
// turned by 45 degrees. The result is empty when that leaves most of the box.
static std::vector<Point> edgeOf(const ShapeBox& box, const ShapeBox& slanted) {
    constexpr float ROOT = 1.41421356f, MOST = .7f;
    const float less = slanted.left * ROOT, more = slanted.right * ROOT;   // of x - y
    const float least = slanted.top * ROOT, most = slanted.bottom * ROOT;  // of x + y
    std::vector<Point> edge;
    for (const float y : {box.top, box.bottom})
        for (const float x : {std::max({box.left, y + less, least - y}), std::min({box.right, y + more, most - y})})
            edge.push_back({x, y});
    for (const float x : {box.left, box.right})
        for (const float y : {std::max({box.top, x - more, least - x}), std::min({box.bottom, x - less, most - x})})
            edge.push_back({x, y});
    float cut = 0;
    for (const size_t i : {0, 1, 2, 3}) {  // the area of the triangle cut off at each corner
        const Point &across = edge[i], &down = edge[4 + i % 2 * 2 + i / 2];
        cut += std::abs((down.x - across.x) * (down.y - across.y)) / 2;
    }
    if (cut < (1 - MOST) * (box.right - box.left) * (box.bottom - box.top)) edge.clear();
    return edge;
}

const std::vector<ClipPictures::Sprite>& ClipPictures::sprites(size_t index, int look, bool rim) {
    const auto known = _sprites.find({index, look, rim});
    if (known != _sprites.end()) return known->second;
    std::vector<Sprite>& made = _sprites[{index, look, rim}];
    const ClipModel::Part& part = model->parts[index];
    if (!costume.fits(part.conditions) || (rim && part.bare)) return made;
    if (!rim)
        for (const ClipModel::Layer& layer : part.layers) {
            if (layer.picture.empty() || !costume.fits(layer.conditions)) continue;
            const Picture picture = pictureOf(costume.fill(layer.picture));
            const float x = picture.size.width * layer.size / 2, y = picture.size.height * layer.size / 2;
            made.push_back({picture, {layer.at.x - x, layer.at.y - y, layer.at.x + x, layer.at.y + y}, {}});
        }
    ShapeBox box = partBox(part, costume, look, rim);
    if (box.left >= box.right) return made;
    const auto roomy = [](const ShapeBox& tight) {  // for smooth edges
        return ShapeBox{tight.left - 1, tight.top - 1, tight.right + 1, tight.bottom + 1};
    };
    box = roomy(box);
    const Size size{box.right - box.left, box.bottom - box.top};
    const auto draw = [model = model, costume = costume, index, look, rim, box, size,
                       sharp = _sharp[index]](float density) {
        constexpr float MOST = 1024;  // pixels
        const float scale = std::min(density * sharp, MOST / std::max(size.width, size.height));
        Drawing drawing(int(std::ceil(size.width * scale)), int(std::ceil(size.height * scale)));
        drawPart(drawing, scaled(scale, scale) * moved(-box.left, -box.top), model->parts[index], costume, look, rim);
        return drawing.take();
    };
    made.push_back({pictureFrom(size, draw), box, edgeOf(box, roomy(partBox(part, costume, look, rim, turned(45))))});
    return made;
}
