#include <algorithm>

#include "app/city/town_layers.h"
#include "cache/ActivityCache.h"
#include "cache/LoginCache.h"
#include "cache/account.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/main_screens.h"
#include "platform/device/files.h"
#include "platform/random.h"
#include "proto/activity.h"
#include "tables/text.h"

// The loading screen between the login and the main screens. {msg = true} is for a player who has a role. {open = true}
// is for a new player while a store reviews the client; role creation follows.
class UILoading : public UIBase {
    static constexpr int STEPS = 8;
    const bool newRole = _args["open"].toBool();
    Node &bar = nodes["LoadingBar_p"], &done = nodes["Text_dec"], &picture = nodes["Image_loading_Bg"];
    int loadingIndex = 0;
    bool loadcomplete = false, datacomplete = marlo() || g_is_ios_check, inScene = false;

    void onInit() override {
        _args.ignore("msg");  // every player has a role unless `open` is set
        const auto tips = g_tabSrc<TAB_Loading>();
        nodes["Text_loading"].setText(g_tab<TAB_Loading>(randomNumber(1, int64_t(tips.size())))->s_Describe_cn);
        step();
        on([this](const player::MSG_PLAYER_ENTER_SECEN_RESP&) {
            inScene = true;
            enterGame();
        });
        on([this](const activity::MSG_ACTIVITY_GETDATA_RESP& answer) {
            if (answer.list.size() > 1 || !areSeveralPublished()) dataLoadComplete();
        });
        const login::Role& role = orEmpty(LoginCache->serverIsHaveRole(LoginCache->last_server));
        choosePicture(std::max<int64_t>(role.lv, 1));
        if (newRole) return;
        send(player::MSG_PLAYER_ENTER_SECEN_REQ{.channel = g_wholeNumber(g_sdkChannelId).value_or(0)});
        delayFunc([this] { dataLoadComplete(); }, 6);
    }

    static bool areSeveralPublished() {
        const auto& all = ActivityCache->actlist;
        return std::count_if(all.begin(), all.end(),
                             [](auto& one) { return one.activityid < activities::FIRST_SPECIAL; }) > 1;
    }

    void choosePicture(int64_t level) {
        if (g_is_ios_check) return;
        static constexpr int64_t OF_LOADING = 1;
        const auto rows = g_tabSrc<TAB_LoadingPic>([level](const TAB_LoadingPic& row) {
            return row.Type == OF_LOADING && level >= row.LevelMin && level <= row.LevelMax;
        });
        if (rows.empty()) return;
        const int64_t number = randomNumber(1, int64_t(rows[0]->u_Picid.size()));
        picture.setPicture({"res/images/UILoading/loding_bg_", number, ".png"});
    }

    // One layout a frame, so that the bar moves.
    void step() {
        static constexpr std::string_view LAYOUTS[STEPS] = {"UICity",      "",         "UIMyHero",
                                                            "UIArenaHigh", "UIObtain", "UILine"};
        if (const std::string_view name = LAYOUTS[loadingIndex]; name == "UICity") {
            paintTownAhead();  // if the login screen had no time for it
        } else if (!name.empty()) {
            const std::string path = Words{"res/ccs/", name, marlo() && name == "UIObtain" ? "New.csb" : ".csb"}.text;
            if (!g_getdecode(path).empty()) loadLayout(path);
        }
        const int percent = ++loadingIndex * 100 / STEPS;
        done.setText({"Loading  ", percent, "%"});
        bar.setPercent(percent);
        delayFunc([this] {
            if (loadingIndex < STEPS)
                step();
            else
                preloadComplete();
        });
    }

    void preloadComplete() {
        if (!newRole) {
            loadcomplete = true;
            return enterGame();
        }
        close();
        g_closeDlgWithName("UILoginMain");
        g_openDlgWithName("UIRole", DlgManager::_border);
    }

    void dataLoadComplete() {
        datacomplete = true;
        enterGame();
    }

    void enterGame() {
        if (!loadcomplete || !datacomplete || !inScene) return;
        openMainScreens();
        close();
    }
};
SCREEN(UILoading)
SAMPLE(UILoading, {{"msg", true}})
