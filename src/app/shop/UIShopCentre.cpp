#include "app/shop/stall.h"
#include "cache/GuildCache.h"
#include "cache/HeroCache.h"
#include "cache/ShopCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/cost.h"
#include "kit/goods.h"
#include "kit/popups.h"
#include "kit/recharge_entry.h"
#include "kit/tabs.h"
#include "tables/hero.h"
#include "tables/shop.h"
#include "tables/source.h"

// The mall: nine shops behind five tabs, of which the third has five of its own. Opened with the list {tab, sub-tab}.
class UIShopCentre : public ShopScreen {
    enum Tab : int64_t { ITEMS = 1, HEROES, POINTS, SKILLS, SKINS };
    static constexpr int64_t POINT_SHOPS = 5, GUILD_PAGE = 3, HERO_SHOP = 3, SKILL_SHOP = 9;
    const int64_t firstTab = within(_args[0].toInt(ITEMS), ITEMS, SKINS);
    int64_t subTab = within(_args[1].toInt(1), 1, POINT_SHOPS);
    Tabs tabs{nodes["ListView_wide"], [this](int64_t) { showShop(); }, [this](int64_t tab) { return mayOpen(tab); }};
    Tabs subTabs{nodes["Panel_integral"],
                 [this](int64_t page) {
                     subTab = page;
                     showShop();
                 },
                 [](int64_t page) { return passes(pageRefusal(page)); }};

    static int64_t shopOf(int64_t tab, int64_t page) {
        return tab < POINTS ? tab + 1 : tab > POINTS ? tab + 5 : page + 3;
    }

    int64_t shopType() const { return shopOf(tabs.page(), subTab); }
    const shop::Shop& shop() const { return orEmpty(ShopCache->getShopData(shopType())); }
    const TAB_Shop& settings() const { return *g_tab<TAB_Shop>(shopType()); }
    static bool hasGuild() { return GuildCache->myGuildData.id > 0; }

    void onInit() override {
        marloCoins(*this, Coins::DiamondsAndGold);
        addStall(nodes["Image_draw"], "商城");
        nodes["Text_time"].setVisible(g_is_ios_check);
        nodes["Button_account"].onTap([] { g_openRule(12 /*商店说明*/); });
        nodes["Button_reset"].onTap([this] { renovate(shop().reset_cost); });
        for (const char* button : {"Button_refresh", "Button_refresh_free"})
            nodes[button].onTap([this] { renovate(shop().freecount > 0 ? 0 : settings().CostBase); });
        tabs.select(mayOpen(firstTab) ? firstTab : ITEMS);
        Node& list = nodes["ListView_shop"];
        for (int index = 0; index < list.cells(); index++)
            if (Node* cell = list.cell(index)) unfold(*cell);
        PushManager::push();
    }

    // --- which shop. A refusal is what the player is told, "" where the shop is open ---
    static std::string levelRefusal(int64_t shopType) {
        const int64_t level = g_tab<TAB_Source>(g_tab<TAB_Shop>(shopType)->SourceID)->NeedPlayerLv;
        return g_player.lv < level ? g_getStrById(1621 /*%s级开启*/, {level}) : "";
    }

    static std::string pageRefusal(int64_t page) {
        return page == GUILD_PAGE && !hasGuild() ? g_getStrById(324 /*暂无公会*/) : levelRefusal(shopOf(POINTS, page));
    }

    static bool passes(const std::string& refusal) {
        if (!refusal.empty()) g_openTips(refusal);
        return refusal.empty();
    }

    static int64_t firstOpenPage() {  // 0: none is open
        for (int64_t page = 1; page <= POINT_SHOPS; page++)
            if (pageRefusal(page).empty()) return page;
        return 0;
    }

    // If the chosen sub-tab is closed, the first open one is shown instead.
    bool mayOpen(int64_t tab) {
        if (tab != POINTS) return passes(levelRefusal(shopOf(tab, 0)));
        if (passes(pageRefusal(subTab))) return true;
        const int64_t open = firstOpenPage();
        if (open) subTab = open;
        return open > 0;
    }

    void drawTabs() {
        for (int64_t tab = ITEMS; tab <= SKINS; tab++)
            tabs.button(tab).setGrey(tab == POINTS ? !firstOpenPage() : !levelRefusal(shopOf(tab, 0)).empty());
        for (int64_t page = 1; page <= POINT_SHOPS; page++) subTabs.button(page).setGrey(!pageRefusal(page).empty());
    }

    void showShop() {
        if (tabs.page() == POINTS && subTabs.page() != subTab) return subTabs.select(subTab);
        drawUI();
        nodes["ListView_shop"].scrollTo(0);
    }

