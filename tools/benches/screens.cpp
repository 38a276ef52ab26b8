// Opens every screen with its SAMPLE for the veteran of the practice game, without a graphics card:
//     tools/bench screens [--town] [--above MS] [NAME...]
//   open_ms   opening and arranging it
//   first_ms  the first time, with its first frame: pictures that no earlier screen has shown are made in it, the large
//             ones blurred
//   sharp_ms  until these are sharp, too, in frames that follow each other at once
//   frame_ms  a frame once it stands, with the server's answers in it
// The time of the practice game, which answers within the frame, is left out. With --town the player has looked at the
// town for three seconds before; that tells most with one NAME.
// Each is printed for the slowest screen, whose name follows as open_slowest and so on. With --above every screen is
// listed whose open_ms, first_ms or frame_ms is higher. `leak_KB` is what 10,000 times open and close leave; it is
// measured only when no argument is given.
#include <GLES2/gl2.h>
#include <malloc.h>

#include <chrono>
#include <thread>

#include "app/login/start.h"
#include "benches/bench.h"
#include "driver.h"
#include "platform/gl/renderer.h"
#include "platform/paint/canvas.h"
#include "platform/widgets/theme.h"
#include "practice/served.h"

namespace {
struct Measured {
    std::string name;
    double open = 0, first = 0, sharp = 0, frame = 0;  // milliseconds
};

double millisecondsOf(const Fn& run) {
    const double began = seconds(), served = practice::servedSeconds();
    run();
    return (seconds() - began - (practice::servedSeconds() - served)) * 1000;
}

class ScreenBench {
public:
    // Before any other screen, the player has seen the login screen.
    explicit ScreenBench(bool fromTown = false) : _fromTown(fromTown) {
        readAhead();
        _client.logInVeteran();
        _client.openSample("UILoginMain");
        for (int i = 0; i < 30; i++) {
            _client.advance(1 / 60.);
            drawFrame();
        }
        closeAll();
    }

    Measured measure(const std::string& name) {
        Measured screen{name};
        if (_fromTown) {
            _client.enterCity();
            for (int i = 0; i < 180; i++) {
                _client.advance(1 / 60.);
                drawFrame();
                std::this_thread::sleep_for(std::chrono::milliseconds(5));
            }
        }
        screen.first = millisecondsOf([&] {
            _client.openSample(name);
            drawFrame();
        });
        screen.sharp = screen.first;
        while (!Renderer::get().pages.isComplete())
            screen.sharp += millisecondsOf([&] {
                _client.advance(1 / 60.);
                drawFrame();
            });
        for (int i = 0; i < 10; i++) {  // it settles, and its icons are baked
            _client.advance(.05);
            drawFrame();
        }
        std::vector<double> frames, openings;
        for (int i = 0; i < 11; i++)
            frames.push_back(millisecondsOf([&] {
                _client.advance(1 / 60.);
                drawFrame();
            }));
        closeAll();
        for (int i = 0; i < 5; i++) openings.push_back(openAndClose(name));
        screen.frame = median(frames);
        screen.open = median(openings);
        return screen;
    }

    // Gives the longest frame, its opening included.
    Measured tour(const std::vector<std::string>& names) {
        Measured longest;
        const auto frame = [&](const std::string& name, const Fn& before) {
            const double took = millisecondsOf([&] {
                before();
                drawFrame();
            });
            if (took > longest.first) {
                longest.first = took;
                longest.name = name;
            }
        };
        const auto show = [&](const std::string& name, int frames) {
            frame(name, [&] { _client.openSample(name); });
            for (int i = 0; i < frames; i++) frame(name, [&] { _client.advance(1 / 60.); });
            closeAll();
        };
        for (const std::string& name : names) show(name, 24);
        for (int battle = 0; battle < 10; battle++) show("UIFight", 300);
        malloc_trim(0);
        return longest;
    }

