// The heroes of a run: all of them with their health, and those that a block offers to lend.
#include "app/expedition/expedition_widgets.h"
#include "cache/HeroCache.h"
#include "cache/player.h"
#include "cache/roster.h"
#include "kit/camp_strip.h"
#include "tables/hero.h"

using namespace expedition;

// All heroes with their health, by camp; the borrowed ones too.
class UIExpedHeroList : public UIBase {
    CampStrip camps{nodes["Panel_camps"], [this](int64_t) { selectTypeHero(); }};

    void onInit() override {
        submit(MSG_EXPEDITION_HERO_LIST_REQ{});
        submit(MSG_EXPEDITION_ASSISTANCE_LIST_REQ{}, [this] { selectTypeHero(); });
    }

    static auto rankOf(const LentHero& one) {
        const hero::Hero& hero = *one.hero;
        return std::tuple(holds(g_player.lineups[MAIN_LINEUP], hero.id), hero.star, hero.fight, hero.configid);
    }

    void selectTypeHero() {
        std::vector<LentHero> shown = ExpeditionCache->assistances;
        for (const HeroPtr& hero : HeroCache->heroInfo) shown.push_back({hero});
        const auto ofOtherCamp = [camp = camps.camp()](const LentHero& one) {
            return camp != ALL_CAMPS && g_tab<TAB_Hero>(one.hero->configid)->HeroRace != camp;
        };
        shown.erase(std::remove_if(shown.begin(), shown.end(), ofOtherCamp), shown.end());
        std::stable_sort(shown.begin(), shown.end(), [](auto& a, auto& b) { return rankOf(a) > rankOf(b); });
        Node& list = nodes["ListView_commodity"];
        list.fill(shown, [](Node& cell, const LentHero& one) {
            drawRunHero(cell, *one.hero);
            cell["Panel_heroicon"].onTap([one] { showHeroDetails(one); });
        });
        list.scrollTo(0);
    }
};
SCREEN(UIExpedHeroList)

// One of the heroes on the block `blockid` joins the run.
class UIExpedSelectHero : public UIBase {
    const int64_t blockid = _args["blockid"].toInt();

    void onInit() override {
        on([this](const MSG_EXPEDITION_ASSISTANCE_RESP&) { showAssistanceList(); });
        submit(MSG_EXPEDITION_ASSISTANCE_REQ{.blockid = blockid});
    }

    void showAssistanceList() {
        nodes["ListView_reward"].fill(ExpeditionCache->assistance, [this](Node& row, const LentHero& offer, int index) {
            const auto kind = g_tab<TAB_Hero>(offer.hero->configid);
            showIcon(row["Panel_item"], heroIcon(*offer.hero));
            row["Panel_item"].onTap([offer] { showHeroDetails(offer); });
            row["Image_camp"].setPicture(campMark(kind->HeroRace));
            row["Text_name"].setText(kind->s_Name);
            row["Text_num"].setText(offer.hero->fight);
            row["Button_choose"].onTap([this, index] { choose(index + 1); });
        });
    }

    void choose(int64_t place) {
        ExpeditionCache->toastOnceDone(blockid, 3198 /*援军已加入队伍*/);
        send(MSG_EXPEDITION_SELECT_REQ{.blockid = blockid, .select = place});
        close();
    }
};
SAMPLE(UIExpedSelectHero, {{"blockid", 62}})
SCREEN(UIExpedSelectHero)
