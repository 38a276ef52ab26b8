#include <SDL.h>
#include <sys/stat.h>
#include <unistd.h>

#include <chrono>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <future>
#include <map>

#include "app/login/UILoginMain.h"
#include "app/login/check.h"
#include "app/login/start.h"
#include "app/phone/device.h"
#include "cache/account.h"
#include "frame/config.h"
#include "frame/frame.h"
#include "frame/frame_after.h"
#include "frame/network.h"
#include "platform/device/file_lock.h"
#include "platform/device/files.h"
#include "platform/device/sound.h"
#include "platform/device/store.h"
#include "platform/net/http.h"
#include "platform/paint/canvas.h"
#include "platform/sdl/window.h"
#include "platform/widgets/stage.h"
#include "platform/widgets/theme.h"
#include "practice/calendar.h"
#include "practice/fake_phone.h"
#include "practice/server.h"

static constexpr char USAGE[] = R"(The client. Without options it plays the practice game, which runs inside it.

The practice game, without --server:
  --veteran                  a new player begins with all features open, after the prologue
  --sparse                   sends no more than a server must; answers are late, and the connection breaks now and then
  --day 21                   the clock skips ahead to that day of the season
  --at "sat 20:05"           the clock skips ahead to that hour
                             These four play a separate game, whose clock stays ahead. Your own game stays as it is.
  --updates FOLDER           offers the packages in this folder as updates, VERSION.zip each

Any game:
  --edition marlo            the second edition
  --size 540x1200            a window of another shape, here a tall phone's
  --platform android|ios     plays as on a phone, with the fake phone of practice/phone.json
  --build qorvm              the build of another publisher
  --config NAME              another variant of res/config.json than configQDN
  --server https://HOST      another server; with a port: https://HOST:PORT
  --trace                    prints what client and server say to each other
  --no-window --frames 200 --picture login.png
                             needs no display: plays 200 frames, and saves the last one as a picture
  --check                    reads all files of the installation, tells what is wrong with them, and ends;
                             with --updates also those packages
)";

