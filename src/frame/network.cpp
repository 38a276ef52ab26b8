#include "frame/network.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "frame/listener.h"
#include "frame/time.h"
#include "frame/ui_base.h"
#include "platform/widgets/action.h"
#include "platform/widgets/stage.h"
#include "proto/item.h"
#include "proto/login.h"
#include "proto/player.h"

int64_t g_offline_time = 0;
bool g_network_reconnet = false, g_can_not_to_re_connect = false;

static constexpr const char *QUESTION = "10086", *PICTURE = "LoadingImg";

NetWorkManager& NetWorkManager::sharedInstance() {
    static NetWorkManager manager;
    return manager;
}
void NetWorkManager::start(std::unique_ptr<GameLine> with) {
    line = std::move(with);
    phase = Closed, covers = false;
    onSend = [this](const MessageType& type, const void* message) { sendMsg(type, message); };
}
void NetWorkManager::connect(const std::string& to) {
    if (!line) return;
    address = to;
    lost = false, attempts = 0;
    awaited.clear(), lostAnswers.clear();
    Submitted::lineLost();
    open();
}
void NetWorkManager::open() {
    phase = Trying;
    if (attempts == 0) first = g_manager->stage->now();
    running = true, attempts++;
    line->connect(address);
}
void NetWorkManager::disconnect() {
    phase = Closed;
    Submitted::lineLost();
    coverWaiting(false);
    if (line) line->close();
}
bool NetWorkManager::isConnected() const { return phase == Standing && line->state() == GameLine::Open; }
void NetWorkManager::reConnect(bool anew) {
    if (phase == Closed || (!anew && (isConnected() || running))) return;
    if (phase == Standing) failed();
    if (phase == Closed) return;
    line->close();
    tryAgain();
}
void NetWorkManager::sendMsg(const MessageType& type, const void* message) {
    if (!isConnected()) Submitted::lineLost();
    if (phase == Closed) return;
    const int answer = type.id + 10000;
    const bool answered = MessageType::find(answer);  // some requests are not
    if (!isConnected()) {
        if (answered) lostAnswers.insert(answer);
        return;
    }
    if (answered) awaited.emplace(answer, g_manager->stage->now());
    line->send(uint32_t(type.id), encode(type, message));
}

void NetWorkManager::poll() {
    if (phase == Closed) return;
    line->poll([this](uint32_t id, std::string_view body) {
        const bool asked = awaited.erase(int(id));
        lostAnswers.erase(int(id));
        if (!deliver(int(id), body) && asked) awaited.emplace(int(id), g_manager->stage->now());  // as if it never came
    });
    if (phase == Asking && !g_manager->findMore("UISureAgain", QUESTION)) tryAgain();  // closed with all others
    if (phase == Closed || phase == Asking) return;
    if (phase == Standing) coverWaiting(leavesUsWaiting(.5));
    if (phase == Standing && leavesUsWaiting(15)) line->close();
    const GameLine::State state = line->state();
    if (state == GameLine::Open && phase == Trying) return stands();
    if (state != GameLine::Closed) return;
    if (phase == Standing || running) failed();
    if (phase == Trying && g_manager->stage->now() >= next) open();
}
// On the way into the game nothing can be done but wait: the player sees that, and does not ask twice.
void NetWorkManager::coverWaiting(bool on) {
    if (on == covers || (on && g_manager->root.find(PICTURE))) return;
    covers = on;
    on ? g_createLoadingImg() : g_removeLoadingImg();
}
bool NetWorkManager::leavesUsWaiting(double patience) const {
    static const int way[] = {typeOf((login::MSG_LOGIN_CREATE_ACCOUNT_RESP*)nullptr).id,
                              typeOf((login::MSG_LOGIN_LOGIN_ACCOUNT_RESP*)nullptr).id,
                              typeOf((login::MSG_LOGIN_AUTOENTER_GAME_RESP*)nullptr).id,
                              typeOf((login::MSG_LOGIN_ENTER_GAME_RESP*)nullptr).id,
                              typeOf((player::MSG_PLAYER_CREATE_PLAYER_RESP*)nullptr).id,
                              typeOf((player::MSG_PLAYER_ENTER_SECEN_RESP*)nullptr).id,
                              typeOf((item::MSG_ITEM_BAG_RESP*)nullptr).id};
    return std::any_of(std::begin(way), std::end(way), [&](int answer) {
        const auto asked = awaited.find(answer);
        return asked != awaited.end() && g_manager->stage->now() - asked->second > patience;
    });
}
void NetWorkManager::stands() {
    phase = Standing, running = false;
    since = g_manager->stage->now();
    g_closeMoreDlgWithName("UISureAgain", QUESTION);
    g_network_reconnet = std::exchange(lost, false);
    const Fn& then = g_network_reconnet ? reconnected : connected;  // `reconnected` removes the loading picture
    if (!g_network_reconnet || !then) g_removeLoadingImg();
    if (then) then();
}
void NetWorkManager::failed() {
    static constexpr double pauses[] = {0, 1, 2, 4, 8};
    const double now = g_manager->stage->now();
    running = false;
    if (phase == Standing) {
        if (g_can_not_to_re_connect) return disconnect();
        for (const auto& [answer, asked] : awaited) lostAnswers.insert(answer);
        awaited.clear();
        Submitted::lineLost();
        if (now - since > 10) attempts = 0;  // a server that throws everybody out is not stormed
        if (!g_offline_time) g_offline_time = g_server_time;
        phase = Trying, lost = true;
        g_createLoadingImg();
        covers = false;  // from here on it stays until the line stands
    }
    if (attempts < std::size(pauses) && (attempts == 0 || now - first < 20)) {  // in a tunnel each takes long
        next = now + pauses[attempts];
        return;
    }
    phase = Asking;
    g_removeLoadingImg();
    const Fn again = [this] { tryAgain(); };
    g_confirm("无法连接到服务器\n请检查网络后重试", again,
              {.cancel = again, .key = QUESTION, .hideCancel = true, .sure = "重试", .layer = DlgManager::_tips});
}
void NetWorkManager::tryAgain() {
    phase = Trying, running = false;
    attempts = 0, next = 0;
    g_closeMoreDlgWithName("UISureAgain", QUESTION);
    g_createLoadingImg();
}

// --- the loading picture ---------------------------------------------------------------------------------------------
void g_createLoadingImg() {
    if (g_manager->root.find(PICTURE)) return;
    std::unique_ptr<Node> picture = widgetFrom("res/ccs/LoadingImg.csb");
    picture->name = PICTURE;
    picture->setFill();
    picture->setOpacity(0);  // a short loss darkens nothing
    picture->run(sequence({wait(.4), fadeTo(1, .3)}));
    (*picture)["Image_wait"].setAnchor(.5f, 1).setRotation(-6).run(
        repeat(sequence({eased(rotateTo(6, .9), Ease::InOut), eased(rotateTo(-6, .9), Ease::InOut)})));
    g_manager->root.add(std::move(picture), 1);
}
void g_removeLoadingImg() {
    if (Node* const picture = g_manager->root.find(PICTURE)) picture->remove();
}
