#include "app/workshop/UIEquip.h"
#include "frame/frame.h"
#include "frame/gains.h"
#include "frame/record_value.h"
#include "kit/cost.h"
#include "kit/returns_popup.h"

namespace {
// Composes all that one type of equipment allows. Opened with the list {item type, preview}; the preview has the
// pieces that would be made as `item`, and their price in gold as `costcoin`.
class UIEquipSynthesizes : public ReturnsPopup {
    const int64_t itemtype = _args[0].toInt();
    const Awards pieces = awardsOf(listFromValue<item::ItemCount>(_args[1]["item"]));
    const int64_t gold = _args[1]["costcoin"].toInt();

    void onInit() override { showReturns(g_getStrById(350 /*本次需要%s%s*/, {GOLD, g_getBigNumString(gold)}), pieces); }

    void giveUp() override {
        if (!holdsOr(Short::Offer, {{GOLD, gold}})) return;
        g_submit(item::MSG_ITEM_AUTO_COMPOSE_REQ{.itemtype = itemtype}, [own = ScreenRef(*this), made = pieces] {
            g_award(made);
            if (Workshop* workshop = findWorkshop()) workshop->setEquipPanel();
            own->close();
        });
    }
};

const std::vector<item::ItemCount> samplePieces{
    {.itemid = 1400102, .count = 2}, {.itemid = 1400104, .count = 1}, {.itemid = 1400107, .count = 3}};
}  // namespace
SAMPLE(UIEquipSynthesizes, Value::list({4001, {{"item", toValue(samplePieces)}, {"costcoin", 186400}}}))
SCREEN(UIEquipSynthesizes)
