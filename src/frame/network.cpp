#include "frame/network.h"

#include <iterator>
#include <utility>

#include "frame/listener.h"
#include "frame/time.h"
#include "frame/ui_base.h"
#include "platform/action.h"
#include "platform/stage.h"
#include "proto/login.h"

int64_t g_offline_time = 0;
bool g_network_reconnet = false, g_can_not_to_re_connect = false;

static constexpr const char* QUESTION = "10086";

NetWorkManager& NetWorkManager::sharedInstance() {
    static NetWorkManager manager;
    return manager;
}
void NetWorkManager::start(std::unique_ptr<GameLine> with) {
    line = std::move(with);
    phase = Closed;
    onSend = [this](const MessageType& type, const void* message) { sendMsg(type, message); };
}
void NetWorkManager::connect(const std::string& to) {
    if (!line) return;
    address = to;
    phase = Trying, lost = kicked = false;
    running = true, attempts = 1;
    line->connect(address);
}
void NetWorkManager::disconnect() {
    phase = Closed;
    if (line) line->close();
}
bool NetWorkManager::isConnected() const { return phase == Standing && line->state() == GameLine::Open; }
void NetWorkManager::reConnect(bool anew) {
    if (phase == Closed || (!anew && (isConnected() || running))) return;
    if (phase == Standing) failed();
    line->close();
    tryAgain();
}
void NetWorkManager::sendMsg(const MessageType& type, const void* message) {
    if (isConnected()) line->send(uint32_t(type.id), encode(type, message));
}

void NetWorkManager::poll() {
    if (phase == Closed) return;
    line->poll([this](uint32_t id, std::string_view body) {
        // Somebody else has taken the account: coming back would throw them out in turn.
        if (int(id) == typeOf((login::MSG_LOGIN_CKLICOFFLINE_NOTICE*)nullptr).id) kicked = true;
        deliver(int(id), body);
    });
    if (phase == Closed || phase == Asking) return;
    const GameLine::State state = line->state();
    if (state == GameLine::Open && phase == Trying) return stands();
    if (state != GameLine::Closed) return;
    if (phase == Standing || running) failed();
    if (phase != Trying || g_manager->stage->now() < next) return;
    running = true, attempts++;
    line->connect(address);
}
void NetWorkManager::stands() {
    phase = Standing, running = false;
    g_closeMoreDlgWithName("UISureAgain", QUESTION);
    g_network_reconnet = std::exchange(lost, false);
    const Fn& then = g_network_reconnet ? reconnected : connected;  // who logs in again takes the picture away
    if (!g_network_reconnet || !then) g_removeLoadingImg();
    if (then) then();
}
void NetWorkManager::failed() {
    static constexpr double pauses[] = {1, 2, 4, 8};
    if (kicked || g_can_not_to_re_connect) return disconnect();
    if (phase == Standing) {
        g_offline_time = g_server_time;
        lost = true;
        return tryAgain();
    }
    running = false;
    if (attempts <= std::size(pauses)) {
        next = g_manager->stage->now() + pauses[attempts - 1];
        return;
    }
    phase = Asking;
    g_removeLoadingImg();
    const Fn again = [this] { tryAgain(); };
    g_confirm("无法连接到服务器，请检查网络后重试。", again,
              {.cancel = again, .key = QUESTION, .hideCancel = true, .layer = DlgManager::_tips});
}
void NetWorkManager::tryAgain() {
    phase = Trying, running = false;
    attempts = 0, next = 0;
    g_closeMoreDlgWithName("UISureAgain", QUESTION);
    g_createLoadingImg();
}

// --- the loading picture ---------------------------------------------------------------------------------------------
static constexpr const char* PICTURE = "LoadingImg";
void g_createLoadingImg() {
    if (g_manager->root.find(PICTURE)) return;
    std::unique_ptr<Node> picture = widgetFrom("res/ccs/LoadingImg.csb");
    picture->name = PICTURE;
    picture->setFill();
    (*picture)["Image_wait"].setAnchor(.5f, 1).setRotation(-6).run(
        repeat(sequence({eased(rotateTo(6, .9), Ease::InOut), eased(rotateTo(-6, .9), Ease::InOut)})));
    g_manager->root.add(std::move(picture), 1);
}
void g_removeLoadingImg() {
    if (Node* const picture = g_manager->root.find(PICTURE)) picture->remove();
}
