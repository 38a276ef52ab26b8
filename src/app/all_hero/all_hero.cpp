#include "app/all_hero/all_hero.h"

#include "cache/fight.h"
#include "kit/amount.h"
#include "kit/cost.h"
#include "kit/items.h"
#include "kit/popups.h"

std::string arenaPicture(const char* kind, int64_t number) {
    return Words{"res/icon/UIAllHeroFight/allherofight_", kind, number, ".png"}.text;
}

std::string scorePicture() { return Words{"res/icon/Item/item_", g_tab<TAB_Item>(ALL_HERO_COIN)->Icon, ".png"}.text; }
bool isTopTier(int64_t tier) { return !g_tab<TAB_NationalArena>(tier + 1); }

std::string scoreRange(const TAB_NationalArena& tier) {
    const int64_t first = tier.u_RankLv[0], last = tier.u_RankLv[1];
    return isTopTier(tier.id) ? Words{first, "+"}.text : Words{first, "~", last}.text;
}

std::string teamTitle(int64_t index) { return g_getStrById(2835 /*第一队*/ + within(index, 0, 2)); }

std::string nameWithZone(int64_t serverid, const std::string& name) {
    return g_getStrById(1220 /*[%s区]%s*/, {serverid, name});
}

void drawTier(Node& badge, Node& name, int64_t tier) {
    const auto row = g_tab<TAB_NationalArena>(tier);
    badge.setPicture(arenaPicture("", row->ShowPic));
    name.setText(row->s_Name);
}

void drawScoreChange(Node& arrow, Node& label, int64_t change) {
    arrow.setVisible(change != 0).setPicture(change > 0 ? "common_209.png" : "common_210.png");
    label.setText(changeText(change));
    if (change) label.setColor(change > 0 ? GREEN : RED);
}

void showStandardHero(Node& slot, hero::Hero hero, bool reliefer) {
    hero.id = 0;  // otherwise it would count as one of the player's own heroes
    showIcon(slot, heroIcon(hero, {.reliefer = reliefer}));
}

void openArenaScene(const Value& args) {
    openScene(args.with("_type", FIGHT_TYPE_10002)
                  .with("line_type", ALL_HERO_LINEUP)
                  .with("uifrom", "UIAllHeroFight")
                  .with("uifromZOrder", int64_t(DlgManager::_ui))
                  .with("uifromZedOrder", ABOVE_ALL));
}

void offerChallenge(Fn bought) {
    const auto buy = [bought = std::move(bought)] {
        const Attempts attempts = CompetitionCache->attempts();
        if (attempts.buyable <= 0) return g_showTipsById(1731 /*购买次数已用完*/);
        if (heldOf(Attempts::CURRENCY) < attempts.price()) return g_showItemNotEnough(Attempts::CURRENCY);
        if (g_submit(competition::MSG_COMPETITION_BUY_REQ{}, {.costs = true}) && bought) bought();
    };
    g_confirm(g_getStrById(2433 /*是否花费%s%s购买？*/, {Attempts::CURRENCY, CompetitionCache->attempts().price()}),
              buy, {.rich = true, .layer = DlgManager::_tips});
}

static void editTeams() {
    openArenaScene({{"linein", true}});
    g_closeDlgWithName("UIAllHeroFight");
}

static void findRival() {
    const auto match = [] {
        g_manager->leave(Leave::ForPlace, "UIAllHeroFight");
        g_openDlgWithName("UIAllHeroFightLoading");
    };
    if (CompetitionCache->count <= 0) return offerChallenge(match);
    match();
}

void startMatch() {
    if (g_manager->isHastyTap()) return;  // the tap was meant for the last match's result
    if (CompetitionCache->isOver()) return g_showTipsById(1841 /*活动已结束*/);
    const auto empty = CompetitionCache->emptyTeam();
    if (!empty) return findRival();
    g_confirm({teamTitle(*empty), "还没有英雄，会直接输掉一场。仍要挑战吗？"}, findRival,
              {.cancel = editTeams, .sure = "继续挑战", .close = "去布阵"});
}
