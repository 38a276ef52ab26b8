#pragma once
#include "frame/ui_base.h"

// Logs in an account and chooses its server. With {switchAcount} the last account is not offered again.
class UILoginMain : public UIBase {
public:
    void setAccountAnPsd(const std::string& account, const std::string& passwd);
    void userLogin();  // with the account that was set; does nothing without one
    void sdkUserLogin(const std::string& userId, const std::string& token);  // after a publisher's login
    void logInAgain();                                                       // after a reconnect, with the same account
    void switchAcount();                                                     // the publisher's account has logged out
    void changeServer(int64_t id);
    void enterGame();

private:
    std::string _account, _passwd;
    int64_t _selectServerId = 0, _staying = 0;  // _staying: the server chosen before the connection was lost
    bool _entering = false;                     // the player's entry into the game was requested or granted

    void onInit() override;
    void onEnter() override;
    void drawLinks();
    void logInByPlatform();
    void showLogin();
    void offerLogin();  // shows the login button instead of the way into the game
    template <class Answer>
    void loggedIn(const Answer&);
    void updateDraw();
    void entered(int64_t returncode);
    bool refuseMinor();
};

std::string lastAccount();  // with which the player last logged in on this device
void setLastAccount(const std::string& name);
