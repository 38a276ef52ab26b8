#include <GLES2/gl2.h>

#include "benches/bench.h"
#include "platform/canvas.h"
#include "platform/clip_player.h"

// A whole battle in one frame: 18 fighters, some of them in their greatest clips, two artifacts and 14 effects. Beside
// it what one layer over the whole screen costs.
BENCH(clips) {
    std::vector<std::unique_ptr<Node>> nodes;
    const auto add = [&](ClipKind kind, int id, const char* clip, float x, float y, float scale,
                         ClipUse use = ClipUse::None) {
        nodes.push_back(ClipPlayer::make(kind, std::to_string(id), use));
        nodes.back()->setPosition(x, y).setScale(x > 360 ? -scale : scale, scale);
        ClipPlayer::of(*nodes.back())->play(clip, true);
    };
    const char* const clips[] = {"holdon", "holdon", "att", "behit", "holdon", "ultimateskill"};
    for (int i = 0; i < 18; ++i)
        add(ClipKind::Anim, (i % 5 + 1) * 10000 + (i % 4 + 1) * 1000 + i, clips[i % 6], float(70 + i % 6 * 116),
            float(620 - i / 6 * 140), .3f);
    for (const int side : {0, 1}) add(ClipKind::Anim, 12345 + side, "skill", float(60 + side * 600), 200, .6f);
    for (int i = 0; i < 14; ++i)
        add(i % 3 == 2 ? ClipKind::Buff : ClipKind::Effect, i * 10007 + 11000, i % 3 == 1 ? "animation_1" : "animation",
            float(80 + i % 7 * 90), float(650 - i / 7 * 140), .3f, i % 2 ? ClipUse::Hit : ClipUse::Cast);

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
    std::vector<double> layers;  // how fast this machine is at the moment
    for (int i = 0; i < 60; ++i) {
        const double start = seconds();
        canvas.begin({720, 1280}, 1);
        for (int layer = 0; layer < 10; ++layer) canvas.rounded({0, 0, 720, 1280}, 0, {20, 30, 40, 200});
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
