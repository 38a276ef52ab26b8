#include "app/bag/UIMyHeroBag.h"

#include "cache/HandbookCache.h"
#include "cache/HeroCache.h"
#include "cache/MissionCache.h"
#include "cache/SacristyCache.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "cache/roster.h"
#include "frame/frame.h"
#include "kit/cost.h"
#include "kit/follow.h"
#include "kit/guided.h"
#include "kit/popups.h"
#include "kit/tabs.h"
#include "tables/common.h"
#include "tables/global_value.h"
#include "tables/player.h"

namespace {
struct KnownPage {
    const char* layout = nullptr;
    RosterPageClass::Make make = nullptr;
};

KnownPage knownPages[Roster::Hallows + 1];

// The player's heroes, the hero book and the hallows, each by camp. Opened with `selectPage` and the camps of the three
// pages, `selectRaceTypeHero`, `selectRaceTypeBook` and `selectRaceTypeSacristy`, all optional.
class UIMyHeroBag : public Roster, public GuidedList {
    static constexpr int64_t HALLOWS_FROM = 80;
    const int64_t firstPage = within(_args["selectPage"].toInt(Heroes), Heroes, Hallows);
    int64_t camps[Hallows + 1] = {0, within(_args["selectRaceTypeHero"].toInt(ALL_CAMPS), 1, ALL_CAMPS),
                                  within(_args["selectRaceTypeBook"].toInt(ALL_CAMPS), 1, ALL_CAMPS),
                                  within(_args["selectRaceTypeSacristy"].toInt(1), 1, 5)};

    struct {
        Node* layout = nullptr;
        std::unique_ptr<RosterPage> page;
    } pages[Hallows + 1];
    Tabs tabs{nodes, [this](int64_t) { selectPageFunc(); }};
    CampStrip strip{nodes["Image_type_bg"], [this](int64_t camp) { selectCamp(camp); }};

    int64_t page() const override { return tabs.page(); }
    int64_t camp(Page of) const override { return camps[of]; }
    CampStrip& campStrip() override { return strip; }
    RosterPage& shown() { return *pages[page()].page; }
    void setData(const Value& data) override { shown().setData(data); }

    // A jump first opens the roster through the main bar, and then once more with the page that it wants.
    void openedAgain(DlgManager::Layer, const Value& args, int) override {
        const int64_t wanted = within(args["selectPage"].toInt(page()), Heroes, Hallows);
        if (wanted != page() && tabs.button(wanted).visible()) tabs.select(wanted);
    }

    Node* getItemNode(int64_t key) override { return shown().cellFor(key); }

    void onInit() override {
        if (marlo()) camps[Hallows] = 2;
        nodes["Button_explain"].onTap([] { g_openRule(50 /*英雄背包*/); });
        nodes["Button_diamond_add"].onTap([this] { addHeroNum(); });
        nodes["Button_form"].onTap([] { editLineup(MAIN_LINEUP, "UIMyHeroBag"); });
        for (const char* later : {"Button_fashion", "Button_library"})
            nodes[later].onTap([] { g_showTipsById(161 /*暂未开放*/); });
        Node& hallows = nodes["Button_other"];
        followGates(hallows, [&hallows] { hallows.setVisible(g_player.lv >= HALLOWS_FROM && !g_is_ios_check); });
        tabs.select(tabs.button(firstPage).visible() ? firstPage : Heroes);
        send(hero::MSG_HERO_HANDBOOK_REQ{});

        addReddot(nodes["Button_item"], [] { return HandbookCache->reddotHandbook(); }, {.dx = -12, .dy = -4});
        addReddot(nodes["Button_equip"], [] { return HeroCache->reddotHeroTabMain(); }, {.dx = -12, .dy = -4});
        addReddot(nodes["Button_other"], [] { return SacristyCache->heroReddot(); }, {.dx = -12, .dy = -4});
        addReddot(nodes["Button_form"], [] { return MissionCache->reddotRelieferTask(); }, {.dx = -6, .dy = -7});
        on([this](const lineup::MSG_LINEUP_LIST_RESP&) {
            if (page() == Heroes) drawUI();
        });
        on([this](const hero::MSG_HERO_HANDBOOKREWARD_RESP&) {
            if (page() != Hallows) drawUI();
        });
        on([this](const player::MSG_PLAYER_UPDATE_RESP&) { drawPlaces(); });
    }

    void selectPageFunc() {
        if (auto& opened = pages[page()]; !opened.page) {
            const KnownPage& known = knownPages[page()];
            opened.layout = &nodes["Panel_pages"].add(loadLayout(Words{"res/ccs/", known.layout, ".csb"}.text));
            opened.page.reset(known.make(*this, opened.layout->setFill()));
        }
        for (auto& other : pages)
            if (other.layout) other.layout->setVisible(&other == &pages[page()]);
        nodes["Text_title_des"].setText(g_getStrById(page() == Heroes ? 2  /*英雄*/
                                                     : page() == Book ? 67 /*图鉴*/
                                                                      : 68 /*圣纹*/));
        nodes["Button_explain"].setVisible(page() == Heroes);
        for (const char* name : {"Button_form", "Button_fashion", "Panel_hero_num"})
            nodes[name].setVisible(page() != Hallows);
        for (int64_t one = 1; one <= ALL_CAMPS; one++) remReddot(strip.button(one)["Image_camp_mark"]);
        strip.button(ALL_CAMPS).setVisible(page() != Hallows);
        selectCamp(camps[page()]);
    }

    void selectCamp(int64_t chosen) override {
        strip.mark(camps[page()] = chosen);
        shown().reset();
        drawUI();
    }

    void drawPlaces() { nodes["Text_diamond_num"].setText({HeroCache->heroInfo.size(), "/", g_player.maxHeros}); }

    void drawUI() override {
        drawPlaces();
        shown().draw(camps[page()]);
        showReddot();
    }

    void addHeroNum() {
        confirm(g_getStrById(322 /*是否花费%s%s，扩充%s个英雄…*/,
                             {DIAMONDS, g_player.hero_bag_cost, globalValue(HERO_BAG_STEP)}),
                [this] { sureAddItemNum(); }, {.rich = true});
    }

    void sureAddItemNum() {
        if (!holdsOr(Short::Offer, {{DIAMONDS, g_player.hero_bag_cost}})) return;
        const int64_t most = globalValue(HERO_BAG_EXTENSIONS) * globalValue(HERO_BAG_STEP) +
                             globalValue(HERO_BAG_START) + g_getVipCount(HERO_BAG_ROOM, g_player.vipLv);
        if (g_player.maxHeros >= most) return g_showTipsById(1619 /*英雄栏位已达到上限*/);
        submit(hero::MSG_HERO_BUY_GRID_REQ{}, [this] { drawUI(); }, {.toast = 1617 /*英雄栏位已扩充*/, .costs = true});
    }
};
}  // namespace
SCREEN(UIMyHeroBag)

RosterPageClass::RosterPageClass(Roster::Page page, const char* layout, Make make) {
    knownPages[page] = {layout, make};
}
