#include "app/heroes/UIEquipSoul.h"
#include "frame/frame.h"
#include "kit/icon.h"
#include "kit/rich_text.h"
#include "kit/skill_icon.h"
#include "kit/splash.h"
#include "tables/local_data.h"

namespace {
// Celebrates the new level of the soul in slot `index` of the hero `data`.
class UIEquipSoulUp : public Splash {
    const Soul soul{*_args["data"].to<hero::Hero>(), _args["index"].toInt()};

    void onInit() override {
        celebrate("Panel_skill_effect", 80);
        if (soul.piece) showIcon(nodes["Panel_equip"], soulIcon(soul));
        const auto skill = skillAtLevel(soul.group, soul.skillLevel);
        showIcon(nodes["Panel_skill_icon"], skillIcon(soul.group, {.lv = soul.skillLevel}));
        setRich(nodes["Text_skill_name"], g_getStrById(1559 /*%s %s级*/, {skill->s_Name, soul.skillLevel}));
        setRich(nodes["Text_skill_des"], skill->s_Describe);
    }
};
}  // namespace
SAMPLE(UIEquipSoulUp, {{"data", sampleSoulHero()}, {"index", 1}})
SCREEN(UIEquipSoulUp)
