#include "driver.h"

#include <algorithm>
#include <cstdlib>
#include <deque>
#include <fstream>
#include <map>
#include <stdexcept>

#include "app/login/reentry.h"
#include "app/login/start.h"
#include "cache/ActivityCache.h"
#include "cache/account.h"
#include "cache/player.h"
#include "frame/audio_utils.h"
#include "frame/config.h"
#include "frame/game_user_default.h"
#include "frame/network.h"
#include "frame/state.h"
#include "kit/main_screens.h"
#include "platform/device/sound.h"
#include "platform/device/store.h"
#include "platform/net/http.h"
#include "platform/random.h"
#include "practice/calendar.h"
#include "proto/login.h"
#include "proto/player.h"
#include "tables/load.h"

void (*onClientFailure)(const std::string&) = nullptr;
const char* Client::usual = getenv("EDITION") ? getenv("EDITION") : "";
bool Client::sparse = getenv("SPARSE") != nullptr;
int64_t Client::late = 0, Client::breaks = 0;

// What the graphics driver keeps until the end isn't a leak of the client.
extern "C" const char* __lsan_default_suppressions();
extern "C" const char* __lsan_default_suppressions() { return "leak:libEGL"; }

static void fail(const Words& problem) {
    if (onClientFailure)
        onClientFailure(problem.text);
    else
        fprintf(stderr, "%s\n", problem.text.c_str());
}

static std::vector<std::string> requests, shownToasts, heard;

static std::string take(std::vector<std::string>& lines) {
    std::string all;
    for (const std::string& line : lines) all += (all.empty() ? "" : "\n") + line;
    lines.clear();
    return all;
}

// --- the device ----------------------------------------------------------------------------------------------------
struct LaidDownWeb : Http {  // answers with the pages that the test has set, and records the requests
    std::map<std::string, std::string> pages;

    void request(Request wanted) override {
        const size_t end = wanted.url.find('?');
        requests.push_back((wanted.post ? "POST " : "GET ") + wanted.url);
        const auto page = pages.find(wanted.url.substr(0, end));
        if (page == pages.end()) return Http::request(std::move(wanted));
        _later.push_back([answer = std::move(wanted.answer), body = page->second] { answer(body); });
    }

    void poll() override {
        Http::poll();
        for (const Fn& answer : std::exchange(_later, {})) answer();
    }

private:
    std::vector<Fn> _later;
};

struct Loudspeaker : Sound {
    int last = 0;
    void playMusic(const std::string& path, bool) override { heard.push_back("music " + path); }

    int play(const std::string& path) override {
        heard.push_back(path);
        return ++last;
    }
};

Client& Client::web(const std::string& url, const std::string& body) {
    static_cast<LaidDownWeb&>(*http).pages[url] = body;
    return *this;
}

std::string Client::sounds() { return take(heard); }

// Resets the global values about the device, the publisher and the player. No module clears them at logout.
static void beginAnew() {
    setEdition("");
    platform = Platform::Desktop;
    FAXINGNAME = "qorvm";
    g_language = "zh";
    g_is_ios_check = false;
    g_versionData = {};
    g_dowload_small_net_data = {};
    g_server_is_closed = g_is_commpress_over = g_thrownOut = g_sdkValidated = false;
    g_authentication.reset();
    g_ownPass.clear();
    for (std::string* told :
         {&g_account, &g_passwd, &g_id_card, &g_server_name, &g_sdkChannelId, &g_sdkUserId, &g_sdkTokenId,
          &g_sdkThirdPlatUserId, &g_sdkAppId, &g_sdkNickName, &g_sdkThirdPlatName, &g_sdk_ip, &g_sdk_phoneType,
          &g_sdk_phoneversion, &CONNECT_IP_ADDRESS, &console_ip_address, &console_ip_notice_address, &sdk_ip_address,
          &CONNECT_HTTP_IP_ADDRESS})
        told->clear();
}

Client::Client(const char* edition) {
    static const std::vector<std::string> faults = loadTables({"src/data"});
    for (const std::string& fault : faults) fail(fault);
    onReport = onClientFailure;  // if it is null, reports only go to the log
    beginAnew();
    setEdition(edition);
    g_manager = &_manager;
    g_player = {};
    store = std::make_unique<Store>();
    http = std::make_unique<LaidDownWeb>();
    sound = std::make_unique<Loudspeaker>();
    seedRandom(1);
    PushManager::player = PushManager::entertimes = 0;
    wayIn.begin(Way::Login);
    GameUserDefault::init();
    int64_t begin = g_getAppointTimestamp(20, 13, 22, 14, 11, 2023);  // schedules follow the local time
    if (const char* at = getenv("AT")) begin = practice::nextTime(at, begin).value();
    startClock(begin);
    setServerTime(begin);
    onSend = [](const MessageType& type, const void* message) { requests.push_back(print(type, message)); };
    onToast = [](const std::string& words) { shownToasts.push_back(words); };
    AnyModule::restart();
    AudioUtils::stopMusic();
    AudioUtils::setMusicVolume(1);
    requests.clear();
    shownToasts.clear();
    heard.clear();
}

