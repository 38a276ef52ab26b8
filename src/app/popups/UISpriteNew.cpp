#include "cache/GuideCache.h"
#include "cache/HistoryCache.h"
#include "frame/frame.h"
#include "kit/camp_strip.h"
#include "kit/celebrate.h"
#include "kit/effect.h"
#include "kit/skill_icon.h"
#include "kit/stand.h"
#include "platform/clips/clip_player.h"
#include "platform/device/files.h"
#include "tables/local_data.h"
#include "tables/skill.h"
#include "tables/text.h"

// Presents a new hero. Opened with the list {hero, {}, call}, or without a hero for those that wait in HistoryCache.
// These follow one by one, and `call` runs after the last.
class UISpriteNew : public UIBase {
    const int64_t configid =
        _args[0] || HistoryCache->showNewHero.empty() ? _args[0].toInt() : HistoryCache->showNewHero[0].configid;

    void onInit() override {
        GuideCache->exitGuideDlg();
        const auto hero = g_tab<TAB_Hero>(configid);
        const auto look = getHeroBaseInfo(configid);
        nodes["Text_unluck"].setVisible(!HistoryCache->haveHero(configid));
        nodes["Image_trait"].setText(g_tab<TAB_GradeName>(look->Quality)->s_Name);
        nodes["Text_hero_name"].setText(hero->s_Name).setColor(g_getColor(look->Quality + 1));
        nodes["Image_attr_1"].setPicture(campMark(hero->HeroRace));
        nodes["Image_attr_2"].setPicture(professionMark(hero->HeroType));
        nodes["Text_race_num"].setText(g_getStrById(225 /*科学*/ + hero->HeroRace - 1));
        nodes["Text_nature_num"].setText(hero->s_HeroTypeInfo);
        for (int64_t i = 1; i <= 6; i++) nodes[{"Image_star_", i}].setVisible(i <= hero->InitialStar);
        drawSkills(*hero);
        drawBody(*look);
        loopEffect(nodes["Panel_shine_effect"], 1075);
        playEffect(nodes["Panel_get_effect"], 1074);
        celebrate(_root);
        stamp(nodes["Image_trait"]);
    }

    // The normal attack and up to three skills; with a single skill that one comes first, in the middle.
    void drawSkills(const TAB_Hero& hero) {
        std::vector<int64_t> skills = {hero.NormalAttID, hero.u_SkillID[0], hero.u_SkillID[1], hero.u_SkillID[2]};
        if (std::count(skills.begin(), skills.end(), 0) == 2) {
            const int64_t other = skills[1] ? skills[1] : skills[2] ? skills[2] : skills[3];
            skills = {0, other, skills[0], 0};
        }
        for (size_t i = 0; i < skills.size(); i++) {
            Node& panel = nodes[{"Panel_skill_", i + 1}].setVisible(skills[i]);
            if (!skills[i]) continue;
            panel["Text_name"].setText(skillAtLevel(skills[i], 1)->s_Name);
            panel["Image_skill"].show(skillIcon(skills[i], {.lv = 1, .hideLv = true}));
        }
    }

    void drawBody(const TAB_StarModel& look) {
        Node& stage = nodes["Panel_body"];
        const Words portrait = {"res/icon/hero/hero_body_", look.PictureID, ".png"};
        if (!g_getdecode(portrait.text).empty()) {
            stage.show(std::make_unique<Node>(Node::Kind::Image)).setPicture(portrait).setFill();
            return;
        }
        Node& body = stage.show(makeFigure(Words(look.RoleShapesID).text));  // animated: there is no portrait
        body.setPosition(stage.size().width / 2, 0).setScale(.85f);
        ClipPlayer::of(body)->play("att").queue("holdon", true);
    }

    void closeUI() override {
        auto& queue = HistoryCache->showNewHero;
        if (!HistoryCache->haveHero(configid)) HistoryCache->addHeroHistory(configid);
        if (!queue.empty()) queue.pop_front();
        const Value call = _args[2];
        close();
        if (queue.empty())
            call.call();
        else
            g_openDlgWithName("UISpriteNew", DlgManager::_border, Value::list({{}, {}, call}));
    }
};
SCREEN(UISpriteNew)
SAMPLE(UISpriteNew, Value::list({11512}))
