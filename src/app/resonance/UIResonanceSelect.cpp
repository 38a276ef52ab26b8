#include "cache/ResonanceCache.h"
#include "cache/player.h"
#include "cache/roster.h"
#include "frame/frame.h"
#include "frame/gains.h"
#include "kit/camp_strip.h"
#include "kit/gains.h"
#include "kit/icon.h"
#include "kit/openers.h"

namespace {
// Chooses the hero for the tower's empty grid `configid`: any but the top heroes and those in other grids.
class UIResonanceSelect : public UIBase {
    const int64_t grid = _args["configid"].toInt();
    Node& list = nodes["ListView_goods"];
    CampStrip camps{nodes["Panel_camps"], [this](int64_t) { listHeroes(); }};
    HeroPtr chosen;

    void onInit() override {
        nodes["Button_get"].onTap([this] {
            if (chosen)
                place();
            else
                close();
        });
        listHeroes();
    }

    void listHeroes() {
        chosen = nullptr;
        std::vector<HeroPtr> heroes = heroesOf(camps.camp(), [](const hero::Hero& hero) {
            const auto& top = ResonanceCache->hero;
            return std::find(top.begin(), top.end(), hero.id) == top.end() && !ResonanceCache->isResonateHero(hero.id);
        });
        std::map<int64_t, int64_t> lined;  // by hero id: the order in the line-ups
        for (const lineup::Lineup& line : g_player.lineups)
            for (const int64_t id : line.heroid)
                if (id) lined.emplace(id, lined.size() + 1);
        sortHeroes(heroes, [&lined](const hero::Hero& hero) {
            return HeroOrder{-lined[hero.id], -hero.lv, -hero.star, -campOf(hero), -hero.configid};
        });
        nodes["Image_no_list"].setVisible(heroes.empty());
        list.setVisible(!heroes.empty()).fill(heroes, [this](Node& cell, const HeroPtr& hero) {
            showIcon(cell, heroIcon(*hero));
            setMark(cell, Mark::Got, hero == chosen);
            cell.onTap([this, hero] {
                chosen = hero == chosen ? nullptr : hero;
                for (int i = 0; i < list.cells(); i++) list.redraw(i);
            });
        });
        list.scrollTo(0);
    }

    void place() {
        ScreenRef(g_manager->find("UIResonance"))->setData({{"baseherolv", chosen->lv}});
        submit(resonate::MSG_RESONATE_ATTACHE_REQ{.configid = grid, .heroid = chosen->id},
               [this, before = copyOf(*chosen), now = chosen] {
                   close();
                   if (now->fight > before->fight) showPowerGain(before->fight, now->fight, DlgManager::_border);
                   const Attributes values = change(baseValues(*before), baseValues(*now));
                   if (std::any_of(values.begin(), values.end(),
                                   [](const Attribute& one) { return one.next != one.value; }))
                       flashGains(*before, *now);
               },
               {.alone = true});
    }
};
}  // namespace
SAMPLE(UIResonanceSelect, {{"configid", 1}})
SCREEN(UIResonanceSelect)
