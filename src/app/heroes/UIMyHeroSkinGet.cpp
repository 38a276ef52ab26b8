#include "frame/frame.h"
#include "kit/hero_widgets.h"
#include "kit/share.h"
#include "kit/splash.h"
#include "tables/hero.h"

namespace {
// The player has gained the skin `configid`.
class UIMyHeroSkinGet : public Splash {
    const RowOf<TAB_Skin> skin = g_tab<TAB_Skin>(_args["configid"].toInt());

    void onInit() override {
        celebrate("Panel_title_effect", 6);
        nodes["Text_name"].setText(skin->s_Name);
        nodes["Text_hero"].setText(g_getStrById(1972 /*专属英雄：%s*/, {g_tab<TAB_Hero>(skin->HeroId)->s_Name}));
        standHero(nodes["Panel_item_effect"], skin->HeroId, 0, skin->id, .72f);
        nodes["Button_sure"].onTap([this] { closeUI(); });
        nodes["Button_share"].onTap([this] { shareToChat(ShareSkin, {{"skinid", skin->id}}, &nodes["Button_share"]); });
    }
};
}  // namespace
SAMPLE(UIMyHeroSkinGet, {{"configid", 201}})
SCREEN(UIMyHeroSkinGet)