Client::~Client() {
    _manager.cleanAll();
    NetWorkManager::sharedInstance().disconnect();
    NetWorkManager::sharedInstance().start(nullptr);
    onReport = nullptr;
    onSend = nullptr;
    onToast = nullptr;
    g_getUpdateResHttpInfo = nullptr;
    beginAnew();  // for tests that make no client
}

// --- the line ------------------------------------------------------------------------------------------------------
class PhoneLine : public GameLine {
public:
    static PhoneLine* own;
    double late = 0;

    explicit PhoneLine(std::unique_ptr<GameLine> line) : _line(std::move(line)) { own = this; }

    ~PhoneLine() override {
        if (own == this) own = nullptr;
    }

    void breakFor(double seconds) {
        _broken = true;
        _unreachableUntil = now() + seconds;
    }

    void connect(const std::string& address) override {
        close();
        if (now() >= _unreachableUntil) _line->connect(address);
    }

    void close() override {
        _broken = false;
        _coming.clear();
        _line->close();
    }

    State state() const override { return _coming.empty() ? _line->state() : Open; }

    void send(uint32_t id, std::string_view body) override {
        if (!_broken) _line->send(id, body);
    }

    void poll(const Take& take) override {
        if (_broken) return close();
        if (late <= 0 && _coming.empty()) return _line->poll(take);
        _line->poll([this](uint32_t id, std::string_view body) {
            _coming.push_back({now() + late, id, std::string(body)});
        });
        while (!_coming.empty() && _coming.front().due <= now()) {
            const Message next = std::move(_coming.front());
            _coming.pop_front();
            take(next.id, next.body);
        }
    }

private:
    struct Message {
        double due;
        uint32_t id;
        std::string body;
    };

    const std::unique_ptr<GameLine> _line;
    std::deque<Message> _coming;
    double _unreachableUntil = 0;
    bool _broken = false;  // the client notices it in its next frame
    static double now() { return g_manager->stage->now(); }
};

PhoneLine* PhoneLine::own = nullptr;

Client& Client::answersAfter(double seconds) {
    if (!PhoneLine::own) {
        fail("the player has no line before logIn");
        return *this;
    }
    if (!g_getUpdateResHttpInfo) g_getUpdateResHttpInfo = [] {};  // called after a lost line to check the version
    PhoneLine::own->late = seconds;
    return *this;
}

Client& Client::breakLine(double seconds) {
    if (!PhoneLine::own) {
        fail("the player has no line before logIn");
        return *this;
    }
    answersAfter(PhoneLine::own->late);
    PhoneLine::own->breakFor(seconds);
    return *this;
}

// --- the practice game ---------------------------------------------------------------------------------------------
Client& Client::logIn() { return newRole(false); }
Client& Client::logInVeteran() { return newRole(true); }
Client& Client::logInNewcomer() { return newRole(false, true); }

Client& Client::newRole(bool veteran, bool tutorial) {
    NetWorkManager::sharedInstance().start(nullptr);
    _game = std::make_unique<practice::World>(practice::World::Options{.clock = [] { return deviceTime(); },
                                                                       .veteran = veteran,
                                                                       .tutorial = tutorial,
                                                                       .sparse = sparse,
                                                                       .late = late,
                                                                       .breaks = sparse ? breaks : 0});
    return enterScene(true);
}

Client& Client::logInAnew() {
    _manager.cleanAll();
    NetWorkManager::sharedInstance().disconnect();
    AnyModule::restart();
    return enterScene(false);
}

Client& Client::enterScene(bool registers) {
    NetWorkManager& network = NetWorkManager::sharedInstance();
    network.start(std::make_unique<PhoneLine>(world().line()));
    network.reconnected = loginAutoEnter;
    g_account = "lantern";
    g_passwd = "secret";
    onSend = [&network](const MessageType& type, const void* message) {
        requests.push_back(print(type, message));
        network.sendMsg(type, message);
    };
    network.connect("");
    advance(0);
    if (registers) send(login::MSG_LOGIN_CREATE_ACCOUNT_REQ{.account = "lantern", .passwd = "secret"});
    send(login::MSG_LOGIN_LOGIN_ACCOUNT_REQ{.account = "lantern", .passwd = "secret"});
    send(login::MSG_LOGIN_ENTER_GAME_REQ{.serverid = 1});
    if (registers) send(player::MSG_PLAYER_CREATE_PLAYER_REQ{.name = "提灯人", .configid = 1});
    send(player::MSG_PLAYER_ENTER_SECEN_REQ{});
    advance(.2);
    requests.clear();
    shownToasts.clear();
    return *this;
}

