#include "app/bag/UIMyHeroBag.h"
#include "cache/HeroCache.h"
#include "cache/SacristyCache.h"
#include "cache/roster.h"
#include "frame/frame.h"
#include "kit/effect.h"
#include "kit/gains.h"
#include "kit/growth.h"
#include "kit/hallow_widgets.h"
#include "kit/items.h"
#include "kit/openers.h"
#include "kit/popups.h"
#include "kit/tabs.h"

using namespace hallow;

namespace {
// The roster's third page: the hallow of one camp, to be unlocked with a hero, levelled and advanced.
class HallowsPage : public RosterPage {
public:
    HallowsPage(Roster& roster, Node& layout) : RosterPage(roster, layout) { panelSacristy(); }

private:
    enum View { Level = 1, Advance };
    static constexpr int64_t CAMPS = 5;
    int64_t _camp = 1, _glowing = 0;
    HeroPtr _lockHero;  // the hero that will be given up to unlock the hallow
    Tabs _views{nodes["Panel_views"], [this](int64_t) { drawView(); }};
    GrowthButton _levelUp{nodes["Panel_lvup"]["Button_up"], [this] { return SacristyCache->levelStep(_camp); },
                          [this] { sacristyLevelUp(); }};
    GrowthButton _advance{nodes["Button_upgrade"], [this] { return SacristyCache->advanceStep(_camp); },
                          [this] { upgrade(); }};

    const TAB_HallowsRule& rule() const { return *g_tab<TAB_HallowsRule>(_camp); }

    void panelSacristy() {
        nodes["Button_details"].onTap([] { g_openRule(35 /*圣纹*/); });
        nodes["Button_left"].onTap([this] { roster.selectCamp(_camp == 1 ? CAMPS : _camp - 1); });
        nodes["Button_right"].onTap([this] { roster.selectCamp(_camp % CAMPS + 1); });
        for (const char* name : {"Panel_heroitem", "Button_add"}) nodes[name].onTap([this] { openHeroSelect(); });
        nodes["Button_onlock"].onTap([this] { onlock(); });
        nodes["Button_reset"].onTap([this] { openReset(); });
        nodes["Button_look"].onTap([this] { openHallowRule(_camp); });
        _levelUp.atTop = _advance.atTop = [] { g_showTipsById(1454 /*已达到最高等级*/); };
        roster.on([this](const MSG_HALLOW_ADV_RESET_RESP& answer) {
            _views.select(Advance);
            roster.drawUI();
            g_award(answer.award);
        });
        roster.drawOn<MSG_HALLOW_LIST_RESP>();
    }

    void reset() override {
        _lockHero = nullptr;
        _views.select(Level);
    }

    void setData(const Value& chosen) override {
        if (chosen.has("lockHero")) choseLockHero(chosen["lockHero"].to<hero::Hero>());
    }

    void choseLockHero(HeroPtr hero) {
        _lockHero = std::move(hero);
        roster.drawUI();
    }

    void draw(int64_t shown) override {
        _camp = shown;
        const Hallow* const held = SacristyCache->find(_camp);
        nodes["Panel_lock"].setVisible(!held);
        nodes["Panel_grow"].setVisible(held);
        drawSacristy(held);
        drawLockHero();
        drawView();
        placeDots();
    }

    void drawSacristy(const Hallow* held) {
        const std::string level = held ? "LV" + std::to_string(held->lv) : "";
        nodes["Text_sacristy_name"].setText(held && !marlo() ? Words{rule().s_Name, " ", level} : Words{rule().s_Name});
        if (marlo()) nodes["Text_sacristy_lv"].setText(level);
        nodes["Text_race"].setText(campTitle(_camp));
        nodes["Text_des_show"].setText(rule().s_DesShow);
        nodes["Text_lock_des"].setText(rule().s_Des);
        nodes["Image_sacristy"].setPicture(hallowPicture(rule(), marlo() && !held)).setGrey(!held);
        nodes["Image_lock"].setVisible(!held);

        const int64_t star = rule().u_NeedHero[1];
        const auto worthy =
            heroesOf(rule().u_NeedHero[0], [star](const hero::Hero& hero) { return hero.star >= star; });
        const int64_t glow = worthy.empty() ? 0 : 154 + _camp;
        if (std::exchange(_glowing, glow) == glow) return;
        nodes["Panel_effect"].clear();
        if (glow) loopEffect(nodes["Panel_effect"], glow);
    }

    void drawLockHero() {
        if (_lockHero && !HeroCache->getHeroInfo(_lockHero->id)) _lockHero = nullptr;
        nodes["Image_addbg"].setVisible(!_lockHero);
        nodes["Image_race_type"].setPicture(campMark(_camp));
        g_setStar(nodes["Panel_star"], rule().u_NeedHero[1]);
        nodes["Panel_heroitem"].clear();
        if (_lockHero) showIcon(nodes["Panel_heroitem"], heroIcon(*_lockHero));
    }

