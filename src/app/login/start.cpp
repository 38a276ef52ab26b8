#include "app/login/start.h"

#include <chrono>
#include <future>
#include <set>

#include "app/login/Logo.h"
#include "app/login/UILoginMain.h"
#include "app/login/package.h"
#include "app/login/reentry.h"
#include "app/phone/device.h"
#include "cache/account.h"
#include "frame/audio_utils.h"
#include "frame/backend.h"
#include "frame/config.h"
#include "frame/frame.h"
#include "frame/game_user_default.h"
#include "frame/network.h"
#include "frame/phone.h"
#include "frame/state.h"
#include "kit/back.h"
#include "kit/openers.h"
#include "platform/device/files.h"
#include "platform/device/from_files.h"
#include "platform/net/http.h"
#include "platform/random.h"
#include "platform/schedule.h"
#include "platform/widgets/stage.h"
#include "standin/look_book.h"
#include "tables/load.h"

Value g_versionData;

// Logs a step that has ended, with the time since the previous one.
using Clock = std::chrono::steady_clock;
static Clock::time_point last = Clock::now();

static void done(const char* step) {
    const Clock::time_point now = Clock::now();
    logLine({"start: ", step, " ", std::chrono::duration_cast<std::chrono::milliseconds>(now - last).count(), " ms"});
    last = now;
}

// --- failures --------------------------------------------------------------------------------------------------------
// Each different exception of a callback is recorded once for the developers: in a file, or on a phone in its report.
// Some builds also show it on the screen.
static std::set<std::string> kept;

static void keepFailure(const std::string& failure) {
    static bool busy = false;
    if (busy || !kept.insert(failure).second) return;
    busy = true;  // a failure while another is recorded would recurse endlessly
    constexpr size_t MOST = 1 << 16;
    std::string log = readFile("error.log") + failure + "\n";
    if (log.size() > MOST) log.erase(0, log.find('\n', log.size() - MOST) + 1);
    if (platform != Platform::Desktop)
        callPhone("reportException", failure);
    else if (!writablePath("error.log").empty())
        writeFile("error.log", log);
    if (platform == Platform::Desktop ? !NO_PRINT_LOG : SHOW_ERROR_LOG)
        g_manager->after(0, [failure] { showFailure(failure); });  // later: the screens may be drawn right now
    busy = false;
}

// --- the version -----------------------------------------------------------------------------------------------------
static std::string versionOf(const char* file) {
    const std::string version = versionIn(readFile(file));
    if (!version.empty()) return version;
    report({file, " names no version"});
    return "0";
}

std::string g_getVersionId() { return versionOf("res/version"); }
std::string g_getBigVersionId() { return versionOf("res/version_big"); }

static void askVersion(std::function<void(const Value& data)> then) {
    static constexpr const char* PLATFORMS[] = {"windows", "android", "ios"};
    const std::string url = console_ip_address + "/master/GM/api/version?version=" + g_encodeURI(g_getVersionId()) +
                            "&big=" + g_encodeURI(g_getBigVersionId()) + "&platform=" + PLATFORMS[int(platform)] +
                            "&build=" + g_encodeURI(FAXINGNAME) + "&channel=" + g_encodeURI(g_sdkChannelId);
    g_requestHttpServer(url, [url, then = std::move(then)](const std::string& answer) {
        if (g_getUpdateResHttpInfo) then(backendValue(url, answer));  // else the client has ended
    });
}

static void requestVersion() {
    done("health notice");
    askVersion([](const Value& data) {
        g_versionData = data;
        g_openDlgWithName("UIUpdate");
    });
}

void g_offlineGetUpdateResHttpInfo(std::function<void(bool outdated)> answer) {
    askVersion([answer = std::move(answer)](const Value& data) {
        if (data) g_versionData = data;
        const VersionStep step = versionStep(data);
        answer(step == VersionStep::ForcedUpdate || step == VersionStep::Packages);
    });
}

// A flag is set if it is present and not false.
static bool isSet(const Value& flag) { return flag && !(flag.is(Value::Kind::Bool) && !flag.toBool()); }
bool tellsOfUpdates(const Value& data) { return data && !isSet(data["clear"]) && data["res"].toInt(1) == 0; }

