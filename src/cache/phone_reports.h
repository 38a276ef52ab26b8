#pragma once
#include <cstdint>
#include <string>

// Reports to the publisher about the player. They have no answers and are never repeated. Platforms and builds that
// don't need a report skip it.
void sdk_updateUserInfo(const char* eventName);  // "CreateRole", "EnterGame" or "LevelUp"
void sdk_reportInfo(const char* event);          // "create", "enter" or "levelup"
void sdk_UserExit();                             // the phone asks the player, and ends the client

// An event of TAB_BuryingPoint, such as "marriage", on every platform. The game server decides whether it counts.
void g_sdk_uploadDatasByServer(const std::string& eventName);

// For the analytics service of build morvella. res/analytics.json translates the events to its codes.
void sdk_uploadDatas(const std::string& eventName);
void sdk_setEnterInfo();
void sdk_loginSuccessUpload();
void sdk_finishTaskUpload();
void sdk_createRoleUpload();
void reportPurchase();  // call when the last purchase has been paid

// The same values in reports and orders:
int64_t roleCreateTime();  // the current time if unknown
std::string guildNameOr(const char* none);
