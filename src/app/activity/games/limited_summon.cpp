#include "app/activity/games/game_page.h"
#include "kit/amount.h"
#include "kit/choice.h"
#include "kit/cost.h"
#include "kit/follow.h"
#include "kit/goods.h"
#include "kit/prize.h"
#include "tables/local_data.h"

using namespace activity;

namespace {

const MSG_ACTIVITY_OPENSUMMON_RESP& summons() { return ActivityCache->summonData; }
void askAgain() { send(MSG_ACTIVITY_OPENSUMMON_REQ{}); }

std::vector<Goal> countBoxes() {
    std::vector<Goal> boxes;
    for (const LimitBoxData& box : summons().bostlist) {
        const int64_t place = int64_t(boxes.size()) + 1;
        boxes.push_back({place,
                         "",
                         summons().totalsummoncount,
                         box.score,
                         g_isFinishByIndex(summons().boxstatus, place),
                         {firstAward(box.reward)}});
    }
    return boxes;
}

void claimBox(const Goal& box) {
    g_submit(MSG_ACTIVITY_SUMMONBOX_REQ{.index = box.key}, [] { askAgain(); });
}

// The limited summon: a featured hero of the player's choice, paid with scrolls or with diamonds.
class UIActivityCall : public GamePage {
    struct Draw {
        const int64_t count;
        const char* const word;  // in the names of its widgets
        const size_t prices;     // where its diamond price stands in the pool's lists; the item price follows
        bool forDiamonds = false, lacksScrolls = false;
    };

    Draw one{1, "one", 0}, ten{10, "ten", 2};

    static const SummonData& pool() {
        for (const SummonData& each : summons().summlist)
            if (each.id == summons().id) return each;
        return orEmpty<SummonData>(nullptr);
    }

    static List::Pair priceOf(const Draw& draw, bool diamonds) {
        const size_t place = draw.prices + !diamonds;
        if (place >= std::min(pool().costid.size(), pool().costnum.size())) return {};
        return {pool().costid[place], pool().costnum[place]};
    }

    static bool diamondsAllow(const Draw& draw) { return summons().diamondmax - summons().diamondcount >= draw.count; }
    static bool needsDiamonds(const Draw& draw) { return !holds({priceOf(draw, false)}) && diamondsAllow(draw); }

    void uiInit() override {
        nodes["Button_details"].onTap([this] { showRules(65 /*限时召唤*/); });
        for (Draw* draw : {&one, &ten}) {
            nodes[{"Button_", draw->word, "_call"}].onTap([this, draw] { summon(*draw); });
            nodes[{"Button_refresh_", draw->word}].onTap([this, draw] {
                draw->forDiamonds = !draw->forDiamonds;
                drawPrice(*draw);
            });
        }
        for (const char* name : {"Image_floor", "Panel_hero_1"}) nodes[name].onTap([this] { selectHero(); });
        nodes["Panel_item_next"].onTap([] { showRewardBox(); });
        addReddot(nodes["Button_one_call"], [] { return summons().free == 1; }, {.dx = -20, .dy = -10});
        loopEffect(nodes["Panel_item_effect_2"], ITEM_GLOW).setScale(.6f);
        for (int number = 1; number <= 5; number++) {
            const Action up = eased(moveBy({0, 12}, 1.2), Ease::InOut),
                         down = eased(moveBy({0, -12}, 1.2), Ease::InOut);
            nodes[{"Panel_hero_", number}]["Image_mian"].run(repeat(sequence({up, down})));
        }
        drawOn<MSG_ACTIVITY_OPENSUMMON_RESP>();
        drawOnHoldings();
        askAgain();
    }

