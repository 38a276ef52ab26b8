// The page that leads to the hero return, and the boxes that are sold beside it.
#include "app/activity/gifts/offer_page.h"
#include "kit/effect.h"
#include "kit/jump.h"
#include "kit/rich_text.h"

namespace {
class UIActivityBackOff : public OfferPage {
    static constexpr int64_t BOX_GLOW = 63;

    void uiInit() override {
        nodes["Button_hero_go"].onTap([] { goToPlace(source::HeroReturn); });
        nodes["Button_high_go"].onTap([] { goToPlace(source::HeroFallback); });
        nodes["Button_box"].onTap([this] {
            g_openDlgWithName("UIActivityBackGift", DlgManager::_window, {{"gmid", gmid}});
        });
        setRich(nodes["Text_six_nine"], g_getStrById(2452 /*7至9星的英雄可以归还，取…*/));
        setRich(nodes["Text_over_ten"], g_getStrById(2447 /*10星及以上的英雄可退回9…*/));
        loopEffect(nodes["Panel_box_effect"], BOX_GLOW);
        PushManager::push();
    }

    void drawUI() override {
        countdown(nodes["Text_time"], reader->endtime,
                  {.text = 1405 /*剩余时间：%s*/, .over = 1841 /*活动已结束*/, .overAlone = true});
    }
};

// The boxes for sale. This is no OfferPage: the page below it is one, and counts the purchases in their common record.
class UIActivityBackGift : public SalePage {
    void drawUI() override {
        const auto boxes = rulesWhere(*reader, [](const Rule& rule) { return rule.ruletype != FREE_RUNS_9017; });
        nodes["ListView_boxs"].fill(sortedRules(boxes, soldOut), [this](Node& row, const Rule& box) {
            row["Text_name"].setText(box.describe);
            row["Text_last"].setText(limitOf(box));
            drawOffer(row["Button_qian"], row["Text_qian"], packOffer(box, *reader));
            showRewards(row["ListView_item"], awardsOf(box.award));
        });
    }
};
}  // namespace

SCREEN(UIActivityBackOff)
SAMPLE(UIActivityBackGift, {{"gmid", 103901}})
SCREEN(UIActivityBackGift)
