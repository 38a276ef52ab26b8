#include <algorithm>

#include "cache/PlayerCache.h"
#include "frame/frame.h"
#include "kit/marquee.h"

// The operator's notices, which run over all screens: first new ones, then all in turn until they expire. Each is
// followed by its own pause. setData starts them and ignores its argument.
class UIRaceLampConsole : public UIBase {
    int64_t lastId = -1;
    bool isHaveAction = false;

    void onInit() override { nodes["Panel_line"].setVisible(false); }

    void setData(const Value&) override {
        if (!isHaveAction) beginRun();
    }

    static const player::Broadcast* next(int64_t lastId) {
        const player::Broadcast *other = nullptr, *any = nullptr;
        const std::vector<int64_t>& played = PlayerCache->readyPlayerId;
        for (const player::Broadcast& notice : PlayerCache->consolePushInfo) {
            if (g_server_time >= notice.expiretime) continue;
            if (std::find(played.begin(), played.end(), notice.id) == played.end()) return &notice;
            if (!other && notice.id != lastId) other = &notice;
            if (!any) any = &notice;
        }
        return other ? other : any;
    }

    void beginRun() {
        const player::Broadcast* const notice = next(lastId);
        isHaveAction = notice;
        if (!notice) return;
        lastId = notice->id;
        std::vector<int64_t>& played = PlayerCache->readyPlayerId;
        if (std::find(played.begin(), played.end(), lastId) == played.end()) played.push_back(lastId);
        nodes["Panel_line"].setVisible(true);
        runLine(nodes["Text_des"], notice->content, [this, end = notice->expiretime, pause = notice->interval] {
            nodes["Panel_line"].setVisible(false);
            if (g_server_time > end) dropExpired();
            delayFunc([this] { beginRun(); }, double(std::max<int64_t>(pause, 0)));
        });
    }

    static void dropExpired() {
        auto& all = PlayerCache->consolePushInfo;
        all.erase(std::remove_if(all.begin(), all.end(),
                                 [](const auto& notice) { return g_server_time > notice.expiretime; }),
                  all.end());
    }

    void update() override {  // the notices go on while the panel is hidden
        UIBase* const other = g_manager->find("UIBulletin");
        placeLine(nodes["Panel_line"], other && other->root()["Panel_line"].visible());
        if (g_manager->find("UILoading") || g_manager->find("UILogin") || isSummonShown())
            hide();
        else
            show();
    }
};
SCREEN(UIRaceLampConsole)
KIND(UIRaceLampConsole, Always)
