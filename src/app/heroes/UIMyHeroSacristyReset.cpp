#include "cache/SacristyCache.h"
#include "frame/frame.h"
#include "kit/returns_popup.h"

namespace {
// Takes back the advance of the hallow of the camp `race`. The roster shows what has been returned.
class UIMyHeroSacristyReset : public ReturnsPopup {
    const int64_t camp = _args["race"].toInt();

    void onInit() override {
        Awards returns;
        addReturns(returns, advanceSpent(SacristyCache->of(camp)));
        showReturns("", returns);
    }
    void giveUp() override {
        submit(hallow::MSG_HALLOW_ADV_RESET_REQ{.configid = camp}, [this] { close(); });
    }
};
}  // namespace
SAMPLE(UIMyHeroSacristyReset, {{"race", 1}})
SCREEN(UIMyHeroSacristyReset)
