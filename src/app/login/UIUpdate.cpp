#include "app/login/start.h"
#include "cache/account.h"
#include "frame/frame.h"
#include "platform/phone.h"
#include "tables/load.h"
#include "tables/text.h"

// Checks the version, and lets the player into the game when it will do.
class UIUpdate : public UIBase {
    bool notCheck = false;  // the check has run

    void onInit() override {
        loadTabToKeyTab("TAB_Update");
        nodes["Panel_bar"].setVisible(false);
        if (platform == Platform::Android)
            tellPhone("sdk_getChannelId");
        else
            checkDownLoad();
    }
    void update() override {
        if (!g_sdkChannelId.empty()) checkDownLoad();
    }
    void checkDownLoad() {
        if (std::exchange(notCheck, true)) return;
        if (versionStep(g_versionData) == VersionStep::ForcedUpdate)
            askForUpdate();
        else
            enterGame();
    }
    void askForUpdate() {
        confirm(g_tab<TAB_Update>(3)->s_Describe_cn,
                [this] {
                    const std::string page = g_versionData["url_program"].toText();
                    if (platform == Platform::Android &&
                        (!page.compare(0, 8, "https://") || !page.compare(0, 7, "http://")))
                        tellPhone("sdk_openUrl", {page});
                    delayFunc([this] { askForUpdate(); });
                },
                {.quit = true, .layer = DlgManager::_tips});
    }
};
SCREEN(UIUpdate)
