#include "cache/CardCache.h"
#include "cache/roster.h"
#include "cache/treasures.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/cards.h"
#include "kit/detail_popup.h"
#include "kit/hero_view.h"
#include "kit/openers.h"
#include "kit/skill_icon.h"
#include "tables/hero.h"
#include "tables/skill.h"

namespace {
// Anybody's hero with all that it wears, to be looked at. Opened with `heroData`; `item` and `totem` are its owner's
// items and cards. Without them the player's own are used. A shared hero adds its owner's `facSkillLv`.
class UISpaceHeroMessage : public UIBase {
    const HeroPtr hero = _args["heroData"].to<hero::Hero>();
    const Value items = _args["item"];
    const std::vector<totem::Totem> cards = *_args["totem"].to<std::vector<totem::Totem>>();
    const Value facSkillLv = _args["facSkillLv"];

    void onInit() override {
        drawHero(nodes, heroView(*hero));
        nodes["Button_culture_mark"].onTap([this] { mark(); });
        nodes["Text_296"].setVisible(hero->learn_skill.empty());
        for (int64_t slot = 1; slot <= 3; slot++) drawLearnedSkill(slot);
        for (int64_t slot = 1; slot <= 4; slot++) drawPiece(slot);
        for (int64_t slot = 1; slot <= 2; slot++) drawRune(slot);
        drawCard();
        drawTreasures();
    }

    void mark() { openAttributes(hero, facSkillLv ? std::optional(facSkillLv.toInt()) : std::nullopt); }

    static void wear(Node& slot, std::unique_ptr<Node> icon, const char* popup, const Value& details) {
        showIcon(slot["Panel_item"], std::move(icon));
        slot.onTap([popup, details] { g_openDlgWithName(popup, DlgManager::_border, details.offered()); });
    }

    void drawLearnedSkill(int64_t index) {
        Node& slot = nodes[{"Image_gifskill_bg_", index}].setVisible(!hero->learn_skill.empty());
        const auto skill = g_tab<TAB_Skill>(inSlot(hero->learn_skill, index));
        if (!skill) return;
        auto icon = skillIcon(skill->id);
        icon->onTap(nullptr).setTouchable(false);
        (*icon)["Text_lv"].setText(skill->Level);
        if (marlo()) (*icon)["Image_bg"].setPicture("quality_bg_3.png");
        wear(slot, std::move(icon), "UITipsSkill", Value::list({skill->id, skill->Level}));
    }

    void drawPiece(int64_t index) {
        const int64_t configid = inSlot(hero->equip_hole, index);
        if (!configid) return;
        wear(nodes[{"Panel_equip_", index}], itemIcon(configid), "UITipsEquip",
             {{"configid", configid}, {"hero", {{"equipIndex", index}, {"heroData", hero}}}});
    }

    void drawRune(int64_t index) {
        const List need = g_tab<TAB_Hero>(hero->configid)->u_Rune[size_t(index) - 1];  // {type, level, star}
        const auto rune = std::make_shared<item::Item>(wornItem(inSlot(hero->rune_hole, index), items));
        if (!need.size() || hero->lv < need[1] || hero->star < need[2] || !rune->configid) return;
        wear(nodes[{"Panel_equip_sp_", index}], itemIcon(rune->configid), "UITipsRunes",
             {{"configid", rune->configid}, {"data", rune}});
    }

    totem::Totem carriedCard() const {
        if (cards.empty()) return CardCache->getCard(hero->totemid);
        for (const totem::Totem& card : cards)
            if (card.configid == hero->totemid) return card;
        return {.configid = hero->totemid, .lv = 1, .grade = 1};
    }

    void drawCard() {
        Node& slot = nodes["Panel_card_1"].setVisible(!g_is_ios_check);
        if (g_is_ios_check || !hero->totemid) return;
        const totem::Totem card = carriedCard();
        showIcon(slot["Panel_item"], cardIcon(card));
        slot["Image_level_bg"].setVisible(true)["Text_level"].setText(levelText(card.lv));
        slot.onTap([card] { openCardDetails(card); });
    }

    void drawTreasures() {
        constexpr int64_t FROM_STAR = 6;
        nodes["Panel_treasure"].setVisible(hero->star >= FROM_STAR);
        std::vector<int64_t> worn;
        for (int64_t index = 1; index <= 4; index++) {
            const auto treasure = std::make_shared<item::Item>(wornItem(inSlot(hero->treasure_hole, index), items));
            if (!treasure->configid) continue;
            worn.push_back(treasure->configid);
            wear(nodes[{"Button_equ_", index}], itemIcon(treasure->configid), "UITipsTreasure",
                 {{"configid", treasure->configid},
                  {"data", treasure},
                  {"heroData", hero},
                  {"item", items},
                  {"uiFrom", "no"}});
        }
        const std::vector<ActiveSuit> suits = activeSuits(worn);
        nodes["Text_nothing"].setVisible(suits.empty());
        nodes["Text_ active"].setVisible(!suits.empty()).setText(activeSuitCaption());
        for (size_t i = 0; i < std::min<size_t>(suits.size(), 2); i++) {
            Node& line = nodes[{"Image_suit_bg_", i + 1}].setVisible(true);
            line.role("picture")->setPicture(suitPicture(suits[i].kind));
            line.role("line")->setText(activeSuitLine(suits[i]));
        }
    }
};

Value sample() {
    const hero::Hero hero{
        .configid = 11512,
        .lv = 250,
        .fight = 286540,
        .star = 10,
        .breaklv = 5,
        .totemid = 1701101,
        .treasure_hole = {2, 3, 4, 5},
        .rune_hole = {1, 0},
        .equip_hole = {1400101, 1400201, 0, 1400401},
        .fixed_skill = {{.unlock = 1, .lv = 3}, {.unlock = 1, .lv = 3}, {.unlock = 1, .lv = 2}, {.unlock = 0, .lv = 0}},
        .learn_skill = {6109011, 0, 0},
        .attribute = {{.id = 18, .value = 182400},
                      {.id = 19, .value = 21350},
                      {.id = 20, .value = 3120},
                      {.id = 21, .value = 1180}}};
    const std::vector<item::Item> items{{.id = 1, .configid = 1401113},
                                        {.id = 2, .configid = 101331},
                                        {.id = 3, .configid = 101332},
                                        {.id = 4, .configid = 102233},
                                        {.id = 5, .configid = 102234}};
    return {{"heroData", copyOf(hero)}, {"item", std::make_shared<std::vector<item::Item>>(items)}};
}
}  // namespace
SAMPLE(UISpaceHeroMessage, sample())
SCREEN(UISpaceHeroMessage)
