#include "app/heroes/treasure_schemes.h"
#include "cache/ItemCache.h"
#include "cache/roster.h"
#include "cache/treasures.h"
#include "frame/frame.h"
#include "kit/follow.h"
#include "kit/gear.h"
#include "kit/hero_widgets.h"
#include "kit/icon.h"
#include "kit/openers.h"
#include "kit/rich_text.h"
#include "tables/common.h"
#include "tables/hero.h"

namespace {
void drawSuitLines(Node& panel, const TreasureSet& set) {
    std::vector<int64_t> configids;
    for (const ItemPtr& piece : itemsById(set)) configids.push_back(piece->configid);
    const std::vector<ActiveSuit> suits = activeSuits(configids);
    panel.role("nothing")->setVisible(suits.empty());
    panel["Text_active"].setVisible(!suits.empty()).setText(activeSuitCaption());
    for (size_t i = 0; i < 2; i++) {
        const char* const suffix = i == 0 ? "" : "_0";
        Node& picture = panel[{"Image_tre_suit", suffix}].setVisible(i < suits.size());
        Node& line = panel[{"Text_tre_suits", suffix}].setVisible(i < suits.size());
        if (i >= suits.size()) continue;
        picture.setPicture(suitPicture(suits[i].kind));
        line.setText(activeSuitLine(suits[i]));
    }
}

// `owner` holds `heroid` or `scheme`. A tap on a slot picks a treasure for that hero or scheme.
void drawSet(Node& panel, const TreasureSet& set, const Value& owner) {
    for (int64_t slot = 1; slot <= TreasureState::SLOTS; slot++) {
        const ItemPtr piece = ItemCache->getItemInfo(inSlot(set, slot));
        Node& frame = panel[{"Image_equ_", slot}];
        if (Node& holder = frame["Panel_item"].setVisible(piece != nullptr); piece)
            showGear(holder, piece, owner.with("uiFrom", "UIMyHeroTreasureSuit"));
        const Value args = owner.with("position", slot);
        frame.onTap([args] { g_openDlgWithName("UIMyHeroTreasureList", DlgManager::_window, args); });
    }
    drawSuitLines(panel, set);
}

// The treasures that `heroData` wears, above the player's schemes and the next one to unlock.
class UIMyHeroTreasureSuit : public UIBase {
    const HeroPtr hero = _args["heroData"].to<hero::Hero>();
    const std::vector<HeroPtr> wearers =
        heroesOf(ALL_CAMPS, [](const hero::Hero& one) { return one.star >= g_tab<TAB_TreasureRule>(1)->Star; });
    std::set<int64_t> unlocked;  // unlocked on this page, while the new list may be on its way

    void onInit() override {
        TreasureCache->setSchemeAvailability();
        g_showItemTips(nodes["Image_item"], DIAMONDS);
        nodes["Button_off"].onTap([this] { treOff(); });
        nodes["Button_save"].onTap([this] { treSave(); });
        drawOn<hero::MSG_HERO_DETTACH_TREASURE_RESP, hero::MSG_HERO_ATTACH_TREASURE_RESP,
               hero::MSG_HERO_AUTO_DETTACH_TREASURE_RESP, hero::MSG_HERO_AUTO_ATTACH_TREASURE_RESP,
               hero::MSG_HERO_UPDATE_RESP>();
        drawOn<treasure::MSG_TREASURE_SCHEME_OPEN_RESP, treasure::MSG_TREASURE_SCHEME_LIST_RESP,
               treasure::MSG_TREASURE_EXCHANGE_RESP>();
        drawUI();
    }

    const treasure::Scheme* schemeDress() const {
        for (const treasure::Scheme& scheme : TreasureCache->schemelist)
            if (wearsScheme(*hero, scheme)) return &scheme;
        return nullptr;
    }

    HeroPtr haveSameScheme(const treasure::Scheme& scheme) const {
        for (const HeroPtr& one : wearers)
            if (wearsScheme(*one, scheme)) return one;
        return nullptr;
    }

