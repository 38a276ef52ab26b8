#include "cache/account.h"
#include "frame/config.h"
#include "frame/frame.h"
#include "kit/field_hint.h"
#include "platform/net/http.h"

// Asks for the player's real identity and has it checked; the login waits for it. Opened with {1, account}.
class UIRealName : public UIBase {
    const std::string account = _args[1].toText();

    void onInit() override {
        _args.ignore(0);
        setHint(nodes["TextField_1"], g_getStrById(2589 /*请输入真实姓名*/));
        setHint(nodes["TextField_2"], g_getStrById(3258 /*请输入身份证号*/));
        nodes["Button_sure"].onTap([this] { check(); });
        nodes["Button_no"].onTap([this] { closeUI(); });
    }

    void check() {
        const std::string name = nodes["TextField_1"].text(), number = nodes["TextField_2"].text();
        if (name.empty() || number.empty()) return g_showTipsById(3252 /*请输入正确的姓名和身份证…*/);
        request(console_ip_address + "/master/GM/api/realcheck?accountid=" + g_encodeURI(account) +
                    "&name=" + g_encodeURI(name) + "&id=" + g_encodeURI(number),
                [this, number](const std::string& body) {
                    const double answer = strtod(body.c_str(), nullptr);
                    if (answer != 1 && answer != 2) return g_showTipsById(3252 /*请输入正确的姓名和身份证…*/);
                    g_id_card = number;
                    close();
                    g_showTipsById(3251 /*实名认证成功*/);
                });
    }

    void closeUI() override {
        confirm(g_getStrById(3253 /*未完成实名认证不能进入游…*/), [] { g_manager->quit = true; },
                {.layer = DlgManager::_tips});
    }
};
SCREEN(UIRealName)
