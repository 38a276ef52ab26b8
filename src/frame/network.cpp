#include "frame/network.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "frame/config.h"
#include "frame/listener.h"
#include "frame/pending_request.h"
#include "frame/placeholder.h"
#include "platform/widgets/action.h"
#include "platform/widgets/stage.h"
#include "proto/item.h"
#include "proto/login.h"
#include "proto/player.h"

WayIn wayIn;

void WayIn::begin(Way next) {
    static constexpr const char* NAMES[] = {"Login", "Line", "Account", "Server", "Version",
                                            "Scene", "Bag",  "Playing", "Over"};
    if (at == Way::Over && next != Way::Login) return;
    const bool was = _back;
    _back = next == Way::Bag ? _back : next >= Way::Line && next <= Way::Scene;
    at = next;
    steps++;
    if (was || _back) logLine({"way: ", NAMES[int(at)], ", after a loss"});
}

static constexpr const char *QUESTION = "10086", *PICTURE = "LoadingImg";

NetWorkManager& NetWorkManager::sharedInstance() {
    static NetWorkManager manager;
    return manager;
}

void NetWorkManager::start(std::unique_ptr<GameLine> with) {
    _line = std::move(with);
    _phase = Closed;
    _covers = false;
    onSend = [this](const MessageType& type, const void* message) { sendMsg(type, message); };
}

void NetWorkManager::connect(const std::string& to) {
    if (!_line) return;
    _address = to;
    _lost = false;
    _attempts = 0;
    _hasLeft = false;
    PendingRequest::lineLost();
    coverWaiting(true);
    open();
}

void NetWorkManager::open() {
    _phase = Connecting;
    if (_attempts == 0) _first = g_manager->stage->now();
    _attempts++;
    _line->connect(_address);
}

void NetWorkManager::disconnect() {
    _phase = Closed;
    PendingRequest::lineLost();
    coverWaiting(false);
    if (_line) _line->close();
}

bool NetWorkManager::isConnected() const { return _phase == Connected && _line->state() == GameLine::Open; }

void NetWorkManager::reConnect(bool anew) {
    if (_phase == Closed || (!anew && (isConnected() || _phase == Connecting))) return;
    if (_phase == Connected) failed();
    if (_phase == Closed) return;
    _line->close();
    tryAgain();
}

void NetWorkManager::sendMsg(const MessageType& type, const void* message) {
    if (!isConnected()) return PendingRequest::lineLost();
    const std::string body = encode(type, message);
    trace('>', uint32_t(type.id), body);
    _line->send(uint32_t(type.id), body);
    _hasLeft |= &type == &typeOf<login::MSG_LOGIN_BACK_REQ>();
}

static bool isOfLogin(int id) {
    const MessageType* const type = MessageType::find(id);
    return type && std::string_view(type->name).compare(0, 6, "login.") == 0;
}

bool NetWorkManager::isAnswerPending() const { return PendingRequest::first(); }

// The player has waited for SILENCE seconds, and not even a part of an answer has arrived meanwhile. Messages that the
// server sends unasked don't count.
bool NetWorkManager::isDead() const {
    constexpr double SILENCE = 23;
    const double now = g_manager->stage->now();
    const PendingRequest* const first = PendingRequest::first();
    const bool waits = wayIn.at == Way::Playing ? first && now - first->asked > SILENCE : leavesUsWaiting(SILENCE);
    return waits && now - _answered > SILENCE;
}

void NetWorkManager::poll() {
    if (_phase == Closed) return;
    _line->poll([this](uint32_t id, std::string_view body) {
        trace('<', id, body);
        if (PendingRequest::first(int(id))) _answered = g_manager->stage->now();
        if (_hasLeft && !isOfLogin(int(id))) return;
        _hasLeft = false;
        deliver(int(id), body);
    });
    if (_line->arriving && PendingRequest::first(int(_line->arriving))) _answered = g_manager->stage->now();
    // The question may have been closed together with all other screens.
    if (_phase == Asking && !g_manager->findMore("UISureAgain", QUESTION)) tryAgain();
    if (_phase != Closed && _phase != Asking) keepTheLine();
    coverWaiting(canOnlyWait());
}

void NetWorkManager::keepTheLine() {
    if (_phase == Connected && isDead()) _line->close();
    const GameLine::State state = _line->state();
    if (state == GameLine::Open && _phase == Connecting) return opened();
    if (state != GameLine::Closed) return;
    if (_phase == Connected || _phase == Connecting) failed();
    if (_phase == Pausing && g_manager->stage->now() >= _next) open();
}

