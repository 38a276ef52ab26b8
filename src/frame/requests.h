#pragma once
#include <cstdint>
#include <functional>
#include <string>

// Requests that many screens need. No function here blocks.

// Sends a request to a backend. `answer` gets "" if it fails. Screens use UIBase::request instead, which doesn't call
// back once the screen is closed.
void g_requestHttpServer(const std::string& url, std::function<void(const std::string& body)> answer,
                         bool post = false);
// Fetches the version data and goes on with the start. login/start.cpp sets this function.
extern std::function<void()> g_getUpdateResHttpInfo;
// Opens a web page on the phone. Only http and https addresses are accepted.
void g_openPage(const std::string& url);
// Requests the data of another player, of this or another server. His card opens when they arrive.
void g_look_other_player(int64_t playerid, int64_t serverinstance = 0);
// The name of a server instance in replays. "" for 0, the player's own.
std::string instanceName(int64_t instance);