    void placeDots() {
        const auto dot = [this](Node& widget, bool (SacristyState::*question)(int64_t) const, int64_t camp) {
            roster.addReddot(widget, [question, camp] { return ((*SacristyCache).*question)(camp); },
                             {.dx = -8, .dy = -6});
        };
        for (int64_t one = 1; one <= CAMPS; one++)
            dot(roster.campStrip().button(one)["Image_camp_mark"], &SacristyState::heroReddot, one);
        roster.remReddot(nodes[_lockHero ? "Panel_shards" : "Button_onlock"]);
        dot(nodes[_lockHero ? "Button_onlock" : "Panel_shards"], &SacristyState::lockReddot, _camp);
        dot(_views.button(Level), &SacristyState::checkCanLvUp, _camp);
        dot(nodes["Panel_lvup"]["Button_up"], &SacristyState::checkCanLvUp, _camp);
        dot(_views.button(Advance), &SacristyState::checkCanAdvUp, _camp);
        dot(nodes["Button_upgrade"], &SacristyState::checkCanAdvUp, _camp);
    }

    void drawView() {
        const Hallow* const held = SacristyCache->find(_camp);
        const bool advancing = _views.page() == Advance;
        nodes["Button_look"].setVisible(held && advancing);
        nodes["ListView_total"].setVisible(held);
        nodes["Panel_lvup"].setVisible(!advancing);
        nodes["Panel_advance"].setVisible(advancing);
        if (!held) return;
        if (advancing)
            sacristyAdvance(*held);
        else
            sacristyUp(*held);
        drawBonuses(nodes["ListView_total"], hallowBonuses(*held));
    }

    void drawStep(const GrowthStep& step, Node& button, const char* full) {
        button.setVisible(!step.top);
        nodes[full].setVisible(step.top);
        drawCost(nodes["Panel_cost"].setVisible(!step.top), step.cost);
    }

    void sacristyUp(const Hallow& held) {
        const int64_t full = levelRow(held)->MaxExp;
        nodes["Text_level"].setText({"LV.", held.lv});
        nodes["LoadingBar_exp"].setPercent(full > 0 ? 100. * double(held.exp) / double(full) : 100);
        nodes["Text_exp"].setText({held.exp, "/", full}).setVisible(full > 0);
        drawBonuses(nodes["ListView_level"], levelBonuses(held));
        drawStep(SacristyCache->levelStep(_camp), nodes["Panel_lvup"]["Button_up"], "Text_lv_full");
    }

    void sacristyAdvance(const Hallow& held) {
        nodes["Text_advance"].setText({"LV.", held.advlv});
        for (int64_t star = 1; star <= 5; star++) nodes[{"Image_light_", star}].setVisible(held.starlv >= star);
        const Bonuses next = advanceBonuses(advanced(held));
        Bonuses now = withThoseOf(advanceBonuses(held), next);
        std::sort(now.begin(), now.end(), [](const Bonus& a, const Bonus& b) { return a.id > b.id; });
        drawBonuses(nodes["ListView_advance"], now, next);
        drawStep(SacristyCache->advanceStep(_camp), nodes["Button_upgrade"], "Text_advance_full");
    }

    void openHeroSelect() { chooseHallowHero(_camp, _lockHero); }

    void openReset() {
        const Hallow held = SacristyCache->of(_camp);
        if (held.advlv < 1 && held.starlv == 0) return g_showTipsById(1550 /*没有可重置的内容*/);
        openHallowReset(_camp);
    }

    static void announce(const Hallow& now, View step) { showHallowGain(now, int64_t(step)); }

    void onlock() {
        if (!_lockHero) return g_showListTips(g_getStrById(1697 /*请先选择英雄*/));
        roster.submit(MSG_HALLOW_OPEN_REQ{.configid = _camp, .heroid = {_lockHero->id}},
                      [this, opened = _camp](const MSG_HALLOW_OPEN_RESP& answer) {
                          roster.drawUI();
                          g_award(answer.award);
                          showNewHallow(opened, levelRow({.configid = opened, .lv = 1})->id);
                      },
                      {.alone = true});
    }

    void sacristyLevelUp() {
        const int64_t before = SacristyCache->of(_camp).lv;
        roster.submit(MSG_HALLOW_LEVEL_REQ{.configid = _camp}, [this, before](const MSG_HALLOW_LEVEL_RESP& answer) {
            if (answer.hallow.lv != before) announce(answer.hallow, Level);
            roster.drawUI();
            if (answer.hallow.configid == _camp) showFloatTextLevelUp(*levelRow(answer.hallow));
        });
    }

    static void showFloatTextLevelUp(const TAB_HallowsLevel& level) {
        Attributes gains = attributesOf(level.u_ExpAtt.pairs());
        for (Attribute& gain : gains) gain.value = divided(gain.value * level.StepExp, level.MaxExp);
        if (!gains.empty()) flashGains(gains);
    }

    void upgrade() {
        const int64_t before = SacristyCache->of(_camp).advlv;
        roster.submit(MSG_HALLOW_ADV_REQ{.configid = _camp}, [this, before](const MSG_HALLOW_ADV_RESP& answer) {
            if (answer.hallow.advlv != before) announce(answer.hallow, Advance);
            roster.drawUI();
            if (answer.hallow.configid == _camp)
                flashGains(attributesOf(advanceRow(answer.hallow)->u_Attribute.pairs()));
        });
    }
};
}  // namespace
ROSTER_PAGE(HallowsPage, Roster::Hallows, "RosterHallows")
