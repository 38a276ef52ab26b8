// The wish summon, the choice of its hero, and the gifts for the number of its draws.
#include "app/activity/games/game_page.h"
#include "cache/activity_rules.h"
#include "kit/amount.h"
#include "kit/cost.h"
#include "kit/hero_view.h"
#include "kit/offer.h"
#include "kit/popups.h"
#include "kit/prize.h"
#include "kit/stand.h"
#include "tables/local_data.h"

namespace {
using namespace wishSummon;

int64_t heroOf(const Rule& candidate) { return conditionOf(candidate, HERO); }
int64_t shapeOf(const Rule& candidate) { return getHeroBaseInfo(heroOf(candidate))->RoleShapesID; }
std::string_view nameOf(const Rule& candidate) { return g_tab<TAB_Hero>(heroOf(candidate))->s_Name; }

// The draws, with the hero that the player has wished for.
class UIActivityWishHero : public GamePage {
    Rule wished() const { return ruleOf(CANDIDATE, size_t(ruleOf(WISHED).progress - 1)); }
    int64_t drawItem() const { return conditionOf(ruleOf(DRAW), DRAW_ITEM); }

    void uiInit() override {
        nodes["Button_question"].onTap([this] { showOwnRules(); });
        nodes["Button_one"].onTap([this] { draw(ruleOf(DRAW)); });
        nodes["Button_ten"].onTap([this] { draw(ruleOf(DRAW, 1)); });
        nodes["Button_add"].onTap([this] { g_showItemNotEnough(drawItem()); });
        for (const char* name : {"Button_refresh", "Image_small_hero"})
            nodes[name].onTap([this] {
                g_openDlgWithName("UIActivityHeroSelect", DlgManager::_window, {{"gmid", gmid}});
            });
        nodes["Button_look_reward"].onTap([this] {
            const auto award = std::make_shared<std::vector<item::Award>>(awardsOf(wished().award));
            g_openDlgWithName("UIActivityHeroReward", DlgManager::_window, {{"award", award}});
        });
        nodes["Button_hero_preview"].onTap([this] {
            openHandbook(getHeroBaseInfo(heroOf(wished()))->id, DlgManager::_ui, ABOVE_ALL, aviewbase);
            g_closeActivityView();
        });
        drawOnHoldings();
    }

    void drawUI() override {
        const Rule hero = wished();
        drawHeading(nodes["Text_time"]);
        drawHolding(nodes["Image_item"], nodes["Text_score"], drawItem());
        drawPrice(nodes["Button_one"], {drawItem(), conditionOf(ruleOf(DRAW), DRAW_PRICE)});
        drawPrice(nodes["Button_ten"], {drawItem(), conditionOf(ruleOf(DRAW, 1), DRAW_PRICE)});
        nodes["Text_must_reward"].setText({"再召唤", conditionOf(hero) - hero.progress, "次必得心愿英雄"});
        nodes["Text_earth_hero"].setText(nameOf(hero));
        nodes["Image_small_hero"].setPicture({"res/icon/ActivityWishHero/activitywishhero_", shapeOf(hero), ".png"});
        const Words portrait{"res/icon/HeroSee/herosee_", shapeOf(hero), ".png"};
        if (Node& image = nodes["Image_hero"]; image.picture() != portrait.text)
            image.setPicture(portrait).setOpacity(0).run(fadeTo(1, .5));
        offerLocalReport(nodes["Button_play"], drawItem());
    }

    void draw(const Rule& rule) {
        if (holdsOr(Short::Offer, {{conditionOf(rule, DRAW_ITEM), conditionOf(rule, DRAW_PRICE)}}))
            operateThen(rule, {}, [](const Operated& answer) { g_award(answer.award); });
    }
};
SCREEN(UIActivityWishHero)

// The player chooses the hero that he wishes for. Each change has a price.
class UIActivityHeroSelect : public GamePage {
    int64_t highlighted = 0;  // among the candidates, from 1; at first the wished one

    int64_t candidates() const { return int64_t(reader->rulesOf(CANDIDATE).size()); }
    Rule shown() const { return ruleOf(CANDIDATE, size_t(highlighted - 1)); }

    void uiInit() override {
        nodes["Button_left"].onTap([this] { highlight(highlighted > 1 ? highlighted - 1 : candidates()); });
        nodes["Button_right"].onTap([this] { highlight(highlighted < candidates() ? highlighted + 1 : 1); });
        nodes["Button_look_over"].onTap([this] { previewHero(heroOf(shown())); });
        nodes["Button_change"].onTap([this] { change(ruleOf(CHANGE)); });
    }