Client& Client::enterCity() {
    if (!_game) logIn();
    GameUserDefault::setString(Words{"action_ui_state_", g_player.id}.text, "2");
    openMainScreens();
    for (int i = 0; i < 4; i++) _manager.frame(.1);  // until the town has faded in
    while (ActivityCache->g_first_popup_opening && !ActivityCache->openlist.empty()) {
        g_closeActivityView();
        advance(.1);
    }
    requests.clear();
    shownToasts.clear();
    return *this;
}

practice::World& Client::world() {
    if (!_game) {
        fail("the practice game begins with logIn");
        logIn();
    }
    return *_game;
}

practice::Session& Client::session() { return *world().clients().at(0); }

practice::Role& Client::role() {
    if (!session().role) throw std::out_of_range("nobody plays on this line");
    return *session().role;
}

Client& Client::skip(int64_t seconds) {
    startClock(deviceTime() + seconds);
    return advance(.1);
}

Client& Client::skipTo(std::string_view when) {
    const std::optional<int64_t> time = practice::nextTime(when, g_server_time);
    if (!time) fail({when, " is no time"});
    return skip(time.value_or(g_server_time) - g_server_time);
}

Client& Client::skipToSeasonDay(int day) { return skip(practice::nextSeasonDay(world(), day) - world().now()); }

// --- the player ----------------------------------------------------------------------------------------------------
Client& Client::open(std::string_view screen, const Value& args) {
    g_openDlgWithName(screen, DlgManager::_window, args);
    stage().arrange();  // as at the end of the frame in which a tap opens it
    return advance(0);
}

Client& Client::openSample(std::string_view screen) {
    const Value sample = sampleOf(screen);
    g_openDlgWithName(screen, DlgManager::_window, sample).setData(sample);
    stage().arrange();
    return advance(0);
}

static bool owes(const practice::World& game) {
    const auto& all = game.clients();
    return std::any_of(all.begin(), all.end(), [](const auto* one) { return !one->ended && one->owes(); });
}

Client& Client::advance(double seconds) {
    const auto hearOut = [this] {
        for (int frames = 0; sparse && _game && owes(*_game) && frames < (late ? 300 : 60); frames++)
            _manager.frame(late ? .1 : 0);
    };
    if (sparse && _game) _manager.frame(0);  // so that the server sends what the test has changed
    hearOut();
    do _manager.frame(std::min(seconds, 1 / 60.));
    while ((seconds -= 1 / 60.) > 1e-9);
    hearOut();
    return *this;
}

Client& Client::arrive(const MessageType& type, const void* message) {
    deliver(type.id, encode(type, message));
    return advance(0);
}

std::string Client::sent() { return take(requests); }
std::string Client::toasts() { return take(shownToasts); }

// --- looking -------------------------------------------------------------------------------------------------------
static bool shown(const Node* node) {
    for (; node; node = node->parent)
        if (!node->visible()) return false;
    return true;
}

static Node* below(Node& node, std::string_view name) {  // prefers a visible one
    if (node.name == name) return &node;
    Node* found = nullptr;
    for (auto& child : node.children)
        if (Node* other = below(*child, name); other && (!found || (!shown(found) && shown(other)))) found = other;
    return found;
}

static Node* cellOf(Node& list, int index) {  // the player scrolls until it is there
    if (!list.cell(index) && index < list.cells()) {
        list.showRow(index);
        Stage::current()->arrange();
    }
    return list.cell(index);
}

Node* Client::look(std::string_view path) {
    for (auto screen = _manager.screens.rbegin(); screen != _manager.screens.rend(); ++screen) {
        Node* node = &(*screen)->root();
        for (std::string_view rest = path; node && !rest.empty();) {
            const size_t slash = std::min(rest.find('/'), rest.size()), bracket = rest.substr(0, slash).find('[');
            node = below(*node, rest.substr(0, std::min(slash, bracket)));
            if (node && bracket < slash) node = cellOf(*node, atoi(rest.data() + bracket + 1));
            rest.remove_prefix(std::min(slash + 1, rest.size()));
        }
        if (node) return node;
    }
    return nullptr;
}

Node& Client::widget(std::string_view path) {
    if (Node* node = look(path)) return *node;
    fail({"no open screen has ", path});
    static Node none(Node::Kind::Text);
    return none;
}

std::string Client::text(std::string_view path) { return widget(path).text(); }

