#include "app/city/walkers.h"

#include <array>
#include <cmath>

#include "frame/edition.h"
#include "kit/stand.h"
#include "platform/clips/clip_player.h"
#include "platform/widgets/stage.h"

namespace {
// From the gate down, as `way` counts: the middle of the way, and how large a figure is there.
struct Step {
    Point at;
    float scale;
};
constexpr Step WAY[] = {{{382, 632}, .049f}, {{350, 566}, .058f}, {{318, 506}, .064f}, {{288, 450}, .070f},
                        {{300, 394}, .075f}, {{336, 348}, .081f}, {{384, 282}, .090f}, {{452, 234}, .099f},
                        {{528, 184}, .107f}, {{580, 116}, .116f}};
constexpr size_t STEPS = std::size(WAY) - 1;

Step stepAt(float part) {
    const float along = part * float(STEPS);
    const size_t from = std::min(size_t(along), STEPS - 1);
    const float rest = along - float(from);
    const auto between = [rest](float a, float b) { return a + (b - a) * rest; };
    const Step &a = WAY[from], &b = WAY[from + 1];
    return {{between(a.at.x, b.at.x), between(a.at.y, b.at.y)}, between(a.scale, b.scale)};
}

constexpr struct Walker {
    const char* body;
    float began, seconds, aside;  // where he is at first; how long he walks: upwards below 0; beside the middle
} WALKERS[] = {{"413011", .02f, 64, -16}, {"315141", .16f, -70, 18}, {"223041", .36f, 58, -24},
               {"144041", .42f, 58, 20},  {"345091", .6f, -62, -22}, {"244061", .78f, 66, 22},
               {"325151", .93f, -74, -12}};
// Who waits at its lower end.
constexpr struct {
    const char* body;
    Point at;
    bool mirrored;
} WAITING[] = {{"315121", {552, 122}, false}, {"225141", {608, 118}, true}};
}  // namespace

void peopleTheWay(Node& way) {
    for (const auto& [body, at, mirrored] : WAITING) {
        if (marlo()) break;  // its activities stand there
        Node& figure = way.add(makeFigure(body), 1280);
        figure.setPosition(at).setScale(.125f);
        ClipPlayer::of(figure)->mirrored(mirrored).play("holdon", true);
    }
    std::array<Node*, std::size(WALKERS)> all;
    for (size_t i = 0; i < all.size(); i++) {
        all[i] = &way.add(makeFigure(WALKERS[i].body));
        ClipPlayer::of(*all[i])->play("move", true);
    }
    way.every(0, [all] {
        const double now = Stage::current()->now();
        for (size_t i = 0; i < all.size(); i++) {
            const Walker& walker = WALKERS[i];
            const double rounds = walker.began + now / walker.seconds;
            const float part = float(rounds - std::floor(rounds)), down = walker.seconds > 0 ? 1.f : -1.f;
            const Step at = stepAt(part), next = stepAt(std::min(1.f, part + .01f));
            all[i]->setPosition(at.at.x + walker.aside * at.scale * 10, at.at.y).setScale(at.scale);
            all[i]->setOpacity(std::min({1.f, 20 * part, 20 * (1 - part)})).setZ(1280 - int(at.at.y));
            ClipPlayer::of(*all[i])->mirrored((next.at.x - at.at.x) * down < 0);
        }
    });
}
