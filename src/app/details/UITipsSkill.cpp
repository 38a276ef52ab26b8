#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/detail_popup.h"
#include "kit/rich_text.h"
#include "tables/local_data.h"
#include "tables/skill.h"

// Explains a skill. Opened with the list {a row or a group, level, isLock, isshowlv}: `isLock` adds the line that tells
// what unlocks it (0) or raises it (1), or that nothing does (999); `isshowlv` leaves the level out.
class UITipsSkill : public DetailPopup {
    const int64_t skillId = _args[0].toInt();
    const int64_t skillLv = _args[1].toInt(std::max<int64_t>(g_tab<TAB_Skill>(skillId)->Level, 1));
    const Value isLock = _args[2];
    const bool withoutLevel = _args[3].toBool();
    const TAB_Skill& row = g_tab<TAB_Skill>(skillId) ? *g_tab<TAB_Skill>(skillId) : *skillAtLevel(skillId, skillLv);

    void onInit() override {
        drawGlow(row.Quality);
        nodes["Image_icon"].setPicture({"res/icon/Skill/skill_", row.Icon, ".png"});
        nodes["Text_equip_name"].setText(withoutLevel ? Words(row.s_Name)
                                                      : Words{row.s_Name, " ", levelText(row.Level)});
        nodes["Text_type_show"].setText(row.SkillType > 0 ? g_getStrById(337 /*主动技能*/ + row.SkillType - 1) : "");
        textBlock("Text_account", row.s_Describe);
        textBlock("Text_cooldown", cooldownLine());
        drawEffects();
        textBlock("Panel_unlock", isLock ? unlockLine() : "");
    }

    std::string cooldownLine() const {
        if (row.CoolDown) return g_getStrById(240 /*冷却%s回合，第%s回合起可用*/, {row.CoolDown, row.StartRound});
        return withoutLevel ? "" : g_getStrById(209 /*无冷却*/);
    }

    void drawEffects() {
        if (!int64_t(row.u_EffectShow[0])) return;
        const std::vector<int64_t> effects(row.u_EffectShow.begin(), row.u_EffectShow.end());
        block("ListView_effects").fill(effects, [](Node& cell, int64_t id) {
            const auto effect = g_tab<TAB_EffectShow>(id);
            cell["Text_suits_name"].setText({"【", effect->s_EffectName, "】"});
            setRich(cell["Text_suits_num"], effect->s_Describe);
        });
    }

    std::string unlockLine() const {
        constexpr int64_t WITHOUT_HERO = 999, SOUL_LEVELS = 100;  // needs above it are levels of the equipment's soul
        const int64_t toUnlock = row.u_NeedHero[0], toRaise = row.u_NeedHero[1];
        const bool locked = isLock.toInt() == 0;
        if (locked && (toUnlock || skillLv <= 3)) return g_getStrById(208 /*英雄突破%s阶解锁*/, {toUnlock});
        if (isLock.toInt() == WITHOUT_HERO || !toRaise) return g_getStrById(206 /*已满级*/);
        return skillLv >= 3 ? g_getStrById(1596 /*装备之魂达到%s级时升级*/, {toRaise - SOUL_LEVELS})
                            : g_getStrById(207 /*英雄%s星时升级*/, {toRaise});
    }
};
SAMPLE(UITipsSkill, Value::list({115122, 2, 1}))
SCREEN(UITipsSkill)
