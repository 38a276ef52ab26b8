#include "cache/GuideCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "frame/state.h"
#include "tables/guide.h"

// Shows testers where the player stands in the beginner's guide, and opens some activities.
class UIGuideDebug : public UIBase {
    void onInit() override {
        const int64_t step = g_learn_id, finished = GuideCache->G_MARK_GUIDE;
        nodes["Text_curId"].setText(step);
        if (const auto row = g_tab<TAB_RookieGuide>(step)) nodes["Text_nextId"].setText(row->NextID);
        nodes["Text_curMaxLevel"].setText(g_player.levelid);
        std::vector<const TAB_RookieGuidLv*> chapters;
        for (const TAB_RookieGuidLv& row : g_tabSrc<TAB_RookieGuidLv>()) chapters.push_back(&row);
        nodes["ListView_1"].fill(chapters, [finished](Node& cell, const TAB_RookieGuidLv* chapter, int index) {
            const bool done = g_isFinishByIndex(finished, index + 1);
            const int64_t kind = chapter->u_Trigger[0];
            cell["Text_guideName"].setText({chapter->s_Name, ":"});
            cell["mark"].setText(done ? "完成" : "未完成").setColor(done ? Color{0x15, 0xEA, 0x15} : RED);
            cell["lv"].setText(kind == 1 ? "等级:" : kind == 2 ? "关卡:" : "");
            cell["num"].setText(kind == 1 || kind == 2 ? Words(int64_t(chapter->u_Trigger[1])) : Words(""));
        });
        static constexpr const char* SCREENS[] = {"UIActivityTitle", "UIActivityParty", "UIActivityFirst",
                                                  "UIActivityLimit", "UILineReward",    "UISevenDays",
                                                  "UIWelfareTitle"};
        for (int i = 0; i < 7; i++)
            nodes[{"Button_activity", i + 1}].onTap([this, i] {
                g_openDlgWithName(SCREENS[i], i == 2 ? DlgManager::_border : DlgManager::_window);
                close();
            });
    }
};
SCREEN(UIGuideDebug)
