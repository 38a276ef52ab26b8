#include "app/workshop/UIRuneRecast.h"

#include "cache/ItemCache.h"
#include "cache/bag.h"
#include "cache/player.h"
#include "cache/roster.h"
#include "frame/frame.h"
#include "kit/gear.h"
#include "kit/hero_widgets.h"
#include "kit/icon.h"
#include "kit/popups.h"
#include "kit/skill_icon.h"
#include "tables/equip.h"
#include "tables/skill.h"

void drawRuneSkill(Node& row, int64_t skillId) {
    drawSkillRow(row, skillId);
    row["Text_skill_name"].setColor(g_getColor(g_tab<TAB_Skill>(skillId)->Quality));
    g_addShowSkillInfoTouch(row["Image_skill_icon"], skillId);
}

namespace {
Attributes attributesOf(const std::vector<item::Prop>& props) {
    Attributes all;
    for (const item::Prop& prop : props) all.push_back({prop.id, prop.value});
    return all;
}

// Rolls the attributes and skills of the rune `data` anew. The roll waits beside the old ones until it is kept.
class UIRuneRecast : public UIBase, public RuneRecast {
    static constexpr int64_t COUNTED_FROM = 4, LUCKY_FROM = 5;  // qualities
    enum Mode : int64_t { Normal = 1, Lucky, WithChoice };
    ItemPtr rune = _args["data"].to<item::Item>();
    const int64_t quality = rowOf(rune).Quality;
    const TAB_RuneRecast& rule = *g_tab<TAB_RuneRecast>(quality);

    void upData(int64_t choice) override { recast(WithChoice, choice); }

    void onInit() override {
        nodes["Button_tips"].onTap([] { g_openRule(8 /*印记重铸*/); });
        nodes["Button_luck_des"].onTap([] { g_openRule(13 /*幸运重铸*/); });
        for (const char* link : {"Text_rare_go", "Text_rare_up_go"})
            nodes[link].onTap([] { g_openDlgWithName("UIMyHeroSkill"); });
        nodes["CheckBox_luck"].onChecked([this](bool) { drawUI(); });
        nodes["Button_recast_start"].onTap([this] { recast(isLucky() ? Lucky : Normal, 0); });
        nodes["Button_up"].onTap([this] { g_openDlgWithName("UIRuneSkillSelect", DlgManager::_window, rule.id); });
        nodes["Button_save"].onTap([this] { keep(); });
        drawOn<player::MSG_PLAYER_UPDATE_RESP>();  // brings the number of recasts
        drawUI();
    }

    bool isLucky() { return nodes["CheckBox_luck"].checked(); }
    Cost price() { return (isLucky() ? rule.u_Luck : rule.u_Normal).pairs(); }

    void drawUI() override {
        if (const ItemPtr held = ItemCache->getItemInfo(rune->id)) rune = held;
        showIcon(nodes["Panel_rune_item"], gearIcon(*rune));
        g_showItemTips(nodes["Panel_rune_item"], rune->configid);
        nodes["Text_rune_name"].setText(rowOf(rune).s_Name).setColor(g_getColor(quality + 1));
        drawAttributes(nodes["ListView_rune_base_before"], attributesOf(rune->prop), true);
        nodes["ListView_rune_skill_before"].fill(rune->skill, drawRuneSkill);
        drawResult();
        drawCount();
        drawCost(nodes["Panel_recast_cost_1"].setVisible(!isLucky()), rule.u_Normal.pairs());
        drawCost(nodes["Panel_recast_cost_2"].setVisible(isLucky()), rule.u_Luck.pairs());
        const Cost luck = rule.u_Luck.pairs();  // shows the extra cost before the player ticks the box
        if (luck.size() > rule.u_Normal.size()) drawPrice(*nodes["Panel_luck"].role("luck"), luck.back());
    }

    void drawResult() {
        const bool pending = !rune->ready_prop.empty();
        drawAttributes(nodes["ListView_rune_base_after"].setVisible(pending), attributesOf(rune->ready_prop), true);
        nodes["ListView_rune_skill_after"].setVisible(pending).fill(rune->ready_skill, drawRuneSkill);
        nodes["ListView_random_base"].setVisible(!pending).fillCells(rune->prop.size(), [](Node&, int) {});
        nodes["ListView_random_skill"].setVisible(!pending).fillCells(rune->skill.size(), [](Node& row, int) {
            row["Text_random_skill_des"].setText(g_getStrById(847 /*随机获得一个技能*/));
        });
        nodes["Button_save"].setVisible(pending);
        nodes["Text_unsaved"].setVisible(!pending);  // takes the place of Button_save: the other button doesn't move
    }

    void drawCount() {
        const bool counted = quality >= COUNTED_FROM;
        const int64_t count = inSlot(g_player.recast_count, quality),
                      left = std::max<int64_t>(rule.NeedTime - count, 0);
        nodes["Image_luck"].setVisible(counted);
        nodes["LoadingBar_luck"].setPercent(std::min(percentOf(count, rule.NeedTime), 100.));
        nodes["Text_luck_num"].setText({count, "/", rule.NeedTime});
        nodes["Panel_rare"].setVisible(counted && !isLucky());
        nodes["Text_rare_des"].setText(g_getStrById(378 /*再重铸%s次可自选技能*/, {left}));
        nodes["Panel_rare_up"].setVisible(counted && isLucky());
        nodes["Text_rare_up_des"].setText(g_getStrById(377 /*技能更强，再重铸%s次可自…*/, {left}));
        nodes["Panel_luck"].setVisible(quality >= LUCKY_FROM);
        const bool mayChoose = counted && left == 0;
        nodes["Button_up"].setVisible(mayChoose);
        nodes["Button_recast_start"].setVisible(!mayChoose);
    }

    // One request at a time: otherwise the player could keep a result that he hasn't seen.
    bool isBusy() const {
        return isPending<item::MSG_ITEM_RUNE_RECAST_REQ>() || isPending<item::MSG_ITEM_RUNE_REPLACE_REQ>();
    }

    void recast(Mode mode, int64_t choice) {
        if (isBusy() || !holdsOr(Short::Offer, price())) return;
        submit(item::MSG_ITEM_RUNE_RECAST_REQ{.itemid = rune->id, .recast = mode, .chose = choice},
               [this] { drawUI(); }, {.alone = true, .costs = true});
    }

    void keep() {
        if (!isBusy()) submit(item::MSG_ITEM_RUNE_REPLACE_REQ{.itemid = rune->id}, [this] { drawUI(); });
    }
};
}  // namespace
SAMPLE(UIRuneRecast, {{"data", sampleItem(1401113)}})
SCREEN(UIRuneRecast)
