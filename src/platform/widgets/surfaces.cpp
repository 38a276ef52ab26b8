#include "platform/widgets/surfaces.h"

#include <algorithm>
#include <cmath>

#include "platform/paint/figures.h"
#include "platform/widgets/node.h"
#include "platform/widgets/stage.h"
#include "platform/widgets/theme.h"

const Figures& (*figuresIn)(std::string_view path) = nullptr;

static constexpr Color NIGHT{0x15, 0x0F, 0x26}, WHITE;

Color faded(Color color, float by) {
    color.a = uint8_t(std::lround(float(color.a) * std::clamp(by, 0.f, 1.f)));
    return color;
}

// Draws the area between a rectangle and another one inside it, as four strips.
template <class Draw>
static void drawAround(Canvas& canvas, const Rect& all, const Rect& hole, Draw draw) {
    const float top = hole.y + hole.height, right = hole.x + hole.width;
    for (const Rect& strip : {Rect{all.x, top, all.width, all.y + all.height - top},
                              {all.x, all.y, all.width, hole.y - all.y},
                              {all.x, hole.y, hole.x - all.x, hole.height},
                              {right, hole.y, all.x + all.width - right, hole.height}}) {
        if (strip.width <= 0 || strip.height <= 0) continue;
        canvas.pushClip(strip);
        draw();
        canvas.popClip();
    }
}

void drawBox(Canvas& canvas, const Box& box, const Rect& in) {
    const float button = .34f * (in.height - 6);
    const auto place = [&in](const BoxLayer& layer) {
        return Rect{in.x + layer.left, in.y + layer.bottom, in.width - layer.left - layer.right,
                    in.height - layer.top - layer.bottom};
    };
    constexpr float WORTH_IT = 200 * 200;
    for (size_t i = 0; i < box.size(); ++i) {
        const BoxLayer& layer = box[i];
        const Rect at = place(layer);
        const float more = layer.byHeight ? button : 0;
        const Canvas::Radius radius{std::max(0.f, layer.radiusTop + more), std::max(0.f, layer.radiusBottom + more)};
        const auto paint = [&] { canvas.rounded(at, radius, layer.from, layer.to, layer.soft ? 20 / 32.f : 0); };
        // Large layers leave out what the next one covers.
        if (i + 1 < box.size() && !box[i + 1].soft && box[i + 1].from.a == 255 && box[i + 1].to.a == 255) {
            const BoxLayer& next = box[i + 1];
            const Rect above = place(next);
            const float corner = 1 + .3f * std::max(next.radiusTop, next.radiusBottom);
            const Rect hole{above.x + corner, above.y + corner, above.width - 2 * corner, above.height - 2 * corner};
            if (!next.byHeight && hole.width > 0 && hole.width * hole.height > WORTH_IT) {
                drawAround(canvas, at, hole, paint);
                continue;
            }
        }
        paint();
    }
}

// The visible part of a picture that covers `in`. See Figures for `middle` and `above`.
static Rect partToCover(Size picture, const Rect& in, float middle, float above) {
    const float scale = std::max(in.width / picture.width, in.height / picture.height);
    const Size shown{in.width / scale, in.height / scale};
    const float left =
        std::clamp(picture.width * middle - shown.width / 2, 0.f, std::max(0.f, picture.width - shown.width));
    const float top = std::min((picture.height - shown.height) / 2, picture.height * above);
    return {left, picture.height - shown.height - top, shown.width, shown.height};
}

void drawPicture(Canvas& canvas, const Picture& picture, const Rect& in, Look::Fit fit, float middle, float above) {
    if (!picture || picture.size.width <= 0 || picture.size.height <= 0) return;
    const float across = in.width / picture.size.width, up = in.height / picture.size.height;
    if (fit == Look::Fit::Stretch) return canvas.picture(picture, in);
    if (fit == Look::Fit::Cover) {
        if (std::max(across, up) > 0) canvas.part(picture, partToCover(picture.size, in, middle, above), in);
        return;
    }
    const float scale = std::min(across, up);
    const Size size{picture.size.width * scale, picture.size.height * scale};
    canvas.picture(picture,
                   {in.x + (in.width - size.width) / 2, in.y + (in.height - size.height) / 2, size.width, size.height});
}

// Stretches what follows up from `foot` by a breath. Figures in different places don't breathe in step.
static void breathe(Canvas& canvas, Point foot, float phase) {
    const double now = Stage::current() ? Stage::current()->now() : 0;
    const float breath = float(std::sin(now * 2.4 + phase));
    canvas.transform(moved(foot.x, foot.y) * scaled(1 - .004f * breath, 1 + .012f * breath) * moved(-foot.x, -foot.y));
}

