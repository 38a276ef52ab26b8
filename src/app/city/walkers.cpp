#include "app/city/walkers.h"

#include <array>
#include <cmath>
#include <utility>

#include "frame/edition.h"
#include "platform/paint/figures.h"
#include "platform/widgets/stage.h"

namespace {
struct Step {
    Point at;
    float scale;
};
}  // namespace

// Points in the middle of the way, from the gate down, and the size of a figure there. The positions are within `way`.
static constexpr Step WAY[] = {{{382, 632}, .16f}, {{350, 566}, .19f}, {{318, 506}, .21f}, {{288, 450}, .23f},
                               {{300, 394}, .25f}, {{336, 348}, .27f}, {{360, 282}, .29f}, {{400, 234}, .32f},
                               {{460, 186}, .35f}, {{500, 146}, .37f}};
static constexpr size_t STEPS = std::size(WAY) - 1;

static Step stepAt(float part) {
    const float along = part * float(STEPS);
    const size_t from = std::min(size_t(along), STEPS - 1);
    const float rest = along - float(from);
    const auto between = [rest](float a, float b) { return a + (b - a) * rest; };
    const Step &a = WAY[from], &b = WAY[from + 1];
    return {{between(a.at.x, b.at.x), between(a.at.y, b.at.y)}, between(a.scale, b.scale)};
}

static constexpr struct Walker {
    const char* body;
    // `began`: how much of the way he has walked at first. `seconds`: how long the whole way takes, below 0 upwards.
    // `aside`: how far he keeps from the middle of the way.
    float began, seconds, aside;
} WALKERS[] = {{"413011", .02f, 64, -16}, {"315141", .16f, -70, 18}, {"223041", .36f, 58, -24},
               {"144041", .42f, 58, 20},  {"345091", .6f, -62, -22}, {"244061", .78f, 66, 22},
               {"325151", .93f, -74, -12}};

// Figures that stand at the lower end of the way.
static constexpr struct {
    const char* body;
    Point at;
    bool mirrored;
} WAITING[] = {{"315121", {552, 122}, false}, {"225141", {608, 117}, true}};

void peopleTheWay(Node& way) {
    const auto figure = [&way](const char* body, Point foot, float size, int z) -> Node& {
        return way.add(std::make_unique<Node>(Node::Kind::Image), z)
            .setPicture({"look/standing_", body})
            .setSize(288 * size, 300 * size)
            .setAnchor(.46f, .04f)
            .setPosition(foot);
    };
    for (const auto& [body, foot, mirrored] : WAITING) {
        if (marlo()) break;  // the activities' figures stand there
        figure(body, foot, .33f, 1280).setScale(mirrored ? -1 : 1, 1);
    }
    std::array<Node*, std::size(WALKERS)> all;
    for (size_t i = 0; i < all.size(); i++) all[i] = &figure(WALKERS[i].body, {}, 1, 0);
    // Paper figures on sticks: they sway with each step, and move in the same frames as all else in the town.
    auto walk = [all, last = -1.](float) mutable {
        const double now = std::floor(Stage::current()->now() * Motion::PACE) / Motion::PACE;
        if (std::exchange(last, now) == now) return;
        for (size_t i = 0; i < all.size(); i++) {
            const Walker& walker = WALKERS[i];
            const double rounds = walker.began + now / walker.seconds;
            const float part = float(rounds - std::floor(rounds)), down = walker.seconds > 0 ? 1.f : -1.f;
            const Step at = stepAt(part), next = stepAt(std::min(1.f, part + .01f));
            const float stride = std::sin(float(now) * 5 + float(i));
            const bool left = (next.at.x - at.at.x) * down < 0;
            all[i]
                ->setPosition(at.at.x + walker.aside * at.scale * 3, at.at.y + 8 * at.scale * std::abs(stride))
                .setScale(left ? -at.scale : at.scale, at.scale)
                .setRotation(3 * stride)
                .setOpacity(std::min({1.f, 20 * part, 20 * (1 - part)}))
                .setZ(1280 - int(at.at.y));
        }
    };
    walk(0);
    way.run(repeat(during(60, walk)));
}
