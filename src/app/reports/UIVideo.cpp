#include "frame/frame.h"
#include "kit/tabs.h"
#include "kit/video_row.h"

// The library of battle reports. Opened with `_type`, the category to show. With `records` the player's own reports
// open on top of it.
class UIVideo : public UIBase, public VideoLibrary {
    static constexpr int64_t NO_REPORTS = 999, BY_LEVEL = 2;  // categories without a tab
    int64_t category = _args["_type"].toInt();
    const bool showsOwn = _args["records"].toBool();
    Tabs tabs{nodes["ListView_btn"], [this](int64_t tab) { changeType(VIDEO_TABS[tab - 1].fighttype); }};
    bool listed = false;  // the category's answer has come

    int64_t selectPageType() const override { return category; }

    void onInit() override {
        nodes["Button_collect_show"].onTap([] { g_openDlgWithName("UIVideoCollect", DlgManager::_ui); });
        nodes["Button_records_show"].onTap([] { g_openDlgWithName("UIVideoRecords", DlgManager::_ui); });
        offerLevels();
        on([this](const warreport::MSG_WARREPORT_LIST_RESP& answer) {
            listed |= answer.fighttype == category;
            drawUI();
        });
        int64_t tab = 0, first = 0;
        for (const VideoCategory& one : VIDEO_TABS) {
            tabs.button(++tab).setText(g_getStrById(one.text));
            if (one.fighttype == category) first = tab;
        }
        if (first)
            tabs.select(first);
        else
            changeType(category);
        if (showsOwn) delayFunc([] { g_openDlgWithName("UIVideoRecords", DlgManager::_ui); });
    }

    void offerLevels() {  // the server has no levels to filter by: a choice only closes the list
        Node& chooser = nodes["Panel_region_show"];
        nodes["Button_pull_down_2"].onTap([&chooser] { chooser.setVisible(!chooser.visible()); });
        nodes["ListView_region_show"].fillCells(5, [&chooser](Node& button, int index) {
            button.setText(g_getStrById(984 /*全部*/ + index)).onTap([&chooser] { chooser.setVisible(false); });
        });
    }

    void changeType(int64_t wanted) {
        category = wanted;
        listed = category == NO_REPORTS;
        nodes["Panel_region"].setVisible(category == BY_LEVEL);
        drawUI();
        midnightRefresh();
    }

    void midnightRefresh() override {
        if (category != NO_REPORTS) send(warreport::MSG_WARREPORT_LIST_REQ{.fighttype = category});
    }

    void drawUI() override {
        const int64_t given = VideoCache->praise, limit = VideoState::praiseLimit();
        nodes["Text_clickit"].setText(given >= limit ? g_getStrById(1611 /*今日点赞次数已用完*/)
                                                     : g_getStrById(999 /*今日已点赞：%s*/, {{given, "/", limit}}));
        drawVideos(nodes["ListView_video"], nodes["Image_no_list"],
                   listed ? newestFirst(VideoCache->info[category]) : VideoState::Videos{}, VideoList::Library,
                   category);
        if (!listed) nodes["Image_no_list"].setVisible(false);
    }
};
SCREEN(UIVideo)
