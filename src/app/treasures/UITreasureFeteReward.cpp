#include "app/treasures/lucky_draw.h"
#include "cache/ItemCache.h"
#include "frame/audio_utils.h"
#include "kit/celebrate.h"
#include "kit/cost.h"
#include "kit/effect.h"
#include "kit/hero_view.h"
#include "kit/icon.h"
#include "kit/prize.h"
#include "kit/rewards.h"
#include "tables/treasure.h"

// The prizes of a draw, `award`, and the offer of `luckcount` more. `diamonds`: the draw was paid with them.
class UITreasureFeteReward : public UIBase {
    const std::vector<item::Award> prizes = rewardsOf(_args);
    const int64_t luckcount = _args["luckcount"].toInt();
    bool toldPrice = _args["diamonds"].toBool();

    void onInit() override {
        nodes["Button_1"].onTap([this] { closeUI(); });
        nodes["Button_1_0"].onTap([this] { luckagain(); });
        nodes["Text_again"].setText(g_getStrById(luckcount == 10 ? 2607 /*再抽10次*/ : 2606 /*再抽1次*/));
        Node& list = nodes["ListView_reward"];
        showRewards(list, prizes, [this](Node& cell, const item::Award& prize, int) { drawPrize(cell, prize); });
        if (prizes.size() > 4) list.after(1, [&list] { list.scrollTo(100, .3); });
        holdEffect(nodes["Panel_title_effect"], REWARD_TITLE, "animation_1");
        celebrate(_root);
        AudioUtils::playEffect("ui_getgoodsmall");
        drawOn<item::MSG_ITEM_CREATE_RESP, item::MSG_ITEM_UPDATE_RESP, item::MSG_ITEM_DELETE_RESP>();
        drawUI();
    }

    void drawUI() override { drawPrice(nodes["Button_1_0"], getCosterType(luckcount)); }  // may be in diamonds now

    void drawPrize(Node& cell, const item::Award& prize) const {
        const auto item = g_tab<TAB_Item>(prize.configid);
        const bool few = prizes.size() < 4;
        if (few) addItemEff(cell, *item);
        if (item->ItemType == IT_FLOOR_KEY) setMark(cell, Mark::Floor);
        const ItemPtr held = ItemCache->getItemInfo(prize.id);
        if (held && (item->ButtonType == BT_RUNE || item->ButtonType == BT_TREASURE))
            g_showItemTips(cell, {{"configid", prize.configid}, {"data", held}, {"uiFrom", "no"}});
        else if (few && item->ItemType == IT_HERO_ITEM)
            cell.onTap([item] { previewHero(item->HeroID, item->Star); });
    }

    void luckagain() {
        if (g_manager->refusesBlindTap()) return;
        const List::Pair cost = getCosterType(luckcount);
        if (cost.id == DIAMONDS && holds({cost}) && !std::exchange(toldPrice, true))
            return g_openTips({"这次需要", cost.count, "钻石"});
        close();
        drawTreasures(luckcount, false, [](const Value& result) {
            g_openDlgWithName("UITreasureFeteReward", DlgManager::_window, result);
        });
    }
};

static Value tenPrizes() {
    auto prizes = std::make_shared<std::vector<item::Award>>();
    for (const int64_t id : {13, 5, 15, 17, 1, 14, 15, 16, 10, 13}) {
        const List prize = g_tab<TAB_TreasureLotteryWeight>(id)->u_Price;
        prizes->push_back({.configid = prize[0], .count = prize[1]});
    }
    return {{"award", prizes}, {"luckcount", 10}};
}
SAMPLE(UITreasureFeteReward, tenPrizes())
SCREEN(UITreasureFeteReward)
KIND(UITreasureFeteReward, Result)
