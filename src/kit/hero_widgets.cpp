#include "kit/hero_widgets.h"

#include "cache/HeroCache.h"
#include "cache/roster.h"
#include "frame/audio_utils.h"
#include "frame/frame.h"
#include "kit/icon.h"
#include "kit/popups.h"
#include "kit/rich_text.h"
#include "kit/skill_icon.h"
#include "kit/stand.h"
#include "tables/local_data.h"
#include "tables/skill.h"

void drawSkillRow(Node& panel, int64_t skillId) {
    const auto skill = g_tab<TAB_Skill>(skillId);
    if (Node* slot = panel.role("icon")) {
        auto icon = skillIcon(skillId);
        icon->onTap(nullptr).setTouchable(false);
        showIcon(*slot, std::move(icon));
    }
    if (Node* name = panel.role("name")) name->setText(skill->s_Name);
    if (Node* about = panel.role("about")) setRich(*about, skill->s_Describe);
}

void standHero(Node& holder, int64_t configid, int64_t star, int64_t skinid, float scale) {
    const int64_t shape = getHeroBaseInfo(configid, star)->RoleShapesID;
    standBody(holder, {shape ? shape : 131011, g_tab<TAB_Skin>(skinid)->s_ModelId}, scale);
}

void playHeroSound(int64_t configid, int64_t star) {
    AudioUtils::stopEffect();
    AudioUtils::playEffect(Words{"ui_", g_tab<TAB_Hero>(getHeroBaseInfo(configid, star)->HeroId)->Voice}.text, true);
}

void announceSkill(int64_t skillId) {
    g_openDlgWithName("UISkillActivate", DlgManager::_window, {{"skillInfo", skillId}});
}

HeroPtr sampleHero() {
    const HeroPtr strongest = HeroCache->getFightMaxHero();
    return strongest ? strongest : std::make_shared<hero::Hero>();
}

HeroPtr sampleHero(void (*change)(hero::Hero&)) {
    const HeroPtr copy = copyOf(*sampleHero());
    change(*copy);
    return copy;
}
