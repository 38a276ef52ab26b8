#include <GLES2/gl2.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <filesystem>

#include "benches/bench.h"
#include "platform/canvas.h"
#include "platform/files.h"

static Bitmap pattern(int width, int height, int seed) {
    Bitmap made{width, height, {}};
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const float dx = float(x) * 2 / float(width) - 1, dy = float(y) * 2 / float(height) - 1;
            const float q = std::hypot(dx, dy);
            float color[4] = {230, 190, 90, 255};
            if (std::max(std::abs(dx), std::abs(dy)) <= .88f) {
                color[0] = float(seed * 53 % 200) + 55 * (1 - std::min(1.f, q));
                color[1] = float(seed * 97 % 200) + float(y) * 55 / float(height);
                color[2] = float(seed * 31 % 200) + float(x) * 55 / float(width);
                color[3] = q < .95f ? 255 : 120;
            }
            for (int i = 0; i < 3; ++i) made.rgba.push_back(uint8_t(color[i] * color[3] / 255));
            made.rgba.push_back(uint8_t(color[3]));
        }
    return made;
}

BENCH(scene) {
    const auto work = std::filesystem::temp_directory_path() / ("scene" + std::to_string(getpid()));
    folders.writable = work.string();
    const auto stored = [](const std::string& name, const Bitmap& bitmap) {
        writeFile(name, pngOf(bitmap));
        return pictureOf(name);
    };
    Picture icons[64], ground = stored("ground.png", pattern(720, 1280, 3));
    for (int i = 0; i < 64; ++i) icons[i] = stored(std::to_string(i) + ".png", pattern(128, 128, i));
    Canvas canvas;
    std::vector<double> frames, walks, cpu;
    const auto sprite = [&](int i, float x, float y, float w, float h, float turn = 0) {
        canvas.save();
        canvas.transform(moved(x, -y) * turned(-turn * 57.29578f));
        canvas.picture(icons[i % 64], {-w / 2, -h / 2, w, h});
        canvas.restore();
    };
    const char* texts[] = {"生命 1234/5678",  "Lv.120 圣光骑士",   "攻击力 +350",
                           "Guild of Stars", "剩余时间 01:23:45", "神秘召唤 x10"};
    for (int f = 0; f < 140; ++f) {
        const double start = seconds(), c0 = processorSeconds();
        canvas.begin({720, 1280}, 1);
        canvas.picture(ground, {0, 0, 720, 1280});
        canvas.transform(moved(0, 1280));
        for (int a = 0; a < 20; ++a) {
            canvas.save();
            canvas.transform(moved(float(80 + a % 5 * 140), float(-130 - a / 5 * 130)));
            canvas.opacity(.95f);
            int depth = 0;
            for (int k = 0; k < 12; ++k) {
                if (k % 4 == 0)
                    for (; depth > 0; --depth) canvas.restore();
                canvas.save();
                ++depth;
                canvas.transform(moved(float(k % 4 > 0 ? 12 : k * 3 - 18), float(-(k % 4 > 0 ? 16 : k * 2 - 30))) *
                                 turned(-.35f * std::sin(float(f) * .1f + float(a * 12 + k)) * 57.29578f) *
                                 scaled(.97f, .97f));
                sprite(a * 3 + k, 0, 0, 40, 52);
            }
            for (; depth > 0; --depth) canvas.restore();
            canvas.restore();
        }
        int labels = 0;
        const float scroll = -float(f % 40) * .5f;
        canvas.pushClip({20, -1260, 680, 620});
        for (int c = 0; c < 60; ++c) {
            const float x = float(20 + c % 5 * 136), y = float(640 + c / 5 * 52) + scroll;
            canvas.pushClip({x, -y - 50, 134, 50});
            canvas.save();
            canvas.transform(moved(x + 67, -y - 25));
            for (int k = 0; k < 6; ++k) {
                canvas.save();
                canvas.tint({uint8_t(255 - k * 20), 255, 255, uint8_t(k == 2 ? 153 : 255)});
                if (k == 0)
                    sprite(c, 0, 0, 134, 50);
                else
                    sprite(c + k * 7, float(-60 + k * 20), 4, 34, 34, k > 3 ? .3f * float(k) : 0);
                canvas.restore();
            }
            for (int k = 0; k < 3 && labels < 150; ++k, ++labels)
                canvas.text(texts[labels % 6], {-62, float(18 - k * 14) - 14}, {.size = 13.2f},
                            {.color = {255, 230, 178}, .shadow = {0, 0, 0}, .shadowBy = {.6f, -.6f}});
            canvas.restore();
            canvas.popClip();
        }
        canvas.popClip();
        const double walked = seconds();
        canvas.end();
        glFinish();
        if (f < 20) continue;
        frames.push_back((seconds() - start) * 1000);
        walks.push_back((walked - start) * 1000);
        cpu.push_back((processorSeconds() - c0) * 1000);
    }
    figure("frame_ms", median(frames));
    figure("frame_min", *std::min_element(frames.begin(), frames.end()));
    figure("walk_ms", median(walks));
    figure("cpu_ms", median(cpu));
    FILE* file = fopen("/tmp/w/scene.png", "wb");
    const std::string png = pngOf(canvas.read());
    fwrite(png.data(), 1, png.size(), file);
    fclose(file);
}
