#include <algorithm>

#include "app/bag/UIMyHeroBag.h"
#include "cache/HeroCache.h"
#include "cache/ResonanceCache.h"
#include "cache/roster.h"
#include "frame/frame.h"
#include "kit/effect.h"
#include "kit/icon.h"
#include "kit/main_screens.h"
#include "kit/popups.h"
#include "tables/local_data.h"

namespace {
// The roster's first page: the heroes that the player owns, those of the main line-up first.
class OwnedHeroes : public RosterPage {
    using RosterPage::RosterPage;
    Node& list = nodes["ListView_page1"];
    std::vector<HeroPtr> heroes;

    void reset() override {
        heroes.clear();
        list.scrollTo(0);
    }

    void draw(int64_t camp) override {
        std::vector<HeroPtr> sorted = heroesOf(camp);
        sortHeroes(sorted, [](const hero::Hero& hero) {
            return HeroOrder{!inMainLineup(hero.id), -hero.star, -hero.fight, -hero.configid};
        });
        // While the page is in view, an answer (as after a change of the line-up) must not move cards under the finger.
        const bool stays = topmostPage() == &roster.root() &&
                           std::is_permutation(heroes.begin(), heroes.end(), sorted.begin(), sorted.end());
        if (!stays) heroes = std::move(sorted);
        list.fill(heroes, [this](Node& cell, const HeroPtr& hero) { updateHero(cell, hero); });
    }

    void setData(const Value& data) override {
        constexpr int BEFORE = 8;  // heroes that stay in view before this one: two rows at most
        for (size_t i = 0; i < heroes.size(); i++)
            if (heroes[i]->id == data["heroid"].toInt()) list.showRow(int(i) - BEFORE);
    }

    void updateHero(Node& cell, const HeroPtr& hero) {
        if (marlo()) {
            drawCard(cell, *hero);
        } else {
            cell.show(heroIcon(*hero));
            setMark(cell, Mark::InLineup, inMainLineup(hero->id));
        }
        roster.addReddot(cell, [id = hero->id] { return HeroCache->reddotHeroEach(id); }, {.dx = -6, .dy = -6});
        cell.onTap([this, hero] { touchHeroFunc(hero); });
    }

    static void drawCard(Node& cell, const hero::Hero& hero) {
        const auto look = getHeroBaseInfo(hero.configid, hero.star);
        const int64_t quality = std::max<int64_t>(look->Quality, 1);
        cell["Image_bg"].setPicture({"res/icon/HeroQuality/quality_", quality, ".png"});
        cell["Image_frame"].setPicture({"res/icon/HeroQuality/quality_frame_", quality, ".png"});
        cell["Image_head"].setPicture(
            {"res/icon/HeroHeadBig/heroheadbig_", look->Icon, g_tab<TAB_Skin>(hero.skinid)->s_ModelId, ".png"});
        cell["Image_race_type"].setPicture(campMark(campOf(hero)));
        cell["Text_name"].setText(g_tab<TAB_Hero>(hero.configid)->s_Name);
        cell["Text_lv"].setText({hero.lv, g_getStrById(53 /*级*/)});
        cell["Text_lv"].setColor(ResonanceCache->isResonateHero(hero.id) ? Color{0x7F, 0xD0, 0xFF} : Color{});
        cell["Image_line"].setVisible(inMainLineup(hero.id));
        g_setStar(cell["Panel_star"], hero.star);
        Node& lights = cell["Panel_effect_quality"];
        lights.clear();
        if (hero.star >= 10)
            for (const char* clip : {"animation_1", "animation_2"})
                loopEffect(lights, HERO_LIGHTS, clip).setScale(1.25f);
    }

    void touchHeroFunc(const HeroPtr& hero) {
        openHero(hero, heroes, roster.camp(Roster::Heroes));
        roster.close();
    }

    Node* cellFor(int64_t key) override {
        const int64_t index = placeOf(key);
        if (index < 0 || index >= int64_t(heroes.size())) return nullptr;
        list.showRow(int(index));
        return list.cell(int(index));
    }

    int64_t placeOf(int64_t key) const {
        // A key below TO_EQUIP stands for the hero who is closest to reaching the level -key.
        constexpr int64_t TO_RISE = 0, TO_EQUIP = -1, LEAST_CONFIG_ID = 10000;
        if (key > 0 && key < LEAST_CONFIG_ID) return key - 1;
        HeroPtr next;
        if (key == TO_RISE) next = HeroCache->nextToGrow(&HeroState::reddotHeroUpper);
        if (key == TO_EQUIP) next = HeroCache->nextToGrow(&HeroState::reddotHeroOneKeyEquip);
        if (key < TO_EQUIP) next = HeroCache->nextToGrow(nullptr, -key);
        if (key <= 0 && !next) next = HeroCache->nextToGrow();
        return std::find_if(heroes.begin(), heroes.end(),
                            [&](const HeroPtr& hero) { return next ? hero == next : hero->configid == key; }) -
               heroes.begin();
    }
};
}  // namespace
ROSTER_PAGE(OwnedHeroes, Roster::Heroes, "RosterHeroes")
