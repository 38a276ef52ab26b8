#include "app/activity/games/game_page.h"
#include "cache/activity_rules.h"
#include "kit/choice.h"
#include "kit/cost.h"
#include "kit/openers.h"
#include "platform/clips/clip_player.h"

namespace {
using namespace prizeLottery;

bool isCandidate(const Rule& rule) { return rule.ruletype == PRIZE && conditionOf(rule, CANDIDATE) == 1; }

const Rule* bigPrizeOf(const ActivityRecord& record) {
    const int64_t index = orEmpty(record.firstRule(CHOSEN)).progress;
    const Rule* const chosen = index ? record.ruleAt(index) : nullptr;
    return chosen && isCandidate(*chosen) ? chosen : nullptr;
}

std::vector<Rule> poolOf(const ActivityRecord& record) {  // all prizes, also drawn ones; the big prize comes first
    std::vector<Rule> pool;
    if (const Rule* big = bigPrizeOf(record)) pool.push_back(*big);
    for (const Rule& prize : record.rulesOf(PRIZE))
        if (!isCandidate(prize)) pool.push_back(prize);
    return pool;
}

// A pool that shrinks with every draw, with one big prize of the player's choice in it.
class UIActivityArtifactGift : public GamePage {
public:
    void ChoseItem(int64_t index) {
        if (index) operateThen(ruleOf(CHOSEN), {index}, [this](const Operated&) { shake("animation_4"); });
    }

private:
    static constexpr int64_t BOX = 161;
    Node& _box = loopEffect(nodes["Panel_box_effect"], BOX, "animation_1");
    std::vector<item::Award> _prizes;  // drawn, but not shown yet

    Rule drawRule(bool single) const {
        for (const Rule& rule : reader->rulesOf(DRAW))
            if ((conditionOf(rule, DRAWS) == 1) == single) return rule;
        return {};
    }

    int64_t costItem() const { return conditionOf(drawRule(true), ITEM); }
    bool bigPrizeDrawn() const { return orEmpty(bigPrizeOf(*reader)).progress; }

    std::vector<Rule> prizesLeft() const {
        std::vector<Rule> left;
        for (const Rule& prize : poolOf(*reader))
            if (!prize.progress) left.push_back(prize);
        return left;
    }

    bool hasEnoughFor(const Rule& rule) const { return int64_t(prizesLeft().size()) >= conditionOf(rule, DRAWS); }

    void uiInit() override {
        nodes["Button_once"].onTap([this] { draw(drawRule(true)); });
        nodes["Button_five_times"].onTap([this] { draw(drawRule(false)); });
        nodes["Button_reset"].onTap(
            [this] { confirm(g_getStrById(2437 /*重置后奖池恢复，必得大奖…*/), [this] { operate(ruleOf(RESET)); }); });
        nodes["Button_add"].onTap([this] { g_showItemNotEnough(costItem()); });
        nodes["Button_question"].onTap([this] { openOnRecord("UIActivityArtifactGiftShow"); });
        nodes["Image_item_bg"].onTap([this] { openOnRecord("UIActivityArtifactChoose"); });
        drawOnHoldings();
    }

    void openOnRecord(const char* popup) { g_openDlgWithName(popup, DlgManager::_window, {{"data", reader}}); }

    void onTuichu() override {
        constexpr size_t MANY = 10;
        if (_prizes.empty()) return;
        if (_prizes.size() >= MANY)
            showManyAwards(_prizes);
        else
            g_award(_prizes);
    }

    void drawUI() override {
        drawHeading(nodes["Text_last_time"], {});
        nodes["Text_title"].setPicture(
            {"res/icon/ActivityArtifact/activityartifact_gift_", activityid, "_", reader->picture, ".png"});
        drawHolding(nodes["Image_tubiao"], nodes["Text_score"], costItem());
        nodes["Text_once"].setText(g_getStrById(2378 /*抽1次*/));
        nodes["Text_five_times"].setText(g_getStrById(2379 /*抽5次*/));
        drawPrice(nodes["Button_once"], priceOf(drawRule(true)));
        drawPrice(nodes["Button_five_times"], priceOf(drawRule(false)));
        nodes["Button_five_times"].setGrey(!hasEnoughFor(drawRule(false)));
        drawBigPrize();
        nodes["ListView_things"].fill(prizesLeft(), [](Node& cell, const Rule& prize) {
            drawItemSlot(cell["Panel_reward"], firstAward(prize.award));
            cell["Image_reward"].setVisible(isCandidate(prize));
        });
    }

