#include "cache/account.h"
#include "cache/player.h"
#include "frame/config.h"
#include "frame/frame.h"
#include "kit/blank.h"
#include "kit/choice.h"
#include "kit/field_hint.h"
#include "platform/net/http.h"

// What the player wants to tell the developers.
class UISpaceBug : public UIBase {
    Choice kind;
    bool sending = false;

    void onInit() override {
        int64_t place = 0;
        for (const char* box : {"CheckBox_bug", "CheckBox_fun", "CheckBox_other"}) kind.add(nodes[box], ++place);
        kind.choose(1);
        setHint(nodes["TextField_opinions"], g_getStrById(731 /*请写下你遇到的问题或想提…*/));
        nodes["Text_server"].setText(g_player.serverid);
        nodes["Text_player_name"].setText(g_player.name);
        nodes["Text_install"].setText(g_sdk_phoneType.empty() ? "未知设备" : g_sdk_phoneType);
        nodes["Button_submit"].onTap([this] { sendFeedback(); });
    }

    void sendFeedback() {
        constexpr size_t LEAST_BYTES = 10;
        const std::string& text = nodes["TextField_opinions"].text();
        if (text.size() < LEAST_BYTES || isBlank(text)) return g_showTipsById(1798 /*内容太短了，请再多写几个…*/);
        if (std::exchange(sending, true)) return;
        const Value feedback{{"name", g_player.name},       {"playerId", g_player.id}, {"serverid", g_player.serverid},
                             {"type", kind.value()},        {"context", text},         {"phoneId", g_sdk_phoneversion},
                             {"phoneType", g_sdk_phoneType}};
        request(CONNECT_HTTP_IP_ADDRESS + "/master/GM/api/feedbackr?playerMsg=" + g_encodeURI(tableToStr(feedback)),
                [this](const std::string& body) {
                    sending = false;
                    if (body != "成功") return g_openTips("反馈失败");
                    g_showTipsById(1797 /*反馈已提交，谢谢你的支持*/);
                    close();
                });
    }
};
SCREEN(UISpaceBug)
