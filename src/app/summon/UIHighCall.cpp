#include "app/summon/dimension.h"
#include "app/summon/exchange_page.h"
#include "app/summon/reveal.h"
#include "frame/audio_utils.h"
#include "frame/frame.h"
#include "kit/camp_strip.h"
#include "kit/cost.h"
#include "kit/cue.h"
#include "kit/effect.h"
#include "kit/goods.h"
#include "kit/openers.h"
#include "kit/popups.h"
#include "kit/tabs.h"
#include "proto/player.h"
#include "proto/prophet.h"
#include "proto/resonate.h"
#include "tables/local_data.h"

using namespace dimension;

// The dimension summon: the crystals, the hero exchange and the hero shop. `page` is the one that is shown first.
class UIHighCall : public HostScreen {
    enum Page : int64_t { Crystals = 1, Exchange, HeroShop };
    static constexpr int CRYSTALS = 4, FILTERS = 6;
    static constexpr int64_t FLOATING_CRYSTAL = 89;  // an effect
    const int64_t firstPage = within(_args["page"].toInt(Crystals), Crystals, HeroShop);
    Tabs tabs{nodes, [this](int64_t page) { showPage(page); }};
    ExchangePage exchange{*this, nodes["Panel_change"]};
    int64_t crystal = 0;  // the chosen one
    bool summoning = false;
    int64_t filter = 1;  // of the hero shop: 1 is all camps, 2 to 6 are the camps 1 to 5

    void onInit() override {
        wireFrame();
        for (int number = 1; number <= CRYSTALS; number++) {
            nodes[{"Panel_card_", number}].onTap([this, number] { choose(number); });
            nodes[{"Panel_btn_", number}].onTap([this, number] { preview(number); });
        }
        nodes["Button_call_hero"].onTap([this] { callHero(false); });
        for (int number = 1; number <= FILTERS; number++)
            nodes[{"Button_", number}].onTap([this, number] { filterShop(number); });
        loopEffect(nodes["Panel_effect_show"], ALTAR, "holdon");
        tabs.select(firstPage);
        AudioUtils::playEffect("highcallcharacter");
        drawOn<player::MSG_PLAYER_UPDATE_RESP, item::MSG_ITEM_CREATE_RESP, item::MSG_ITEM_UPDATE_RESP,
               item::MSG_ITEM_DELETE_RESP, shop::MSG_SHOP_INIT_RESP, shop::MSG_SHOP_BUY_GOODS_RESP,
               hero::MSG_HERO_UPDATE_RESP, resonate::MSG_RESONATE_UPDATE_RESP>();
    }

    void wireFrame() {
        const auto retail = [](int type) {
            return [type] { g_openDlgWithName("UIShopRetail", DlgManager::_ui, {{"_type", type}}); };
        };
        nodes["Button_mark"].onTap([] { g_openRule(38 /*次元召唤*/); });
        nodes["Button_mark_1"].onTap([] { g_openRule(39 /*次元置换*/); });
        nodes["Button_shop"].onTap(retail(1));
        nodes["Button_gift"].onTap(retail(2));
        nodes["Button_gift_1"].onTap(retail(2));
        nodes["Button_item"].onTap([] { g_openDlgWithName("UIHighCallCard"); });
    }

    void setData(const Value& data) override {
        if (data["callHero"].toBool()) callHero(true);
    }

    void showPage(int64_t page) {
        for (const char* name :
             {"Panel_call", "Button_item", "Panel_effect_open", "Image_highfront", "Panel_effect_show"})
            nodes[name].setVisible(page == Crystals);
        nodes["Panel_change"].setVisible(page == Exchange);
        nodes["Panel_exchange"].setVisible(page == HeroShop);
        nodes["Button_mark"].setVisible(page != Exchange);
        nodes["Button_mark_1"].setVisible(page == Exchange);
        nodes["Button_gift"].setVisible(page != HeroShop);
        nodes["Button_gift_1"].setVisible(page == HeroShop);
        nodes["Image_highback"].setPicture({"res/images/UIHighCall/call_high_", page, ".png"});
        if (page == Exchange) exchange.enter();
        if (page == HeroShop) filterShop(1);
        drawCounters();
    }

