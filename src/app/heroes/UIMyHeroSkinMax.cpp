#include "cache/HeroCache.h"
#include "cache/SkinCache.h"
#include "frame/frame.h"
#include "kit/attributes.h"
#include "kit/celebrate.h"
#include "kit/hero_widgets.h"
#include "kit/items.h"
#include "kit/rich_text.h"

namespace {
// A large picture of a skin. With `Max` it is a preview: of the skin `skinid`, or of the top level for the hero's
// config id `heroid`. Without `Max`, a button uses the bag's item `id`, which gives the skin `configid`, and puts the
// skin on. The bag also gives the item's config id `itemid`; UIMyHeroSkin sets `use` instead.
class UIMyHeroSkinMax : public UIBase {
    const bool preview = _args["Max"].toBool(), use = _args["use"].toBool();
    const int64_t bagId = _args["id"].toInt(), heroid = _args["heroid"].toInt();
    const RowOf<TAB_Item> item = g_tab<TAB_Item>(_args["itemid"].toInt(-1));
    const TAB_Skin& skin = shownSkin();

    const TAB_Skin& shownSkin() const {
        if (!preview) return *g_tab<TAB_Skin>(_args["configid"].toInt());
        return heroid ? topLevel(heroid) : *g_tab<TAB_Skin>(_args["skinid"].toInt());
    }

    static const TAB_Skin& topLevel(int64_t kind) {  // last row of the first skin: its rows are adjacent
        const TAB_Skin* last = nullptr;
        for (const TAB_Skin* row : SkinState::skinsOf(kind))
            if (!last || row == last + 1) last = row;
        return last ? *last : *g_tab<TAB_Skin>(-1);
    }

    void onInit() override {
        celebrate(nodes);
        const std::string lasting = skin.EffTime < 0 ? g_getStrById(2003 /*（永久）*/)
                                                     : g_getStrById(2005 /*（%s天）*/, {(skin.EffTime + 23) / 24});
        nodes["Text_skin_name"].setText(item ? Words(item->s_Name) : Words{skin.s_Name, preview || use ? lasting : ""});
        Attributes attributes = attributesOf(skin.u_Attribute.pairs());
        attributes.resize(std::min<size_t>(attributes.size(), 4));
        drawAttributes(nodes["ListView_attr"], attributes);
        setRich(nodes["Text_attribute"], skin.s_Des);
        standHero(nodes["Panel_skin"], skin.HeroId, 0, skin.id, .72f);
        nodes["Button_get"].setVisible(!preview).onTap([this] { askToUse(); });
    }

    void askToUse() {
        if (!HeroCache->getHeroInfoByConfigid(skin.HeroId)) return g_showTipsById(1968 /*尚未拥有这名英雄*/);
        const auto held = g_tab<TAB_Skin>(SkinCache->shownSkin(skin.HeroId));
        if (use || held->EffTime >= 0) return useItem(true);
        const List instead = item->u_SkinID;  // {skin, item, count}
        confirm(g_getStrById(1967 /*已拥有这款皮肤，使用后将…*/,
                             {g_tab<TAB_Item>(instead[1])->s_Name, int64_t(instead[2])}),
                [this] { useItem(false); });
    }

    void useItem(bool isNew) {
        const auto used = [this, isNew](const item::MSG_ITEM_SKIN_RESP& answer) {
            close();
            g_award(answer.award);
            if (isNew && answer.skinid > 0)
                g_openDlgWithName("UIMyHeroSkinGet", DlgManager::_window, {{"configid", answer.skinid}});
        };
        if (submit(item::MSG_ITEM_SKIN_REQ{.itemid = bagId}, used, {.costs = true}))
            send(skin::MSG_SKIN_CHANG_REQ{.heroid = skin.HeroId, .configid = skin.id});
    }
};
}  // namespace
SAMPLE(UIMyHeroSkinMax, {{"configid", 101}, {"id", 1}, {"itemid", 2023}})
SCREEN(UIMyHeroSkinMax)
