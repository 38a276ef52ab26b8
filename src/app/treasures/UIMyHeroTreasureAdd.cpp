#include "cache/HeroCache.h"
#include "frame/frame.h"
#include "kit/attributes.h"
#include "kit/icon.h"
#include "kit/rich_text.h"
#include "kit/skill_icon.h"
#include "tables/attribute.h"
#include "tables/skill.h"

// What the treasures of the hero `data` add, as the server has summed it up. Without its answer the popup closes
// unseen.
class UIMyHeroTreasureAdd : public UIBase {
    const int64_t heroid = _args["data"].to<hero::Hero>()->id;

    void onInit() override {
        submit(hero::MSG_HERO_TREASURE_INFO_REQ{.heroid = heroid},
               [this](const hero::MSG_HERO_TREASURE_INFO_RESP& answer) { showBonus(answer); }, {.hide = true});
    }

    void showBonus(const hero::MSG_HERO_TREASURE_INFO_RESP& bonus) {
        std::vector<List::Pair> all;
        for (const auto& attribute : bonus.attribute) all.push_back({attribute.id, attribute.value});
        const Attributes shown = attributesOf(treasureAttributes(all));
        nodes["Text_17"].setText(g_getStrById(2765 /*战力+%s*/, {bonus.poweroff}));
        nodes["Panel_att"].setVisible(!shown.empty());
        drawAttributes(nodes["ListView_att"], shown);
        nodes["Panel_special"].setVisible(!bonus.skillid.empty());
        nodes["ListView_skill"].fill(bonus.skillid, updateItemSkill);
        show();
    }

    static void updateItemSkill(Node& cell, int64_t id) {
        const auto skill = g_tab<TAB_Skill>(id);
        showIcon(cell["Panel_skill_item"], skillIcon(id, {.hideLv = true}));
        cell["Text_skill"].setText({g_getStrById(2777 /*套装技能：*/), "[", skill->s_Name, "]"});
        setRich(cell["Text_explain"], skill->s_Describe);
    }
};

static HeroPtr anyWearer() {
    HeroPtr found = std::make_shared<hero::Hero>();
    for (const HeroPtr& hero : HeroCache->heroInfo)
        if (!found->id || (!hero->treasure_hole.empty() && hero->treasure_hole[0])) found = hero;
    return found;
}
SAMPLE(UIMyHeroTreasureAdd, {{"data", anyWearer()}})
SCREEN(UIMyHeroTreasureAdd)
