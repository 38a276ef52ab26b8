#include "app/heroes/UIEquipSoul.h"

#include "cache/HeroCache.h"
#include "cache/ItemCache.h"
#include "cache/roster.h"
#include "frame/frame.h"
#include "kit/camp_strip.h"
#include "kit/hero_widgets.h"
#include "kit/icon.h"
#include "kit/items.h"
#include "kit/openers.h"
#include "kit/popups.h"
#include "kit/rich_text.h"
#include "kit/skill_icon.h"
#include "kit/slots.h"
#include "tables/hero.h"
#include "tables/local_data.h"

std::unique_ptr<Node> soulIcon(const Soul& soul) {
    return soul.piece ? itemIcon(soul.piece, {.soulLv = soul.level >= 1 ? soul.level : -1}) : nullptr;
}

HeroPtr sampleSoulHero() {
    return sampleHero([](hero::Hero& hero) {
        hero.equip_hole = {1400114, 1400213, 1400312, 0};
        hero.soul_hole = {2, 1, -1, -1};
        hero.fixed_skill = {
            {.unlock = 0, .lv = 5}, {.unlock = 0, .lv = 4}, {.unlock = 0, .lv = 3}, {.unlock = 0, .lv = 3}};
    });
}

namespace {
// Opens, raises and resets the souls of the four equipment slots of `heroData`.
class UIEquipSoul : public UIBase, public SoulForge {
    HeroPtr hero = _args["heroData"].to<hero::Hero>();
    SlotRow slots{nodes, "Panel_equip_", Soul::SLOTS, [this](int64_t tapped, Slot::State) { select(tapped); }};
    int64_t slot = 1;
    Picks feed;  // one at most

    void onInit() override {
        nodes["Text_name"].setText(g_tab<TAB_Hero>(hero->configid)->s_Name);
        nodes["Image_race"].setPicture(campMark(campOf(*hero)));
        g_setStar(nodes["Panel_main_star"], hero->star);
        standHero(nodes["Panel_draw"], hero->configid, hero->star, hero->skinid, .6f);

        nodes["Button_details"].onTap([] { g_openRule(36 /*装备之魂*/); });
        nodes["Button_preview"].onTap([this] { preview(); });
        nodes["Panel_feed"].onTap([this] { chooseFeed(); });
        nodes["Button_lock"].onTap([this] { openSoul(); });
        nodes["Button_level"].onTap([this] { raise(); });
        nodes["Button_reset"].onTap([this] { askToReset(); });
        on([this](const hero::MSG_HERO_ATTACH_EQUIPMENT_RESP&) { refresh(); });
        on([this](const hero::MSG_HERO_DETTACH_EQUIPMENT_RESP&) { refresh(); });
        drawOn<hero::MSG_HERO_ATTACH_RUNE_RESP, hero::MSG_HERO_DETTACH_RUNE_RESP, hero::MSG_HERO_UPDATE_RESP>();
        drawUI();
    }

    Soul soul() const { return {*hero, slot}; }

    void refresh() {
        if (const HeroPtr live = HeroCache->getHeroInfo(hero->id)) hero = live;
        feed.clear();
        drawUI();
    }

    void select(int64_t tapped) {
        if (tapped == slot) {
            if (soul().piece)
                openWornPiece(soul().piece, hero, tapped);
            else
                choosePiece(hero, tapped);
        }
        slot = tapped;
        feed.clear();
        drawUI();
    }

    void choseLockHero(const Picked& chosen) override {
        feed = {chosen};
        drawUI();
    }

