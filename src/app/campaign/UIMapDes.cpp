#include "app/campaign/chapter_of_map.h"
#include "frame/frame.h"

// Describes the chapter `mapId`. With `needGuide` its button closes the map, too.
class UIMapDes : public UIBase {
    const int64_t mapId = _args["mapId"].toInt();
    const bool needGuide = _args["needGuide"].toBool();

    void onInit() override {
        const TAB_Chapter& chapter = chapterOfMap(mapId);
        nodes["Image_detailsbg"].setPicture({"res/icon/UIMapDes/ui_mapdes_", mapId, ".png"});
        nodes["Text_chapter"].setText(g_getStrById(238 /*第%s章*/, {mapId}));
        nodes["Text_base"].setText(chapter.s_Name);
        nodes["Text_time"].setText(chapter.s_Des);
        nodes["Text_go"].setText(g_getStrById(needGuide ? 150 /*前往*/ : 2056 /*知道了*/));
        nodes["Button_go"].onTap([this] {
            close();
            if (needGuide) g_closeDlgWithName("UIMap");  // which brings the player back to where he was
        });
    }
};
SAMPLE(UIMapDes, {{"mapId", 2}})
SCREEN(UIMapDes)
