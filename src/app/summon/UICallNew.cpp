#include "app/summon/reveal.h"
#include "cache/GuideCache.h"
#include "frame/audio_utils.h"
#include "frame/frame.h"
#include "kit/celebrate.h"
#include "kit/effect.h"
#include "kit/popups.h"
#include "tables/hero.h"

// Introduces a hero that the player has won. Opened with its id alone, or with `HeroID` and the `Star` to show.
class UICallNew : public UIBase {
    const bool byId = _args.is(Value::Kind::Int);
    const int64_t configid = byId ? _args.toInt() : _args["HeroID"].toInt();
    const RowOf<TAB_Hero> hero = g_tab<TAB_Hero>(configid);
    const int64_t star = byId ? hero->InitialStar : _args["Star"].toInt();
    const std::vector<const TAB_StarModel*> looks =
        g_tabSrc<TAB_StarModel>([this](const TAB_StarModel& row) { return row.HeroId == configid; });

    static PullResult* result() { return g_manager->find<PullResult>("UIObtain"); }

    void onInit() override {
        GuideCache->exitGuideDlg();
        nodes["Button_skill"].onTap([this] { openSkillIntroduce(); });
        const bool first = !result() || result()->met.insert(configid).second;
        const bool isNew = first && isNewHero(configid, result() ? result()->pulled() : HeroIds{configid});
        stamp(nodes["Image_new"].setAnchor(.5f, .5f).setVisible(isNew));
        AudioUtils::playEffect(Words{"ui_", hero->Voice}.text, true);
        const bool three = hero->u_SkillID.size() == 3;
        Node& skills = nodes[three ? "Panel_skill_three" : "Panel_skill_four"].setVisible(true);
        drawHeroSkills(skills, three ? 3 : 4, configid, DlgManager::_tips);
        drawHero();
        celebrate(nodes);
    }

    void drawHero() {
        drawHeroFacts(nodes, configid);
        nodes["Image_rare"].setVisible(star >= 5);
        nodes["Text_type_des"].setText(hero->s_HeroTypeInfo);
        nodes["Text_skill_des"].setText(g_getStrById(137 /*点击技能图标查看详情*/));
        if (!looks.empty())
            nodes["Image_hero_bg"].setPicture({"res/icon/HeroDraw/herodraw_", looks.front()->PictureID, ".png"});
        if (star == 4 || star == 5)
            holdEffect(nodes["Panel_effect_starshow"], 107, Words{"animation_", star}.text);
        else
            g_setStar(nodes["Image_stars"], star);
    }

    void openSkillIntroduce() {
        const auto shown = [](const TAB_StarModel* row) { return row->HandbookDisplay == 1; };
        const auto page = std::find_if(looks.rbegin(), looks.rend(), shown);
        if (page == looks.rend()) return g_showTipsById(161 /*暂未开放*/);
        constexpr int ABOVE_THE_CARD = 3;
        openHandbook((*page)->id, DlgManager::_border, ABOVE_THE_CARD);
    }

    void onExit() override {
        if (result()) result()->introduced();
    }
};
SAMPLE(UICallNew, 22516)
SCREEN(UICallNew)
