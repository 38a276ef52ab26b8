#include "app/summon/reveal.h"

#include "cache/HeroCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "frame/game_user_default.h"
#include "kit/camp_strip.h"
#include "kit/popups.h"
#include "tables/local_data.h"
#include "tables/skill.h"

static std::string skipKey() { return Words{g_player.id, "callAction"}.text; }
bool skipsReveals() { return GameUserDefault::getString(skipKey()) == "1"; }
void setSkipsReveals(bool skip) { GameUserDefault::setString(skipKey(), skip ? "1" : "0"); }

HeroIds heroIdsOf(const Value& list) {
    HeroIds ids;
    for (const Value& id : list.items()) ids.push_back(id.toInt());
    return ids;
}

Value listOf(const HeroIds& ids) { return Value::list({ids.begin(), ids.end()}); }
Value samplePull() { return listOf({11407, 11202, 13405, 24406, 22516, 32407, 11202, 44403, 51502, 33405}); }

bool isNewHero(int64_t configid, const HeroIds& won) {
    return HeroCache->getHeroCount(configid) <= std::count(won.begin(), won.end(), configid);
}

Node& dealCard(Node& place, const Words& name, int64_t configid) {
    const auto hero = g_tab<TAB_Hero>(configid);
    const int64_t quality = g_tab<TAB_Item>(configid)->Quality;
    Node& card = place.add(widgetFrom("res/ccs/HeroCard.csb", "Panel_card"), 3);
    card.name = name.text;
    card.embedded = false;
    card.setAnchor(.5f, .5f);
    card["Panel_face"].setStyle(Words{"summon.card", within(quality, 1, 5)}.text);
    card["Image_quality_bg"].setPicture({"res/icon/CallCard/quality_", quality, ".png"});
    card["Image_hero"].setPicture(
        {"res/icon/HeroRewardHead/herorewardhead_", getHeroBaseInfo(configid)->PictureID, ".png"});
    card["Text_hero_name"].setText(hero->s_Name);
    card["Image_race_type"].setPicture(campMark(hero->HeroRace));
    for (int star = 1; star <= 5; star++) card[{"Panel_star_", star}].setVisible(star == hero->InitialStar);
    if (marlo()) {
        card["Image_hero_name"].setPicture({"res/icon/CallCard/quality_bg_", quality, ".png"});
        card["Image_22"].setPicture(professionMark(hero->HeroType));
    }
    return card;
}

void layBeneath(Node& cards, Node& glow) {
    cards.after(0, [&cards, &glow] {  // after the cards have been arranged
        const Point at = cards.fromStage(glow.centre());
        cards.add(glow.take(), -1).setPosition(at);
    });
}

void drawHeroFacts(Node& page, int64_t configid) {
    const auto hero = g_tab<TAB_Hero>(configid);
    page["Text_hero_name"].setText(hero->s_Name);
    page["Image_race"].setPicture(campMark(hero->HeroRace));
    page["Image_type"].setPicture(professionMark(hero->HeroType));
}

void drawHeroSkills(Node& row, int cells, int64_t configid, DlgManager::Layer details) {
    const List groups = g_tab<TAB_Hero>(configid)->u_SkillID;
    for (int i = 0; i < cells; i++) {
        const int64_t group = groups[size_t(i)];
        Node& cell = row[{"Panel_skill_", i + 1}].setVisible(size_t(i) < groups.size());
        cell["Image_skill_icon"].setPicture({"res/icon/Skill/skill_", skillAtLevel(group, 1)->Icon, ".png"}).onTap([=] {
            openSkill(group, 1, SkillNext::Raises, details);
        });
    }
}
