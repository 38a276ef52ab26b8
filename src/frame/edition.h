#pragma once
#include <string>

// The variant of the client. It is chosen when the client starts, never when it is built.
extern std::string GAME_NAME;   // "marlo" for the edition of that name, with its own layouts
extern std::string FAXINGNAME;  // the publisher's build: "qorvm", "jov", …
extern std::string g_language;  // "zh_TW", "en", …
extern bool g_is_ios_check;     // the mode in which application stores review the client
enum class Platform { Desktop, Android, Ios };
extern Platform platform;

inline bool marlo() { return GAME_NAME == "marlo"; }
void setEdition(const std::string& name);  // switches to its layouts and pictures, too
