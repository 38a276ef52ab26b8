#include "frame/frame.h"
#include "kit/attributes.h"
#include "kit/effect.h"
#include "kit/hero_widgets.h"
#include "kit/splash.h"
#include "tables/equip.h"

namespace {
// Announces a new skill; `skillInfo` is the id of its row. `_type` is set if an opened soul has given it. Then the
// attributes of the row `data` of TAB_ForgeOpen replace the description.
class UISkillActivate : public Splash {
    const bool soul = _args["_type"].toBool();
    const int64_t opening = _args["data"].toInt();

    void onInit() override {
        celebrate("Panel_skill_effect", soul ? 84 : 12);
        drawSkillRow(nodes, _args["skillInfo"].toInt());
        nodes["Text_att"].setVisible(!soul);
        nodes["Text_76"].setVisible(soul).setText(g_getStrById(1897 /*激活属性*/));
        nodes["ListView_att"].setVisible(soul);
        if (soul)
            drawAttributes(nodes["ListView_att"], attributesOf(g_tab<TAB_ForgeOpen>(opening)->u_ClearAttr.pairs()));
        loopEffect(nodes["Panel_light_effect"], SHINE);
    }
};
}  // namespace
SAMPLE(UISkillActivate, {{"skillInfo", 6109011}})
SCREEN(UISkillActivate)
