#include "cache/AdventureCache.h"
#include "cache/TrialCache.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/door.h"
#include "kit/follow.h"
#include "kit/icon.h"
#include "kit/rewards.h"
#include "tables/adventure.h"
#include "tables/fight.h"

// The hall from which the adventure modes are entered.
class UIAdventure : public UIBase {
    void onInit() override {
        followGates(_root, [this] { drawUI(); });
    }

    void onExit() override { g_closeDlgWithName("UIWeakGuide"); }

    void drawUI() override {
        nodes["ListView_Tran"].fill(
            g_tabSrc<TAB_Adventure>([](const TAB_Adventure&) { return true; }),
            [this](Node& row, const TAB_Adventure* mode, int index) { drawRow(row, *mode, index + 1); });
    }

    void drawRow(Node& row, const TAB_Adventure& mode, int64_t position) {
        const bool locked = g_player.lv < mode.OpenLv;
        row.name = Words{"Panel_Tran_", position}.text;
        row.onTap([&mode] { enter(mode); });
        showDoor(row, "Image_Tran", {"res/icon/UIAdventure/ui_adventure_", mode.IconShow, ".png"}, !locked);
        row["Text_name"].setText(mode.s_Name);
        row["Text_des"].setText(mode.s_Des);
        row["Image_noopen"].setVisible(locked);
        row["Text_openlv"].setVisible(locked).setText(g_getStrById(7 /*%s级开启*/, {mode.OpenLv}));

        std::vector<item::Award> samples;
        for (const int64_t configid : mode.u_ItemShow) samples.push_back({.configid = configid});
        showRewards(row["ListView_item"], samples,
                    [](Node& cell, const item::Award&, int) { setMark(cell["Panel_item"], Mark::Count, false); });

        RedDot dot{.dx = -17, .dy = -17};
        if (position == 3) dot.pushType = RedDot::Daily;
        if (position == 4) {
            dot.pushType = RedDot::Tapped;
            dot.clickArg = "4";
        }
        addReddot(
            row, [position] { return AdventureCache->reddotHallRow(position); }, dot);
        lockReddot(row, locked);
    }

    static bool resumeBattleOf(std::string_view screen) {
        if (screen == "UIAdventureDaily") return resumeBattle(FIGHT_TYPE_3000);
        if (screen == "UIChampion") return resumeBattle(FIGHT_TYPE_3002, INVASION_LINEUP, {{"back", true}});
        if (screen == "UITemple") return resumeBattle(FIGHT_TYPE_3003);
        const HeroPtr& borrowed = TrialCache->leasehero;
        return screen == "UIAdventureTrial" &&
               resumeBattle(FIGHT_TYPE_3001, TRIAL_LINEUP, borrowed ? Value{{"leasehero", borrowed}} : Value());
    }

    static void enter(const TAB_Adventure& mode) {
        if (g_player.lv < mode.OpenLv) return g_showTipsById(7 /*%s级开启*/, {mode.OpenLv});
        PushManager::push();  // the tap may have taken the main bar's dot too
        if (resumeBattleOf(mode.s_OpenUI)) return;
        if (!TrialCache->lineupHaveAliveHeros()) TrialCache->markPickDue(false);
        if (TrialCache->isPickDue()) return TrialCache->pickSkillByHand();
        g_openDlgWithName(mode.s_OpenUI, DlgManager::_ui);
    }
};
SCREEN(UIAdventure)
