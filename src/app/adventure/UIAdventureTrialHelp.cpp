#include "app/adventure/hero_cells.h"
#include "cache/HeroCache.h"
#include "cache/TrialCache.h"
#include "cache/roster.h"
#include "frame/frame.h"
#include "kit/camp_strip.h"
#include "kit/icon.h"
#include "kit/tabs.h"
#include "tables/common.h"
#include "tables/hero.h"

using namespace nfriend;

static void drawLent(Node& cell, const hero::Hero& hero) {
    const auto row = g_tab<TAB_Hero>(hero.configid);
    showIcon(cell["Panel_hero"], heroIcon(hero));
    cell["Image_type"].setPicture(campMark(row->HeroRace));
    cell["Text_name"].setText(row->s_Name);
    cell["Text_job"].setText({"[", row->s_HeroTypeShow, "]"});
    cell["Text_power"].setText(hero.fight);
}

// Heroes for the trial: the player borrows one from a friend and lends one to all of them.
class UIAdventureTrialHelp : public UIBase {
    enum : int64_t { BORROW = 1, LEND };
    const int64_t capBase = orEmpty(HeroCache->getFightMaxHero().get()).fight;
    Tabs tabs{nodes, [this](int64_t) { drawUI(); }};

    static MSG_NFRIEND_LEASELIST_RESP leases() {
        return TrialCache->leasereader.value_or(MSG_NFRIEND_LEASELIST_RESP{});
    }

    static void askForList() { send(MSG_NFRIEND_LEASELIST_REQ{.playertype = 1}); }

    void onInit() override {
        addReddot(nodes["Button_help"], [] { return TrialCache->reddotAdvTrialHelp(); }, {.dx = -5, .dy = -5});
        drawOn<MSG_NFRIEND_LEASELIST_RESP>();
        midnightRefresh();
    }

    void midnightRefresh() override {
        tabs.select(BORROW);
        askForList();
    }

    void drawUI() override {
        nodes["Panel_assist"].setVisible(tabs.page() == BORROW);
        nodes["Panel_help"].setVisible(tabs.page() == LEND);
        if (tabs.page() == BORROW)
            drawOffers();
        else
            drawOwn();
    }

    void drawOffers() {
        std::vector<Lease> offers = leases().leaselist;
        std::stable_sort(offers.begin(), offers.end(), g_sort_table_max(&Lease::used, &Lease::power));
        nodes["ListView_assist"].fill(offers, [this](Node& cell, const Lease& offer) {
            drawLent(cell, borrowedHero(offer));
            cell["Text_from_friend"].setVisible(true).setText({g_getStrById(593 /*来自好友：*/), offer.name});
            const bool used = offer.used == 1, beyond = !used && offer.power * 5 > capBase * 6;
            cell["Text_beyond"].setVisible(beyond);
            cell["Button_cancels"].setVisible(used).onTap([offer] { giveBack(offer.roleid, 1938 /*已归还英雄*/); });
            cell["Button_select"].setVisible(!used && !beyond).onTap([offer] { take(offer.roleid); });
        });
    }

    // Requests that follow an answer are sent even if the popup has closed: the line-up shows the borrowed hero, too.
    static void take(int64_t from) {
        int64_t before = 0;
        for (const Lease& offer : leases().leaselist)
            if (offer.used == 1 && !before) before = offer.roleid;
        const auto taken = [before] { before ? giveBack(before, 0) : askForList(); };
        g_submit(MSG_NFRIEND_SELECT_LEASEHERO_REQ{.playertype = leases().playertype, .use = 1, .playerid = from}, taken,
                 {.toast = 1937 /*已借入英雄*/, .alone = true});
    }

    static void giveBack(int64_t to, TextId toast) {
        g_submit(MSG_NFRIEND_SELECT_LEASEHERO_REQ{.playertype = leases().playertype, .use = 0, .playerid = to},
                 askForList, {.toast = toast, .undo = askForList, .alone = true});
    }

    void drawOwn() {
        const int64_t lentId = leases().leaseheroid;
        const HeroPtr lent = HeroCache->getHeroInfo(lentId);
        Node& panel = nodes["Panel_my_hero_go"].setVisible(lent != nullptr);
        if (lent) drawLent(panel.onTap([lent] { lookAtHero(lent); }), *lent);

        std::vector<HeroPtr> others =
            heroesOf(ALL_CAMPS, [lentId](const hero::Hero& hero) { return hero.id != lentId; });
        sortHeroes(others, [](const hero::Hero& hero) { return HeroOrder{-hero.fight}; });
        nodes["ListView_can_select"]
            .setVisible(!lent || !others.empty())
            .fill(others, [](Node& cell, const HeroPtr& hero) {
                drawLent(cell, *hero);
                cell["Panel_hero"].onTap([hero] { lookAtHero(hero); });
                cell["Button_select"].onTap([hero] { lend(hero->id); });
            });
    }

    static void lend(int64_t heroid) {
        if (leases().leaseheroid) return g_showTipsById(722 /*今天已经借出一名英雄了*/);
        const auto lent = [](const MSG_NFRIEND_SETLEASELIST_RESP& answer) {
            for (const item::Award& one : answer.award)
                g_showListTips(one.configid == GOLD ? g_getStrById(1647 /*获得金币×%s*/, {one.count})
                                                    : g_getStrById(1646 /*获得%s×%s*/,
                                                                   {g_tab<TAB_Item>(one.configid)->s_Name, one.count}));
            askForList();
        };
        g_submit(MSG_NFRIEND_SETLEASELIST_REQ{.playertype = leases().playertype, .heroid = heroid}, lent,
                 {.alone = true});
    }
};
SCREEN(UIAdventureTrialHelp)
