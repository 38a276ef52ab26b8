#include "app/workshop/UIEquip.h"
#include "cache/PlayerCache.h"
#include "frame/frame.h"
#include "frame/gains.h"
#include "kit/amount.h"
#include "kit/icon.h"
#include "tables/global_value.h"

namespace {
// Gives a rune for a full gauge of smelt points.
class UIEquipSmelReward : public UIBase {
    static constexpr int64_t REWARD = 1401104;

    void onInit() override {
        const int64_t cap = globalValue(SMELTING_BAR);
        nodes["Panel_rune"].show(itemIcon(REWARD));
        g_showItemTips(nodes["Panel_rune"], REWARD);
        nodes["LoadingBar_smelt"].setPercent(std::min(percentOf(g_player.smelt, cap), 100.));
        nodes["Text_smelt"].setText(savedText(g_player.smelt, cap));
        const bool full = PlayerCache->reddotEquipMelting();
        nodes["Button_Sure"].setBright(full).setDot(full, -10, -6).onTap([this, full] {
            if (full) claim();
        });
    }

    void claim() {
        submit(item::MSG_ITEM_SMELT_REQ{}, [this](const item::MSG_ITEM_SMELT_RESP& answer) {
            if (Workshop* workshop = findWorkshop()) workshop->setNum();
            g_award(answer.award);
            close();
        });
    }
};
}  // namespace
SCREEN(UIEquipSmelReward)
