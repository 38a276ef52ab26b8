#include "app/heroes/hero_tab.h"
#include "cache/CardCache.h"
#include "cache/GuildCache.h"
#include "cache/HeroCache.h"
#include "cache/ResonanceCache.h"
#include "cache/SkinCache.h"
#include "cache/hero_growth.h"
#include "cache/owned.h"
#include "cache/player.h"
#include "cache/roster.h"
#include "frame/frame.h"
#include "kit/camp_strip.h"
#include "kit/effect.h"
#include "kit/follow.h"
#include "kit/hero_widgets.h"
#include "kit/items.h"
#include "kit/openers.h"
#include "kit/share.h"
#include "kit/tabs.h"
#include "tables/common.h"
#include "tables/global_value.h"

namespace {
// The page of one owned hero, with a tab for each way to raise it. `heroData` is the hero, `allDatas` the list to page
// through, and `selectRaceType` the camp that the list was filtered by. With `SourceWay` the page makes its own list.
// `EquipWay` and `GiftWay` open those tabs. `uifrom` "UIResonanceUnloads" leads back to the tower.
class UIMyHero : public HeroScreen, public TakesMaterial {
    const bool jumped = _args["SourceWay"].toBool();
    const bool equipWay = _args["EquipWay"].toBool(), giftWay = _args["GiftWay"].toBool();
    const bool fromTower = _args["uifrom"].toText() == "UIResonanceUnloads";
    const int64_t selectRaceType = _args["selectRaceType"].toInt(ALL_CAMPS);
    std::vector<HeroPtr> allDatas;
    std::unique_ptr<HeroTab> pages[5] = {cultureTab(*this), equipTab(*this), starTab(*this), giftTab(*this),
                                         treasureTab(*this)};
    Tabs tabs{nodes, [this](int64_t) { showTab(); },
              [this](int64_t wanted) { return wanted != Star || mayShowStar(); }};
    int64_t standing = 0;  // the picture whose animation plays

    void onInit() override {
        for (const Value& one : _args["allDatas"].items()) allDatas.push_back(one.to<hero::Hero>());
        hero = _args["heroData"].to<hero::Hero>();
        if (jumped) {
            allDatas = heroesOf();
            sortHeroes(allDatas, [](const hero::Hero& one) {
                return HeroOrder{!inMainLineup(one.id, false), -one.star, -one.fight};
            });
            if (!allDatas.empty()) hero = allDatas[0];
        }
        if (!hero->id) {
            g_showTipsById(1968 /*尚未拥有这名英雄*/);
            return close();
        }
        wire();
        drawOn<hero::MSG_HERO_BAG_RESP, hero::MSG_HERO_UPDATE_RESP, player::MSG_PLAYER_UPDATE_RESP,
               hero::MSG_HERO_BREAK_RESP, skin::MSG_SKIN_LIST_RESP, skin::MSG_SKIN_CHANG_RESP,
               skin::MSG_SKIN_RESOLVE_RESP, item::MSG_ITEM_UPDATE_RESP, resonate::MSG_RESONATE_UPDATE_RESP>();
        on([this](const hero::MSG_HERO_RESET_RESP& answer) {
            if (answer.heroid == hero->id) show(Culture);
        });
        play("button_action");
        playHeroSound(hero->configid, hero->star);
        show(giftWay ? Gift : equipWay ? Equip : Culture);
    }

    void wire() {
        const auto opens = [this](const char* button, const char* screen, DlgManager::Layer layer) {
            nodes[button].onTap([=, this] { g_openDlgWithName(screen, layer, {{"heroData", hero}}); });
        };
        opens("Button_comment", "UIComment", DlgManager::_window);
        opens("Button_rebirth", "UIMyHeroRebirth", DlgManager::_border);
        opens("Button_skin_btn", "UIMyHeroSkin", DlgManager::_window);
        nodes["Button_left"].setVisible(!fromTower).onTap([this] { changeHero(-1); });
        nodes["Button_right"].setVisible(!fromTower).onTap([this] { changeHero(1); });
        nodes["Button_lock"].onTap([this] { heroLock(); });
        nodes["Button_share"].onTap([this] { openShare(); });
        nodes["Button_show_skill"].onTap([] { g_showTipsById(161 /*暂未开放*/); });
        nodes[marlo() ? "Button_all" : "Image_all"].onTap(
            [&more = nodes["Image_all_show"]] { more.setVisible(!more.visible()); });
        if (!marlo()) return;
        nodes["Button_coins_add_1"].onTap([] { g_showItemNotEnough(HERO_EXP); });
        nodes["Button_coins_add_2"].onTap([] { g_openDlgWithName("UIGold"); });
    }

