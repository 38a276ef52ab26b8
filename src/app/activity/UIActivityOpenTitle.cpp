#include "app/activity/AViewBase.h"
#include "cache/player.h"
#include "kit/recharge_entry.h"

// The events of a server's opening as tabs: the rows of TAB_ActivityDescribe that are marked by `DownShow`.
class UIActivityOpenTitle : public UIBase {
    using Row = const TAB_ActivityDescribe*;
    static constexpr int64_t WITHOUT_RECORD = 502;
    const std::vector<Row> rows = g_tabSrc<TAB_ActivityDescribe>([](const TAB_ActivityDescribe& row) {
        const ActivityPtr record = findActivity({row.Activityid, row.Photoid});
        return row.DownShow == 1 && row.LvOpen <= g_player.lv &&
               (row.Activityid == WITHOUT_RECORD || (record && ActivityCache->actIsOnline(record->gmid)));
    });
    Row chosen = nullptr;

    void onInit() override {
        _root.setZ(CATEGORY_Z);
        marloCoins(*this);
        nodes["Panel_no_activity"].setVisible(rows.empty());
        if (!rows.empty()) choose(rows[0]);
    }

    void onExit() override {
        if (chosen) closePage();
    }

    void drawUI() override {
        nodes["ListView_activity"].fill(rows, [this](Node& cell, Row row) {
            Node& button = drawActivityTab(cell, *row, row->s_Name, row == chosen).onTap([this, row] { choose(row); });
            const int64_t gmid = orEmpty(findActivity({row->Activityid, row->Photoid}).get()).gmid;
            addReddot(button, [](const RedDot& dot) { return ActivityCache->reddotEachActRewards(dot); },
                      {.pushType = RedDot::Daily,
                       .dx = -22,
                       .dy = -18,
                       .args = {{"gmid", gmid}},
                       .clickArg = Words{row->Activityid, row->Photoid}.text});
        });
    }

    void choose(Row row) {
        chosen = row;
        drawUI();
        closePage();
        const Value args{
            {"guide", true}, {"activityid", row->Activityid}, {"picture", row->Photoid}, {"besideTabs", true}};
        g_openDlgWithName(ActivityState::getActivityDesp(row->Activityid, 1)->s_activity, DlgManager::_ui,
                          args.offered(), PAGE_Z);
    }

    static void closePage() {
        g_closeDlgWithName("UIActivityGift");
        g_closeActivityView();
    }
};
LAYOUT(UIActivityOpenTitle, "UIActivityTitle")
SCREEN(UIActivityOpenTitle)
