#include "frame/frame.h"
#include "tables/player.h"

// The details of a head frame. Opened with `data` {id}; for one that the player holds also `overtime`, its end or 0.
class UITipsHeadFrame : public UIBase {
    const Value data = _args["data"];
    const TAB_RoleHeadFrame& row = *g_tab<TAB_RoleHeadFrame>(data["id"].toInt());

    void onInit() override {
        nodes["Text_headframe_name"].setText(row.s_Name);
        nodes["Image_headframe"].setPicture({"res/icon/HeadFrame/headframe_", row.HeadFrameIcon, ".png"});
        nodes["Text_activation"].setText(row.s_Describe);
        update();
    }

    void update() override { nodes["Text_times"].setText({g_getStrById(724 /*有效期：*/), validity()}); }

    Words validity() const {
        if (row.Effective && !data.has("overtime")) return {row.Effective, g_getStrById(403 /*天*/)};
        const int64_t end = data["overtime"].toInt();
        return row.Effective && end ? g_getTimeLoadString(end).first : g_getStrById(748 /*永久*/);
    }
};
SAMPLE(UITipsHeadFrame, {{"data", {{"id", 2002}}}})
SCREEN(UITipsHeadFrame)
