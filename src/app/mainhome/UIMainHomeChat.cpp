#include "cache/ChatCahe.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "frame/game_user_default.h"
#include "platform/widgets/stage.h"

// The button that opens the chat. The player drags it to where he likes it.
class UIMainHomeChat : public UIBase {
    static constexpr float MARGIN = 100;  // from the upper and lower edge
    Node& button = nodes["Button_chat"];
    const std::string xKey = Words{g_player.id, "_chat_x"}.text, yKey = Words{g_player.id, "_chat_y"}.text;
    Point start;
    bool dragged = false;

    void onInit() override {
        button.onTouch([this](const Touch& touch) { follow(touch); });
        button.onTap([] {
            g_closeDlgWithName("UIVideoShareTips");
            if (!g_manager->find("UIGuildTask")) g_openDlgWithName("UIChat", DlgManager::_window, {}, 99999);
        });
        addReddot(button, [] { return ChatCahe->reddotUnreadAllNum(); },
                  {.pushType = RedDot::Number, .dx = -12, .dy = -12});
        const Size screen = _root.size(), own = button.size();
        const int64_t x = GameUserDefault::getInteger(xKey), y = GameUserDefault::getInteger(yKey);
        if (x || y)
            place({float(x), float(y)});
        else
            place({own.height / 2 + 100, screen.height / 2});
        if (g_is_ios_check) hide();
    }
    void place(Point at) {
        const Size screen = _root.size(), own = button.size();
        button.setPosition(std::clamp(at.x, own.width / 2, screen.width - own.width / 2),
                           std::clamp(at.y, own.height / 2 + MARGIN, screen.height - own.height / 2 - MARGIN));
    }
    void follow(const Touch& touch) {
        const Point by{touch.at.x - touch.started.x, touch.at.y - touch.started.y};
        if (touch.phase == Touch::Began) {
            start = button.position(), dragged = false;
        } else if (touch.phase == Touch::Moved && (std::abs(by.x) >= 5 || std::abs(by.y) >= 5)) {
            dragged = true;
            g_manager->stage->noTap();
            place({start.x + by.x, start.y + by.y});
        } else if (touch.phase == Touch::Ended && dragged) {
            GameUserDefault::setInteger(xKey, int64_t(button.position().x));
            GameUserDefault::setInteger(yKey, int64_t(button.position().y));
        }
    }
};
SCREEN(UIMainHomeChat)
KIND(UIMainHomeChat, Always)