    void drawUI() override {
        drawCounters();
        if (tabs.page() == Exchange) exchange.draw();
        if (tabs.page() == HeroShop) drawHeroShop();
    }

    void drawCounters() {
        const bool inShop = tabs.page() == HeroShop;
        const int64_t items[] = {inShop ? HERO_COIN : SUMMON_CRYSTAL, EXCHANGE_COIN, HERO_COIN};
        for (int i = 0; i < 3; i++) {
            Node& counter = nodes[{"Image_coin_", i + 1}].setVisible(i == 0 || !inShop);
            drawHeld(counter["Image_coin_icon"], counter["Image_coin_icon_num"], items[i]);
        }
    }

    // --- the crystals ---

    void choose(int chosen) {
        if (summoning) return;
        crystal = chosen;
        for (int number = 1; number <= CRYSTALS; number++) {
            nodes[{"Panel_effect_", number}].clear();
            nodes[{"Image_card_", number}].setVisible(number != chosen);
            nodes[{"Text_des_", number}].setVisible(number != chosen);
        }
        loopEffect(nodes[{"Panel_effect_", chosen}], FLOATING_CRYSTAL, Words{"animation_", chosen}.text);
        if (g_manager->find("UIGuildTask")) g_checkLearnTaskEnd(name());
    }

    void preview(int number) {
        if (!summoning) g_openDlgWithName("UICallShowTips", DlgManager::_window, {{"_type", number}});
    }

    void callHero(bool atOnce) {
        if (summoning || isPending<prophet::MSG_PROPHET_CRYSTAL_REQ>()) return;
        if (!crystal) return g_showTipsById(646 /*请先选择其中一个*/);
        if (!holdsOr(Short::Offer, {{SUMMON_CRYSTAL, 1}})) return;
        if (atOnce) return sendSummon();
        summoning = true;
        nodes["Panel_effect_show"].setVisible(false);
        AudioUtils::playEffect("highfirst");
        onCue(playEffect(nodes["Panel_effect_open"], ALTAR, "StartDraw"), "back", [this] {
            g_closeDlgWithName("UIGuildTask");
            sendSummon();
            summoning = false;
            nodes["Panel_effect_show"].setVisible(tabs.page() == Crystals);
        });
    }

    void sendSummon() {
        submit(prophet::MSG_PROPHET_CRYSTAL_REQ{.configid = crystal},
               [](const prophet::MSG_PROPHET_CRYSTAL_RESP& answer) { showSummoned(answer.award); },
               {.alone = true, .costs = true});
    }

    // --- the hero shop ---

    void filterShop(int64_t chosen) {
        filter = chosen;
        drawHeroShop();
        nodes["ListView_heros"].scrollTo(0);
    }

    void drawHeroShop() {
        for (int number = 1; number <= FILTERS; number++)
            nodes[{"Button_", number}]["Image_be"].setVisible(number == filter);
        std::vector<Goods> shown;
        for (const Goods& goods : goodsOf(HERO_SHOP))
            if (filter == 1 || g_tab<TAB_Item>(goods.itemId)->HeroRace == filter - 1) shown.push_back(goods);
        nodes["ListView_heros"].fill(std::move(shown), [](Node& cell, const Goods& goods) { drawOffer(cell, goods); });
    }

    static void drawOffer(Node& cell, const Goods& goods) {
        const int64_t configid = g_tab<TAB_Item>(goods.itemId)->u_ComposeID[0];
        const auto hero = g_tab<TAB_Hero>(configid);
        const auto look = getHeroBaseInfo(configid);
        drawGoods(cell, goods);
        cell["Image_camp"].setPicture(campMark(g_tab<TAB_Item>(configid)->HeroRace));
        cell["Image_bg"].setPicture({"res/icon/HeroQuality/quality_", look->Quality, ".png"});
        cell["Image_hero"].setPicture({"res/icon/HeroRewardHead/herorewardhead_", look->Icon, ".png"});
        cell["Text_name"].setText(hero->s_Name);
        cell["Text_pieces"].setText(goods.num);
        cell["Text_qua"].setText({g_getStrById(2918 /*资质：*/), hero->Quality});
        cell.onTap([goods] { tryBuy(goods, {Refuse::Money, Refuse::SoldOut}); });
    }
};
SCREEN(UIHighCall)