// While this is true the loading picture is shown, so that the player doesn't tap again.
bool NetWorkManager::canOnlyWait() const {
    if (_phase == Closed || _phase == Asking || wayIn.at == Way::Playing || wayIn.at == Way::Over) return false;
    const double patience = _covers ? -1 : .5;  // once shown, the picture stays from one login request to the next
    return _phase != Connected || wayIn.leadsBack() || leavesUsWaiting(patience);
}

void NetWorkManager::coverWaiting(bool on) {
    if (on) g_createLoadingImg();
    if (std::exchange(_covers, on) && !on) g_removeLoadingImg();
}

bool NetWorkManager::leavesUsWaiting(double patience) const {
    static const int way[] = {typeOf<login::MSG_LOGIN_CREATE_ACCOUNT_RESP>().id,
                              typeOf<login::MSG_LOGIN_LOGIN_ACCOUNT_RESP>().id,
                              typeOf<login::MSG_LOGIN_AUTOENTER_GAME_RESP>().id,
                              typeOf<login::MSG_LOGIN_ENTER_GAME_RESP>().id,
                              typeOf<player::MSG_PLAYER_CREATE_PLAYER_RESP>().id,
                              typeOf<player::MSG_PLAYER_ENTER_SECEN_RESP>().id,
                              typeOf<item::MSG_ITEM_BAG_RESP>().id};
    return std::any_of(std::begin(way), std::end(way), [&](int answer) {
        const PendingRequest* const request = PendingRequest::first(answer);
        return request && g_manager->stage->now() - request->asked > patience;
    });
}

void NetWorkManager::opened() {
    _phase = Connected;
    _since = _answered = g_manager->stage->now();
    g_closeMoreDlgWithName("UISureAgain", QUESTION);
    const bool back = std::exchange(_lost, false);
    if (const Fn& then = back ? reconnected : connected) then();
}

void NetWorkManager::failed() {
    static constexpr double PAUSES[] = {0, 1, 2, 4, 8};
    const double now = g_manager->stage->now();
    if (_phase == Connected) {
        if (wayIn.at == Way::Over) return disconnect();
        _hasLeft = false;
        PendingRequest::lineLost();
        if (now - _since > 10) _attempts = 0;  // otherwise the pauses go on growing, to spare an overloaded server
        _first += now - _since;                // the time with a connection doesn't count
        _lost = true;
        if (wayIn.at != Way::Login) wayIn.begin(Way::Line);
    }
    if (_attempts < std::size(PAUSES) && (_attempts == 0 || now - _first < 20)) {  // asks sooner if attempts take long
        _phase = Pausing;
        _next = now + PAUSES[_attempts];
        return;
    }
    _phase = Asking;
    const Fn again = [this] { tryAgain(); };
    g_confirm("无法连接到服务器\n请检查网络后重试", again,
              {.cancel = again, .key = QUESTION, .hideCancel = true, .sure = "重试"});
}

void NetWorkManager::tryAgain() {
    _phase = Pausing;
    _attempts = 0;
    _next = 0;
    g_closeMoreDlgWithName("UISureAgain", QUESTION);
}

// --- the loading picture ---------------------------------------------------------------------------------------------
static Node& aboveAll() { return *g_manager->root.children[DlgManager::_study]; }

bool isLoadingImgSeen() {
    const Node* const picture = aboveAll().find(PICTURE);
    return picture && picture->opacity() > 0;
}

void g_createLoadingImg() {
    if (aboveAll().find(PICTURE)) return;
    std::unique_ptr<Node> picture = widgetFrom("res/ccs/LoadingImg.csb");
    picture->name = PICTURE;
    picture->setFill();
    picture->setOpacity(0);  // invisible at first, in case the connection is back at once
    picture->run(sequence({wait(.4), fadeTo(1, .15)}));
    // A tap shows the picture at once, so the player sees why nothing happens.
    (*picture)["Panel_touch"].onTouch([shown = picture.get()](const Touch&) {
        shown->stopAll();
        shown->setOpacity(1);
    });
    swing((*picture)["Image_wait"]);
    aboveAll().add(std::move(picture), 1);
}

void g_removeLoadingImg() {
    if (Node* const picture = aboveAll().find(PICTURE)) picture->remove();
}
