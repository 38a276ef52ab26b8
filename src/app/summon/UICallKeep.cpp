#include "cache/player.h"
#include "frame/frame.h"
#include "frame/gains.h"
#include "kit/amount.h"
#include "kit/follow.h"
#include "proto/hero.h"
#include "tables/global_value.h"

// The box of the summon points. Opened with a list: whether it is full.
class UICallKeep : public UIBase {
    const bool full = _args[0].toBool();

    void onInit() override {
        nodes["Button_Sure"].onTap([this] { claim(); });
        drawUI();
    }

    void drawUI() override {
        const int64_t vip = globalValue(SUMMON_BOX_VIP), points = globalValue(SUMMON_BOX_POINTS);
        const bool allowed = g_player.vipLv >= vip;
        nodes["Text_tips_0"]
            .setText(g_getStrById(121 /*贵族%s可开启积分宝箱*/, {vip}))
            .setColor(allowed ? Color{0x1A, 0x95, 0x4A} : Color{0xFF, 0x60, 0x60});
        nodes["Button_Sure"].setBright(full).setTouchable(full).setGrey(!full || !allowed);
        if (!marlo()) return;
        const auto drawPoints = [this, points](int64_t held) {
            nodes["LoadingBar_1"].setPercent(percentOf(held, points));
            nodes["Text_tips_1"].setText(savedText(held, points));
        };
        follow(
            nodes["Text_tips_1"], [] { return g_player.catch_score; }, drawPoints);
    }

    void claim() {
        submit(hero::MSG_HERO_ACCRUED_CATCH_REQ{}, [this](const hero::MSG_HERO_ACCRUED_CATCH_RESP& answer) {
            g_award(answer.award);
            close();
        });
    }
};
SAMPLE(UICallKeep, Value::list({true}))
SCREEN(UICallKeep)
