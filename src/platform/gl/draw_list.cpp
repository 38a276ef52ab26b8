#include "platform/gl/draw_list.h"

#include <algorithm>
#include <cmath>
#include <cstring>

void DrawList::add(const PixelBox& seen, uint32_t page, Paint paint, const Vertex* corners, size_t count, bool solid) {
    shapes.push_back({seen, page, paint, uint32_t(vertices.size()), uint32_t(count), solid});
    vertices.insert(vertices.end(), corners, corners + count);
}

void DrawList::cut(size_t left) {
    if (left >= shapes.size()) return;
    vertices.resize(shapes[left].first);
    shapes.resize(left);
}

bool DrawList::dropHidden(const PixelBox& all) {
    const uint32_t first = shapes.back().first;
    if (!hides(shapes.back()).contains(all)) return false;
    vertices.erase(vertices.begin(), vertices.begin() + first);
    shapes.erase(shapes.begin(), shapes.end() - 1);
    shapes.back().first = 0;
    return true;
}

PixelBox DrawList::hides(const Shape& shape) const {
    if (shape.paint.blend != Paint::Opaque || shape.count != 4) return {};
    const Vertex* const at = &vertices[shape.first];
    if (at[0].y != at[1].y || at[1].x != at[2].x || at[2].y != at[3].y || at[3].x != at[0].x) return {};
    return {std::ceil(std::min(at[0].x, at[2].x)), std::ceil(std::min(at[0].y, at[2].y)),
            std::floor(std::max(at[0].x, at[2].x)), std::floor(std::max(at[0].y, at[2].y))};
}

static PixelBox around(const PixelBox& a, const PixelBox& b) {
    return {std::min(a.left, b.left), std::min(a.top, b.top), std::max(a.right, b.right), std::max(a.bottom, b.bottom)};
}

static constexpr float WORTH = 200 * 200;  // pixels: for smaller areas another box costs more than it saves

std::vector<Cover> coversIn(const DrawList& list) {
    std::vector<Cover> covers;
    std::vector<size_t> large;
    const auto saves = [&](const PixelBox& box, size_t first) {
        return std::any_of(large.begin(), large.end(), [&](size_t below) {
            const PixelBox& at = list.shapes[below].seen;
            return below < first && at.touches(box) && at.common(box).area() > WORTH;
        });
    };
    for (size_t i = 0; i < list.shapes.size(); ++i) {
        if (list.shapes[i].seen.area() > WORTH) large.push_back(i);
        const PixelBox box = list.hides(list.shapes[i]);
        if (box.right <= box.left || box.bottom <= box.top) continue;
        const auto beside = std::find_if(covers.rbegin(), covers.rend(), [&](const Cover& cover) {
            return cover.box.top == box.top && cover.box.bottom == box.bottom && cover.box.left <= box.right &&
                   cover.box.right >= box.left && !cover.box.contains(box) && !box.contains(cover.box);
        });
        const Cover both =
            beside == covers.rend() ? Cover{box, i, false} : Cover{around(beside->box, box), beside->first, false};
        covers.push_back({box, i, saves(box, i)});
        if (both.first < i) covers.push_back({both.box, both.first, saves(both.box, both.first)});
    }
    return covers;
}

std::vector<PixelBox> partedBy(const std::vector<Cover>& covers, const std::vector<PixelBox>& boxes) {
    std::vector<PixelBox> parted, left = boxes;
    while (!left.empty()) {
        const PixelBox box = left.back();
        left.pop_back();
        const Cover* most = nullptr;
        for (const Cover& cover : covers) {
            if (!cover.saves) continue;
            const float top = std::max(box.top, cover.box.top), bottom = std::min(box.bottom, cover.box.bottom);
            if (cover.box.left > box.left || cover.box.right < box.right || bottom <= top) continue;
            if ((bottom - top) * (box.right - box.left) < WORTH || (most && most->first > cover.first)) continue;
            most = &cover;
        }
        if (!most || most->box.contains(box)) {
            parted.push_back(box);
            continue;
        }
        const float top = std::max(box.top, most->box.top), bottom = std::min(box.bottom, most->box.bottom);
        parted.push_back({box.left, top, box.right, bottom});
        if (top > box.top) left.push_back({box.left, box.top, box.right, top});
        if (bottom < box.bottom) left.push_back({box.left, bottom, box.right, box.bottom});
    }
    return parted;
}

namespace {
// Gathers where something has changed.
class Changes {
public:
    explicit Changes(PixelBox all) : _all(all) {}
    bool whole() const { return _whole; }

    void add(PixelBox box) {
        box = {std::max(std::floor(box.left), _all.left), std::max(std::floor(box.top), _all.top),
               std::min(std::ceil(box.right), _all.right), std::min(std::ceil(box.bottom), _all.bottom)};
        if (box.left >= box.right || box.top >= box.bottom) return;
        _boxes.push_back(box);
        if (_boxes.size() > MANY) _boxes = few();
    }