static bool inAnyEdition(std::string_view widget) {  // whether the layout of an open screen has it
    for (const UIBase* screen : g_manager->screens)
        for (const char* folder : {"res/ccs/", "res/marlo/ccs/"}) {
            std::ifstream layout(folder + screen->name() + ".xml");
            for (std::string line; std::getline(layout, line);)
                if (line.find(Words{" name=\"", widget, "\""}.text) != line.npos) return true;
        }
    return false;
}

bool Client::shows(std::string_view path) {
    if (Node* node = look(path)) return shown(node);
    const size_t bracket = path.rfind('[');
    if (bracket != path.npos && !look(path.substr(0, path.find(']', bracket) + 1)))
        shows(path.substr(0, bracket));  // the list itself must be there
    else if (!inAnyEdition(path.substr(path.rfind('/') + 1)))
        fail({"no open screen has ", path});
    return false;
}

bool Client::isOpen(std::string_view screen) {
    if (!isScreen(screen)) fail({"no screen is called ", screen});
    return g_manager->find(screen) || g_manager->findMoreAny(screen);
}

// --- the finger ----------------------------------------------------------------------------------------------------
static bool seen(const Node& node) {  // whether its centre is on the screen, and in view of all lists around it
    const Point at = node.centre();
    for (const Node* around = node.parent; around; around = around->parent) {
        if (!around->clips() && around->parent) continue;
        const Point in = around->fromStage(at);
        if (in.x < 0 || in.y < 0 || in.x > around->size().width || in.y > around->size().height) return false;
    }
    return true;
}

std::optional<Point> Client::reach(std::string_view path) {
    Node& node = widget(path);
    if (!shown(&node)) {
        fail({path, " is hidden"});
        return std::nullopt;
    }
    for (Node* part = &node; !seen(node) && part->parent; part = part->parent)  // the player scrolls to it
        if (part->parent->cells() > 0)
            for (int i = 0; i < part->parent->cells(); i++)
                if (part->parent->cell(i) == part) {
                    part->parent->showRow(i);
                    stage().arrange();
                    break;
                }
    if (!seen(node)) {
        fail({path, " is off the screen"});
        return std::nullopt;
    }
    const Size size = node.size();
    // The corners are tried, too, since a button of its own may lie on the centre.
    for (const Point part : {Point{.5f, .5f}, {.1f, .9f}, {.9f, .9f}, {.1f, .1f}, {.9f, .1f}}) {
        const Point at = node.toStage({part.x * size.width, part.y * size.height});
        const Node* hit = stage().hit(at);
        // If the widget takes no taps, they go to a widget around it, such as the card that it is on.
        for (const Node* around = &node; hit; around = around->parent) {
            if (around == hit && (around == &node || around->taps())) return at;
            if (!around->parent || around->touchable()) break;
        }
    }
    const Node* hit = stage().hit(node.centre());
    fail({path, " is covered by ", hit ? hit->kindName() : "nothing that takes taps", " ", hit ? hit->name : ""});
    return {};
}

Client& Client::tap(std::string_view path) { return hold(path, 0); }

std::optional<Point> Client::waitFor(std::string_view path) {
    std::optional<Point> at = reach(path);
    while (at && !_manager.underFinger.isCalm(*at, stage().now())) at = advance(.05).reach(path);
    return at;
}

Client& Client::hold(std::string_view path, double seconds) {
    if (const auto at = waitFor(path)) {
        stage().touch(Touch::Began, *at);
        if (seconds > 0) advance(seconds);
        stage().touch(Touch::Ended, *at);
    }
    return advance(0);
}

Client& Client::tapFast(std::string_view path, int taps, double pause) {
    constexpr double RESTS = .05;  // how long the finger stays on the glass
    const std::optional<Point> at = reach(path);
    for (; at && taps > 0; taps--) {
        stage().touch(Touch::Began, *at);
        advance(RESTS);
        stage().touch(Touch::Ended, *at);
        advance(pause - RESTS);
    }
    return *this;
}

Client& Client::drag(std::string_view path, float dx, float dy) {
    if (const auto at = waitFor(path)) {
        const Point from = *at;
        stage().touch(Touch::Began, from);
        for (int i = 1; i <= 6; i++) {
            stage().touch(Touch::Moved, {from.x + dx * float(i) / 6, from.y + dy * float(i) / 6});
            advance(1 / 60.);
        }
        stage().touch(Touch::Ended, {from.x + dx, from.y + dy});
    }
    return advance(0);
}

Client& Client::type(std::string_view path, const std::string& text) {
    tap(path);
    Node* field = stage().focused();
    if (!field) {
        fail({path, " takes no text"});
        return *this;
    }
    stage().key(Key::SelectAll);
    stage().key(Key::Backspace);
    stage().typeText(text);
    advance(0);
    stage().focus(nullptr);
    return advance(0);
}
