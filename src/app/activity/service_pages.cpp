// The two pages of the customer service: the questionnaire and the contact for great spenders.
#include "app/activity/ActBase.h"
#include "cache/PlayerCache.h"
#include "cache/account.h"
#include "frame/config.h"
#include "frame/game_user_default.h"
#include "kit/copy.h"
#include "platform/device/phone.h"
#include "platform/net/http.h"

namespace {
class ServicePage : public ActBase {
protected:
    void togo() {
        if (platform == Platform::Desktop) return g_openTips("请在手机上联系客服");
        request(Words{sdk_ip_address, "/master/GM/api/get_qcustomer?serverid=", g_serverid,
                      "&channel=", g_encodeURI(g_sdkChannelId)}
                    .text,
                showService);
    }

private:
    static void showService(std::string body) {
        body.erase(std::remove(body.begin(), body.end(), '\\'), body.end());
        const Value contact = strToTable(body);
        const std::string url = contact["url"].toText();
        if (url.rfind("http://", 0) == 0 || url.rfind("https://", 0) == 0)
            tellPhone("sdk_show_service", {url, contact["key"].toText(), contact["qq"].toText()});
    }
};

class UIFeedback : public ServicePage {
    void uiInit() override {
        nodes["Image_8"].setPicture("res/icon/UITitle/title_114.png");
        nodes["Button_submit"].onTap([this] { togo(); });
    }
    void drawUI() override {
        nodes["Text_subimt"].setText(reader->des);
        countdown(nodes["Text_times"], reader->endtime, {.text = 2170, .over = 1097});
    }
};

class UISvip : public ServicePage {
    bool isselect = false;

    void uiInit() override {
        nodes["Button_go"].onTap([this] { togo(); });
        nodes["Button_copy"].onTap([this] { copyForPlayer(nodes["Text_qq"].text()); });
        nodes["CheckBox_1"].onChecked([this](bool ticked) {
            isselect = ticked;
            GameUserDefault::setString(Words{"svip_notshow_", g_player.id}.text, ticked ? "true" : "false");
        });
    }
    void drawUI() override { nodes["Text_qq"].setText(reader->rule.empty() ? "" : reader->rule[0].describe); }
    void onTuichu() override {
        if (CityActivityBar* bar = cityActivityBar(); bar && isselect) bar->drawEventsAct();
    }
};
}  // namespace

SCREEN(UIFeedback)
SCREEN(UISvip)
