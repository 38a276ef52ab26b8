#include "app/activity/games/game_page.h"
#include "kit/jump.h"
#include "kit/popups.h"
#include "platform/clips/clip_player.h"
#include "tables/local_data.h"

// A hero's visit: whoever completes three missions gets the hero. The third one and the hero are claimed by hand.
class UIActivityWind : public GamePage {
    enum Step : size_t { Recharge = 1, Summon, MonthCard, Core };
    static constexpr int64_t STAR = 5;

    Rule ruleAt(size_t step) const { return step <= reader->rule.size() ? reader->rule[step - 1] : Rule{}; }
    int64_t hero() const { return g_tab<TAB_Item>(firstOf(ruleAt(Core).award).configid)->u_ComposeID[0]; }

    void uiInit() override {
        constexpr int64_t ARRIVAL = 134;
        ClipPlayer::of(holdEffect(nodes["Panel_effect_show"], ARRIVAL, "animation").setScale(.9f))
            ->queue("animation2", true);
        nodes["Button_core"].onTap([this] { tapStep(Core); });
        nodes["Button_check"].onTap([this] { openHandbook(getHeroBaseInfo(hero(), STAR)->id, DlgManager::_tips); });
        _root.every(1, [this] { drawTime(); });
    }

    void drawTime() {
        const std::string left = g_getLeaveTimeH(std::max<int64_t>(reader->endtime - g_server_time, 0));
        setRich(nodes["Text_time"], g_getStrById(3128 /*剩余时间：%s*/, {left}));
    }

    void drawUI() override {
        drawTime();
        int done = 0;
        for (size_t step = Recharge; step < Core; step++) {
            drawMission(nodes[{"Panel_mission_", step}], step);
            done += reached(ruleAt(step));
        }
        const Rule core = ruleAt(Core);
        nodes["Text_title"].setText(reader->activityname);
        nodes["Image_hero"].setPicture(
            {"res/icon/HeroDraw/herodraw_", getHeroBaseInfo(hero(), STAR)->RoleShapesID, ".png"});
        nodes["Text_progress"].setText(g_getStrById(1878 /*任务进度：%s*/, {Words{done, "/3"}}));
        nodes["Text_tip"].setText(g_getStrById(1881 /*完成全部任务，就能集齐%s…*/, {itemName(hero())}));
        nodes["Text_no_complete"].setText(g_getStrById(claimable(core)  ? 126 /*领取*/
                                                       : !reached(core) ? 150 /*前往*/
                                                                        : 846 /*已领取*/));
        nodes["Button_core"].setGrey(claimed(core));
    }

    void drawMission(Node& panel, size_t step) {
        const Rule rule = ruleAt(step);
        const bool waits = step == MonthCard && claimable(rule);
        panel["Text_mission"].setText(rule.describe);
        drawItemSlot(panel["Panel_item"], firstAward(rule.award));
        panel["Image_get_1"].setVisible(reached(rule) && !waits);
        panel["Button_go"].setVisible(!reached(rule)).onTap([this, step] { tapStep(step); });
        panel["Button_get"].setVisible(waits).onTap([this, step] { tapStep(step); });
    }

    void tapStep(size_t step) {
        const Rule rule = ruleAt(step);
        if (claimable(rule)) return claim(rule);
        if (reached(rule)) return;
        if (step != Core) return goTo(step);
        for (const Step open : {Recharge, MonthCard, Summon})
            if (!claimed(ruleAt(open))) return goTo(open);
    }

    void goTo(size_t step) {
        if (step == Summon) return void(goToPlace(source::LimitedSummon));
        close();
        if (step == Recharge) return void(g_openDlgWithName("UIRechargeTitle", DlgManager::_ui));
        g_openDlgWithName("UIWelfareTitle", DlgManager::_ui,
                          {{"guide", true}, {"activityid", activities::MonthCards}, {"picture", 2}}, ABOVE_ALL);
    }
};
SCREEN(UIActivityWind)
