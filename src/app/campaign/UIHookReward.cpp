#include "app/campaign/idle_widgets.h"
#include "cache/ChapterCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/effect.h"
#include "kit/rewards.h"
#include "proto/chapter.h"
#include "proto/player.h"

// What the idle box holds, and the button that empties it.
class UIHookReward : public UIBase {
    std::vector<item::Award> content;
    int64_t asked = 0;

    void onInit() override {
        nodes["Button_get"].onTap([this] { collect(); });
        nodes["Button_drop_show"].onTap([] { g_openDlgWithName("UIHookDropShow"); });
        on([this](const player::MSG_PLAYER_ENTER_SECEN_RESP&) { asked = 0; });  // the player has logged in again
        drawIncome(nodes, g_player.levelid);
        update();
    }

    void update() override {
        drawIdleTime(nodes, "Text_reward_time", idleSeconds());
        constexpr int64_t STALE = 600;  // seconds until it asks again: the phone may have slept
        if (g_server_time - asked < STALE) return;
        asked = g_server_time;
        submit(chapter::MSG_CHAPTER_HANGUP_AWARD_REQ{},
               [this](const chapter::MSG_CHAPTER_HANGUP_AWARD_RESP& answer) { showContent(answer.box); });
    }

    void showContent(const std::vector<box::Box>& entries) {
        content.clear();
        for (const box::Box& entry : entries)
            if (entry.itemid) content.push_back({.configid = entry.itemid, .count = entry.itemcount});
        playEffect(nodes["Panel_effect_action"], marlo() ? 38 : 8, "animation_4");
        showRewards(nodes["ListView_goods"], content);
    }

    void collect() {
        int64_t points = 0;
        for (const item::Award& entry : content)
            if (entry.configid == ADVENTURE_POINTS) points += entry.count;
        if (overflowsAdventurePoints(points))
            confirm(g_getStrById(2130 /*历练点将超过上限，多出的…*/), [this] { sendRequest(); });
        else
            sendRequest();
    }

    void sendRequest() {
        submit(box::MSG_BOX_AWARD_REQ{}, [this, seconds = idleSeconds()](const box::MSG_BOX_AWARD_RESP& answer) {
            const Value rewards =
                std::make_shared<std::vector<item::Award>>(answer.award.empty() ? content : answer.award);
            g_player.boxaward_time = g_server_time;
            g_openDlgWithName("UIHangUp", DlgManager::_window, Value::list({rewards, Value(), 2, seconds}));
            close();
        });
    }
};
SCREEN(UIHookReward)
