#include "standin/drawn_stars.h"

#include <ft2build.h>
#include FT_OUTLINE_H

#include <algorithm>
#include <cmath>
#include <string>

#include "platform/paint/color.h"
#include "platform/paint/shapes.h"
#include "platform/text/faces.h"

// A letter as a path, y downwards; `at` moves on by its width.
static std::string letterPath(char32_t letter, float size, float& at) {
    struct Pen {
        std::string path;
        float x, scale;

        std::string point(const FT_Vector* p) const {
            char text[40];
            snprintf(text, sizeof text, "%.2f %.2f ", double(x + float(p->x) * scale), double(-float(p->y) * scale));
            return text;
        }
    } pen;
    const FT_Face face = fontFace(true);
    if (!face || FT_Load_Char(face, letter, FT_LOAD_NO_SCALE)) return "";
    pen.x = at;
    pen.scale = size / float(face->units_per_EM);
    FT_Outline_Funcs steps{};
    steps.move_to = [](const FT_Vector* to, void* pen) {
        auto& own = *static_cast<Pen*>(pen);
        own.path += (own.path.empty() ? "M" : "ZM") + own.point(to);
        return 0;
    };
    steps.line_to = [](const FT_Vector* to, void* pen) {
        auto& own = *static_cast<Pen*>(pen);
        own.path += "L" + own.point(to);
        return 0;
    };
    steps.cubic_to = [](const FT_Vector* leaving, const FT_Vector* arriving, const FT_Vector* to, void* pen) {
        auto& own = *static_cast<Pen*>(pen);
        own.path += "C" + own.point(leaving) + own.point(arriving) + own.point(to);
        return 0;
    };
    steps.conic_to = [](const FT_Vector* towards, const FT_Vector* to, void* pen) {
        auto& own = *static_cast<Pen*>(pen);
        own.path += "C" + own.point(towards) + own.point(towards) + own.point(to);
        return 0;
    };
    FT_Outline_Decompose(&face->glyph->outline, &steps, &pen);
    at += float(face->glyph->advance.x) * pen.scale;
    return pen.path + "Z";
}

Drawing drawnStars(int64_t star, float density) {
    constexpr float RADIUS = 9.5f, STEP = 1.75f * RADIUS, HEIGHT = 28, DRAWN = 42;  // drawn: the radius in the groups
    star = std::clamp<int64_t>(star, 1, 999);

    struct {
        int64_t count;
        const char* group;
        float size;
    } shown{1, "star-red", 1.2f};

    if (star <= 5)
        shown = {star, "star-gold", 1};
    else if (star <= 9)
        shown = {star - 5, "star-violet", 1.05f};
    const std::string number = star < 10 ? "" : std::to_string(star);
    const float width = STEP * float(shown.count - 1) + 2.5f * RADIUS + 1.4f * RADIUS * float(number.size());
    Drawing drawing(int(std::ceil(width * density)), int(std::ceil(HEIGHT * density)));
    const auto place = [&](float x, float y, float size) {
        return scaled(density, density) * moved(x, y) * scaled(size, size);
    };
    const float size = RADIUS / DRAWN * shown.size;
    for (int64_t i = 0; i < shown.count; ++i)
        drawing.draw(shown.group, place(1.25f * RADIUS + STEP * float(i), HEIGHT / 2, size));
    float at = 2.5f * RADIUS;
    for (const char digit : number) {
        const std::string path = letterPath(char32_t(digit), 2.1f * RADIUS, at);
        drawing.line(path, place(0, HEIGHT / 2 + .76f * RADIUS, 1), .52f * RADIUS, {0x7A, 0x14, 0x20});
        drawing.fill(path, place(0, HEIGHT / 2 + .76f * RADIUS, 1), {}, {});
    }
    return drawing.take();
}

Drawing drawnBadge(std::u32string_view words, Color ground, float density) {
    constexpr float SIDE = 100, SIZE = 56;
    Drawing drawing(int(std::ceil(1.06f * SIDE * density)), int(std::ceil(1.1f * SIDE * density)));
    const Transform middle = scaled(density, density) * moved(.53f * SIDE, .53f * SIDE);
    drawing.draw("mark-camp", middle, {{{"ground", ground}}});
    float width = 0;
    for (const char32_t letter : words) letterPath(letter, SIZE, width);
    float at = -width / 2;
    for (const char32_t letter : words) {
        const std::string path = letterPath(letter, SIZE, at);
        drawing.line(path, middle * moved(0, .36f * SIZE), 8, shade(ground, -.65f));
        drawing.fill(path, middle * moved(0, .36f * SIZE), {0xFF, 0xFB, 0xEA}, {0xFF, 0xFB, 0xEA});
    }
    return drawing.take();
}
