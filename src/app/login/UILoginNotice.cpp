#include "app/login/start.h"
#include "cache/account.h"
#include "frame/backend.h"
#include "frame/config.h"
#include "frame/frame.h"
#include "kit/rich_text.h"
#include "platform/net/http.h"
#include "platform/widgets/stage.h"

// The operator's notices before the login. {greets = true}: opened automatically, and hidden if there are none.
class UILoginNotice : public UIBase {
    const bool greets = _args["greets"].toBool();

    struct Notice {
        std::string title, content;
        bool fresh;
    };

    std::vector<Notice> notices;
    int channel = 0;
    int taps = 0;  // number of quick taps on the text
    double tapped = 0;

    void onInit() override {
        nodes["Button_Sure"].onTap([this] { close(); });
        if (g_is_ios_check) return drawUI();
        if (greets) hide();
        nodes["Text_none"].setVisible(false);  // until the answer says so
        if (!NO_PRINT_LOG) nodes["ListView_explain"].onTap([this] { countTap(); });
        const int language = g_language == "zh_TW" ? 2 : g_language == "en" ? 3 : g_language == "th" ? 5 : 1;
        const std::string url = console_ip_notice_address +
                                "/master/GM/api/writNoinfo?language=" + std::to_string(language) +
                                "&channel=" + (g_sdkChannelId.empty() ? "0" : g_encodeURI(g_sdkChannelId));
        request(url, [this, url](const std::string& body) {
            notices.clear();
            const Value answer = backendValue(url, body);
            for (const Value& notice : answer["notics"].items())
                notices.push_back(
                    {notice["title"].toText(), notice["content"].toText(), notice["flag"].toText() == "1"});
            if (greets && notices.empty()) return close();
            show();
            drawUI();
        });
    }

    void countTap() {  // ten quick taps switch to the testers' channel
        const double now = g_manager->stage->now();
        taps = now - std::exchange(tapped, now) < .5 ? taps + 1 : 1;
        if (taps == 10) g_manager->after(.02, g_changeTesterChannel);
    }

    void drawUI() override {
        nodes["Text_none"].setVisible(notices.empty());
        nodes["ListView_btn"].setVisible(!notices.empty());
        nodes["ListView_btn"].fill(notices, [this](Node& cell, const Notice& notice, int index) {
            Node& button = cell["Button_btn"].setBright(index != channel).onTap([this, index] {
                channel = index;
                drawUI();
            });
            button["Image_new"].setVisible(notice.fresh);
            button["Text_btn"].setText(notice.title);
        });
        std::vector<std::string> lines;
        const std::string all = notices.empty() ? "" : notices[size_t(channel)].content;
        for (size_t at = 0, end; at < all.size(); at = end + 1) {
            end = std::min(all.find('\n', at), all.size());
            lines.push_back(all.substr(at, end - at));
        }
        nodes["ListView_explain"].fill(
            lines, [](Node& cell, const std::string& line) { setRich(cell["Text_explain"], "#C(#4C4B56)" + line); });
        nodes["ListView_explain"].showRow(0);
    }
};
SCREEN(UILoginNotice)