    void drawUI() override {
        for (int64_t i = 1; i <= Soul::SLOTS; i++) {
            slots.draw(i, Slot::holding(soulIcon({*hero, i})));
            slots[i]["Image_select"].setVisible(i == slot);
            addReddot(slots[i], [id = hero->id, index = i] { return HeroCache->reddotDoSoul(id, index); },
                      {.dx = -6, .dy = -6});
        }
        const Soul shown = soul();
        const bool full = shown.isFull(), closed = !full && shown.level == Soul::CLOSED, open = !full && !closed;
        for (const char* name : {"Panel_cost", "Panel_skill_up", "Button_level"}) nodes[name].setVisible(open);
        for (const char* name : {"Panel_locked", "Button_lock"}) nodes[name].setVisible(closed);
        nodes["Panel_max_skill"].setVisible(!open);
        nodes["Text_max"].setVisible(full);
        nodes["Button_reset"].setVisible(shown.level >= 1);
        nodes["Button_level"].setBright(shown.piece);
        nodes["Text_lv"].setText(levelText(shown.level));
        for (const char* name : {"Text_casting", "Text_caste_skill", "Text_next_skill", "Text_lock", "Text_tips"})
            nodes[name].setVisible(false);
        if (full) drawFull(shown);
        if (closed) drawClosed(shown);
        if (open) drawOpen(shown);
    }

    static std::string levelText(int64_t level) {
        if (level == Soul::CLOSED) return g_getStrById(169 /*未开启*/);
        return level == 0 ? g_getStrById(1593 /*未激活*/) : g_getStrById(1319 /*魂%s级*/, {level});
    }

    void skillLine(const char* label, TextId text, const Soul& soul, int64_t level) {
        const std::string_view skill = skillAtLevel(soul.group, soul.skillLevel)->s_Name;
        setRich(nodes[label].setVisible(true), g_getStrById(text, {skill, level}));
    }

    void lockLine(int64_t quality, int64_t star) {
        const std::string needed = g_getStrById(1320 /*需要%s%s星以上的装备*/,
                                                {g_getStrById(77 /*绿色*/ + quality - 1), std::max<int64_t>(star, 1)});
        nodes["Text_lock"].setVisible(true).setText(needed);
    }

    static std::string whyNotRaised(const Soul& soul) {  // "" if the worn piece is good enough for the next level
        if (!soul.hasFinePiece()) return g_getStrById(1599 /*需要红色以上品质的装备*/);
        return soul.next && !soul.meets(*soul.next) ? g_getStrById(1598 /*需要%s星以上的装备*/, {soul.next->EffStar})
                                                    : "";
    }

    void tipsLine(const Soul& soul) {
        const std::string reason = whyNotRaised(soul);
        nodes["Text_tips"].setVisible(!reason.empty()).setText(reason);
    }

    void drawFull(const Soul& soul) {
        showIcon(nodes["Panel_max_skill"], skillIcon(soul.group, {.lv = soul.skillLevel}));
        skillLine("Text_casting", 1321 /*%s %s级*/, soul, soul.skillLevel);
        if (!soul.now || soul.meets(*soul.now)) return;
        lockLine(soul.now->EffQuality, soul.now->EffStar);
        tipsLine(soul);
    }

    void drawOpen(const Soul& soul) {
        showIcon(nodes["Panel_now_skill"], skillIcon(soul.group, {.lv = soul.skillLevel}));
        showIcon(nodes["Panel_next_skill"], skillIcon(soul.group, {.lv = soul.skillLevel + 1}));
        if (soul.level == 0) {
            skillLine("Text_casting", 1594 /*激活后获得：%s %s级*/, soul, soul.skillLevel + 1);
        } else {
            skillLine("Text_caste_skill", 1321 /*%s %s级*/, soul, soul.skillLevel);
            skillLine("Text_next_skill", 1322 /*下一级：%s %s级*/, soul, soul.skillLevel + 1);
        }
        Cost price = soul.now->u_Cost.pairs();
        price.resize(std::min<size_t>(price.size(), 2));
        drawCost(nodes["Panel_cost"], price);
        if (!soul.next) return;
        if (soul.level > 0 && !soul.meets(*soul.now)) lockLine(soul.next->EffQuality, soul.now->EffStar);
        tipsLine(soul);
    }

