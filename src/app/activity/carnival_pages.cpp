// The carnivals: tasks, grouped by day and tab. Each claim brings a point, and points open chests.
#include "app/activity/ActBase.h"
#include "cache/player.h"
#include "kit/amount.h"
#include "kit/cost.h"
#include "kit/icon.h"
#include "kit/openers.h"
#include "kit/rich_text.h"
#include "tables/common.h"

namespace {

int64_t indexIfclsByRuletype(int64_t type) {  // the row of TAB_ActivityClassify; 0 without one
    for (const TAB_ActivityClassify& row : g_tabSrc<TAB_ActivityClassify>())
        for (const int64_t listed : row.u_Type)
            if (listed == type) return row.id;
    return 0;
}

class Carnival : public ActBase {
public:
    enum Kind { Party, Caden };
    explicit Carnival(Kind kind) : _kind(kind) {}

private:
    const Kind _kind;
    std::map<int64_t, std::vector<Rule>> _days;
    int64_t _chooseday = 0, _clsIndex = 0;

    void drawUI() override {
        nodes["Text_title"].setText(reader->activityname);
        countdown(nodes["Text_1"], reader->endtime, {.text = 1508 /*剩余时间：%s*/});
        _days.clear();
        for (const Rule& rule : reader->rule)
            if (rule.ruletype != RULE_1024) _days[rule.subid].push_back(rule);
        const bool first = !_days.count(_chooseday) && !_days.empty();
        if (first)
            _chooseday = reader->openday > 7 || !_days.count(reader->openday) ? _days.rbegin()->first : reader->openday;
        drawDays();
        drawTabs();
        drawRules();
        drawBoxes(*this, goalsOf(reader->rulesOf(RULE_1024)), claimGoal(),
                  {.preview = [this](const Goal& box) { showBoxReward(box); }});
    }

    // The preview's OK claims a chest that has become ready meanwhile.
    void showBoxReward(const Goal& box) {
        const Fn claimIt = bound([this, index = box.key] {
            if (const Rule* rule = reader->ruleAt(index); rule && claimable(*rule)) claim(*rule);
        });
        openChest(box.rewards, claimIt, name());
    }

    // Keeps the rules up to date until the server sends the record again: each claim adds a point, and an offer that
    // was claimed counts as bought once more.
    void updateItem(const activity::MSG_ACTIVITY_ONREWARD_RESP& answer) override {
        for (Rule& rule : reader->rule) {
            if (rule.ruletype == RULE_1024) rule.progress++;
            if (rule.ruletype == SEVENDAY_1034 && rule.index == answer.index && rule.condition.size() >= offer::TAKEN)
                rule.condition[offer::TAKEN - 1]++;
        }
        drawUI();
    }

    void drawDays() {
        std::vector<std::pair<int64_t, int64_t>> strip;  // each day with its first reward
        for (const auto& [day, rules] : _days) strip.emplace_back(day, firstOf(rules[0].award).configid);
        nodes["ListView_days"].fill(strip, [this](Node& cell, const std::pair<int64_t, int64_t>& entry) {
            const int64_t day = entry.first;
            const bool locked = day > reader->openday;
            cell.name = Words{"Panel_day_", day}.text;
            showIcon(cell["Panel_itemreward"], itemIcon(entry.second));
            setIconGrey(cell["Panel_itemreward"], locked);
            cell["Image_days_select"].setVisible(day == _chooseday);
            cell["Text_days"].setText(g_getStrById(1093 /*第%s天*/, {day})).setVisible(day != _chooseday);
            cell["Text_days_select"].setText(g_getStrById(1093 /*第%s天*/, {day})).setVisible(day == _chooseday);
            cell.onTap([this, day] { chooseDay(day); });
            addReddot(cell, [](const RedDot& dot) { return ActivityCache->reddotSubidParty(dot); },
                      {.dx = -12, .dy = -12, .args = {{"gmid", gmid}, {"subid", day}}});
            lockReddot(cell, locked);
        });
    }

