#include "standin/place_pictures.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "platform/paint/places.h"
#include "standin/pictures_figures.h"
#include "standin/scenes.h"

static constexpr float HEIGHT = 1280;
static constexpr float WIDER = 256;  // a strip on a tablet

PlacePicture::PlacePicture(std::string_view path) {
    const size_t first = path.find('/'), second = path.find('/', first + 1);
    if (second == path.npos) return;
    const std::string_view kind = path.substr(0, first),
                           column = path.substr(std::min(path.find('/', second + 1), path.size()));
    const std::string_view group = path.substr(first + 1, path.size() - column.size() - first - 1);
    if ((kind != "look" && kind != "place" && kind != "strip") || !hasShapes(group)) return;
    _group = group;
    if (kind == "look") {
        _frame = bodyBox(group);
    } else if (kind == "strip") {
        _strip = true;
        _frame = frameOf(group);
        if (onTablet()) _frame.left -= WIDER;
        _within = _frame;
    } else {
        const ShapeBox frame = frameOf(group);
        if (column == "/above" || column == "/below") {
            const float top = column == "/above" ? -HEIGHT : HEIGHT;
            _frame = _within = {0, top, frame.right, top + HEIGHT};
            return;
        }
        int number = 0;
        if (!column.empty()) std::from_chars(column.data() + 1, column.data() + column.size(), number);
        const float left = frame.right * float(std::clamp(number, -9, 9));
        _frame = {left, 0, left + frame.right, HEIGHT};
        _within = {left, frame.top, left + frame.right, frame.bottom};
    }
}

// What lies left of the seam becomes the mirror image of what lies right of it.
static void mirrorLeftOf(int seam, Bitmap& all) {
    for (int y = 0; y < all.height; ++y) {
        uint8_t* row = &all.rgba[size_t(y) * size_t(all.width) * 4];
        for (int x = std::max(0, 2 * seam - all.width); x < std::min(seam, all.width); ++x)
            std::copy_n(row + size_t(2 * seam - 1 - x) * 4, 4, row + size_t(x) * 4);
    }
}

Drawing PlacePicture::draw(float density) const {
    const auto pixels = [density](float units) { return int(std::lround(units * density)); };
    const ShapeBox box = _strip ? _frame : stillBox(_group, _within);
    const int left = std::max(pixels(box.left - _frame.left) - 1, pixels(_within.left - _frame.left)),
              top = std::max(pixels(box.top - _frame.top) - 1, pixels(_within.top - _frame.top)),
              right = std::min(pixels(box.right - _frame.left) + 1, pixels(_within.right - _frame.left)),
              bottom = std::min(pixels(box.bottom - _frame.top) + 1, pixels(_within.bottom - _frame.top));
    Drawing drawing(pixels(_frame.right - _frame.left), pixels(_frame.bottom - _frame.top),
                    {left, top, right - left, bottom - top});
    Inks inks;
    inks.still = true;
    drawing.draw(_group, scaled(density, density) * moved(-_frame.left, -_frame.top), inks);
    if (_strip && _frame.left < 0)
        drawing.then([seam = pixels(-_frame.left)](Bitmap& all) { mirrorLeftOf(seam, all); });
    return drawing;
}

std::vector<Figures::Standing> PlacePicture::movingIn() const {
    std::vector<Figures::Standing> all;
    for (const PlacedGroup& part : movingPartsOf(_group)) {
        const Transform& at = part.at;
        const bool mirrored = at.a < 0;
        const Point foot{at.x - _frame.left, _frame.bottom - at.y};
        if (!part.figure.empty()) {
            all.push_back(standingHero(part.figure, foot, at.d, mirrored));
            continue;
        }
        const ShapeBox box = bodyBox(part.group);
        const float left = at.x + at.a * (mirrored ? box.right : box.left), bottom = at.y + at.d * box.bottom;
        const Rect place{left - _frame.left, _frame.bottom - bottom, std::abs(at.a) * (box.right - box.left),
                         at.d * (box.bottom - box.top)};
        const float aside = part.moves.way == Motion::Drift ? part.moves.far : 0;
        if (place.x + place.width + aside < 0 || place.x - aside > _frame.right - _frame.left) continue;
        all.push_back({"look/" + part.group, place, mirrored, part.moves, foot, part.opacity});
    }
    return all;
}
