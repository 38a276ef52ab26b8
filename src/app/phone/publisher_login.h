#pragma once
#include <string>

// The publisher's account, as the phone reports it. A login is one text with commas between its fields; its token is
// validated with the payment backend before the login screen takes it to the game server.
void sdk_UserLoginResult(const std::string& record);  // Android
void gameLoginBack(const std::string& record);        // iOS: the backend tells the user id
void sdk_loginAppBack(const std::string& record);     // iOS: the phone tells the user id
void sdk_LoginAppOut();                               // the account has logged out, on either platform
