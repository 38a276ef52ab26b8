#include "cache/ActivityCache.h"
#include "cache/player.h"
#include "frame/config.h"
#include "frame/frame.h"
#include "frame/game_user_default.h"
#include "frame/phone.h"
#include "kit/back.h"
#include "proto/login.h"

// Sounds, language, codes, feedback, and the ways out of the game.
class UISpaceSetUp : public UIBase {
    void onInit() override {
        offerSwitch("CheckBox_music", "music", GameUserDefault::setMusicSetting);
        offerSwitch("CheckBox_soundeffect", "effect", GameUserDefault::setEffectSetting);
        offerSwitch("CheckBox_sound", "sound", GameUserDefault::setSoundSetting);
        nodes["Text_server"].setText(g_player.serverid);
        nodes["Text_server_name"].setText(g_player.servername);
        nodes["Button_language"].setVisible(!g_is_ios_check).onTap([] {
            g_openDlgWithName("UISpaceLanguage", DlgManager::_tips);
        });
        nodes["Button_gift"].onTap([] { g_openDlgWithName("UISpaceCode"); });
        nodes["Button_code"].onTap([] { g_showTipsById(161 /*暂未开放*/); });
        nodes["Button_bug"].onTap([] { openSendBug(); });
        nodes["Button_quit"].onTap(askToQuit);
        nodes["Button_switching"].onTap([this] { switching(); });
        request(console_ip_notice_address + "/master/GM/api/get_community", [this](const std::string& body) {
            const Value qNumData = strToTable(body);
            nodes["Button_community"].setVisible(qNumData.is(Value::Kind::Record)).onTap([qNumData] {
                g_openDlgWithName("UISpaceCommunity", DlgManager::_window, {{"qNumData", qNumData}});
            });
        });
    }

    void offerSwitch(const char* widget, const char* setting, void (*toggle)()) {
        Node& box = nodes[widget];
        box.setChecked(GameUserDefault::isOpen(setting)).onChecked([&box, setting, toggle](bool) {
            toggle();
            box.setChecked(GameUserDefault::isOpen(setting));
        });
    }

    static void openSendBug() {
        if (FAXINGNAME != "jov" || platform == Platform::Desktop) return void(g_openDlgWithName("UISpaceBug"));
        if (const ActivityPtr page = ActivityCache->getGmdataByPicidAndActid(1050, 1)) g_openPage(page->des);
    }

    void switching() {
        if (platform == Platform::Desktop)
            return confirm(g_getStrById(729 /*确定返回登录界面吗？*/), [] {
                send(login::MSG_LOGIN_BACK_REQ{});
                g_manager->backLogin({{"switchAcount", true}});
            });
        if (FAXINGNAME == "jov" && platform == Platform::Ios) tell("PublisherLogin.sdk_LoginAppOut");
        sdk_UserLoginOut();
    }
};
SCREEN(UISpaceSetUp)
