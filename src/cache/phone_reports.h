#pragma once
#include <cstdint>
#include <string>

// What the publisher is told of the player. Nothing is answered or repeated, and a platform or a build that has no use
// for a report makes none.
void sdk_updateUserInfo(const char* eventName);  // "CreateRole", "EnterGame" or "LevelUp"
void sdk_reportInfo(const char* event);          // "create", "enter" or "levelup"
void sdk_UserExit();                             // the phone asks the player, and ends the client

// An event of TAB_BuryingPoint, on every platform: "marriage". The game server says whether it counts.
void g_sdk_uploadDatasByServer(const std::string& eventName);

// For the analytics service of build morvella, which knows the events by the codes in res/analytics.json.
void sdk_uploadDatas(const std::string& eventName);
void sdk_setEnterInfo();
void sdk_loginSuccessUpload();
void sdk_finishTaskUpload();
void sdk_createRoleUpload();
void reportPurchase();  // the last one has been paid

// As reports and orders give them.
int64_t roleCreateTime();  // now while it is unknown
std::string guildNameOr(const char* none);
