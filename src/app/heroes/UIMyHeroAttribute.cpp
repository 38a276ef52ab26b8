#include "cache/GuildCache.h"
#include "cache/HeroCache.h"
#include "cache/SacristyCache.h"
#include "frame/frame.h"
#include "kit/attributes.h"
#include "kit/gains.h"
#include "kit/hero_widgets.h"
#include "kit/jump.h"
#include "kit/openers.h"
#include "kit/popups.h"
#include "tables/guild.h"
#include "tables/hero.h"

namespace {
// All attributes of `heroData`, and what raises them outside the hero itself. It may be any player's hero. `ishandbook`
// is set for a hero of the handbook, `item` {facSkillLv} for one that another player has shared.
class UIMyHeroAttribute : public UIBase {
    const HeroPtr hero = _args["heroData"].to<hero::Hero>();
    const bool ishandbook = _args["ishandbook"].toBool();
    const Value shared = _args["item"];
    const TAB_Hero& row = *g_tab<TAB_Hero>(hero->configid);

    void onInit() override {
        Attributes others;
        for (const int64_t id : {102, 106, 107, 108, 103, 105, 111, 104, 110, 112, 109, 14, 15, 16, 17})
            others.push_back({id, HeroState::getHeroAttValue(*hero, id)});
        drawAttributes(nodes["ListView_base"], baseValues(*hero));
        drawAttributes(nodes["ListView_more"], others);
        nodes["Button_explain"].onTap([] { g_openRule(52 /*属性说明*/); });

        const Hallow hallow = SacristyCache->of(row.HeroRace);
        addon(1, "Text_addon_name")
            .setText(g_getStrById(164 /*%s公会技能*/, {g_getStrById(502 /*战士*/ + row.HeroType - 1)}));
        addon(1, "Text_addon_num").setText(ishandbook ? "lv.0" : guildSkill());
        addon(2, "Text_addon_name")
            .setText(g_getStrById(row.HeroRace == 1 ? 166 /*科学圣纹*/ : 1630 /*魔法圣纹*/ + row.HeroRace - 2));
        addon(2, "Text_addon_num")
            .setText(ishandbook ? "lv.0(" + g_getStrById(250 /*等阶*/) + "lv.0)"
                                : g_getStrById(1676 /*%s级 %s阶*/, {hallow.lv, hallow.advlv}));
        constexpr int64_t HALLOWS = 56, ARTIFACTS = 12;
        addon(1, "Button_go").onTap([this] { openGuildSkills(); });
        addon(2, "Button_go").onTap([] { goToPlace(HALLOWS); });
        addon(3, "Button_go").onTap([] { goToPlace(ARTIFACTS); });
        addon(4, "Button_go").onTap([] { goToCompanions(); });
        addon(5, "Button_go").onTap([] { openLooks(Looks::Titles, 0, DlgManager::_window); });
        for (int line = 3; ishandbook && line <= 5; line++)
            addon(line, "Text_addon_num").setText(g_getStrById(169 /*未开启*/));
    }

    Node& addon(int line, const char* part) { return nodes[{"Panel_addon_", line}][part]; }

    std::string guildSkill() const {
        const bool member = GuildCache->myGuildData.id != 0;
        const std::vector<player::Trick> skills = GuildCache->routineSkills(row.HeroType);
        if (member && skills.empty()) return g_getStrById(1218 /*%s/%s*/, {0, 0});
        int64_t top = 0;
        for (const TAB_GuildSkill& skill : g_tabSrc<TAB_GuildSkill>()) {
            if (skill.Profession == row.HeroType)
                top = member ? skill.Empyrean : std::max(top, skill.Lv);
            else if (member && top)
                break;
        }
        const int64_t own = member ? skills.back().lv : 0;
        return g_getStrById(1218 /*%s/%s*/, {shared ? shared["facSkillLv"].toInt() : own, top});
    }

    void openGuildSkills() {
        if (GuildCache->myGuildData.id <= 0) return g_showTipsById(324 /*暂无公会*/);
        openGuildSkillsOf(row.HeroType);
        close();
    }
};
}  // namespace
SAMPLE(UIMyHeroAttribute, {{"heroData", sampleHero()}})
SCREEN(UIMyHeroAttribute)
