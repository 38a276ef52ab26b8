#include "cache/bag.h"
#include "frame/frame.h"
#include "kit/gear.h"
#include "kit/hero_widgets.h"
#include "kit/icon.h"
#include "kit/popups.h"
#include "tables/equip.h"
#include "tables/global_value.h"

namespace {
// Takes a rune through three steps, the last of which makes it the refined rune. setData hands it the `rune`.
class UIEquipRune : public UIBase {
    static constexpr int64_t STEPS = 3;
    const int64_t refined = globalValue(REFINED_RUNE);
    ItemPtr rune;  // null while none is chosen

    void onInit() override {
        nodes["Button_ques"].onTap([] { g_openRule(79 /*印记精炼*/); });
        nodes["Button_look"].onTap([] { g_openDlgWithName("UIMyHeroSkill"); });
        nodes["Button_wash"].onTap([this] { askToRefine(); });
        nodes["Image_rune_1"]["Button_bg"].onTap([this] {
            g_openDlgWithName("UIEquipRuneList", DlgManager::_window, rune ? Value{{"selectPage", rune}} : Value());
        });
        nodes["Image_rune_2"]["Panel_rune"].onTap([this] { preview(); }).show(itemIcon(refined));
        nodes["Text_goal"].setText(g_tab<TAB_Item>(refined)->s_Name);
        setData(_args);
    }

    void setData(const Value& data) override { DrawRunes(data["rune"].to<item::Item>()); }

    void DrawRunes(const ItemPtr& chosen) {
        rune = chosen->configid && chosen->configid != refined ? chosen : nullptr;
        drawUI();
    }

    int64_t level() const { return rune ? within(rune->refinelv, 0, STEPS) : 0; }

    const TAB_RuneRefine& nextStep() const {
        const auto steps = g_tabSrc<TAB_RuneRefine>();
        return size_t(level()) < steps.size() ? steps[size_t(level())] : *g_tab<TAB_RuneRefine>(-1);
    }

    void drawUI() override {
        Node& slot = nodes["Image_rune_1"];
        slot["Image_add"].setVisible(!rune);
        slot["Panel_rune"].clear();
        if (rune) slot["Panel_rune"].show(gearIcon(*rune));
        nodes["Text_rune"].setText(rune ? std::string(rowOf(rune).s_Name) : g_getStrById(2944 /*请先选择印记*/));
        for (int64_t step = 1; step <= STEPS; step++) {
            const bool taken = step <= level();
            nodes[{"Image_no_", step}]["Image_yes"].setVisible(taken);
            nodes[{"Text_tips_", step}].setColor(taken ? Color{0x6C, 0xFC, 0x8A} : Color{0xFF, 0xFF, 0xFF});
        }
        nodes["LoadingBar_energy"].setPercent(percentOf(level(), STEPS));
        drawCost(nodes["Panel_price"], nextStep().u_Cost.pairs());
    }

    void preview() {
        if (!rune) return openItem(refined, DlgManager::_tips);
        openRune(rune, RuneView::Refined);
    }

    void askToRefine() {
        if (!rune) return g_showTipsById(2944 /*请先选择印记*/);
        if (level() == STEPS || !holdsOr(Short::Offer, nextStep().u_Cost.pairs())) return;
        const auto refine = [this, id = rune->id] {
            submit(item::MSG_ITEM_REFINE_REQ{.itemid = id},
                   [this](const item::MSG_ITEM_REFINE_RESP& answer) { showStep(answer); });
        };
        if (level() == 0)
            confirm(g_getStrById(2948 /*精炼后的印记不能合成，确…*/), refine);
        else
            refine();
    }

    void showStep(const item::MSG_ITEM_REFINE_RESP& answer) {
        DrawRunes(std::make_shared<item::Item>(answer.curr_data));
        g_openDlgWithName("UIEquipRuneWin", DlgManager::_window, std::make_shared<item::MSG_ITEM_REFINE_RESP>(answer));
    }
};
}  // namespace
SAMPLE(UIEquipRune, {{"rune", std::make_shared<item::Item>(item::Item{.configid = 1401113, .refinelv = 1})}})
SCREEN(UIEquipRune)
