#include "cache/ZoneCache.h"
#include "frame/frame.h"
#include "kit/cost.h"
#include "kit/follow.h"
#include "kit/quantity.h"

// Buys more challenges of the ladder; each costs more than the one before.
class UIMartialArtsSure : public UIBase {
    Quantity buyNum{nodes, [this] { nodes["Text_totle_num"].setText(price()); }};

    int64_t price() const { return ZoneCache->attempts().price(buyNum.value()); }

    void onInit() override {
        nodes["Button_sure"].onTap([this] {
            if (holdsOr(Short::Offer, {{Attempts::CURRENCY, price()}}))
                submit(zone::MSG_ZONE_ARENA_BUY_REQ{.num = buyNum.value()}, [this] { close(); },
                       {.alone = true, .costs = true});
        });
        Node& left = nodes["Text_residuals"];
        const auto buyable = [] { return ZoneCache->buyCount; };
        follow(left, buyable, [&left](int64_t now) { left.setText(g_getStrById(1154 /*今日还可购买%s次*/, {now})); });
        buyNum.upTo([buyable] { return std::max<int64_t>(buyable(), 1); });
    }
};
SCREEN(UIMartialArtsSure)
