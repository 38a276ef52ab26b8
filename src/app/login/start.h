#pragma once
#include "frame/value.h"

// The steps from the client's start to the login screen. A restart repeats them, beginning with the logo. Without a
// running MyApp they do nothing, so that each of their screens can be opened alone.
class MyApp {
public:
    explicit MyApp(std::string deviceLanguage = "zh");
    ~MyApp();
    void run();  // opens the logo

    const std::string deviceLanguage;
};

// Reads the tables and the look. Call it on another thread while the window opens and nothing else runs.
void readAhead();
void followVersion();          // after an update: clears what was cached of the old files
void restartClient();          // closes all screens and the connection, and begins with the logo
void enterGame();              // loads what the game needs, then connects
void g_changeTesterChannel();  // restarts as channel 9999, which gets unreleased versions

extern Value g_versionData;       // the update server's last answer; nothing when there was none
std::string g_getVersionId();     // of the installation with its updates
std::string g_getBigVersionId();  // of the installation without updates

enum class VersionStep { EnterGame, ForcedUpdate, Packages };
// Packages are ignored if none of them updates the installed version.
VersionStep versionStep(const Value& versionData);
bool tellsOfUpdates(const Value& versionData);
// Asks the update server again, after a reconnect or a failed update.
void g_offlineGetUpdateResHttpInfo(std::function<void(bool outdated)> answer);

// What the phone tells while the client starts.
void sdk_begin_game();
void sdk_setObbPath(const std::string& path);  // of the expansion file; "" without one
inline std::string g_obb_path;
void sdk_setChannelId(const std::string& id);