    void closeUI() override {
        if (fromTower)
            g_openDlgWithName("UIResonance", DlgManager::_ui);
        else
            openRoster(selectRaceType, hero->id);
        close();
    }

    // --- heroes and tabs ---
    void changeHero(int64_t by) {
        const auto shown = [this](const HeroPtr& one) { return one->id == hero->id; };
        const int64_t count = int64_t(allDatas.size());
        const int64_t index = std::find_if(allDatas.begin(), allDatas.end(), shown) - allDatas.begin();
        for (int64_t step = 1; step <= count; step++)  // skips heroes that no longer exist
            if (const HeroPtr next = HeroCache->getHeroInfo(allDatas[size_t((index + count + by * step) % count)]->id))
                return turnTo(next);
    }

    void turnTo(const HeroPtr& next) {
        hero = next;
        playHeroSound(hero->configid, hero->star);
        for (const auto& tab : pages) tab->heroChanged();
        const bool stays =
            page() == Star ? !starIsBarred() : page() != Gift || g_tab<TAB_Hero>(hero->configid)->u_Talent.size();
        show(stays ? page() : Culture);
    }

    void starRaised(const HeroPtr& raised) override {
        allDatas = heroesOf(selectRaceType);
        if (!HeroCache->getHeroInfo(hero->id)) return turnTo(raised);  // the shown hero was consumed as material
        if (raised->id == hero->id) pages[Star - 1]->heroChanged();
        if (raised->id != hero->id || page() != Star) return drawUI();
        const bool outOfReach = starGate(*hero) != StarGate::Open && !haveMoreStarHero(hero->star);
        show(outOfReach ? Culture : offers(Star) ? Star : Equip);
    }

    Page page() const { return Page(tabs.page()); }

    bool offers(Page tab) const override {
        if (tab == Star) return hasNextStar(*hero) && starGate(*hero) != StarGate::NoStep;
        return tab == Gift ? hero->star >= 6 : tab != Treasure || wearsTreasures(*hero);
    }

    void show(Page tab) override {
        if (tab != Star || mayShowStar()) tabs.select(offers(tab) ? tab : Culture);
    }

    void showTab() {
        for (const auto& tab : pages) tab->panel.setVisible(tab == pages[page() - 1]);
        static constexpr int TIMELINES[] = {0, 1, 3, 2, 4};
        play(Words{"windows_action_", TIMELINES[page() - 1]}.text);
        nodes["Image_all_show"].setVisible(false);
        drawUI();
        pages[page() - 1]->opened();
    }

    bool starIsBarred() const { return starGate(*hero) == StarGate::Closed && !haveMoreStarHero(hero->star); }

    bool mayShowStar() {
        if (!starIsBarred()) return true;
        starGateRefuses();
        return false;
    }

    bool starGateRefuses() override {
        if (starGate(*hero) != StarGate::Closed || hero->star > 12) return false;
        const int64_t have = funcHaveStarnums(starStep(*hero)->u_NeedStar);
        g_showTipsById(hero->star == 10   ? 2831 /*需要2名10星以上的英雄（…*/
                       : hero->star == 11 ? 2832 /*需要4名10星以上的英雄，…*/
                                          : 2833 /*需要5名11星以上的英雄，…*/,
                       {have});
        return true;
    }

    void setStarUpNeedHeros(SlotPicks picks) override { pages[Star - 1]->take(std::move(picks)); }

    // --- what stands around the tabs ---
    void drawUI() override {
        drawHero();
        drawButtons();
        pages[page() - 1]->draw();
        if (!marlo()) return;
        showHeld(nodes["Text_coins_num_1"], HERO_EXP);
        showHeld(nodes["Text_coins_num_2"], GOLD);
    }