    void drawUI() override {
        drawHeading(nodes["Text_star_time"], {});
        drawHeroes();
        setRich(nodes["Text_tip"], g_getStrById(3156 /*每次召唤都有机会获得限定…*/));
        nodes["Text_num"].setText(std::max<int64_t>(pool().upcount - summons().summoncount, 0));
        showIcon(nodes["Panel_item_certain"], itemIcon(pool().upheroid));
        g_showItemTips(nodes["Panel_item_certain"], pool().upheroid);
        nodes["Text_number"].setText(
            {g_getStrById(2076 /*钻石召唤：*/), summons().diamondcount, "/", summons().diamondmax});
        const bool free = summons().free == 1;
        nodes["Image_one_free"].setVisible(free);
        for (const char* paid : {"Image_one", "Panel_one_price", "Button_refresh_one"}) nodes[paid].setVisible(!free);
        drawHeld(nodes["Image_scrolls"], nodes["Text_scrolls"], priceOf(one, false).id);
        for (Draw* draw : {&one, &ten}) {
            const bool lacked = std::exchange(draw->lacksScrolls, needsDiamonds(*draw));
            if (lacked != draw->lacksScrolls) draw->forDiamonds = draw->lacksScrolls;  // else keep the player's choice
            drawPrice(*draw);
        }
        drawNextBox(countBoxes());
    }

    // The featured hero in front, those of the other pools behind him.
    void drawHeroes() {
        std::vector<int64_t> heroes{pool().upheroid};
        for (const SummonData& other : summons().summlist)
            if (&other != &pool()) heroes.push_back(other.upheroid);
        heroes.resize(5);
        for (size_t i = 0; i < heroes.size(); i++) {
            const auto look = getHeroBaseInfo(heroes[i], 5);
            Node& image = nodes[{"Panel_hero_", i + 1}]["Image_mian"].setVisible(bool(look));
            if (look) image.setPicture({"res/icon/ActivityWishHero/activitytitlecall_", look->Icon, ".png"});
        }
        nodes["Text_hero_name"].setText(g_tab<TAB_Hero>(pool().upheroid)->s_Name);
    }

    void drawPrice(const Draw& draw) {
        const List::Pair price = priceOf(draw, draw.forDiamonds);
        nodes[{"Image_", draw.word, "_damion"}].setPicture(iconPath(g_tab<TAB_Item>(price.id)->Icon));
        Node& number = nodes[{"Text_", draw.word, "_cost"}];
        follow(
            number, [price] { return heldOf(price.id); },
            [&number, price, forDiamonds = draw.forDiamonds](int64_t held) {
                number.setText(g_getBigNumString(price.count)).setColor(costColor(!forDiamonds || held >= price.count));
            });
    }

    void drawNextBox(const std::vector<Goal>& boxes) {
        nodes["Panel_item_next"].clear();
        nodes["Panel_item_effect_1"].clear();
        if (boxes.empty()) return;
        const auto firstOrLast = [&](auto wanted) { return std::find_if(boxes.begin(), boxes.end() - 1, wanted); };
        const auto next = firstOrLast([](const Goal& box) { return !box.reached() || !box.claimed; });
        const auto shown = firstOrLast([](const Goal& box) { return box.need >= box.have || !box.claimed; });
        const int64_t from = next == boxes.begin() ? 0 : next[-1].need;
        nodes["Text_next_num"].setText(progressText(next->have, next->need));
        nodes["LoadingBar_1"].setPercent(next->reached() ? 100 : percentOf(next->have - from, next->need - from));
        showIcon(nodes["Panel_item_next"], itemIcon(shown->rewards[0]));
        if (anyClaimable(boxes)) loopEffect(nodes["Panel_item_effect_1"], ITEM_GLOW).setScale(.7f);
    }

    static void showRewardBox() {
        for (const Goal& box : countBoxes())
            if (box.claimable()) return claimBox(box);
        g_openDlgWithName("UIActivityCallReward");
    }

    void summon(const Draw& draw) {
        if (draw.count == 1 && summons().free == 1) {
            if (holdsOr(Short::Offer, {})) request(1, {SENIOR_SCROLL, 1});  // the server takes nothing for it
            return;
        }
        if (draw.forDiamonds && !diamondsAllow(draw)) return g_showTipsById(3167 /*今日钻石召唤次数已用完*/);
        List::Pair price = priceOf(draw, draw.forDiamonds);
        if (!draw.forDiamonds && draw.count == 1) price.count = 1;
        if (holdsOr(Short::Offer, {price})) request(draw.count, price);
    }

