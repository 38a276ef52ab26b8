#include "cache/ItemCache.h"
#include "frame/frame.h"
#include "kit/gear.h"
#include "kit/hero_widgets.h"
#include "kit/icon.h"
#include "kit/popups.h"
#include "kit/rich_text.h"
#include "tables/skill.h"

namespace {
// The free runes for slot `runeIndex` of `heroData`, best first.
class UIMyHeroRune : public UIBase {
    static constexpr int64_t FIRST_RUNE = 1401101;
    const int64_t slot = _args["runeIndex"].toInt();
    const HeroPtr hero = _args["heroData"].to<hero::Hero>();

    void onInit() override {
        nodes["Button_more"].onTap([] { g_openGetAway(FIRST_RUNE); });
        drawOn<item::MSG_ITEM_CREATE_RESP, item::MSG_ITEM_UPDATE_RESP, item::MSG_ITEM_DELETE_RESP>();
        drawUI();
    }

    void drawUI() override {
        std::vector<ItemPtr> runes;
        for (const ItemPtr& item : ItemCache->itemInfo)
            if (item->heroid == 0 && g_tab<TAB_Item>(item->configid)->ButtonType == BT_RUNE) runes.push_back(item);
        const auto rank = [](const ItemPtr& rune) {
            return std::tuple(g_tab<TAB_Item>(rune->configid)->Quality, rune->refinelv, rune->score);
        };
        std::stable_sort(runes.begin(), runes.end(),
                         [&](const auto& one, const auto& other) { return rank(one) > rank(other); });
        nodes["ListView_rune"].fill(runes, [this](Node& cell, const ItemPtr& rune) { drawRune(cell, rune); });
    }

    void drawRune(Node& cell, const ItemPtr& rune) {
        const auto row = g_tab<TAB_Item>(rune->configid);
        showIcon(cell["Panel_rune_item"], itemIcon(rune->configid));
        cell["Panel_rune_item"].onTap([rune] { openRune(rune, RuneView::Still); });
        cell["Text_rune_name"].setText(row->s_Name).setColor(g_getColor(row->Quality + 1));
        drawAttributes(cell["ListView_att"].setTouchable(false), runeAttributes(*rune), true);
        cell["ListView_rune_skill"].setVisible(!rune->skill.empty()).fill(rune->skill, [](Node& line, int64_t skill) {
            setRich(line["Text_rune_skill"], g_getStrById(2058 /*【%s】*/, {g_tab<TAB_Skill>(skill)->s_Name}));
            line.onTap([skill] { openSkill(skill); });
        });
        cell["Button_choose"].onTap([this, rune] {
            // UIMyHero handles the answer. The rune is listed until then, but g_submit repeats no pending request.
            g_submit(hero::MSG_HERO_ATTACH_RUNE_REQ{.heroid = hero->id, .itemid = rune->id, .index = slot});
            close();
        });
    }
};
}  // namespace
SAMPLE(UIMyHeroRune, {{"runeIndex", 1}, {"heroData", sampleHero()}})
SCREEN(UIMyHeroRune)
