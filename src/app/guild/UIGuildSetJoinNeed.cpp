#include "app/guild/guild_widgets.h"
#include "cache/ChatCahe.h"
#include "kit/rich_text.h"
#include "kit/share.h"

namespace {
// A threshold that moves along fixed steps. A value between two steps stays until the player moves it.
struct Threshold {
    std::vector<int64_t> steps;
    int64_t value;

    int64_t next(bool up) const {
        if (up) return value < steps.back() ? *std::upper_bound(steps.begin(), steps.end(), value) : value;
        return value > steps.front() ? *(std::lower_bound(steps.begin(), steps.end(), value) - 1) : value;
    }
};

// Who may join the guild, and the recruiting post that says so in the world chat.
class UIGuildSetJoinNeed : public UIBase {
    Threshold level{{1, 10, 20, 30, 40, 60}, myGuild().needlv};
    Threshold power{{0, 50000, 100000, 200000, 400000, 800000, 1500000, 3000000}, myGuild().needpower};
    bool verify = myGuild().verify;
    bool posting = false;

    void onInit() override {
        for (const bool up : {false, true}) {
            nodes[up ? "Button_add_fight" : "Button_sub_fight"].onTap([this, up] { step(power, up); });
            Node& button = nodes[up ? "Button_add_lv" : "Button_sub_lv"].onTap([this, up] { step(level, up); });
            repeatWhileHeld(button, [this, up] { step(level, up); });
            nodes[up ? "Button_need_apply2" : "Button_need_apply1"].onTap([this] {
                verify = !verify;
                drawUI();
            });
        }
        nodes["Button_sure"].onTap([this] {
            submit(faction::MSG_FACTION_CONDITION_REQ{.lv = level.value, .verify = verify, .power = power.value},
                   {.toast = 2028 /*设置已保存*/});
        });
        nodes["Button_release"].onTap([this] { recruit(); });
        onAny([this](const chat::MSG_CHAT_CHANNEL_RESP& line) { heard(line); });
        drawUI();
    }

    static void repeatWhileHeld(Node& button, const Fn& act) {
        constexpr int HELD = 1;
        button.onTouch([&button, act](const Touch& touch) {
            if (touch.phase != Touch::Moved) button.stop(HELD);
            if (touch.phase != Touch::Began) return;
            const auto repeat = [&button, act] {
                act();
                button.every(.05, act, HELD);
            };
            button.after(1, repeat, HELD);
        });
    }

    void step(Threshold& threshold, bool up) {
        threshold.value = threshold.next(up);
        drawUI();
    }

    void drawUI() override {
        nodes["Text_lev"].setText({level.value, g_getStrById(53 /*级*/)});
        nodes["Text_fight_num"].setText(power.value);
        nodes["Text_need"].setText(g_getStrById(verify ? 430 /*需要审批*/ : 429 /*无需审批*/));
        nodes["Button_sub_lv"].setGrey(level.next(false) == level.value);
        nodes["Button_add_lv"].setGrey(level.next(true) == level.value);
        nodes["Button_sub_fight"].setGrey(power.next(false) == power.value);
        nodes["Button_add_fight"].setGrey(power.next(true) == power.value);
    }

    // The server answers with a chat line like those of other players. Only the player's own line confirms the post.
    void recruit() {
        constexpr double PATIENCE = 15;
        if (!myRights().Enlist) return g_showTipsById(493 /*只有会长和副会长可以操作*/);
        if (std::exchange(posting, true)) return;
        delayFunc([this] { posting = false; }, PATIENCE);
        const std::string words = g_getStrById(492 /*%s级公会【%s】正在招募成员…*/,
                                               {myGuild().lv, plainText(myGuild().name), level.value, power.value});
        const Value record{{"_type", int64_t(ShareGuild)}, {"context", words}};
        send(chat::MSG_CHAT_CHANNEL_REQ{.channel = WorldChannel, .playerid = g_player.id, .param = tableToStr(record)});
    }

    void heard(const chat::MSG_CHAT_CHANNEL_RESP& line) {
        if (line.returncode) posting = false;
        if (!posting || line.chat.playerid != g_player.id) return;
        g_showTipsById(495 /*招募信息已发布*/);
        close();
    }
};
}  // namespace
SCREEN(UIGuildSetJoinNeed)
KIND(UIGuildSetJoinNeed, OfGuild)
