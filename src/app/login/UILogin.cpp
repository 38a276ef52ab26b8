#include "app/login/UILoginMain.h"
#include "app/login/start.h"
#include "cache/account.h"
#include "frame/frame.h"
#include "platform/widgets/stage.h"
#include "proto/login.h"

// Registers or logs in with a name and a password: the desktop has no publisher to ask.
class UILogin : public UIBase {
    std::string newAccount;  // the account that the server has just created

    void onInit() override {
        nodes["Panel_action"].onTap([this] { close(); });
        const std::string last = lastAccount();
        nodes["TextField_1"].setText(last);
        g_manager->stage->focus(&nodes[last.empty() ? "TextField_1" : "TextField_2"]);
        nodes["Button_regist"].onTap([this] { userRegist(); });
        const auto typed = [this] { logIn(nodes["TextField_1"].text(), nodes["TextField_2"].text()); };
        nodes["Button_login"].onTap(typed);
        nodes["TextField_2"].onEnter(typed);
    }

    void userRegist() {
        const std::string account = nodes["TextField_1"].text(), passwd = nodes["TextField_2"].text();
        if (g_isHaveSpecialCharacters(passwd)) return g_showTipsById(494 /*内容含有不当词语或特殊字…*/);
        if (account.empty() || passwd.empty()) return g_showTipsById(2185 /*请输入账号和密码*/);
        if (account == newAccount) return logIn(account, passwd);  // the account was created between two taps
        submit(login::MSG_LOGIN_CREATE_ACCOUNT_REQ{.account = account, .passwd = passwd, .version = g_getVersionId()},
               [this, account, passwd] { registered(account, passwd); }, {.alone = true});
    }

    void registered(const std::string& account, const std::string& passwd) {
        newAccount = account;
        if (g_authentication == 1) g_openDlgWithName("UIRealName", DlgManager::_window, Value::list({1, account}));
        logIn(account, passwd);
    }

    void logIn(const std::string& name, const std::string& typed) {
        const std::string& secret = g_ownPass.empty() ? typed : g_ownPass;
        if (name.empty() || secret.empty()) return g_showTipsById(2185 /*请输入账号和密码*/);
        if (UILoginMain* login = g_manager->find<UILoginMain>("UILoginMain")) {
            login->setAccountAnPsd(name, secret);
            login->userLogin();  // closes this screen if the login succeeds
        }
    }
};
SCREEN(UILogin)
