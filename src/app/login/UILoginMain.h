#pragma once
#include "frame/ui_base.h"

// Where an account logs in and chooses its server. {switchAcount}: the last account is not offered again.
class UILoginMain : public UIBase {
public:
    void setAccountAnPsd(const std::string& account, const std::string& passwd);
    void userLogin();  // with the account above; does nothing without one
    void sdkUserLogin(const std::string& userId, const std::string& token);  // after a publisher's login
    void logInAgain();                                                       // on a new line, as before
    void switchAcount();                                                     // the publisher's account has left
    void changeServer(int64_t id);
    void enterGame();

private:
    std::string _account, _passwd;
    int64_t _selectServerId = 0, _staying = 0;  // staying: chosen before the line was lost
    bool _entering = false;                     // asked for or granted

    void onInit() override;
    void onEnter() override;
    void drawLinks();
    void logInByPlatform();
    void showLogin();
    void offerLogin();  // in place of the way into the game
    template <class Answer>
    void loggedIn(const Answer&);
    void updateDraw();
    void entered(int64_t returncode);
    bool refuseMinor();
};
