#include "cache/HeroCache.h"
#include "cache/roster.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/hero_widgets.h"
#include "kit/icon.h"
#include "kit/popups.h"
#include "proto/resonate.h"
#include "tables/hero.h"

namespace {
// Takes the hero `heroid` out of the tower's grid `configid`, after showing the level that it falls back to.
class UIResonanceUnloads : public UIBase {
    const int64_t heroid = _args["heroid"].toInt();
    const int64_t cooldown = g_tab<TAB_Resonance>(_args["configid"].toInt())->ColdDown * 60;
    const HeroPtr hero = HeroCache->getHeroInfo(heroid);

    void onInit() override {
        nodes["Text_times"].setText(g_getStrById(1479 /*取出英雄后，位置将冷却%s*/, {g_getLeaveTimeH(cooldown)}));
        nodes["Button_Sure"].onTap([this] {
            send(resonate::MSG_RESONATE_DEATTACH_REQ{.heroid = heroid});
            close();
        });
        if (!hero) return;
        nodes["Button_look"].onTap([this] { look(); });
        submit(resonate::MSG_RESONATE_PRE_DEATTACH_REQ{.heroid = heroid},
               [this](const resonate::MSG_RESONATE_PRE_DEATTACH_RESP& answer) {
                   drawHero(nodes["Panel_hero"], hero->lv, heroid);
                   drawHero(nodes["Panel_hero_back"], answer.reallv, 0);
               });
    }

    void drawHero(Node& panel, int64_t level, int64_t id) {  // with an id, the icon's level is blue
        showIcon(panel["Panel_hero_item"],
                 itemIcon(hero->configid, {.star = hero->star, .lv = level, .id = id, .skinid = hero->skinid}));
        panel["Text_hero_lv"].setText(levelText(level));
    }

    void look() {
        close();
        openHero(hero, {hero}, campOf(*hero), name());
    }
};
}  // namespace
SAMPLE(UIResonanceUnloads, {{"configid", 1}, {"heroid", sampleHero()->id}})
SCREEN(UIResonanceUnloads)
