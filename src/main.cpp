// The client. Options: --no-window --frames N --picture FILE [--size 720x1280] [--edition marlo]
#include <SDL.h>

#include <chrono>
#include <cmath>
#include <cstdio>
#include <cstring>
#include <fstream>

#include "frame/edition.h"
#include "frame/frame.h"
#include "frame/network.h"
#include "frame/state.h"
#include "platform/canvas.h"
#include "platform/files.h"
#include "platform/http.h"
#include "platform/sdl/window.h"
#include "platform/sound.h"
#include "platform/stage.h"
#include "platform/store.h"
#include "platform/theme.h"
#include "practice/server.h"
#include "tables/load.h"

namespace {
struct Options {
    bool window = true;
    int frames = -1;  // until the player ends it
    std::string picture, edition;
    float width = 720, height = 1280;  // without a window
};

bool read(Options& options, int count, char** words) {
    for (int i = 1; i < count; ++i) {
        const std::string name = words[i];
        if (name == "--no-window") {
            options.window = false;
            continue;
        }
        const char* const value = ++i < count ? words[i] : nullptr;
        if (value && name == "--frames")
            options.frames = atoi(value);
        else if (value && name == "--picture")
            options.picture = value;
        else if (value && name == "--edition")
            options.edition = value;
        else if (!value || name != "--size" || sscanf(value, "%fx%f", &options.width, &options.height) != 2)
            return fprintf(stderr, "%s?\n", name.c_str()), false;
    }
    if (!options.window && options.frames < 0) options.frames = 1;
    return true;
}

double seconds() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }
}  // namespace

int main(int count, char** words) {
    Options options;
    if (!read(options, count, words)) return 1;
    std::unique_ptr<Window> window;
    if (options.window) {
        window = std::make_unique<Window>("五界群英");
        if (!window->open()) {
            fprintf(stderr, "There is no display: set DISPLAY, or draw a picture with --no-window --picture FILE\n");
            return 1;
        }
        char* const own = SDL_GetPrefPath("", "wujie");
        folders.writable = own ? own : "";
        SDL_free(own);
        http = httpNetwork();
        sound = soundDevice();
    }
    store = std::make_unique<Store>(writablePath("store.db"));
    setEdition(options.edition);
    startClock(time(nullptr));
    setServerTime(time(nullptr));
    initLocalDatasTab();
    AnyModule::restart();

    DlgManager manager;
    g_manager = &manager;

    // The game brings its server along: nothing else is needed to play it.
    practice::World world({.folder = folders.installed + "/practice", .file = writablePath("practice.db")});
    practice::Server server(world, {.port = 0});
    NetWorkManager& network = NetWorkManager::sharedInstance();
    network.start(lineNetwork());
    manager.stage->services = [&] {
        server.poll();
        http->poll();
        network.poll();
    };
    network.connect(server.address());

    const Size size = window ? window->size() : visibleSize(options.width, options.height);
    manager.stage->setSize(size);
    g_openDlgWithName("UILanternShop");

    Canvas canvas(window ? Canvas::To::Window : Canvas::To::Memory);
    if (window)
        window->onForeground = [](bool on) {
            on ? sound->resume() : sound->pause();
            if (on) startClock(time(nullptr));
        };
    Bitmap seen;
    double last = seconds();
    for (int frame = 0; frame != options.frames; ++frame) {
        if (window && !window->read(*manager.stage)) break;
        const double now = seconds();
        manager.frame(window ? std::min(now - last, .25) : 1 / 60.);
        last = now;
        canvas.begin(manager.stage->size(), window ? window->density() : options.height / size.height);
        draw(manager.stage->root, canvas);
        canvas.end();
        if (frame + 1 == options.frames && !options.picture.empty()) seen = canvas.read();
        if (window) window->show();
    }
    if (seen.width) {
        const std::string file = pngOf(seen);
        if (!std::ofstream(options.picture, std::ios::binary).write(file.data(), std::streamsize(file.size()))) {
            fprintf(stderr, "%s cannot be written\n", options.picture.c_str());
            return 1;
        }
    }
    manager.cleanAll();
    network.disconnect();
}