// Applies the current state of a motion to everything drawn afterwards.
static void stir(Canvas& canvas, const Motion& motion, Point around, float phase) {
    const double now = Stage::current() ? std::floor(Stage::current()->now() * Motion::PACE) / Motion::PACE : 0;
    const double turns = now / motion.seconds + phase;
    const float wave = float(std::sin(2 * M_PI * turns)), part = float(turns - std::floor(turns));
    // Slow movement goes by whole units of the picture, so that most frames have nothing to draw.
    const auto along = [&](float x, float y) { canvas.transform(moved(std::round(x), std::round(y))); };
    switch (motion.way) {
        case Motion::None:
            return;
        case Motion::Breathe:
            return breathe(canvas, around, phase);
        case Motion::Bob:
            return along(0, motion.far * wave);
        case Motion::Drift:
            return along(motion.far * wave, 0);
        case Motion::Rise:
            canvas.opacity(std::min({1.f, 5 * part, 5 * (1 - part)}));
            return along(0, motion.far * (part - .5f));
        case Motion::Turn:
        case Motion::Sway: {
            const float angle = motion.way == Motion::Turn ? -part * 360 * motion.far : motion.far * wave;
            canvas.transform(moved(around.x, around.y) * turned(angle) * moved(-around.x, -around.y));
        }
    }
}

// Figures on icons don't breathe: they are too small for that to be seen.
void drawWithFigures(Canvas& canvas, const Node& node, const Picture& picture, const Rect& in) {
    const Look::Fit fit = node.look().fit;
    if (picture.fromFile || !figuresIn || in.height <= 120) return drawPicture(canvas, picture, in, fit);
    const Figures& figures = figuresIn(node.picture());
    if (figures.itself) breathe(canvas, {in.x + in.width / 2, in.y}, node.position().x / 60);
    drawPicture(canvas, picture, in, fit, figures.middle, figures.above);
    if (figures.standing.empty()) return;
    float across = in.width / picture.size.width, up = in.height / picture.size.height;
    if (fit != Look::Fit::Stretch) across = up = fit == Look::Fit::Cover ? std::max(across, up) : std::min(across, up);
    const Rect seen = fit == Look::Fit::Cover ? partToCover(picture.size, in, figures.middle, figures.above)
                                              : Rect{0, 0, picture.size.width, picture.size.height};
    canvas.pushClip(in);
    canvas.transform(moved(in.x + in.width / 2, in.y + in.height / 2) * scaled(across, up) *
                     moved(-seen.x - seen.width / 2, -seen.y - seen.height / 2));
    for (const auto& [path, place, mirrored, moves, around, opacity] : figures.standing) {
        canvas.save();
        canvas.opacity(opacity);
        stir(canvas, moves, around, place.x / 60);
        canvas.picture(pictureOf(path), place, mirrored);
        canvas.restore();
    }
    canvas.popClip();
}

void drawRibbon(Canvas& canvas, const Look& look, Rect in, float words) {
    if (look.ribbonHeight > 0) in = {in.x, in.y + (in.height - look.ribbonHeight) / 2, in.width, look.ribbonHeight};
    const float width = std::max(look.ribbonWidth, words + 150), x = in.x + (in.width - width) / 2,
                scale = in.height / 62;
    static const Picture tail = pictureOf("look/ribbon-tail");
    const Size size{tail.size.width * scale, tail.size.height * scale};
    // The tail's left end is 30 beside the ribbon, its lower end 12 below it; line and margin come on top.
    constexpr float AROUND = 2.5f;
    const float out = (30 + AROUND) * scale, below = (12 + AROUND) * scale;
    canvas.picture(tail, {x - out, in.y - below, size.width, size.height});
    canvas.picture(tail, {x + width + out - size.width, in.y - below, size.width, size.height}, true);
    drawBox(canvas, look.box, {x, in.y, width, in.height});
}

void drawToast(Canvas& canvas, const Rect& in) {
    std::vector<Canvas::Corner> corners;
    const auto piece = [&](float left, float right, float bottom, float top, Color from, Color to) {
        const float x0 = in.x + left * in.width, x1 = in.x + right * in.width;
        for (const auto& [x, y] : {Point{x0, bottom}, {x1, bottom}, {x1, top}, {x0, bottom}, {x1, top}, {x0, top}})
            corners.push_back({{x, y}, {}, x == x0 ? from : to});
    };
    const auto strip = [&](float bottom, float top, float full, Color color) {
        piece(0, full, bottom, top, faded(color, 0), color);
        if (full < .5f) piece(full, 1 - full, bottom, top, color, color);
        piece(1 - full, 1, bottom, top, color, faded(color, 0));
    };
    const float top = in.y + in.height;
    const Color line = faded(themeColor("b300").value_or(WHITE), .9f);
    strip(in.y, top, .18f, faded(NIGHT, .86f));
    strip(top - 2, top, .5f, line);
    strip(in.y, in.y + 2, .5f, line);
    canvas.triangles({}, corners);
}

void drawBar(Canvas& canvas, const Look& look, const Rect& in, double percent) {
    const float part = float(std::clamp(percent, 0., 100.) / 100);
    if (part <= 0) return;
    const Rect full{in.x + 3, in.y + 3, std::max(in.height - 6, (in.width - 6) * part), in.height - 6};
    drawBox(canvas, look.bar, full);
    const Rect gloss{full.x + in.height * .2f, full.y + full.height * .58f, full.width - in.height * .4f,
                     full.height * .3f};
    canvas.rounded(gloss, gloss.height / 2, faded(WHITE, .45f));
}