    void drawUI() override {
        const Rule price = ruleOf(CHANGE);
        nodes["Image_item"].setPicture(iconPath(g_tab<TAB_Item>(conditionOf(price, CHANGE_ITEM))->Icon));
        nodes["Text_number"].setText(conditionOf(price, CHANGE_PRICE));
        highlight(within(highlighted ? highlighted : ruleOf(WISHED).progress, 1, candidates()));
    }

    void highlight(int64_t place) {
        constexpr Color WHITE{255, 255, 255}, GREY{88, 87, 86};
        highlighted = place;
        nodes["Text_name"].setText(nameOf(shown()));
        nodes["Text_look_over_1"].setText(g_tab<TAB_Hero>(heroOf(shown()))->s_HeroTypeInfo);
        standBody(nodes["Panel_hero_effect"], shapeOf(shown()), .5f);
        nodes["ListView_heros"].fill(
            reader->rulesOf(CANDIDATE), [=, this](Node& cell, const Rule& candidate, int index) {
                cell["Image_hero"].setPicture({"res/icon/HeroRoundHead/heroroundhead_", shapeOf(candidate), ".png"});
                cell["Image_hero"].setColor(index + 1 == place ? WHITE : GREY);
                cell["Text_hero"].setText(nameOf(candidate));
                cell.onTap([this, index] { highlight(index + 1); });
            });
    }

    void change(const Rule& price) {
        const int64_t item = conditionOf(price, CHANGE_ITEM), count = conditionOf(price, CHANGE_PRICE);
        if (!holdsOr(Short::Offer, {{item, count}})) return;
        const auto send = [this, price, place = highlighted] {
            operateThen(price, {place}, [this](const Operated&) { close(); });
        };
        confirm(
            g_getStrById(2806 /*是否花费%s%s，将心愿英雄换…*/, {g_tab<TAB_Item>(item)->Icon, count, nameOf(shown())}),
            send, {.rich = true});
    }
};
SCREEN(UIActivityHeroSelect)
SAMPLE(UIActivityHeroSelect, {{"guide", true}, {"activityid", activities::WishSummon}})

// The gifts for the number of draws: each step gives a prize and unlocks a purchase.
class UIActivityWishGift : public GamePage {
    static constexpr size_t GIFT = 3;  // the condition that names the purchase

    void uiInit() override {
        constexpr size_t PANELS = 4;
        nodes["Button_question"].onTap([this] { showOwnRules(); });
        setRich(nodes["Text_tips"], g_getStrById(2811 /*许愿次数越多，解锁的礼包…*/));
        const std::vector<Rule> heroes = orEmpty(findActivity({activities::WishSummon}).get()).rulesOf(CANDIDATE);
        for (size_t i = 0; i < std::min(heroes.size(), PANELS); i++)
            standBody(nodes[{"Panel_hero_", i + 1}], shapeOf(heroes[i]), .26f);
    }

    void updateItem(const activity::MSG_ACTIVITY_ONREWARD_RESP& answer) override {
        Rule* const gift = reader->ruleAt(answer.index);
        if (gift && gift->ruletype == RULE_1035) gift->progress = conditionOf(*gift);  // until the next record
        drawUI();
    }

    void drawUI() override {
        drawHeading(nodes["Text_time"], {});
        std::vector<Rule> steps = reader->rulesOf(RULE_1061);
        std::sort(steps.begin(), steps.end(), g_sort_table_min(&Rule::index));
        nodes["ListView_gifts"].fill(steps, [this](Node& row, const Rule& step) { drawStep(row, step); });
    }

    void drawStep(Node& row, const Rule& step) {
        const auto counted = [](const Rule& rule) { return Words{"(", rule.progress, "/", conditionOf(rule), ")"}; };
        const Rule gift = orEmpty(reader->ruleAt(conditionOf(step, GIFT)));
        row["Text_buy"].setText(step.describe);
        row["Text_buy_1"].setText(counted(step));
        row["Text_buy_3"].setText(limitText(gift.progress, conditionOf(gift)));
        drawPrize(row["Panel_gift_icon"], firstAward(step.award), prizeState(reached(step), claimed(step)),
                  [this, step] { claim(step); });
        row["Image_lockSS"].setVisible(!reached(step));
        showRewards(row["ListView_reward"], awardsOf(gift.award));
        drawOffer(row["Button_buy"], row["Text_qian"], offerOf(gift, saleEnd(*reader)));
        if (!reached(step)) row["Button_buy"].setGrey(true);  // still tappable: the server decides if it is unlocked
    }
};
SCREEN(UIActivityWishGift)
}  // namespace
