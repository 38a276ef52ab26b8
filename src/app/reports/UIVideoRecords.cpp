#include "frame/frame.h"
#include "kit/video_row.h"

// The reports of the player's own battles.
class UIVideoRecords : public UIBase {
    void onInit() override {
        drawOn<warreport::MSG_WARREPORT_PERSONAL_RECORD_RESP>();
        send(warreport::MSG_WARREPORT_PERSONAL_RECORD_REQ{});
    }

    void drawUI() override {
        drawVideos(nodes["ListView_mu_video"], nodes["Image_no_list"], newestFirst(VideoCache->myVideo),
                   VideoList::Personal);
    }
};
SCREEN(UIVideoRecords)
