#include "cache/DispatchCache.h"
#include "cache/roster.h"
#include "frame/durations.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/camp_strip.h"
#include "kit/cost.h"
#include "kit/follow.h"
#include "kit/icon.h"
#include "kit/jump.h"
#include "kit/rewards.h"
#include "kit/stand.h"
#include "tables/guide.h"
#include "tables/hero.h"
#include "tables/local_data.h"

static std::string needsStar(int64_t star) { return g_getStrById(1116 /*需要一名%s星以上的英雄*/, {star}); }

static std::string needsCamp(int64_t camp) {
    return g_getStrById(1117 /*需要%s阵营的英雄*/, {g_getStrById(225 /*科学*/ + within(camp - 1, 0, 4))});
}

// Chooses the heroes for the dispatch mission `data` (a shared adventure::Adventure) and starts it.
class UIRisksDispatch : public UIBase {
    const adventure::Adventure mission = *_args["data"].to<adventure::Adventure>();
    const TAB_AdventureMission& taskData = *g_tab<TAB_AdventureMission>(mission.configid);
    const size_t slots = dispatchSlots(taskData);
    std::vector<HeroPtr> picks;
    CampStrip camps{nodes["Panel_camps"], [this](int64_t) {
                        drawHeroes();
                        nodes["ListView_hero"].scrollTo(0);
                    }};

    static bool isBusy(const hero::Hero& hero) { return DispatchCache->isDispatched(hero.id); }
    bool isPicked(const HeroPtr& hero) const { return std::count(picks.begin(), picks.end(), hero) > 0; }
    bool conditionsHold() const { return meetsStar(taskData, picks) && !missingCamp(taskData, picks); }

    void onInit() override {
        const List::Pair cost = dispatchCost(taskData);
        nodes["Text_time_num"].setText(g_getLeaveTimeH(taskData.LastTime * HOUR));
        follow(
            nodes["Text_risk_value_num"], [cost] { return heldOf(cost.id); },
            [this, cost](int64_t held) {
                nodes["Text_risk_value_num"].setText({g_getBigNumString(held), "/", g_getBigNumString(cost.count)});
            });
        nodes["Button_challenge"].onTap([this] { fillWithOneKey(); });
        nodes["Button_battle"].onTap([this] { start(); });
        if (marlo()) {
            nodes["Text_mission"].setText(taskData.s_Name);
            showRewards(nodes["ListView_item"], dropRewards(taskData.Reward));
        }
        drawUI();
    }

    void drawUI() override {
        drawHeroes();
        if (marlo())
            drawIconSlots();
        else
            drawStandingSlots();
        drawConditions();
    }

    void drawHeroes() {
        std::vector<HeroPtr> heroes = heroesOf(camps.camp());
        sortHeroes(heroes, [](const hero::Hero& hero) { return HeroOrder{isBusy(hero), -hero.star, -hero.fight}; });
        nodes["ListView_hero"].fill(heroes, [this](Node& cell, const HeroPtr& hero) {
            Node& icon = cell["Panel_icon"];
            showIcon(icon, heroIcon(*hero, {.id = hero->id}));
            setMark(icon, Mark::InLineup, isPicked(hero));
            setIconGrey(icon, isBusy(*hero));
            cell["Image_77"].setVisible(isBusy(*hero));
            cell.onTap([this, hero] { toggle(hero); });
        });
    }

    void drawStandingSlots() {
        for (size_t slot = 0; slot < 4; slot++) {
            Node& place = nodes[{"Panel_hero_", slot + 1}].setVisible(slot < slots);
            if (place.children.empty()) place.add(nodes["Panel_slot"].clone());
            const HeroPtr hero = slot < picks.size() ? picks[slot] : nullptr;
            place["Image_no_hero"].setVisible(!hero);
            place["Image_hero_info_bg"].setVisible(hero != nullptr);
            place["Panel_star"].setVisible(hero != nullptr);
            place["Panel_hero"].clear();
            place.onTap(nullptr);
            if (!hero) continue;
            standBody(place["Panel_hero"], getHeroBaseInfo(hero->configid, hero->star)->RoleShapesID, .3f);
            g_setStar(place["Panel_star"], hero->star);
            place["Text_lv"].setText(levelText(hero->lv));
            place["Image_race_type"].setPicture(campMark(campOf(*hero)));
            place.onTap([this, hero] { toggle(hero); });
        }
    }

