// The buffs of a run: the choice after a battle, and those that are held.
#include "app/expedition/expedition_widgets.h"

using namespace expedition;

static std::vector<int64_t> inOrder(std::vector<int64_t> buffs) {
    const auto order = [](int64_t id) { return g_tab<TAB_ExpeditionBuff>(id)->Order; };
    std::stable_sort(buffs.begin(), buffs.end(), [&](int64_t a, int64_t b) { return order(a) < order(b); });
    return buffs;
}

static void drawBuff(Node& row, int64_t id) {
    const auto buff = g_tab<TAB_ExpeditionBuff>(id);
    row["Text_name"].setText(buff->s_Name).setColor(g_getColor(buff->Quality + 1));
    row["Text_name_0"].setText(buff->s_Describe);
    row["Image_item_bg"].setPicture({"quality_bg_", buff->Quality, ".png"});
    row["Image_item"].setPicture({"res/icon/UIExped/exped_icon_", buff->Icon, ".png"});
    row["Image_camp"].setPicture({buff->TypeIcon > 10 ? "common_" : "res/icon/Race/race_", buff->TypeIcon, ".png"});
}

// The player chooses one of the buffs that a beaten monster offers. Opened with `block` and its record, `blockdata`.
class UIExpedMonsterReward : public UIBase {
    const Block block = blockFrom(_args["block"]);
    const std::vector<ExpeditionBlockItem> offers = _args["blockdata"].to<ExpeditionBlock>()->item;

    int64_t placeOf(int64_t buff) const {  // among the offers, from 1; 0 when it is none
        for (size_t i = 0; i < offers.size(); i++)
            if (offers[i].dynamicid == buff) return int64_t(i) + 1;
        return 0;
    }

    void onInit() override {
        std::vector<int64_t> shown;
        for (const int64_t candidate : block.monster()->u_BuffId)
            if (placeOf(candidate)) shown.push_back(candidate);
        nodes["ListView_commodity"].fill(inOrder(shown), [this](Node& row, int64_t buff) {
            drawBuff(row, buff);
            row["Button_choose"].onTap([this, buff] { choose(buff); });
        });
    }

    void choose(int64_t buff) {
        ExpeditionCache->toastOnceDone(block.blockid, 3185 /*已获得祝福*/);
        send(MSG_EXPEDITION_PICK_REQ{.blockid = block.blockid, .select = placeOf(buff)});
        close();
    }
};
SAMPLE(UIExpedMonsterReward, {{"block", blockArgument({60, 33})},
                              {"blockdata", std::make_shared<ExpeditionBlock>(ExpeditionBlock{
                                                .item = {{.dynamicid = 1}, {.dynamicid = 24}, {.dynamicid = 77}}})}})
SCREEN(UIExpedMonsterReward)

// The buffs that are held.
class UIExpedMonsterBox : public UIBase {
    void onInit() override {
        submit(MSG_EXPEDITION_BUFFER_LIST_REQ{}, [this] { showBuffs(); }, {.hide = true});
    }

    void showBuffs() {
        const std::vector<int64_t>& held = ExpeditionCache->buff;
        nodes["Image_1"].setVisible(held.empty());
        nodes["ListView_commodity"].setVisible(!held.empty()).fill(inOrder(held), drawBuff);
        show();
    }
};
SCREEN(UIExpedMonsterBox)
