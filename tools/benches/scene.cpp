#include <GLES2/gl2.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <filesystem>

#include "benches/bench.h"
#include "platform/device/files.h"
#include "platform/paint/canvas.h"
#include "platform/widgets/stage.h"
#include "platform/widgets/theme.h"

namespace {
Bitmap pattern(int width, int height, int seed) {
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

struct Sprite : Painter {
    Picture picture;
    Color tint;
    Sprite(Picture picture, Color tint) : picture(std::move(picture)), tint(tint) {}

    void paint(Canvas& canvas, const Node& node) override {
        canvas.tint(tint);
        canvas.picture(picture, {0, 0, node.size().width, node.size().height});
    }
};

// A busy scene of 1,400 widgets, with y growing downwards: a background, 20 figures of 12 moving parts, and a scrolling
// list of 60 cells with six pictures and up to three shaded texts.
struct PeerScene {
    Stage stage;
    std::vector<Node*> joints;
    Node* list = nullptr;
    int nodes = 1;

    Node& add(Node& parent, float x, float y, float width, float height, Node::Kind kind = Node::Kind::Panel) {
        ++nodes;
        return parent.add(std::make_unique<Node>(kind)).setAnchor(.5f, .5f).setSize(width, height).setPosition(x, -y);
    }

    explicit PeerScene(const std::vector<Picture>& icons, const Picture& ground) {
        Node& top = add(stage.root, 0, -1280, 0, 0);
        const auto sprite = [&](Node& parent, int i, float x, float y, float width, float height, float turn = 0,
                                Color tint = {}) {
            add(parent, x, y, width, height)
                .setRotation(turn * 57.29578f)
                .setPainter(std::make_unique<Sprite>(icons[size_t(i % 64)], tint));
        };
        add(top, 360, 640, 720, 1280).setPainter(std::make_unique<Sprite>(ground, Color{}));
        for (int a = 0; a < 20; ++a) {
            Node& figure = add(top, float(80 + a % 5 * 140), float(130 + a / 5 * 130), 0, 0).setOpacity(.95f);
            Node* joint = nullptr;
            for (int k = 0; k < 12; ++k) {
                joint = k % 4 ? &add(*joint, 12, 16, 0, 0) : &add(figure, float(k * 3 - 18), float(k * 2 - 30), 0, 0);
                joint->setScale(.97f);
                joints.push_back(joint);
                sprite(*joint, a * 3 + k, 0, 0, 40, 52);
            }
        }
        Node& view = add(top, 360, 950, 680, 620).setClip(true);
        list = &add(view, 0, 0, 0, 0);
        const char* const texts[] = {"生命 1234/5678", "Lv.120 圣光骑士",   "攻击力 +350",
                                     "Guild of Stars", "剩余时间 01:23:45", "神秘召唤 x10"};
        int labels = 0;
        for (int c = 0; c < 60; ++c) {
            Node& cell = add(*list, float(67 + c % 5 * 136), float(25 + c / 5 * 52), 134, 50).setClip(true);
            Node& middle = add(cell, 67, -25, 0, 0);
            for (int k = 0; k < 6; ++k) {
                const Color tint{uint8_t(255 - k * 20), 255, 255, uint8_t(k == 2 ? 153 : 255)};
                if (k)
                    sprite(middle, c + k * 7, float(k * 20 - 60), 4, 34, 34, k > 3 ? .3f * float(k) : 0, tint);
                else
                    sprite(middle, c, 0, 0, 134, 50, 0, tint);
            }
            for (int k = 0; k < 3 && labels < 150; ++k, ++labels) {
                std::vector<Run> runs(1);
                runs[0].text = texts[labels % 6];
                runs[0].shadow = {0, 0, 0};
                add(middle, 0, 0, -1, -1, Node::Kind::Text)
                    .setAnchor(0, 1)
                    .setPosition(-62, float(18 - k * 14))
                    .setFontSize(13.2f)
                    .setColor({255, 230, 178})
                    .setRuns(std::move(runs));
            }
        }
    }

    void step(int frame) {
        for (size_t i = 0; i < joints.size(); ++i)
            joints[i]->setRotation(.35f * std::sin(float(frame) * .1f + float(i)) * 57.29578f);
        list->setPosition(0, 620 + float(frame % 40) * .5f);
        stage.frame(1 / 60.);
    }
};

// Runs another program that draws the same scene, and returns the median that it prints.
double peer(const std::string& command) {
    FILE* const output = popen(command.c_str(), "r");
    double found = 0;
    for (char line[500]; output && fgets(line, sizeof line, output);)
        if (const char* figure = strstr(line, "median "); figure && !found) found = atof(figure + 7);
    if (output) pclose(output);
    return found;
}
}  // namespace

// tools/bench scene [COMMAND]: COMMAND is another program that draws the same scene and prints "median MILLISECONDS",
// for comparison.
BENCH(scene) {
    // Measures a client's start with its first screen, only once.
    if (!arguments.empty() && arguments[0] == "--start") {
        Stage stage;
        stage.root.add(loadLayout("res/ccs/UIMail.csb")).setFill();
        stage.frame(0);
        Canvas canvas;
        canvas.begin(stage.size(), 1);
        draw(stage.root, canvas);
        canvas.end();
        glFinish();
        printf("median %.9f\n", seconds());
        return;
    }
    const auto work = std::filesystem::temp_directory_path() / ("scene" + std::to_string(getpid()));
    folders.writable = work.string();
    const auto stored = [](const std::string& name, const Bitmap& bitmap) {
        writeFile(name, pngOf(bitmap));
        return pictureOf(name);
    };
    std::vector<Picture> icons;
    for (int i = 0; i < 64; ++i) icons.push_back(stored(std::to_string(i) + ".png", pattern(128, 128, i)));
    PeerScene scene(icons, stored("ground.png", pattern(720, 1280, 3)));
    figure("nodes", scene.nodes);

    Canvas canvas;
    std::vector<double> frames, walks, steps, peers, starts;
    for (int round = 0; round < 3; ++round) {
        for (int frame = 0; frame < 140; ++frame) {
            const double start = seconds();
            scene.step(frame);
            const double stepped = seconds();
            canvas.begin({720, 1280}, 1);
            draw(scene.stage.root, canvas);
            const double walked = seconds();
            canvas.end();
            glFinish();
            if (frame < 20) continue;
            steps.push_back((stepped - start) * 1000);
            walks.push_back((walked - stepped) * 1000);
            frames.push_back((seconds() - start) * 1000);
        }
        const double start = seconds();
        starts.push_back((peer(std::filesystem::read_symlink("/proc/self/exe").string() + " scene --start") - start) *
                         1000);
        if (!arguments.empty()) peers.push_back(peer(arguments[0]));
    }
    std::filesystem::remove_all(work);
    figure("frame_ms", median(frames));
    figure("walk_ms", median(walks));
    figure("step_ms", median(steps));
    figure("start_ms", median(starts));
    if (!peers.empty()) {
        figure("peer_ms", median(peers));
        figure("of_peer", median(frames) / median(peers));
    }
    if (const char* file = getenv("PICTURE")) {
        FILE* const out = fopen(file, "wb");
        const std::string png = pngOf(canvas.read());
        if (out) {
            fwrite(png.data(), 1, png.size(), out);
            fclose(out);
        }
    }
}