    void drawUI() override {
        nodes["Panel_integral"].setVisible(tabs.page() == POINTS);
        drawTabs();
        const bool skills = shopType() == SKILL_SHOP;
        nodes["ListView_shop"].fill(goodsOf(shopType()), [this, skills](Node& cell, const Goods& goods) {
            drawGoods(cell, goods);
            cell["Image_grasp"].setVisible(skills && isLearned(goods.itemId));
            cell.onTap([this, goods] {
                if (isPending<shop::MSG_SHOP_RENOVATE_REQ>()) return;  // the refresh may put other goods there
                tryBuy(goods, {Refuse::Vip, Refuse::SoldOut, Refuse::Money});
            });
        });
        drawHoldings();
        drawRefresh();
        update();
    }

    static bool isLearned(int64_t book) {
        const std::vector<int64_t>& learned = HeroCache->allLearn_skill;
        for (const TAB_LearnSkill& skill : g_tabSrc<TAB_LearnSkill>())
            if (skill.ItemId == book) return std::find(learned.begin(), learned.end(), skill.SkillId) != learned.end();
        return false;
    }

    // Diamonds are hidden where the bar above the page shows them already.
    static void drawCoin(Node& picture, Node& amount, int64_t coin) {
        drawHeld(picture, amount, coin);
        picture.parent->setVisible(coin != DIAMONDS || (!marlo() && !g_manager->find("UIMainHome")));
    }

    void drawHoldings() {
        static constexpr const char* PANELS[] = {"Panel_item_show", "Panel_hero_show", "Panel_item_show",
                                                 "Panel_skill_show", "Panel_skin_show"};
        for (const char* name : PANELS) nodes[name].setVisible(false);
        Node& panel = nodes[PANELS[tabs.page() - 1]].setVisible(true);
        const List coins = settings().u_DisplayCost;
        if (tabs.page() == SKILLS) {
            drawCoin(panel["Image_cost_coin_1"], panel["Text_cost_coin_1"], coins[0]);
            drawCoin(panel["Image_cost_coin_2"], panel["Text_cost_coin_2"], coins[1]);
            panel["Text_refresh_times"].setText({shop().reset_count, "/", settings().RenovateLimit});
            return;
        }
        const std::vector<shop::Goods>& goods = shop().goods;
        const bool byGoods = tabs.page() == POINTS && !goods.empty();
        const int64_t coin = byGoods ? goods[0].costid : int64_t(coins[0]);
        drawCoin(panel["Image_cost_coin"], panel["Text_cost_coin"], coin);
        const auto other = std::find_if(goods.begin(), goods.end(), [=](auto& one) { return one.costid != coin; });
        const bool mixed = byGoods && other != goods.end();  // some goods have another price
        if (nodes["Panel_other_coin"].setVisible(mixed).visible())
            drawCoin(panel["Image_other_coin"], panel["Text_other_coin"], other->costid);
        if (tabs.page() != HEROES) return;
        panel["Image_reset_coin"].setPicture({"res/icon/Item/item_", int64_t(coins[0]), ".png"});
        panel["Text_reset_cost"].setText(shop().reset_cost);
    }

    void drawRefresh() {
        const TAB_Shop& row = settings();
        const shop::Shop& now = shop();
        const bool skills = shopType() == SKILL_SHOP;
        const bool offered = skills || (row.ManualRenovate == 1 && shopType() != HERO_SHOP);
        const bool spent = (skills || row.RenovateLimit > 0) && now.reset_count >= row.RenovateLimit;
        nodes["Button_refresh_free"].setVisible(offered && now.freecount > 0);
        nodes["Text_refresh_free"].setText(
            {g_getStrById(253 /*免费刷新*/), "(", now.freecount, "/", now.maxfreecount, ")"});
        nodes["Button_refresh"].setVisible(offered && now.freecount <= 0).setBright(!spent).setTouchable(!spent);
        nodes["Image_coin"].setPicture({"res/icon/Item/item_", int64_t(row.u_DisplayCost[0]), ".png"});
        nodes["Text_refresh_cost"].setText(row.CostBase);
    }

    void update() override {
        if (tabs.page() != SKILLS) return;
        const bool running = shop().nextfreetime != 0;
        if (nodes["Panel_free_time"].setVisible(running).visible())
            nodes["Text_refresh_free_time"].setText(g_getLeaveTimeH(secondsToFreeRefresh(shop())));
    }

    void renovate(int64_t price) {
        if (holdsOr(Short::Offer, {{settings().u_DisplayCost[0], price}}))
            submit(shop::MSG_SHOP_RENOVATE_REQ{.configid = shopType()}, {.once = !price, .costs = price > 0});
    }
};
SCREEN(UIShopCentre)