    void drawUI() override {
        showHeld(nodes["Text_num"], DIAMONDS);
        const treasure::Scheme* const worn = schemeDress();
        nodes["Text_plan_name"].setText(worn ? Words{g_getStrById(2819 /*当前方案：*/), "[", worn->name, "]"}
                                             : Words(g_getStrById(2817 /*未使用方案*/)));
        showIcon(nodes["Panel_hero"], heroIcon(*hero));
        drawSet(nodes["Panel_trelist_hero"], wornSet(*hero), {{"heroid", hero->id}});

        std::vector<treasure::Scheme> rows = TreasureCache->schemelist;
        const size_t unlocked = rows.size();
        if (unlocked < g_tabSrc<TAB_TreasureSuit>().size()) rows.push_back({.configid = int64_t(unlocked) + 1});
        nodes["ListView_project"].fill(rows, [this, unlocked](Node& cell, const treasure::Scheme& scheme, int index) {
            const bool locked = size_t(index) == unlocked;
            cell["Panel_pay"].setVisible(locked);
            for (const char* name : {"Panel_suit", "Button_pen", "Panel_wearer"}) cell[name].setVisible(!locked);
            if (locked)
                drawLocked(cell, *g_tab<TAB_TreasureSuit>(scheme.configid));
            else
                drawScheme(cell, scheme);
        });
    }

    void drawLocked(Node& cell, const TAB_TreasureSuit& row) {
        cell["Text_plans"].setText({"[", row.s_Name, "]"});
        const int64_t item = row.u_Reward[0][0], price = row.u_Reward[0][1];
        setRich(cell["Text_pay"],
                price ? g_getStrById(2829 /*解锁需要%s%s*/, {item, price}) : g_getStrById(120 /*免费*/));
        cell["Button_unlock"].onTap([this, &row] { unlockSuit(row); });
    }

    void drawScheme(Node& cell, const treasure::Scheme& scheme) {
        const HeroPtr wearer = haveSameScheme(scheme);
        cell["Text_plans"].setText({"[", scheme.name, "]"});
        cell["Text_have"].setVisible(wearer != nullptr);
        cell["Text_have_hero"].setText(wearer ? g_tab<TAB_Hero>(wearer->configid)->s_Name : "");
        cell["Button_pen"].onTap([number = scheme.configid] { renameScheme(number); });
        cell["Button_dress"].onTap([this, scheme] { suitPlan(scheme); });
        drawSet(cell["Panel_suit"], scheme.itemid, {{"scheme", schemeArgument(scheme)}});
    }

    void unlockSuit(const TAB_TreasureSuit& row) {
        if (unlocked.count(row.id)) return;
        const auto unlock = [this, &row] {
            if (holdsOr(Short::Offer, {{row.u_Reward[0][0], row.u_Reward[0][1]}}))
                submit(treasure::MSG_TREASURE_SCHEME_OPEN_REQ{.configid = row.id},
                       [this, id = row.id] { unlocked.insert(id); });
        };
        if (!row.u_Reward[0][1]) return unlock();
        confirm({"#C(#5E4324)", g_getStrById(2652 /*是否花费%s钻石解锁新方案…*/, {int64_t(row.u_Reward[0][1])})},
                unlock, {.rich = true});
    }

    void suitPlan(const treasure::Scheme& scheme) {
        if (wearsScheme(*hero, scheme)) return g_showTipsById(2826 /*方案已由这名英雄使用*/);
        if (isEmptySet(scheme.itemid)) return g_showTipsById(2830 /*方案中没有宝具*/);
        const Items elsewhere = wornElsewhere(scheme, hero->id);
        if (elsewhere.empty() || isSilenced(Reminder::Applying))
            return applyScheme(scheme, hero->id, itemsById(scheme.itemid));
        g_openDlgWithName("UIMyHeroTreasureRemindElse", DlgManager::_window,
                          {{"scheme", schemeArgument(scheme)},
                           {"otherdatas", std::make_shared<Items>(elsewhere)},
                           {"herodata", hero}});
    }

    void treOff() {
        for (int64_t slot = 1; slot <= TreasureState::SLOTS; slot++)
            if (inSlot(hero->treasure_hole, slot))
                send(hero::MSG_HERO_DETTACH_TREASURE_REQ{.heroid = hero->id, .index = slot});
    }

    void treSave() {
        if (isEmptySet(hero->treasure_hole)) return g_showTipsById(2827 /*英雄没有穿戴宝具*/);
        const treasure::Scheme* const worn = schemeDress();
        g_openDlgWithName("UIMyHeroTreasureChooseSuit", DlgManager::_window,
                          {{"heroData", hero}, {"SchemeDress", worn ? worn->configid : 0}});
    }
};
}  // namespace
SAMPLE(UIMyHeroTreasureSuit, {{"heroData", sampleHero()}})
SCREEN(UIMyHeroTreasureSuit)
