#include "frame/requests.h"

#include "frame/phone.h"
#include "frame/state.h"
#include "platform/net/http.h"

std::function<void()> g_getUpdateResHttpInfo;

void g_requestHttpServer(const std::string& url, std::function<void(const std::string&)> answer, bool post) {
    Http::Request request{url, std::move(answer)};
    request.post = post;
    http->request(std::move(request));
}

void g_openPage(const std::string& url) { sdk_openUrl(url); }

void g_look_other_player(int64_t playerid, int64_t serverinstance) {
    tell("players.look", Value::list({playerid, serverinstance}));
}

std::string instanceName(int64_t instance) { return instance ? std::to_string(instance) : ""; }
