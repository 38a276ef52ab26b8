#include "cache/hero_growth.h"
#include "frame/audio_utils.h"
#include "frame/frame.h"
#include "kit/attributes.h"
#include "kit/effect.h"
#include "kit/hero_widgets.h"
#include "kit/icon.h"
#include "kit/splash.h"

namespace {
// Celebrates a break-through from `lastHeroData` to `newHeroData`. `breakinfo` holds the Attributes of its preview.
// `skillInfo` is the row of a skill that it has unlocked, which is announced afterwards.
class UIMyHeroAdvanceSuccess : public Splash {
    const HeroPtr before = _args["lastHeroData"].to<hero::Hero>(), now = _args["newHeroData"].to<hero::Hero>();
    const int64_t skill = _args["skillInfo"].toInt();

    void onInit() override {
        const int64_t places = starStep(*before)->MaxBreakLv;
        showIcon(nodes["Panel_hero"], heroIcon(*before));
        drawPips(nodes, "Image_advance_star_light_", places, now->breaklv);
        for (int64_t pip = 1; pip <= std::min<int64_t>(places, 6); pip++)
            playEffect(nodes[{"Image_advance_star_light_", pip}], 22).setScale(.3f);
        drawAttributes(nodes["ListView_att"], *_args["breakinfo"].to<Attributes>());
        nodes["Text_fight_now"].setText(before->fight);
        nodes["Text_fight_next"].setText(now->fight);
        celebrate("Panel_advup_effect", 11, "animation");
        AudioUtils::playEffect("ui_getgoodsmall");
    }

    void after() override {
        if (skill) announceSkill(skill);
    }
};
}  // namespace
SAMPLE(UIMyHeroAdvanceSuccess,
       {{"lastHeroData", sampleHero()},
        {"newHeroData", sampleHero([](hero::Hero& hero) {
             hero.breaklv = 2;
             hero.fight += 860;
         })},
        {"breakinfo", std::make_shared<Attributes>(Attributes{{18, 5200, 6100}, {19, 830, 980}, {999, 40, 50}})}})
SCREEN(UIMyHeroAdvanceSuccess)