namespace {
struct Options {
    bool window = true, veteran = false, sparse = false, check = false;
    int day = 0;
    int frames = -1;  // -1: no limit
    std::string picture, edition, build, server, updates, at, config = "configQDN";
    Platform platform = Platform::Desktop;
    float width = 720, height = 1280;  // of the window or the picture
};

std::string valuesOf(std::string_view option) {  // the allowed values, for messages; "" if any word is allowed
    const std::pair<const char*, std::string> all[] = {
        {"--day", "a day of the season, 1 to " + std::to_string(practice::SEASON_DAYS)},
        {"--at", R"("sat 20:05", "sat" or "20:05")"},
        {"--edition", "marlo"},
        {"--platform", "android or ios"},
        {"--frames", "a number from 1 on"},
        {"--size", "width and height in pixels, 100x100 to 8192x8192"}};
    for (const auto& [name, values] : all)
        if (name == option) return values;
    return "";
}

bool isSize(float pixels) { return pixels >= 100 && pixels <= 8192; }

bool read(Options& options, int count, char** words) {
    bool hidden = false;
    const std::map<std::string_view, bool*> switches = {{"--check", &options.check},
                                                        {"--no-window", &hidden},
                                                        {"--sparse", &options.sparse},
                                                        {"--trace", &tracing},
                                                        {"--veteran", &options.veteran}};
    const std::map<std::string_view, std::string*> texts = {{"--build", &options.build},
                                                            {"--config", &options.config},
                                                            {"--picture", &options.picture},
                                                            {"--server", &options.server},
                                                            {"--updates", &options.updates}};
    for (int i = 1; i < count; ++i) {
        const std::string name = words[i];
        if (name == "--help") {
            printf("%s", USAGE);
            exit(0);
        }
        if (const auto known = switches.find(name); known != switches.end()) {
            *known->second = true;
            continue;
        }
        const char* const value = ++i < count ? words[i] : nullptr;
        if (const auto known = texts.find(name); value && known != texts.end()) {
            *known->second = value;
        } else if (value && name == "--frames" && atoi(value) >= 1) {
            options.frames = atoi(value);
        } else if (value && name == "--edition" && !strcmp(value, "marlo")) {
            options.edition = value;
        } else if (value && name == "--platform" && !strcmp(value, "android")) {
            options.platform = Platform::Android;
        } else if (value && name == "--platform" && !strcmp(value, "ios")) {
            options.platform = Platform::Ios;
        } else if (value && name == "--at" && practice::nextTime(value, 0)) {
            options.at = value;
        } else if (value && name == "--day" && atoi(value) >= 1 && atoi(value) <= practice::SEASON_DAYS) {
            options.day = atoi(value);
        } else if (!value || name != "--size" || sscanf(value, "%fx%f", &options.width, &options.height) != 2 ||
                   !isSize(options.width) || !isSize(options.height)) {
            if (const std::string values = valuesOf(name); !values.empty())
                fprintf(stderr, "%s takes %s.\n", name.c_str(), values.c_str());
            else
                fprintf(stderr, "%s? --help lists the options.\n", name.c_str());
            return false;
        }
    }
    options.window = !hidden;
    if (hidden && options.frames < 0) options.frames = 1;
    return true;
}

double seconds() {  // a clock that also runs while the device sleeps, and ignores changes of its time
#ifdef CLOCK_BOOTTIME
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return double(now.tv_sec) + double(now.tv_nsec) / 1e9;
#else
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
#endif
}

std::string language() {  // the device's language
    SDL_Locale* const locales = SDL_GetPreferredLocales();
    std::string found = locales && locales->language ? locales->language : "zh";
    if (found == "zh" && locales && locales->country && !strcmp(locales->country, "TW")) found = "zh_TW";
    SDL_free(locales);
    return found;
}

// Finds the files of an installed client. A client that is started from its build uses the current folder.
void findInstalledFiles() {
    char* const program = SDL_GetBasePath();
    const std::string shared =
        (std::filesystem::path(program ? program : "") / "../share/games/wujie").lexically_normal();
    SDL_free(program);
    if (std::error_code error; std::filesystem::is_directory(shared + "/res", error)) folders.installed = shared;
}

// Messages to the player about problems with the saved files. They wait here, since the files are opened before
// anything can be shown.
std::vector<std::string> unsaid;

void keepInMind(const std::string& file, StoreFault fault) {
    const std::string name = file.substr(file.rfind('/') + 1), what = name.find("store") != name.npos ? "设置" : "存档";
    unsaid.push_back(fault == StoreFault::SetAside
                         ? what + "已损坏，能读出的部分已恢复。\n损坏的文件保存为" + name + ".damaged"
                     : fault == StoreFault::Full ? what + "暂时无法保存，请检查磁盘空间。"
                                                 : what + "无法写入，本次不会保存。");
}

void sayWhatIsUnsaid() {
    for (const std::string& each : std::exchange(unsaid, {})) g_confirm(each, [] {}, {.key = each, .hideCancel = true});
}

void findWritableFolder() {
    char* const own = SDL_GetPrefPath("", "wujie");
    if (!own) {
        report({"nothing will be kept: ", SDL_GetError()});
        keepInMind("", StoreFault::Unusable);
    }
    folders.writable = std::filesystem::path(own ? own : "").parent_path();  // without the slash at its end
    SDL_free(own);
}

int check(const Options& options) {
    if (options.window) findWritableFolder();
    const std::vector<std::string> mistakes = checkInstallation(options.config, options.updates);
    for (const std::string& mistake : mistakes) printf("%s\n", mistake.c_str());
    printf(mistakes.empty() ? "No mistakes\n" : "Mistakes: %zu\n", mistakes.size());
    return mistakes.empty() ? 0 : 1;
}

void openTestersPanel(int key) {
    if (!NO_PRINT_LOG && g_manager->find("UIMainHome") && key <= 2)
        g_openDlgWithName(key == 1 ? "UIDebug" : "UIGuideDebug");
}

// Draws a frame. In a window that is wider than the stage, the sides are dark and have golden edges.
bool drawFrame(Canvas& canvas, Stage& stage, float margin, float density) {
    const Size size = stage.size();
    canvas.begin({size.width + 2 * margin, size.height}, density);
    if (margin > 0) {
        canvas.rounded({0, 0, size.width + 2 * margin, size.height}, 0, {0x15, 0x0F, 0x26}, {0x3A, 0x27, 0x48});
        canvas.rounded({margin - 9, 0, size.width + 18, size.height}, 0, {0x5A, 0x2F, 0x12});
        canvas.rounded({margin - 6, 0, size.width + 12, size.height}, 0, {0xFF, 0xE2, 0x8C}, {0xD4, 0x8E, 0x2C});
        canvas.rounded({margin - 2, 0, size.width + 4, size.height}, 0, {0, 0, 0});
        canvas.transform({1, 0, 0, 1, margin, 0});
    }
    canvas.pushClip({0, 0, size.width, size.height});
    draw(stage.root, canvas);
    canvas.popClip();
    return canvas.end();
}

// Whether the options change the practice game. It is then a separate one, so that the player's own stays as it is.
bool playsApart(const Options& options) {
    return options.veteran || options.sparse || options.day || !options.at.empty();
}

std::string savedGame(const Options& options) {  // the practice game's progress
    return writablePath(playsApart(options) ? "trial.db" : "practice.db");
}

void refuseToPlay(DlgManager& manager, const std::string& takenFile) {
    fprintf(stderr, "%s is in use by another program\n", takenFile.c_str());
    Node& layer = *manager.root.children[DlgManager::_bg];
    layer.add(std::make_unique<Node>(Node::Kind::Image))
        .setFill()
        .setStyle("background")
        .setPicture("res/images/login_bg.png");
    g_confirm("存档正在被另一个程序使用。\n请先关闭它，再打开游戏。", [&manager] { manager.quit = true; },
              {.hideCancel = true, .quit = true, .sure = "退出"});
}

struct PracticeGame {
    practice::World world;
    practice::Server server;