    void measureLeaks(const std::vector<std::string>& names) {
        const auto inUse = [] { return double(mallinfo2().uordblks) / 1024; };
        const size_t times = (10000 + names.size() - 1) / names.size();
        const double before = inUse();
        double most = 0;
        std::string which = "none";
        for (const std::string& name : names) {
            const double soFar = inUse();
            for (size_t i = 0; i < times; i++) openAndClose(name);
            if (inUse() - soFar > most) {
                most = inUse() - soFar;
                which = name;
            }
        }
        figure("leak_KB", inUse() - before);
        fprintf(stderr, "most of it by %s: %.0f\n", which.c_str(), most);
    }

private:
    const bool _fromTown;
    Client _client;
    Canvas _canvas{Canvas::To::Frames};

    void drawFrame() {
        _canvas.begin(_client.stage().size(), 1);
        draw(_client.stage().root, _canvas);
        _canvas.end();
        glFinish();
    }

    void closeAll() {
        g_manager->cleanAll();
        _client.advance(1 / 60.);
        _client.sent();
        _client.toasts();
        _client.sounds();  // the driver keeps them until they are read
    }

    double openAndClose(const std::string& name) {
        const Value sample = sampleOf(name).offered();
        const double took = millisecondsOf([&] {
            g_openDlgWithName(name, DlgManager::_window, sample);
            _client.stage().arrange();
        });
        closeAll();
        return took;
    }
};

void printSlowest(const std::vector<Measured>& all, const std::string& what, double Measured::*time) {
    const Measured* slowest = &all.front();
    double sum = 0;
    for (const Measured& screen : all) {
        sum += screen.*time;
        if (screen.*time > slowest->*time) slowest = &screen;
    }
    figure((what + "_ms").c_str(), slowest->*time);
    printf("%s_slowest %s\n", what.c_str(), slowest->name.c_str());
    figure((what + "_mean_ms").c_str(), sum / double(all.size()));
}
}  // namespace

BENCH(screens) {
    std::optional<double> limit;
    std::vector<std::string> names;
    bool fromTown = false;
    for (size_t i = 0; i < arguments.size(); i++) {
        if (arguments[i] == "--town") {
            fromTown = true;
        } else if (arguments[i] == "--above" && i + 1 < arguments.size()) {
            limit = atof(arguments[++i].c_str());
        } else if (isScreen(arguments[i])) {
            names.push_back(arguments[i]);
        } else {
            fprintf(stderr, "no screen %s: tools/bench screens [--town] [--above MS] [NAME...]\n",
                    arguments[i].c_str());
            exit(1);
        }
    }
    if (names.empty()) names = screenNames();

    ScreenBench bench(fromTown);
    std::vector<Measured> all;
    for (const std::string& name : names) {
        const Measured& screen = all.emplace_back(bench.measure(name));
        if (limit && std::max({screen.open, screen.first, screen.frame}) > *limit)
            printf("%-32s open_ms %7.2f  first_ms %7.2f  sharp_ms %7.2f  frame_ms %7.2f\n", name.c_str(), screen.open,
                   screen.first, screen.sharp, screen.frame);
    }
    printSlowest(all, "open", &Measured::open);
    printSlowest(all, "first", &Measured::first);
    printSlowest(all, "sharp", &Measured::sharp);
    printSlowest(all, "frame", &Measured::frame);
    if (arguments.empty()) bench.measureLeaks(names);
}

// The longest frame while the veteran goes through every screen and ten battles, the most memory that is held then, and
// what a second tour adds to it.
BENCH(tour) {
    ScreenBench bench;
    const Measured longest = bench.tour(screenNames());
    figure("longest_ms", longest.first);
    printf("longest %s\n", longest.name.c_str());
    const double held = residentMegabytes();
    figure("peak_MB", residentMegabytes(true));
    bench.tour(screenNames());
    figure("grown_MB", residentMegabytes() - held);
}
