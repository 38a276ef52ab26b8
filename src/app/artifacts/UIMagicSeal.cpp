#include "app/artifacts/artifact_widgets.h"
#include "kit/cost.h"
#include "kit/follow.h"
#include "kit/icon.h"
#include "kit/quantity.h"
#include "tables/common.h"

namespace {
// Spends seals on the artifact whose record it is opened with.
class UIMagicSeal : public UIBase {
    static constexpr int64_t SEAL = ArtifactState::SEAL;
    Artifact sealed = *_args.to<Artifact>();
    const int64_t most = artifactLevel(sealed.lv).MaxSealNumber;
    Quantity amount{nodes, nullptr};

    int64_t remaining() const { return most - sealed.sealcount; }

    void onInit() override {
        g_showItemTips(nodes["Panel_item"], SEAL);
        nodes["Text_item_name"].setText(g_tab<TAB_Item>(SEAL)->s_Name);
        nodes["Button_use"].onTap([this] { use(); });
        offerAll();
    }

    void offerAll() {
        amount.upTo([this] { return within(heldOf(SEAL), 0, remaining()); });
        amount.set(INT64_MAX);
        if (remaining() <= 0)
            for (const char* button : {"Button_minus", "Button_add", "Button_max"})
                nodes[button].onTap([] { g_showTipsById(1913 /*已达到当前等级的使用上限*/); });
        drawUI();
    }

    void drawUI() override {
        nodes["Text_been_used"].setText(
            {g_getStrById(574 /*已使用：*/), g_getStrById(1264 /*%s/%s*/, {sealed.sealcount, most})});
        follow(
            nodes["Panel_item"], [] { return heldOf(SEAL); },
            [this](int64_t held) { nodes["Panel_item"].show(itemIcon(SEAL, held)); });
        Attributes bonuses = attributesOf(g_tab<TAB_Item>(SEAL)->u_AttributeID.pairs());
        for (Attribute& bonus : bonuses) bonus.value *= sealed.sealcount;
        drawAttributes(nodes["ListView_magic_ob_att"], bonuses);
    }

    void use() {
        if (remaining() <= 0) return g_showTipsById(1913 /*已达到当前等级的使用上限*/);
        if (heldOf(SEAL) <= 0) {
            g_showTipsById(1912 /*神器圣印不足*/);
            return close();
        }
        submit(artifact::MSG_ARTIFACT_SEAL_REQ{.configid = sealed.configid, .num = amount.value()},
               [this] {
                   if (const Artifact* now = ArtifactCache->find(sealed.configid)) sealed = *now;
                   g_openTips("圣印使用成功");
                   offerAll();
               },
               {.alone = true, .costs = true});
    }
};
}  // namespace
SAMPLE(UIMagicSeal, Value(std::make_shared<Artifact>(Artifact{.configid = 1, .lv = 3, .sealcount = 4})))
SCREEN(UIMagicSeal)