VersionStep versionStep(const Value& data) {
    // A failed answer counts as none, and the player may play without any.
    if (!tellsOfUpdates(data)) return VersionStep::EnterGame;
    if (isSet(data["up_program"])) return VersionStep::ForcedUpdate;
    if (!isSet(data["up_gn"])) return VersionStep::EnterGame;
    const std::string here = g_getVersionId();
    std::string newest = here;
    for (const Value& package : data["up_packages"].items()) {
        if (package["ion_s"].toText() == here) return VersionStep::Packages;
        if (const std::string brings = package["ion"].toText(); isLater(brings, newest)) newest = brings;
    }
    if (newest != here) report({"update: no package leads on from version ", here, ", though there is ", newest});
    return VersionStep::EnterGame;
}

// The version to which the cached files belong.
static std::string keptVersion;

void followVersion() {
    const std::string now = g_getVersionId();
    if (std::exchange(keptVersion, now) != now) forgetFiles();
}

// --- the start -------------------------------------------------------------------------------------------------------
void readAhead() {
    finishPackage();
    const std::future<void> look = std::async(std::launch::async, [] { lookBook(); });
    readTablesAhead(tableFolders());
    for (const std::string& fault : missingTables(tableFolders())) report(fault);
}

MyApp::MyApp(std::string language) : deviceLanguage(std::move(language)) {
    kept.clear();
    onFailure = keepFailure;
    g_getUpdateResHttpInfo = requestVersion;
}

MyApp::~MyApp() {
    onFailure = nullptr;
    g_getUpdateResHttpInfo = nullptr;
    NetWorkManager& network = NetWorkManager::sharedInstance();
    network.connected = network.reconnected = nullptr;
}

void MyApp::run() {
    finishPackage();
    keptVersion = g_getVersionId();
    seedRandom(uint64_t(deviceTime()));
    const std::string chosen = GameUserDefault::getString("game_language");
    g_language = chosen.empty() ? deviceLanguage : chosen;
    getIsLiuhaiping();
    sdk_getIosDevice();
    g_manager->stage->onKey = [](Key key) {
        if (key == Key::Escape) goBack();  // the back key of a phone, too
    };
    g_openDlgWithName("Logo");
    if (platform == Platform::Android && FAXINGNAME == "qorvm")
        logLine("start: waits for sdk_begin_game");
    else if (Logo* logo = g_manager->find<Logo>("Logo"))
        logo->playAcitonHealthyEndIOS();
}

static void endLogo() {
    if (Logo* logo = g_manager->find<Logo>("Logo")) logo->playAcitonHealthyEnd();
}

void restartClient() {
    wayIn.begin(Way::Over);
    NetWorkManager::sharedInstance().disconnect();
    g_removeLoadingImg();
    g_manager->cleanAll();
    AudioUtils::stopMusic();  // also what closing screens have begun
    AnyModule::restart();
    g_openDlgWithName("Logo");
    endLogo();
}

void g_changeTesterChannel() {
    g_sdkChannelId = "9999";
    restartClient();
}

void sdk_begin_game() { endLogo(); }

void sdk_setObbPath(const std::string& path) {
    g_obb_path = path;
    if (!g_manager->find("Logo")) return;  // the phone says it again, but the game has begun
    if (path.empty())
        g_getUpdateResHttpInfo();
    else
        g_openDlgWithName("UILoadResouse");
}

void sdk_setChannelId(const std::string& id) { g_sdkChannelId = id.empty() ? "0" : id; }

// --- the game --------------------------------------------------------------------------------------------------------
void enterGame() {
    if (!g_getUpdateResHttpInfo) return;
    if (g_versionData) {
        if (const std::string way = g_versionData["way"].toText(); !way.empty() && mayFollow(console_ip_address, way))
            CONNECT_IP_ADDRESS = checkedAddress(way);
        g_is_ios_check = isSet(g_versionData["clear"]);
    }
    done("version");
    followVersion();
    initLocalDatasTab();
    done("tables");
    AnyModule::restart();
    AudioUtils::init();
    GameUserDefault::init();
    done("state");
    NetWorkManager& network = NetWorkManager::sharedInstance();
    network.connected = [] {
        done("connection");
        if (UILoginMain* login = g_manager->find<UILoginMain>("UILoginMain")) return login->logInAgain();
        g_openDlgWithName("UILoginMain");
        done("login screen");
    };
    network.reconnected = loginAutoEnter;
    g_createLoadingImg();
    network.connect(CONNECT_IP_ADDRESS);
    g_manager->after(0, [] { g_closeDlgWithName("Logo"); });
}