    void hide(const PixelBox& by) {
        if (by.area() <= 0) return;
        size_t kept = 0;
        for (PixelBox box : _boxes) {
            if (by.left <= box.left && by.right >= box.right) {  // only the part above or below the cover remains
                if (by.top <= box.top) box.top = std::max(box.top, by.bottom);
                if (by.bottom >= box.bottom) box.bottom = std::min(box.bottom, by.top);
            } else if (by.top <= box.top && by.bottom >= box.bottom) {
                if (by.left <= box.left) box.left = std::max(box.left, by.right);
                if (by.right >= box.right) box.right = std::min(box.right, by.left);
            }
            if (box.left < box.right && box.top < box.bottom) _boxes[kept++] = box;
        }
        _boxes.resize(kept);
    }

    // Joins boxes that overlap or lie near each other.
    std::vector<PixelBox> few() {
        std::vector<PixelBox> made;
        for (const PixelBox& box : _boxes) {
            if (std::any_of(made.begin(), made.end(), [&](const PixelBox& one) { return one.contains(box); })) continue;
            made.push_back(box);
            while (join(made)) {
            }
        }
        float sum = 0;
        for (const PixelBox& one : made) sum += one.area() + BOX;
        if (sum <= MOST_PART * _all.area()) return made;
        _whole = true;
        return {_all};
    }

private:
    static constexpr size_t MOST = 48, MANY = 500;
    static constexpr float FREE = 32 * 32;  // joining two boxes may add so many pixels
    static constexpr float BOX = 96 * 96;   // pixels that could be drawn in the time that one more box costs
    static constexpr float MOST_PART = .6f;
    const PixelBox _all;
    std::vector<PixelBox> _boxes;
    bool _whole = false;

    // Joins the last box with the one that adds the fewest pixels. When there are too many boxes, it joins the best two
    // of all.
    static bool join(std::vector<PixelBox>& boxes) {
        const bool many = boxes.size() > MOST;
        size_t one = 0, other = 0;
        float least = INFINITY;
        for (size_t i = many ? 1 : boxes.size() - 1; i < boxes.size(); ++i)
            for (size_t k = 0; k < i; ++k)
                if (const float more = boxes[i].touches(boxes[k])
                                           ? -1
                                           : around(boxes[i], boxes[k]).area() - boxes[i].area() - boxes[k].area();
                    more < least) {
                    least = more;
                    one = k;
                    other = i;
                }
        if (other == 0 || (least > FREE && !many)) return false;
        const PixelBox joined = around(boxes[one], boxes[other]);
        boxes.erase(boxes.begin() + ptrdiff_t(other));
        boxes.erase(boxes.begin() + ptrdiff_t(one));
        boxes.push_back(joined);
        return true;
    }
};
}  // namespace

std::vector<PixelBox> changesBetween(const DrawList& before, const DrawList& after, int width, int height) {
    constexpr size_t AHEAD = 32;  // shapes to look ahead for the place where the lists agree again
    Changes changed({0, 0, float(width), float(height)});
    const size_t had = before.shapes.size(), has = after.shapes.size();
    const auto same = [&](size_t i, size_t k) {
        const DrawList::Shape &a = before.shapes[i], &b = after.shapes[k];
        return a.seen == b.seen && a.page == b.page && a.count == b.count && a.paint == b.paint &&
               !memcmp(&before.vertices[a.first], &after.vertices[b.first], a.count * sizeof(Vertex));
    };
    size_t i = 0, k = 0;
    // Where much moves, the lists seldom agree again. After each search without result, more shapes are taken as
    // replaced before the next search.
    constexpr size_t LONGEST = 16;
    size_t unsearched = 0, left = 0;
    const auto gone = [&] { changed.add(before.shapes[i++].seen); };
    const auto come = [&] { changed.add(after.shapes[k++].seen); };
    while (i < had && k < has && !changed.whole()) {
        if (same(i, k)) {
            changed.hide(after.hides(after.shapes[k]));
            ++i;
            ++k;
            unsearched = left = 0;
            continue;
        }
        if (left > 0) {
            --left;
            gone();
            come();
            continue;
        }
        size_t step = 1;
        while (step < AHEAD && !(i + step < had && same(i + step, k)) && !(k + step < has && same(i, k + step))) ++step;
        if (step == AHEAD) {  // the shape has been replaced by another one
            gone();
            come();
            left = unsearched = std::min(2 * unsearched + 1, LONGEST);
        } else if (i + step < had && same(i + step, k)) {
            for (; step; --step) gone();
        } else {
            for (; step; --step) come();
        }
    }
    while (i < had && !changed.whole()) gone();
    while (k < has && !changed.whole()) come();
    return changed.few();
}
