// The two pages of the customer service: the questionnaire and the contact for great spenders.
#include "app/activity/ActBase.h"
#include "cache/account.h"
#include "cache/player.h"
#include "frame/backend.h"
#include "frame/config.h"
#include "frame/game_user_default.h"
#include "frame/phone.h"
#include "kit/copy.h"

namespace {
class ServicePage : public ActBase {
protected:
    void togo() {
        if (platform == Platform::Desktop) return g_openTips("请在手机上联系客服");
        const std::string query = queryOf({{"serverid", g_serverid}, {"channel", g_sdkChannelId}});
        request(sdk_ip_address + "/master/GM/api/get_qcustomer" + query, [](const std::string& body) {
            if (!sdk_show_service(backendValue(body))) g_openTips("暂时联系不上客服，请稍后再试");
        });
    }
};

class UIFeedback : public ServicePage {
    void uiInit() override {
        nodes["Button_submit"].onTap([this] { togo(); });
    }

    void drawUI() override {
        nodes["Text_subimt"].setText(reader->des);
        countdown(nodes["Text_times"], reader->endtime, {.text = 2170 /*剩余时间：%s*/, .over = 1097 /*已结束*/});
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