    void drawClosed(const Soul& soul) {
        showIcon(nodes["Panel_max_skill"], skillIcon(soul.group, {.lv = soul.skillLevel, .dark = true}));
        setRich(nodes["Text_casting"].setVisible(true), g_getStrById(1560 /*开启装备之魂，可提升这个…*/));
        nodes["Image_race_type"].setPicture(campMark(campOf(*hero)));
        g_setStar(nodes["Panel_star"], soul.opening()->u_Cost[0][1]);
        nodes["Button_lock"].setBright(soul.hasFinePiece()).setDot(soul.hasFinePiece() && !feed.empty(), -10, -6);

        std::unique_ptr<Node> icon = feedIcon();
        const bool available = HeroCache->checkRaceHeroRedDot(hero->id, slot);
        nodes["Panel_addbg"].setVisible(!icon).setDot(soul.hasFinePiece() && available, -6, -6);
        nodes["Panel_heroitem"].clear();
        if (icon) showIcon(nodes["Panel_heroitem"], std::move(icon));
    }

    std::unique_ptr<Node> feedIcon() const {
        if (feed.empty()) return nullptr;
        if (const HeroPtr fed = HeroCache->getHeroInfo(feed[0].id); fed && feed[0].isHero()) return heroIcon(*fed);
        const ItemPtr stack = ItemCache->getItemInfo(feed[0].id);
        return stack ? itemIcon(stack->configid, 1) : nullptr;
    }

    void preview() {
        std::vector<Value> ids;
        for (const TAB_Skill* row : soul().skillRows()) ids.emplace_back(row->id);
        g_openDlgWithName("UIEquipSoulTip", DlgManager::_border, {{"data", Value::list(ids)}, {"lv", soul().level}});
    }

    void chooseFeed() {
        const List need = soul().opening()->u_Cost[0];
        g_openDlgWithName("UIEquilSoulSelect", DlgManager::_border,
                          {{"data", Value::list({int64_t(need[0]), int64_t(need[1])})},
                           {"lockHero", std::make_shared<Picks>(feed)},
                           {"id", hero->id}});
    }

    void openSoul() {
        if (feed.empty()) return g_showTipsById(1561 /*请先选择素材*/);
        if (!soul().hasFinePiece()) return g_showTipsById(1562 /*请先穿戴红色以上品质的装…*/);
        const auto opened = [this, before = soul()](const hero::MSG_HERO_OPEN_SOUL_RESP& answer) {
            refresh();
            g_award(answer.award);
            g_openDlgWithName(
                "UISkillActivate", DlgManager::_window,
                {{"skillInfo", skillAtLevel(before.group, 1)->id}, {"_type", 1}, {"data", before.opening()->id}});
        };
        submit(hero::MSG_HERO_OPEN_SOUL_REQ{.heroid = hero->id, .position = slot, .cost = costOf({feed})}, opened,
               {.alone = true, .costs = true});
    }

    void raise() {
        const Soul raised = soul();
        if (const std::string reason = whyNotRaised(raised); !reason.empty()) return g_openTips(reason);
        if (!raised.now || !raised.next || !holdsOr(Short::Offer, raised.now->u_Cost.pairs())) return;
        const auto shown = [this, index = slot] {
            refresh();
            g_openDlgWithName("UIEquipSoulUp", DlgManager::_border, {{"data", hero}, {"index", index}});
        };
        submit(hero::MSG_HERO_UPLEVEL_SOUL_REQ{.heroid = hero->id, .position = slot}, shown, {.costs = true});
    }

    void askToReset() {
        const Cost price = soul().now->u_Recast.pairs();
        const List::Pair named = price.empty() ? List::Pair{} : price[0];
        const auto reset = [this, price, index = slot] {
            if (!holdsOr(Short::Offer, price)) return;
            submit(hero::MSG_HERO_RESET_SOUL_REQ{.heroid = hero->id, .position = index},
                   [this](const hero::MSG_HERO_RESET_SOUL_RESP& answer) {
                       refresh();
                       g_award(answer.award);
                   });
        };
        confirm(g_getStrById(1326 /*重置需要消耗%s%s，升级材料…*/, {named.id, named.count}), reset,
                {.rich = true, .seconds = 3});
    }
};
}  // namespace
SAMPLE(UIEquipSoul, {{"heroData", sampleSoulHero()}})
SCREEN(UIEquipSoul)
