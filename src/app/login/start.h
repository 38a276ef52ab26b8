#pragma once
#include "frame/value.h"

// The road from the start of the client to the login screen. It is taken again from the logo whenever the client has to
// begin anew. Without a running MyApp its steps do nothing, so that any screen on it can be looked at alone.
class MyApp {
public:
    explicit MyApp(std::string deviceLanguage = "zh");
    ~MyApp();
    void run();  // opens the logo

    const std::string deviceLanguage;
};
// Reads the tables and the look. For another thread, while the window opens and nothing else runs.
void readAhead();
void followVersion();          // forgets what is kept of the files once an update has brought others
void restartClient();          // from the logo, with neither a screen nor the connection left
void enterGame();              // all that the game needs, then the connection
void g_changeTesterChannel();  // restarts as channel 9999, which gets unreleased versions

extern Value g_versionData;       // the update server's last answer; nothing when there was none
std::string g_getVersionId();     // of what is installed with its updates
std::string g_getBigVersionId();  // of what was installed at first

enum class VersionStep { EnterGame, ForcedUpdate, Packages };
// Packages of which none leads on from the version that is here are none for this client.
VersionStep versionStep(const Value& versionData);
bool tellsOfUpdates(const Value& versionData);
// Asks the update server again after a lost line.
void g_offlineGetUpdateResHttpInfo(std::function<void(bool outdated)> answer);

// What the phone tells while the client starts.
void sdk_begin_game();
void sdk_setObbPath(const std::string& path);  // of the expansion file; "" without one
inline std::string g_obb_path;
void sdk_setChannelId(const std::string& id);
