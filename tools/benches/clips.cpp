#include <GLES2/gl2.h>

#include "benches/bench.h"
#include "platform/clips/clip_player.h"
#include "platform/paint/canvas.h"

// A busy moment of a battle: one of 18 fighters hits all nine opponents, with artifacts, effects and buffs. For
// comparison it also measures a picture that covers the whole screen.
BENCH(clips) {
    std::vector<std::unique_ptr<Node>> nodes;
    const auto add = [&](ClipKind kind, int64_t id, const char* clip, float x, float y, float scale,
                         ClipUse use = ClipUse::None) {
        nodes.push_back(ClipPlayer::make(kind, std::to_string(id), use));
        nodes.back()->setPosition(x, y).setScale(x > 360 ? -scale : scale, scale);
        ClipPlayer::of(*nodes.back())->play(clip, true);
    };
    for (int i = 0; i < 18; ++i)
        add(ClipKind::Anim, (i % 5 + 1) * 10000 + (i % 4 + 1) * 1000 + i,
            i == 4  ? "ultimateskill"
            : i < 9 ? "holdon"
                    : "behit",
            float(i < 9 ? 60 + i % 3 * 120 : 420 + i % 3 * 120), float(640 - i % 9 / 3 * 140), .3f);
    for (const int side : {0, 1}) add(ClipKind::Anim, 60001 + side, "holdon", float(60 + side * 600), 200, .6f);
    for (int i = 0; i < 9; ++i)
        add(ClipKind::Effect, 22516110211, "animation_1", float(420 + i % 3 * 120), float(690 - i / 3 * 140), .3f,
            ClipUse::Hit);
    for (int i = 0; i < 4; ++i)
        add(ClipKind::Buff, 200003 + i, "animation", float(60 + i % 3 * 120), float(690 - i / 3 * 140), .3f);
    add(ClipKind::Effect, 22516110111, "animation_1", 180, 550, .3f, ClipUse::Cast);

    Canvas canvas;
    std::vector<double> frames, draws, steps;
    double first = 0;
    for (int frame = 0; frame < 300; ++frame) {
        const double start = seconds();
        for (const auto& node : nodes) node->painter()->step(1 / 60.);
        const double stepped = seconds();
        canvas.begin({720, 1280}, 1);
        for (const auto& node : nodes) {
            canvas.save();
            canvas.transform(node->toParent());
            node->painter()->paint(canvas, *node);
            canvas.restore();
        }
        const double drawn = seconds();
        canvas.end();
        glFinish();
        const double end = seconds();
        if (frame == 0) first = (end - start) * 1000;
        if (frame < 60) continue;
        steps.push_back((stepped - start) * 1000);
        draws.push_back((drawn - stepped) * 1000);
        frames.push_back((end - start) * 1000);
    }
    const Picture whole = pictureFrom({720, 1280}, [](float density) {
        Bitmap grey{int(720 * density), int(1280 * density), {}};
        grey.rgba.assign(size_t(grey.width) * size_t(grey.height) * 4, 120);
        return grey;
    });
    std::vector<double> layers;  // how fast this machine is at the moment
    for (int i = 0; i < 60; ++i) {
        const double start = seconds();
        canvas.begin({720, 1280}, 1);
        for (int layer = 0; layer < 10; ++layer) canvas.picture(whole, {0, 0, 720, 1280});
        canvas.end();
        glFinish();
        layers.push_back((seconds() - start) * 100);
    }
    figure("layer_ms", median(layers));
    figure("first_ms", first);
    figure("step_ms", median(steps));
    figure("walk_ms", median(draws));
    figure("frame_ms", median(frames));
}
