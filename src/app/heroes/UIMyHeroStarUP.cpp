#include "cache/hero_growth.h"
#include "frame/frame.h"
#include "kit/gains.h"
#include "kit/hero_widgets.h"
#include "kit/icon.h"
#include "kit/splash.h"

namespace {
// What a new star has changed, from `lastHeroData` to `newHeroData`.
class UIMyHeroStarUP : public Splash {
    const HeroPtr before = _args["lastHeroData"].to<hero::Hero>(), now = _args["newHeroData"].to<hero::Hero>();

    void onInit() override {
        celebrate("Panel_starup_effect", 10);
        showIcon(nodes["Panel_hero_now"], heroIcon(*before));
        showIcon(nodes["Panel_hero_next"], heroIcon(*now));
        nodes["Text_fight_now"].setText(before->fight);
        nodes["Text_fight_next"].setText(now->fight);
        drawAttributes(nodes["ListView_att"], change(baseValues(*before), baseValues(*now)));

        const std::vector<SkillRise> rises = getSkillUp(now->configid, before->star, now->star);
        nodes["Text_no_change"].setVisible(rises.empty());
        nodes["Text_des_2"].setVisible(!rises.empty());
        nodes["Panel_skill"].setVisible(rises.size() == 1);
        nodes["Panel_skill_allup"].setVisible(rises.size() > 1);
        if (rises.size() == 1) {
            showSkill(nodes["Panel_skill_now"], rises[0].group, rises[0].now);
            showSkill(nodes["Panel_skill_next"], rises[0].group, rises[0].next);
        }
        for (size_t i = 0; i < 4 && rises.size() > 1; i++) {
            Node& slot = nodes[{"Panel_skill_up_", i + 1}].setVisible(i < rises.size());
            if (slot.visible()) showSkill(slot, rises[i].group, rises[i].next);
        }
    }
};
}  // namespace
SAMPLE(UIMyHeroStarUP, {{"lastHeroData", sampleHero([](hero::Hero& hero) {
                             hero.star--;
                             hero.fight = hero.fight * 3 / 4;
                             for (hero::Attribute& one : hero.attribute) one.value = one.value * 3 / 4;
                         })},
                        {"newHeroData", sampleHero()}})
SCREEN(UIMyHeroStarUP)