    void request(int64_t count, List::Pair price) {
        submit(MSG_ACTIVITY_SUMMON_REQ{.count = count, .costid = price.id, .costnum = price.count},
               [](const MSG_ACTIVITY_SUMMON_RESP& answer) {
                   g_award(answer.award);
                   askAgain();
               },
               {.alone = true, .costs = true});
    }

    void selectHero() {
        std::vector<Value> heroes;
        size_t selected = 0;
        for (const SummonData& each : summons().summlist) {
            heroes.push_back(each.upheroid);
            if (&each == &pool()) selected = heroes.size();
        }
        const auto chosen = bound([this](const Value& place) { changeUpHero(size_t(place.toInt())); });
        g_openDlgWithName("UIActivityCallChoice", DlgManager::_window,
                          {{"heroConfigids", Value::list(heroes)},
                           {"selectIndex", selected},
                           {"func", [chosen](const Value& place) { chosen(place); }}});
    }

    void changeUpHero(size_t place) {
        constexpr int64_t CHANGE = 176;
        if (place < 1 || place > summons().summlist.size()) return;
        const auto changed = [this] {
            playEffect(nodes["Panel_change_effect"], CHANGE);
            askAgain();
        };
        submit(MSG_ACTIVITY_SELECTSUMMON_REQ{.id = summons().summlist[place - 1].id}, changed,
               {.toast = 1969 /*更换成功*/});
    }
};
SCREEN(UIActivityCall)

// The player chooses one of `heroConfigids`; the one at `selectIndex` (from 1) is preselected. `func` gets the place of
// the chosen one.
class UIActivityCallChoice : public UIBase {
    const std::vector<Value> heroes = _args["heroConfigids"].items();
    const Value func = _args["func"];
    Choice choice;

    void onInit() override {
        choice.choose(_args["selectIndex"].toInt());
        nodes["ListView_hero"].fill(heroes, [this](Node& cell, const Value& hero, int index) {
            showIcon(cell["Panel_item"], itemIcon(hero.toInt()));
            cell["Text_name"].setText(g_tab<TAB_Hero>(hero.toInt())->s_Name);
            choice.add(cell, index + 1);
        });
        nodes["Button_Close"].onTap([this] { close(); });
        nodes["Button_Sure"].onTap([this] {
            if (!choice.value()) return g_showTipsById(1998 /*请先做出选择*/);
            func.call(choice.value());
            close();
        });
    }
};
SCREEN(UIActivityCallChoice)
SAMPLE(UIActivityCallChoice, {{"heroConfigids", Value::list({12516, 22516, 32516, 41511, 51502})}, {"selectIndex", 2}})

// The five boxes for the number of draws.
class UIActivityCallReward : public UIBase {
    void onInit() override {
        drawOn<MSG_ACTIVITY_OPENSUMMON_RESP>();
        drawUI();
    }

    void drawUI() override {
        const std::vector<float> marks = {10, 30, 52, 74, 100};
        const std::vector<Goal> boxes = countBoxes();
        std::vector<int64_t> needs;
        for (size_t i = 0; i < marks.size(); i++) {
            Node& cell = nodes[{"Panel_item_", i + 1}].setVisible(i < boxes.size());
            if (i >= boxes.size()) continue;
            const Goal& box = boxes[i];
            drawPrize(cell, box.rewards[0], prizeState(box.reached(), box.claimed), [box] { claimBox(box); });
            cell[{"Text_score_", i + 1}].setText(box.need);
            needs.push_back(box.need);
        }
        nodes["Text_total"].setText(summons().totalsummoncount);
        nodes["LoadingBar_prog"].setPercent(barPercent(summons().totalsummoncount, needs, marks));
    }
};
SCREEN(UIActivityCallReward)
}  // namespace
