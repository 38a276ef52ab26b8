#include "app/login/start.h"

#include <GLES2/gl2.h>

#include <chrono>
#include <future>
#include <thread>

#include "benches/bench.h"
#include "cache/ActivityCache.h"
#include "cache/player.h"
#include "frame/config.h"
#include "frame/frame.h"
#include "frame/network.h"
#include "platform/device/store.h"
#include "platform/net/http.h"
#include "platform/paint/canvas.h"
#include "platform/sdl/window.h"
#include "platform/widgets/stage.h"
#include "platform/widgets/theme.h"
#include "practice/server.h"
#include "proto/login.h"
#include "tables/load.h"

// From the start of the process to the first picture of the login screen, without waiting for the logo to fade;
// `enter_ms` from the veteran's enter-scene answer to the drawn city, less the practice game's own time, and
// `loading_ms` the same from the opening of the loading screen; then frames of the city while a finger drags it. No
// graphics card. `tools/bench start FOLDER` loads the tables of that folder beneath the shipped ones.
BENCH(start) {
    const double begun = seconds() - processorSeconds();  // counts the processor time that was used before this line
    // In the order of the client's own start.
    std::future<void> ahead = std::async(std::launch::async, [&] {
        if (!arguments.empty()) loadTables({arguments[0]});
        readAhead();
    });
    needContext();
    ahead.get();
    store = std::make_unique<Store>();
    http = httpNetwork();
    practice::World world({.veteran = true});
    practice::Server server(world, {.port = 0});
    useConfig("configQDN");
    useServer(server.address());
    startClock(time(nullptr));
    DlgManager manager;
    g_manager = &manager;
    NetWorkManager::sharedInstance().start(lineNetwork());
    Canvas canvas(Canvas::To::Frames);
    const auto show = [&] {
        canvas.begin(manager.stage->size(), 1);
        draw(manager.stage->root, canvas);
        canvas.end();
        glFinish();
    };
    MyApp app;
    app.run();
    manager.frame(2.1);
    while (!manager.find("UILoginMain")) {
        server.poll();
        manager.frame(1 / 60.);
    }
    show();
    figure("login_ms", (seconds() - begun) * 1000);
    for (int i = 0; i < 60; ++i) {  // the player reads it for a second
        manager.frame(1 / 60.);
        show();
        std::this_thread::sleep_for(std::chrono::milliseconds(15));
    }

    // Returns the server's share of the time, in seconds.
    const auto until = [&](const std::function<bool()>& done, bool drawn) {
        double served = 0;
        while (!done()) {
            const double began = seconds();
            server.poll();
            served += seconds() - began;
            manager.frame(1 / 60.);
            if (drawn) show();
        }
        return served;
    };
    manager.cleanAll();
    send(login::MSG_LOGIN_CREATE_ACCOUNT_REQ{.account = "lantern", .passwd = "secret"});
    send(login::MSG_LOGIN_LOGIN_ACCOUNT_REQ{.account = "lantern", .passwd = "secret"});
    send(login::MSG_LOGIN_ENTER_GAME_REQ{.serverid = 1});
    send(player::MSG_PLAYER_CREATE_PLAYER_REQ{.name = "提灯人", .configid = 1});
    until([&] { return world.role("lantern", 1) != nullptr; }, false);
    const double asked = seconds();
    g_openDlgWithName("UILoading", DlgManager::_touchLayer, {{"msg", true}});
    manager.frame(1 / 60.);
    show();
    const double servedFirst = until([] { return g_player.lv > 1; }, false);
    const double answered = seconds(), served = until([&] { return manager.find("UICity") != nullptr; }, true);
    figure("enter_ms", (seconds() - answered - served) * 1000);
    figure("loading_ms", (seconds() - asked - servedFirst - served) * 1000);

    for (int i = 0; i < 10; i++) {
        g_closeActivityView();
        server.poll();
        manager.frame(.1);
    }
    std::vector<double> frames;
    float x = 360;
    for (int frame = 0; frame < 600; ++frame) {
        const double began = seconds();
        const bool left = frame / 60 % 2;
        if (frame % 60 == 0) manager.stage->touch(Touch::Began, {x = left ? 120 : 600.f, 700});
        manager.stage->touch(frame % 60 == 59 ? Touch::Ended : Touch::Moved, {x += left ? 8 : -8.f, 700});
        manager.frame(1 / 60.);
        show();
        if (frame >= 60) frames.push_back((seconds() - began) * 1000);
    }
    figure("city_ms", median(frames));
    manager.cleanAll();
    NetWorkManager::sharedInstance().disconnect();
}
