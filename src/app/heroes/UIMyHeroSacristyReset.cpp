#include "cache/SacristyCache.h"
#include "frame/frame.h"
#include "kit/returns_popup.h"

namespace {
// Resets the advance levels of the hallow of the camp `race`. The screen UIMyHeroBag shows what is returned.
class UIMyHeroSacristyReset : public ReturnsPopup {
    const int64_t camp = _args["race"].toInt();
    const int64_t advance = SacristyCache->of(camp).advlv;

    void onInit() override {
        Awards returns;
        addReturns(returns, advanceSpent(SacristyCache->of(camp)));
        showReturns("", returns);
    }

    void drawUI() override {
        if (SacristyCache->of(camp).advlv != advance) close();  // the reset is done, but the answer was lost
    }

    void giveUp() override {
        submit(hallow::MSG_HALLOW_ADV_RESET_REQ{.configid = camp}, [this] { close(); });
    }
};
}  // namespace
SAMPLE(UIMyHeroSacristyReset, {{"race", 1}})
SCREEN(UIMyHeroSacristyReset)
