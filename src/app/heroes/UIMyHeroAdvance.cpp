#include "cache/HeroCache.h"
#include "cache/hero_growth.h"
#include "cache/roster.h"
#include "frame/frame.h"
#include "kit/attributes.h"
#include "kit/growth.h"
#include "kit/hero_widgets.h"
#include "proto/player.h"
#include "tables/skill.h"

namespace {
// Breaks through the level cap of `heroData`. The server's preview tells what that gives.
class UIMyHeroAdvance : public UIBase {
    static constexpr int64_t LEVEL_CAP = 999;  // id of this attribute, and the value of a step without a cap
    const HeroPtr hero = _args["heroData"].to<hero::Hero>();
    GrowthButton advance{nodes["Button_advance"],
                         [this] {
                             return GrowthStep{cost(), !breakStep(*hero, 1)};
                         },
                         [this] { breakThrough(); }};
    Attributes breakinfo;
    int64_t unlocked = 0;  // id of a row of TAB_Skill, or 0

    Cost cost() const { return breakStep(*hero)->u_NeedItem.pairs(); }

    void onInit() override {
        advance.pressed = [] {
            if (!g_manager->find("UIWeakGuide")) return;
            g_main_task_id = 0;
            g_closeWeekGuide();
        };
        drawOn<player::MSG_PLAYER_UPDATE_RESP, item::MSG_ITEM_UPDATE_RESP>();
        submit(hero::MSG_HERO_PREBREAK_REQ{.heroid = hero->id},
               [this](const hero::MSG_HERO_PREBREAK_RESP& answer) { drawPreview(answer.attribute); });
        drawSkill();
        drawUI();
    }

    void drawUI() override {
        advance.draw();
        drawCost(nodes["Panel_cost"], cost());
    }

    void drawPreview(const std::vector<hero::Attribute>& after) {
        const int64_t cap = breakStep(*hero)->MaxLevel, stepCap = breakStep(*hero, 1)->MaxLevel;
        const int64_t nextCap = stepCap == LEVEL_CAP ? levelCaps(*hero).star : stepCap;
        breakinfo.clear();
        for (const hero::Attribute& one : after)
            breakinfo.push_back({one.id, HeroState::getHeroAttValue(*hero, one.id), one.value});
        if (marlo()) {
            nodes["Text_lv_now"].setText(cap);
            nodes["Text_next"].setText(nextCap);
        } else {
            breakinfo.push_back({LEVEL_CAP, cap, nextCap});
        }
        drawAttributes(nodes["ListView_att"], breakinfo);
    }

    void drawSkill() {
        const size_t place = size_t(breakStep(*hero, 1)->Unlock - 1);
        const int64_t group = g_tab<TAB_Hero>(hero->configid)->u_SkillID[place];
        const int64_t level = place < hero->fixed_skill.size() ? std::max<int64_t>(hero->fixed_skill[place].lv, 1) : 0;
        const auto skill = skillAtLevel(group, level);
        nodes["Panel_lock_skill"].setVisible(bool(skill));
        nodes["Text_no_lock"].setVisible(!skill);
        if (!skill) return;
        unlocked = skill->id;
        showSkill(nodes["Image_icon"], group, level, false);
        nodes["Text_skill_name"].setText(skill->s_Name);
    }

    void breakThrough() {
        submit(hero::MSG_HERO_BREAK_REQ{.hero_id = hero->id}, [this, before = copyOf(*hero)] {
            g_openDlgWithName("UIMyHeroAdvanceSuccess", DlgManager::_window,
                              {{"newHeroData", hero},
                               {"lastHeroData", before},
                               {"breakinfo", std::make_shared<Attributes>(breakinfo)},
                               {"skillInfo", unlocked}});
            close();
        });
    }
};
}  // namespace
SAMPLE(UIMyHeroAdvance, {{"heroData", sampleHero([](hero::Hero& hero) { hero.breaklv = 0; })}})
SCREEN(UIMyHeroAdvance)