    void drawHero() {
        const int64_t picture = getHeroBaseInfo(hero->configid, hero->star)->PictureID;
        drawHeroStage(nodes["Image_ground"], campOf(*hero));
        nodes["Image_camp"].setPicture(campMark(campOf(*hero)));
        nodes["Text_heroname"].setText(g_tab<TAB_Hero>(hero->configid)->s_Name);
        nodes["Text_culture_power"].setText(hero->fight);
        g_setStar(nodes["Panel_main_star"], hero->star);
        nodes["Image_draw"].setPicture(
            {"res/icon/HeroDraw/herodraw_", picture, g_tab<TAB_Skin>(hero->skinid)->s_ModelId, ".png"});
        if (!marlo()) return;
        // Skins have a portrait and no animation.
        nodes["Image_draw"].setVisible(hero->skinid > 0);
        Node& stage = nodes["Panel_hero_effect"].setVisible(hero->skinid <= 0);
        if (std::exchange(standing, picture) == picture) return;
        stage.clear();
        loopEffect(stage, picture, "animation", ClipKind::Stay);
    }

    void drawButtons() {
        for (const Page tab : {Star, Gift, Treasure}) tabs.button(tab).setVisible(offers(tab));
        tabs.button(Star).setGrey(!marlo() && starIsBarred());
        drawLock(hero->lock == 1);
        nodes["Button_skin_btn"].setVisible(skinsAreOpen() && !SkinState::skinsOf(hero->configid).empty());
        nodes["Button_rebirth"].setVisible(hero->lv > 1 && !ResonanceCache->isResonateHero(hero->id) &&
                                           page() != Equip && page() != Gift);
        nodes["Button_soul"].setVisible(page() == Equip && hasSouls(*hero));
        nodes["Button_aidproject"].setVisible(page() == Gift && hero->star >= globalValue(AID_STAR));

        RedDot dot{.dx = -12, .dy = -4};
        const int64_t id = hero->id;
        addReddot(
            nodes["Button_cultrue"], [id] { return HeroCache->reddotHeroUpper(id); }, dot);
        addReddot(
            nodes["Button_equip"], [id] { return HeroCache->reddotHeroEquip(id); }, dot);
        addReddot(
            nodes["Button_star"], [id] { return HeroCache->reddotHeroStar(id); }, dot);
        addReddot(
            nodes["Button_treasure"], [id] { return HeroCache->reddotHeroTreasure(id); }, dot);
        addReddot(
            nodes["Button_soul"], [id] { return HeroCache->reddotSoulTab(id); }, dot);
        addReddot(
            nodes["Button_aidproject"], [id] { return HeroCache->aidreddot(id); }, dot);
        dot.pushType = RedDot::Daily;
        const auto skinWaits = [id](const RedDot& button) {
            return SkinCache->reddotSkinEachNotline(id) && !button.seenThisLogin();
        };
        addReddot(nodes["Button_skin_btn"], skinWaits, dot);
        dot.clickArg = std::to_string(id);
        addReddot(
            nodes["Button_gift"], [id] { return HeroCache->reddotTalent(id); }, dot);
    }

    void drawLock(bool locked) {
        nodes["Button_lock"].setBright(locked).setOpacity(locked ? 1 : .7f).setText(locked ? "已锁" : "未锁");
    }

    void heroLock() {
        const bool locking = hero->lock != 1;
        const auto tell = [this, asked = hero->id] {
            drawUI();
            if (asked == hero->id)
                g_showListTips(g_getStrById(hero->lock == 1 ? 1715 /*英雄已锁定*/ : 1716 /*英雄已解锁*/));
        };
        // `once`: a double tap must not lock the hero and unlock it again.
        if (submit(hero::MSG_HERO_LOCK_REQ{.heroid = hero->id, .lock = locking}, tell, {.once = true}))
            drawLock(locking);
    }

    void openShare() {
        const std::vector<player::Trick> skills = GuildCache->routineSkills(g_tab<TAB_Hero>(hero->configid)->HeroType);
        shareToChat(ShareHero, heroShare(*hero, CardCache->info, skills.empty() ? 0 : skills[0].lv));
    }
};
}  // namespace
SAMPLE(UIMyHero, {{"SourceWay", true}})
SCREEN(UIMyHero)