    void drawIconSlots() {
        std::vector<HeroPtr> shown = picks;
        shown.resize(slots);
        nodes["ListView_use_hero"].fill(shown, [](Node& cell, const HeroPtr& hero) {
            if (hero)
                showIcon(cell["Panel_image"], heroIcon(*hero));
            else
                cell["Panel_image"].clear();
        });
    }

    void drawConditions() {
        struct Condition {
            int64_t star, camp;  // one of them; the other is 0
            bool met;
        };

        std::vector<Condition> conditions;
        for (const int64_t star : taskData.u_NeedStar) conditions.push_back({star, 0, hasStar(picks, star)});
        for (const int64_t camp : taskData.u_NeedRace) conditions.push_back({0, camp, hasCamp(picks, camp)});
        nodes["ListView_hero_type"].fill(conditions, [](Node& cell, const Condition& one) {
            cell["Image_type"].setPicture(one.camp ? campMark(one.camp) : "look/star-gold").setGrey(!one.met);
            cell["Text_star_num"].setVisible(!one.camp).setText(one.star);
            cell["Image_met"].setVisible(one.met);
            cell.onTap([one] { g_openTips(one.camp ? needsCamp(one.camp) : needsStar(one.star)); });
        });
        nodes["Text_terms"].setColor(costColor(conditionsHold()));
    }

    void toggle(HeroPtr hero) {
        if (isPicked(hero))
            picks.erase(std::find(picks.begin(), picks.end(), hero));
        else if (!isBusy(*hero) && picks.size() < slots)
            picks.push_back(hero);
        drawUI();
    }

    void reportToStrongGuide() const {
        constexpr int64_t DISPATCHING = 12;
        if (g_manager->find("UIGuildTask") && g_tab<TAB_Guide>(g_learn_id)->Type == DISPATCHING)
            g_checkLearnTaskEnd(name());
    }

    void fillWithOneKey() {
        g_checkWeakGuideOver(name());
        picks = weakestParty(taskData, heroesOf(ALL_CAMPS, [](const hero::Hero& hero) { return !isBusy(hero); }));
        reportToStrongGuide();
        drawUI();
        if (!conditionsHold())
            confirm(g_getStrById(1852 /*可派遣的英雄不足，现在去…*/), [] { goToPlace(source::Summoning); });
    }

    void start() {
        if (picks.empty()) return g_showTipsById(1118 /*请选择英雄*/);
        if (!meetsStar(taskData, picks)) return g_openTips(needsStar(taskData.u_NeedStar[0]));
        if (const int64_t camp = missingCamp(taskData, picks)) return g_openTips(needsCamp(camp));
        reportToStrongGuide();
        adventure::MSG_ADVENTURE_START_REQ request{.id = mission.id};
        for (const HeroPtr& hero : picks) request.heroid.push_back(hero->id);
        const auto refused = [this, id = request.id] {
            DispatchCache->noteDispatched(id, {});
            g_checkWeakGuideOver(name());
        };
        if (submit(request, [this] { g_checkWeakGuideOver(name()); }, {.undo = refused, .hide = true}))
            DispatchCache->noteDispatched(request.id, request.heroid);  // these heroes are no longer available
    }
};
SAMPLE(UIRisksDispatch,
       {{"data", std::make_shared<adventure::Adventure>(adventure::Adventure{.id = 1, .configid = 1})}})
SCREEN(UIRisksDispatch)
KIND(UIRisksDispatch, OfScene)