    void chooseDay(int64_t day) {
        if (day > reader->openday) return g_showTipsById(1380 /*尚未到开放时间*/);
        if (day != _chooseday || _kind == Caden) _clsIndex = 0;
        _chooseday = day;
        drawUI();
        nodes["ListView_reward"].scrollTo(0.);
    }

    void drawTabs() {
        std::vector<int64_t> tabs;
        for (const Rule& rule : rulesOfDay())
            if (const int64_t tab = indexIfclsByRuletype(rule.ruletype);
                tab && !std::count(tabs.begin(), tabs.end(), tab))
                tabs.push_back(tab);
        if (!std::count(tabs.begin(), tabs.end(), _clsIndex)) _clsIndex = tabs.empty() ? 0 : tabs[0];
        nodes["ListView_btn"].fill(tabs, [this](Node& cell, int64_t tab) {
            Node& button = cell["Button_btn"].setText(g_tab<TAB_ActivityClassify>(tab)->s_Describe);
            button.setBright(tab != _clsIndex).onTap([this, tab] {
                _clsIndex = tab;
                drawUI();
                nodes["ListView_reward"].scrollTo(0.);
            });
            addReddot(button, [](const RedDot& dot) { return ActivityCache->reddotClassify(dot); },
                      {.dx = -14, .dy = -16, .args = {{"gmid", gmid}, {"subid", _chooseday}, {"classify", tab}}});
        });
    }

    std::vector<Rule> rulesOfDay() const {
        return _days.count(_chooseday) ? _days.at(_chooseday) : std::vector<Rule>();
    }

    void drawRules() {
        std::vector<Goal> goals;
        bool sells = false;
        for (const Rule& rule : rulesOfDay()) {
            if (!_clsIndex || indexIfclsByRuletype(rule.ruletype) != _clsIndex) continue;
            goals.push_back(goalOf(rule));
            if (rule.ruletype != SEVENDAY_1034) continue;
            sells = true;
            goals.back().claimed = !copiesLeft(rule);
            goals.back().progress = limitText(conditionOf(rule, offer::TAKEN), conditionOf(rule, offer::COPIES));
        }
        std::sort(goals.begin(), goals.end(), g_sort_table_min(&Goal::key));
        if (!sells) goals = byState(goals);  // offers never change places: a tap could buy the wrong one
        drawGoals(*this, goals, claimGoal(), goToGoal(),
                  [this](Node& row, const Goal& goal) { drawOffer(row, orEmpty(reader->ruleAt(goal.key))); });
    }

    void drawOffer(Node& row, const Rule& rule) {
        const bool sold = rule.ruletype == SEVENDAY_1034 && copiesLeft(rule);
        row["Panel_buy_front"].setVisible(sold);
        row["Button_buy"].setVisible(sold).onTap([this, rule] { buy(rule); });
        if (!sold) return;
        row["Button_get"].setVisible(false);
        row["Button_go"].setVisible(false);
        row["Text_buy_num"].setText(conditionOf(rule, offer::PRICE));
        const int64_t fullPrice = conditionOf(rule, offer::FULL_PRICE);
        setRich(row["Text_des_buy"], _kind == Party ? g_getStrById(1970 /*原价：%s%s*/, {fullPrice, DIAMONDS})
                                                    : g_getStrById(1682 /*原价：%s*/, {fullPrice}));
    }

    void buy(const Rule& offer) {
        const int64_t vip = conditionOf(offer, offer::VIP_LEVEL);
        if (g_player.vipLv < vip) return g_showTipsById(1685 /*贵族%s可购买*/, {vip});
        const Cost price{{DIAMONDS, conditionOf(offer, offer::PRICE)}};
        if (holdsOr(_kind == Party ? Short::Offer : Short::Silent, price))
            claim(offer);
        else if (_kind == Caden && !holds(price))
            g_showTipsById(312 /*%s不足*/, {g_tab<TAB_Item>(DIAMONDS)->s_Name});
    }
};
}  // namespace

SCREEN_AS(Carnival, "UIActivityParty", Carnival::Party)
LAYOUT(UIActivityCaden, "UIActivityParty")
SCREEN_AS(Carnival, "UIActivityCaden", Carnival::Caden)
