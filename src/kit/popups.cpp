#include "kit/popups.h"

#include "frame/edition.h"
#include "proto/hero.h"
#include "tables/common.h"
#include "tables/player.h"

void g_openRule(RuleId ruleId, DlgManager::Layer layer) { g_openDlgWithName("UIRule", layer, Value::list({ruleId})); }

void g_openRule(RuleId ruleId, const std::vector<int64_t>& percents, DlgManager::Layer layer) {
    const Value values = Value::list(std::vector<Value>(percents.begin(), percents.end()));
    g_openDlgWithName("UIRule", layer, Value::list({ruleId, Value(), values}));
}

void g_openRuleText(const std::string& paragraphs, DlgManager::Layer layer) {
    g_openDlgWithName("UIRule", layer, Value::list({Value(), paragraphs}));
}

void g_openGetAway(int64_t itemId, int64_t star, DlgManager::Layer layer) {
    g_openDlgWithName("UIGetAway", layer, Value::list({itemId, star ? Value{{"star", star}} : Value()}));
}

void g_openRewardBox(const std::vector<item::Award>& awards, const std::string& text, DlgManager::Layer layer) {
    const Value rewards = std::make_shared<std::vector<item::Award>>(awards);
    g_openDlgWithName("UIRewardBox", layer, Value::list({rewards, text.empty() ? Value() : Value(text)}));
}

void g_openAddBuy(const AddBuy& offer, DlgManager::Layer layer) {
    g_openDlgWithName("UIAddBuy", layer,
                      {{"needMoney", offer.needMoney},
                       {"funcDes", offer.funcDes},
                       {"buyMaxNum", offer.buyMaxNum},
                       {"buyNum", offer.buyNum},
                       {"call", offer.call ? Value(offer.call) : Value()}});
}

void revealHero(int64_t hero, int64_t star) {
    constexpr int GIFT = 3;
    if (marlo())
        g_openDlgWithName("UICallShow", DlgManager::_window,
                          {{"heroconfigIds", Value::list({hero})}, {"callType", GIFT}});
    else
        g_openDlgWithName("UICallNew", DlgManager::_window, star ? Value{{"HeroID", hero}, {"Star", star}} : hero);
}

void openHandbook(int64_t look, DlgManager::Layer layer, int z, const Value& activity) {
    g_openDlgWithName("UIHandbook", layer, {{"starMod", look}, {"single", true}, {"aviewbase", activity}}, z);
}

void openHandbook(const std::vector<int64_t>& looks, int64_t shown) {
    g_openDlgWithName("UIHandbook", DlgManager::_ui,
                      {{"starMod", shown}, {"allDatas", Value::list({looks.begin(), looks.end()})}});
}

void openMall(Mall shop) {
    constexpr int ITEMS = 1, HEROES = 2, POINTS = 3, SKILLS = 4, SKINS = 5;
    static constexpr int TABS[][2] = {{ITEMS, 1},  {HEROES, 1}, {POINTS, 1}, {POINTS, 2}, {POINTS, 3},
                                      {POINTS, 4}, {POINTS, 5}, {SKILLS, 1}, {SKINS, 1}};
    const auto& [tab, page] = TABS[size_t(shop)];
    g_openDlgWithName("UIShopCentre", DlgManager::_ui, Value::list({tab, page}));
}

void openSkill(int64_t skill, int64_t level, SkillNext next, DlgManager::Layer layer, bool withoutLevel) {
    static constexpr int IS_LOCK[] = {-1, 0, 1, 999};
    const Value told = next == SkillNext::Untold ? Value() : IS_LOCK[size_t(next)];
    g_openDlgWithName("UITipsSkill", layer, Value::list({skill, level ? Value(level) : Value(), told, withoutLevel}));
}

void openItem(int64_t configid, DlgManager::Layer layer) {
    const bool isPiece = g_tab<TAB_Item>(configid)->ButtonType == BT_EQUIP;
    g_openDlgWithName(isPiece ? "UITipsEquip" : "UITipsItem", layer, {{"configid", configid}});
}

void openSharedItem(int64_t configid, const std::shared_ptr<item::Item>& item) {
    const int64_t kind = g_tab<TAB_Item>(configid)->ButtonType;
    const char* const popup = kind == BT_EQUIP ? "UITipsEquip" : kind == BT_RUNE && item ? "UITipsRunes" : "UITipsItem";
    g_openDlgWithName(popup, DlgManager::_border, {{"configid", configid}, {"nogetway", true}, {"netData", item}});
}

void openRune(const std::shared_ptr<item::Item>& rune, RuneView view, DlgManager::Layer layer) {
    g_openDlgWithName("UITipsRunes", layer,
                      {{"configid", rune->configid},
                       {"data", rune},
                       {"isNotShowBtn", view != RuneView::Usable},
                       {"refineData", view == RuneView::Refined ? Value(true) : Value()}});
}

void openSkin(int64_t skin) {
    g_openDlgWithName("UIMyHeroSkinMax", DlgManager::_border, {{"Max", true}, {"skinid", skin}});
}

void offerSkin(int64_t itemid, int64_t held) {
    const int64_t skin = g_tab<TAB_Item>(itemid)->u_SkinID[0];
    g_openDlgWithName("UIMyHeroSkinMax", DlgManager::_window, {{"configid", skin}, {"id", held}, {"itemid", itemid}});
}

void openHeroSheet(const std::shared_ptr<hero::Hero>& hero, DlgManager::Layer layer, const OwnersThings& owners) {
    g_openDlgWithName("UISpaceHeroMessage", layer,
                      {{"heroData", hero},
                       {"item", owners.items},
                       {"totem", owners.cards},
                       {"facSkillLv", owners.facSkillLv ? Value(*owners.facSkillLv) : Value()}});
}

void openHero(const std::shared_ptr<hero::Hero>& hero, const std::vector<std::shared_ptr<hero::Hero>>& among,
              int64_t camp, const std::string& uifrom) {
    g_openDlgWithName("UIMyHero", DlgManager::_ui,
                      {{"heroData", hero},
                       {"allDatas", Value::list({among.begin(), among.end()})},
                       {"selectRaceType", camp},
                       {"uifrom", uifrom}});
}

void openLooks(Looks page, int64_t shown, DlgManager::Layer layer) {
    g_openDlgWithName("UISpaceFigure", layer,
                      {{"selectPage", int(page)}, {"configid", shown ? Value(shown) : Value()}});
}