    void drawBigPrize() {
        const Rule* const big = bigPrizeOf(*reader);
        const Rule guarantee = ruleOf(GUARANTEE);
        nodes["Panel_item_show"].clear();
        if (big) showIcon(nodes["Panel_item_show"], itemIcon(firstAward(big->award)));
        nodes["Button_add_chose"].setVisible(!big);
        nodes["Image_33"].setVisible(bigPrizeDrawn());
        nodes["Image_item_bg"].setTouchable(!bigPrizeDrawn());
        const TextId text = !big              ? 2436 /*选择大奖后开始抽取*/
                            : bigPrizeDrawn() ? 2442 /*大奖已抽到*/
                                              : 2376 /*再抽%s次必得大奖*/;
        nodes["Text_must"].setText(g_getStrById(text, {conditionOf(guarantee) - guarantee.progress}));
    }

    static List::Pair priceOf(const Rule& rule) { return {conditionOf(rule, ITEM), conditionOf(rule, PRICE)}; }

    void draw(const Rule& rule) {
        if (isOperating() || !_prizes.empty() || !hasEnoughFor(rule)) return;
        if (!bigPrizeOf(*reader)) return g_showTipsById(2435 /*请先选择一份大奖*/);
        if (!holdsOr(Short::Offer, {priceOf(rule)})) return;
        const auto send = [this, rule] {
            operateThen(rule, {}, [this](const Operated& answer) { reveal(answer.award); });
        };
        if (bigPrizeDrawn())
            confirm(g_getStrById(2438 /*大奖已经抽到，确定继续抽…*/), send);
        else
            send();
    }

    void reveal(const std::vector<item::Award>& drawn) {
        if (drawn.empty()) return;
        _prizes = drawn;
        shake("animation_2");
        delayFunc([this] { g_award(std::exchange(_prizes, {})); }, 1);
    }

    void shake(const char* clip) {
        ClipPlayer::of(_box)->play(clip).queue("animation_1", true);
        nodes["Image_box"].run(
            sequence({repeat(sequence({rotateTo(-9, .08), rotateTo(9, .08)}), 4), rotateTo(0, .08)}));
    }
};
SCREEN(UIActivityArtifactGift)

// The candidates for the big prize, equal ones in one cell. Opened with `data`, the lottery's record.
class UIActivityArtifactChoose : public UIBase {
    struct Group {
        item::Award prize;
        std::vector<int64_t> left;  // the indexes of those not yet drawn
    };

    const ActivityPtr record = _args["data"].to<ActivityRecord>();
    Choice choice;

    std::vector<Group> groups() const {
        std::vector<Group> all;
        std::map<int64_t, size_t> latest;  // by item
        for (const Rule& rule : record->rule) {
            if (!isCandidate(rule)) continue;
            const item::Award prize = firstAward(rule.award);
            if (!latest.count(prize.configid) || all[latest[prize.configid]].prize.count != prize.count) {
                latest[prize.configid] = all.size();
                all.push_back({prize});
            }
            if (!rule.progress) all[latest[prize.configid]].left.push_back(rule.index);
        }
        return all;
    }

    void onInit() override {
        nodes["ListView_reward"].fill(groups(), [this](Node& cell, const Group& group) {
            showIcon(cell["Panel_item"], itemIcon(group.prize));
            setIconGrey(cell["Panel_item"], group.left.empty());
            cell["Text_times"].setText(g_getStrById(2411 /*剩余%s份*/, {group.left.size()}));
            choice.add(cell, group.left.empty() ? 0 : group.left[0],
                       [id = group.prize.configid] { openItemDetails(id); });
            cell.setTouchable(!group.left.empty());
        });
        nodes["Button_sure"].onTap([this] {
            if (auto* page = g_manager->find<UIActivityArtifactGift>("UIActivityArtifactGift"))
                page->ChoseItem(choice.value());
            close();
        });
    }
};
SCREEN(UIActivityArtifactChoose)
SAMPLE(UIActivityArtifactChoose, {{"data", findActivity({activities::ArtifactLottery})}})

// What the lottery holds, how much of it is drawn, and its rules.
class UIActivityArtifactGiftShow : public UIBase {
    const ActivityPtr record = _args["data"].to<ActivityRecord>();

    void onInit() override {
        std::vector<PoolLine> lines;
        for (const Rule& prize : poolOf(*record))
            lines.push_back({firstOf(prize.award).configid, firstOf(prize.award).count, prize.progress});
        drawPoolAndRules(nodes, lines, record->des);
    }
};
LAYOUT(UIActivityArtifactGiftShow, "UIActivityEggShow")
SCREEN(UIActivityArtifactGiftShow)
SAMPLE(UIActivityArtifactGiftShow, {{"data", findActivity({activities::ArtifactLottery})}})
}  // namespace
