#include "app/heroes/hero_tab.h"
#include "cache/HeroCache.h"
#include "cache/ResonanceCache.h"
#include "cache/hero_growth.h"
#include "cache/player.h"
#include "cache/roster.h"
#include "frame/frame.h"
#include "kit/camp_strip.h"
#include "kit/effect.h"
#include "kit/gains.h"
#include "kit/growth.h"
#include "kit/hero_widgets.h"
#include "tables/attribute.h"

namespace {
// Level, base values and skills. At a cap the level button leads to the break-through or to the next star.
class CultureTab : public HeroTab {
    GrowthButton levelUp{panel["Button_lv_up"], [this] { return nextStep(); }, [this] { heroLvUp(); }};

public:
    explicit CultureTab(HeroScreen& screen) : HeroTab(screen, "Panel_culture") {
        levelUp.atTop = [this] {
            if (atStarCap())
                this->screen.show(HeroScreen::Star);
            else
                openFor("UIMyHeroAdvance");
        };
        panel["Button_goto_star"].onTap([&screen] { screen.show(HeroScreen::Star); });
        panel["Button_culture_mark"].onTap([this] { openFor("UIMyHeroAttribute", DlgManager::_border); });
    }

private:
    bool atStarCap() const { return hero->lv >= levelCaps(*hero).star; }
    bool atBreakCap() const { return hero->lv >= levelCaps(*hero).broken; }
    LevelsBought bought() const { return getHeroCanLvUp(*hero, g_player.hero_exp, g_player.gold); }

    GrowthStep nextStep() const {
        const LevelsBought levels = bought();
        GrowthStep step{{{HERO_EXP, levels.costExp}, {GOLD, levels.costGoldNum}}, atStarCap() || atBreakCap()};
        if (ResonanceCache->isResonateHero(hero->id))
            step.refusal = g_getStrById(
                atBreakCap() && !atStarCap() ? 1510 /*英雄正在共鸣塔中，不能突…*/ : 1509 /*英雄正在共鸣塔中，不能升…*/);
        return step;
    }

    void heroLvUp() {
        const auto raise = [this, before = copyOf(*hero), raised = hero] {
            screen.drawUI();
            if (raised->id != hero->id) return;
            Node& stage = screen.root()["Panel_effect_levelup"];
            stage.clear();
            playEffect(stage, 20).setScale(2);
            flashGains(*before, *raised);
        };
        const hero::MSG_HERO_UP_LV_REQ request{.hero_id = hero->id, .num = bought().lv};
        const auto refused = [this, id = hero->id] {
            if (id == hero->id) levelUp.stop();
        };
        if (screen.submit(request, raise, {.undo = refused})) g_checkWeakGuideOver("UIMyHero", "Button_lv_up");
    }

    void heroChanged() override {
        levelUp.stop();
        hideGains();
    }

    void draw() override {
        const auto row = g_tab<TAB_Hero>(hero->configid);
        panel["Image_culture_attribute"].setPicture(professionMark(row->HeroType));
        panel["Text_cul_attribute_des"].setText(row->s_HeroTypeInfo);
        panel["Text_aptitude_des"].setText({g_getStrById(2918 /*资质：*/), row->Quality});
        for (const auto& [label, id] : {std::pair{"Text_lifenumber", LIFE},
                                        {"Text_cul_attacknumber", ATTACK},
                                        {"Text_defensenumber", DEFENCE},
                                        {"Text_speednumber", SPEED}})
            panel[label].setText(HeroState::getHeroAttValue(*hero, id));
        drawPips(panel, "Image_break_", starStep(*hero)->MaxBreakLv, hero->breaklv);
        drawLevel();
        drawSkills(*row);
        drawLevelButton();
    }

    void drawLevel() {
        const int64_t cap = levelCaps(*hero).level();
        if (marlo()) panel["Text_culture_lv_now"].setText(hero->lv);
        panel["Text_culture_level"].setText(marlo() ? Words{"/", cap}
                                                    : Words{g_getStrById(20 /*等级：*/), hero->lv, "/", cap});
        panel["LoadingBar_level"].setPercent(percentOf(std::min(hero->lv, cap), cap));
        panel["Image_lv_max"].setVisible(hero->lv >= cap);
    }

    void drawSkills(const TAB_Hero& row) {
        for (size_t i = 0; i < 4; i++) {
            Node& slot = panel[{"Image_skill_bg_", i + 1}];
            slot.setVisible(row.u_SkillID[i] != 0 && i < hero->fixed_skill.size());
            if (!slot.visible()) continue;
            const hero::FixedSkill& skill = hero->fixed_skill[i];
            showSkill(slot["Panel_skill"], row.u_SkillID[i], std::max<int64_t>(skill.lv, 1), skill.unlock);
            slot["Panel_skill"].setGrey(!skill.unlock);
            slot["Image_skill_lock"].setVisible(!skill.unlock);
        }
    }

    void drawLevelButton() {
        const GrowthStep step = nextStep();
        const bool held = !step.refusal.empty();
        const int64_t levels = bought().lv;
        levelUp.repeat(hero->lv >= SINGLE_LEVELS_FROM ? GrowthButton::Repeat::Held : GrowthButton::Repeat::None, .3);
        levelUp.draw();
        panel["Text_lv_up"].setText(atStarCap()    ? g_getStrById(27 /*升星*/)
                                    : atBreakCap() ? g_getStrById(133 /*突破*/)
                                    : levels > 1   ? g_getStrById(22 /*升%s级*/, {levels})
                                                   : g_getStrById(132 /*升级*/));
        Node& button = panel["Button_lv_up"].setVisible(!atStarCap() && (!atBreakCap() || breakStep(*hero, 1)));
        screen.addReddot(button, [id = hero->id] { return HeroCache->reddotHeroUpper(id); }, {.dx = -8, .dy = -6});
        // The marlo edition shows the held amounts in separate counters.
        const CostLook look = marlo() ? CostLook::Price : CostLook::HeldOfPrice;
        drawCost(panel["Panel_money"].setVisible(!step.top && !held), step.cost, 1, look);
        panel["Text_no_up"].setVisible(held).setText(step.refusal);

        const bool toStar = atStarCap() && !held && hero->lv == levelCaps(*hero).level() &&
                            screen.offers(HeroScreen::Star) && starStep(*hero, 1);
        panel["Button_goto_star"].setVisible(toStar);
        panel["Image_level_over"].setVisible(step.top && !toStar && !button.visible());
    }
};
}  // namespace

std::unique_ptr<HeroTab> cultureTab(HeroScreen& screen) { return std::make_unique<CultureTab>(screen); }
