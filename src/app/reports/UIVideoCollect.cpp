#include "frame/frame.h"
#include "kit/video_row.h"

// The reports that the player has collected.
class UIVideoCollect : public UIBase {
    void onInit() override {
        on([](const warreport::MSG_WARREPORT_COLLECTION_RESP&) {
            VideoCache->collect = newestFirst(VideoCache->collect);
        });
        drawOn<warreport::MSG_WARREPORT_COLLECTION_LIST_RESP, warreport::MSG_WARREPORT_COLLECTION_RESP>();
        send(warreport::MSG_WARREPORT_COLLECTION_LIST_REQ{});
    }

    void drawUI() override {
        nodes["Text_collect_num"].setText(
            g_getStrById(1009 /*已收藏：%s*/, {{VideoCache->collect.size(), "/", VideoState::MOST_COLLECTED}}));
        drawVideos(nodes["ListView_mu_video"], nodes["Image_no_list"], VideoCache->collect, VideoList::Collected);
    }
};
SCREEN(UIVideoCollect)
