#include "cache/held.h"
#include "frame/frame.h"
#include "kit/follow.h"
#include "kit/popups.h"
#include "kit/rich_text.h"
#include "proto/resonate.h"

// Asks before a place in the resonance tower is paid for. `from` is "UIResonance", `u_ClearKey` the list {item, count}
// that it costs, `index` the place.
class UISureAgainCost : public UIBase {
    const int64_t item = _args["u_ClearKey"][0].toInt(), count = _args["u_ClearKey"][1].toInt();
    const int64_t index = _args["index"].toInt();

    void onInit() override {
        nodes["Image_26"].setPicture({"res/icon/Item/item_", g_tab<TAB_Item>(item)->Icon, ".png"});
        showHeld(nodes["Text_have_num"], item);
        if (_args["from"].toText() != "UIResonance") return;
        setQuestion(nodes["Text_tips"], g_getStrById(1404 /*是否花费%s%s开启共鸣塔的%s…*/, {item, count, index}));
        nodes["Button_Sure"].onTap([this] { pay(); });
    }

    void pay() {
        if (heldOf(item) >= count)
            send(resonate::MSG_RESONATE_GRID_REQ{.configid = index});
        else if (!g_is_ios_check)
            g_openGetAway(item);
        close();
    }
};
SAMPLE(UISureAgainCost, {{"from", "UIResonance"}, {"u_ClearKey", Value::list({DIAMONDS, 200})}, {"index", 7}})
SCREEN(UISureAgainCost)
