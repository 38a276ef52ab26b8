#pragma once
#include <cstdint>
#include <functional>
#include <string>

// What many screens ask for. Nothing here waits.

// One request to a backend; "" where it fails. A screen uses its own `request`, which ends with it.
void g_requestHttpServer(const std::string& url, std::function<void(const std::string& body)> answer,
                         bool post = false);
// Fetches the version data and goes on with the start; the start-up gives it.
extern std::function<void()> g_getUpdateResHttpInfo;
// Opens a page of the web on the phone; nothing but http and https addresses.
void g_openPage(const std::string& url);
// The card of another player, here or on another server, opens with the answer.
void g_look_other_player(int64_t playerid, int64_t serverinstance = 0);
// A numbered server instance as replays name it; "" for 0, the player's own.
std::string instanceName(int64_t instance);
