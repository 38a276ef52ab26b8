#include "frame/requests.h"

#include "frame/listener.h"
#include "frame/phone.h"
#include "platform/net/http.h"
#include "proto/player.h"

std::function<void()> g_getUpdateResHttpInfo;
void g_requestHttpServer(const std::string& url, std::function<void(const std::string&)> answer, bool post) {
    Http::Request request{url, std::move(answer)};
    request.post = post;
    http->request(std::move(request));
}
void g_openPage(const std::string& url) { sdk_openUrl(url); }
void g_look_other_player(int64_t playerid, int64_t serverinstance) {
    send(player::MSG_PLAYER_LOOK_REQ{.playerid = playerid, .instance = serverinstance, .linetype = 1});
}
std::string instanceName(int64_t instance) { return instance ? std::to_string(instance) : ""; }