    explicit PracticeGame(const Options& options)
        : world({.folder = folders.installed + "/practice",
                 .file = savedGame(options),
                 .updates = options.updates,
                 .enrols = options.veteran,
                 .clock = deviceTime,
                 .veteran = options.veteran,
                 .sparse = options.sparse,
                 .breaks = options.sparse ? 200 : 0,
                 .seed = uint64_t(time(nullptr))}),
          server(world, {.port = 0}) {
        if (options.day) world.skipTo(practice::nextSeasonDay(world, options.day));
        if (const auto time = practice::nextTime(options.at, world.now())) world.skipTo(*time);
    }
};

bool write(const std::string& file, const std::string& content) {
    if (std::ofstream(file, std::ios::binary).write(content.data(), std::streamsize(content.size()))) return true;
    fprintf(stderr, "%s cannot be written\n", file.c_str());
    return false;
}
}  // namespace

int main(int count, char** words) {
    Options options;
    if (!read(options, count, words)) return 1;
    umask(077);  // only the player may read the saved files
    findInstalledFiles();
    if (options.check) return check(options);
    if (!useConfig(options.config)) return 1;
    platform = options.platform;
    if (!options.build.empty()) FAXINGNAME = options.build;
    setEdition(options.edition);
    if (options.window) findWritableFolder();
    if (!options.server.empty()) useServer(options.server);
    const bool practises =
        options.server.empty() && (CONNECT_IP_ADDRESS.empty() || playsApart(options) || !options.updates.empty());
    FileLock saved(practises ? savedGame(options) : "");
    if (saved.taken() && saved.call(3)) {
        fprintf(stderr, "The game is open already. Its window comes forward.\n");
        return 0;
    }
    // Call it before any thread is started: it may start the desktop's bus, and a fork could then wait for ever for
    // another thread's lock.
    SDL_InitSubSystem(0);
    std::future<void> ahead = std::async(std::launch::async, readAhead);
    std::unique_ptr<Window> window;
    if (options.window) {
        window = std::make_unique<Window>("五界群英", Size{options.width, options.height});
        if (!window->open()) {
            fprintf(stderr, "There is no display: set DISPLAY, or draw a picture with --no-window --picture FILE\n");
            return 1;
        }
        sound = soundDevice();
    } else {
        needContext();
    }
    guarded([&] { ahead.get(); }, "reading ahead");
    http = httpNetwork();
    onStoreFault = keepInMind;
    store = std::make_unique<Store>(writablePath(playsApart(options) ? "trial_store.db" : "store.db"));
    std::unique_ptr<PracticeGame> practiceGame;
    if (practises && !saved.taken()) {
        practiceGame = std::make_unique<PracticeGame>(options);
        useServer(practiceGame->server.address());
        // The game is the player's own, so he needs no password. The device's last name may belong to another game.
        g_account = practiceGame->world.lastAccount(lastAccount());
        g_passwd = g_ownPass = practiceGame->world.pass();
        if (!g_account.empty()) setLastAccount(g_account);
    }
    startClock(time(nullptr));
    setServerTime(time(nullptr));

    DlgManager manager;
    g_manager = &manager;
    NetWorkManager::sharedInstance().start(lineNetwork());
    const Size size = window ? window->size() : visibleSize(options.width, options.height);
    manager.stage->setSize(size);
    MyApp app(language());
    std::optional<practice::FakePhone> phone;
    if (platform != Platform::Desktop) phone.emplace().start();
    if (saved.taken())
        refuseToPlay(manager, savedGame(options));
    else
        app.run();

    Canvas canvas(window ? Canvas::To::Window : Canvas::To::Memory);
    if (window)
        window->onForeground = [](bool on) {
            if (on)
                sdk_resumeAll_Sound();
            else
                sdk_pause_all_Sound();
        };
    if (window) window->onFunctionKey = openTestersPanel;
    Bitmap seen;
    double last = seconds();
    const auto play = [&] {
        if (practiceGame) practiceGame->server.poll();
        sound->poll();
        sayWhatIsUnsaid();
        if (window && saved.called()) window->comeForward();
        const double now = seconds();
        frameAfter(window ? now - std::exchange(last, now) : 1 / 60.);
    };
    const auto show = [&] {  // returns true if there is a new picture to show
        if (window && !window->seen()) return false;
        const bool changed =
            drawFrame(canvas, *manager.stage, window ? window->margin() : sideMargin(options.width, options.height),
                      window ? window->density() : options.height / size.height);
        if (!window || !window->lostPicture() || changed) return changed;
        canvas.redraw();
        return true;
    };
    for (int frame = 0; frame != options.frames && !manager.quit; ++frame) {
        bool open = true;
        if (window) guarded([&] { open = window->read(*manager.stage); }, "the window");
        if (!open) break;
        guarded(play, "the game");  // an exception must not end the game
        bool drawn = false;
        guarded([&] { drawn = show(); }, "the picture");
        if (frame + 1 == options.frames && !options.picture.empty()) seen = canvas.read();
        if (window) window->show(drawn);
    }
    if (window) window->hide();  // on a busy computer it may take a while until the process has ended
    const bool written = !seen.width || write(options.picture, pngOf(seen));
    manager.cleanAll();  // screens save their state when they are closed, for example the chat
    practiceGame.reset();
    store.reset();
    // Everything is saved now. Other threads may still be making music or pictures. Nobody needs those any more, so
    // `_exit` ends the process without waiting, and without destroying data that these threads use.
    fflush(nullptr);
    _exit(written ? 0 : 1);
}
