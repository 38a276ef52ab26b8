#include "app/towers/UITowerVideo.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/share.h"
#include "tables/tower.h"

// The clears of the floor `layer` of the purgatory tower, with the player's own clear as the third: it can be shared.
class UITowerPurVideo : public UITowerVideo {
    const int64_t layer = _args["layer"].toInt();

    void onInit() override {
        UITowerVideo::onInit();
        drawVideoData(nodes["Panel_video_my"], Own);
        if (Own < loglist->size()) nodes["Button_share"].onTap([this] { share(); });
    }

    void share() {
        const Value record{{"str", fillSlots(g_tab<TAB_PurgatoryTower>(layer)->s_Video, {layer})},
                           {"battleid", loglist->at(Own).battleid},
                           {"instance", g_player.instance},
                           {"server_type", 2}};
        shareToChat(ShareBattle, record, &nodes["Button_share"]);
    }
};
SAMPLE(UITowerPurVideo, {{"loglist", UITowerVideo::sampleClears()}, {"layer", 5}})
SCREEN(UITowerPurVideo)
