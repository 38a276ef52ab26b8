#include "cache/ActivityCache.h"
#include "cache/RechargeCache.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/countdown.h"
#include "kit/offer.h"
#include "kit/rewards.h"
#include "tables/common.h"
#include "tables/offer.h"

// Packs that the server offers for a limited time, shown one at a time. Opened with `popid`, the pack to show first.
// The window stays hidden until there is a pack to show, and closes when none is left.
class UIActivityLimit : public UIBase {
    const int64_t popid = _args["popid"].toInt();
    std::vector<GiftPack> packs;
    size_t current = 0;
    bool sliding = false;

    void onInit() override {
        _args.ignore("outside");
        nodes["Button_left"].onTap([this] { page(current - 1); });
        nodes["Button_right"].onTap([this] { page(current + 1); });
        nodes["Button_cost"].onTap([this] { buyPack(); });
        RechargeCache->RECHANGE_6_NEW = 0;
        PushManager::push();
        drawOn<recharge::MSG_RECHARGE_LIMITGIFTPACK_RESP, recharge::MSG_RECHARGE_UPDATE_LIMITGIFTPACK_RESP>();
        submit(recharge::MSG_RECHARGE_LIMITGIFTPACK_REQ{}, {.hide = true});
    }

    static std::vector<GiftPack> livePacks() {
        std::vector<GiftPack> live;
        for (const GiftPack& pack : RechargeCache->getOpenTypeByType(RechargeState::RECHANGE_6))
            if (pack.surplustime > g_server_time) live.push_back(pack);
        std::stable_sort(live.begin(), live.end(), [](const GiftPack& a, const GiftPack& b) {
            return g_tab<TAB_GiftPop>(a.popid)->ShowPosition < g_tab<TAB_GiftPop>(b.popid)->ShowPosition;
        });
        return live;
    }

    // The pack that was shown stays: the next tap must not buy another one.
    void drawUI() override {
        const int64_t wanted = packs.empty() ? popid : packs[current].popid;
        packs = livePacks();
        if (packs.empty()) {
            if (CityActivityBar* bar = cityActivityBar()) bar->drawEventsAct();
            return close();
        }
        const auto found =
            std::find_if(packs.begin(), packs.end(), [=](const GiftPack& pack) { return pack.popid == wanted; });
        page(found == packs.end() ? 0 : size_t(found - packs.begin()));
        show();
    }

    void page(size_t index) {
        if (index >= packs.size()) return;
        select(index);
        nodes["ListView_4"].showRow(int(index));
    }

    void select(size_t index) {
        current = index;
        nodes["ListView_4"].fill(packs, [this](Node& tab, const GiftPack& pack, int place) {
            tab["Text_1"].setText(g_str_i188n(pack.poptitle));
            tab.setBright(size_t(place) != current).onTap([this, place] { select(size_t(place)); });
        });
        nodes["Button_left"].setVisible(index > 0);
        nodes["Button_right"].setVisible(index + 1 < packs.size());
        drawPicture(packs[index]);
        drawPack(packs[index]);
    }

    void drawPicture(const GiftPack& pack) {
        const auto row = g_tab<TAB_GiftPop>(pack.popid);
        const Words badge{"res/icon/UIActivity/activity_limit_", pack.icon, ".png"};
        nodes["Image_level"].setVisible(row->ShowNum == 1).setPicture(badge);
        nodes["Image_nomel"].setVisible(row->ShowNum != 1).setPicture(badge);
        nodes["BitmapFontLabel_level"].setText(row->Parameter);
        nodes["Image_hero"].setPicture({"res/icon/UIActivityLimit/activiitylimit_", pack.icon, ".png"});
        if (!sliding) sliding = play("slide");
    }

    void onEvent(const std::string& name) override {
        if (name == "slide_over") sliding = false;
    }

    void drawPack(const GiftPack& pack) {
        const Offer offer = offerOf(pack);
        showRewards(nodes["ListView_goods"], awardsOf(pack.award));
        nodes["Text_name"].setText(pack.title);
        nodes["Text_number"].setText(limitText(pack.buycount, pack.buymax));
        nodes["Text_cost"].setText(offer.priceText());
        nodes["Image_cost"].setVisible(offer.costItem != 0);
        nodes["Image_cost"].setPicture({"res/icon/Item/item_", g_tab<TAB_Item>(offer.costItem)->Icon, ".png"});
        const auto greyOut = [this] { nodes["Button_cost"].setGrey(true); };
        nodes["Button_cost"].setGrey(!offer.open());
        countdown(nodes["Text_times"], pack.surplustime,
                  {.text = 1405 /*剩余时间：%s*/, .over = 1841 /*活动已结束*/, .overAlone = true, .ended = greyOut});
    }

    void buyPack() {
        if (packs.empty()) return;
        const GiftPack& pack = packs[current];
        if (pack.buycount >= pack.buymax) return drawUI();
        if (g_server_time >= pack.surplustime) return g_showTipsById(1841 /*活动已结束*/);
        const Offer offer = offerOf(pack);
        if (!offer.costItem) return void(buy(offer));
        confirm(g_getStrById(2433 /*是否花费%s%s购买？*/, {offer.costItem, offer.priceText()}),
                [this, id = pack.giftid] { submit(recharge::MSG_RECHARGE_BUY_REQ{.giftid = id}, {.costs = true}); },
                {.rich = true, .fixedPrice = true});
    }
};
SCREEN(UIActivityLimit)
