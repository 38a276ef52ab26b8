#include "cache/SacristyCache.h"
#include "frame/frame.h"
#include "kit/returns_popup.h"

namespace {
// Takes back the advance of the hallow of the camp `race`. The roster shows what has been returned.
class UIMyHeroSacristyReset : public ReturnsPopup {
    const int64_t camp = _args["race"].toInt();
    const int64_t advance = SacristyCache->of(camp).advlv;

    void onInit() override {
        Awards returns;
        addReturns(returns, advanceSpent(SacristyCache->of(camp)));
        showReturns("", returns);
    }
    void drawUI() override {
        if (SacristyCache->of(camp).advlv != advance) close();  // reset, though the answer has not come
    }
    void giveUp() override {
        submit(hallow::MSG_HALLOW_ADV_RESET_REQ{.configid = camp}, [this] { close(); });
    }
};
}  // namespace
SAMPLE(UIMyHeroSacristyReset, {{"race", 1}})
SCREEN(UIMyHeroSacristyReset)
