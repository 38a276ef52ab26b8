// The two journals: tasks, a chain of recharge steps and a chain of milestones on a bar.
#include "app/activity/ActBase.h"
#include "kit/amount.h"
#include "kit/follow.h"
#include "kit/rewards.h"

namespace {
bool isRecharge(const Rule& rule) { return rule.ruletype == RULE_1033 || rule.ruletype == RULE_1001; }
bool isMilestone(const Rule& rule) { return rule.ruletype == RULE_1040; }
bool isTask(const Rule& rule) { return !isRecharge(rule) && !isMilestone(rule); }

const Rule& currentOf(const std::vector<Rule>& chain) {  // the first that is not claimed, or the last
    return *std::find_if_not(chain.begin(), chain.end() - 1, claimed);
}

std::string progressOf(const Rule& rule) { return progressNote(rule.progress, conditionOf(rule)); }

std::vector<Goal> inOrder(std::vector<Goal> goals) {
    std::sort(goals.begin(), goals.end(), g_sort_table_min(&Goal::key));
    return byState(std::move(goals));
}

class Journal : public ActBase {
public:
    enum Kind { Box, Note };
    explicit Journal(Kind kind) : _kind(kind) {}

private:
    using Group = bool (*)(const Rule&);
    const Kind _kind;
    Group _tipGroup = isMilestone;  // of the popup that was opened last

    Node& part(const char* role) { return *nodes.role(role); }

    std::vector<Rule> rulesOf(Group wanted) const {
        std::vector<Rule> rules;
        std::copy_if(reader->rule.begin(), reader->rule.end(), std::back_inserter(rules), wanted);
        return rules;
    }

    Value tipRules() const { return std::make_shared<std::vector<Rule>>(rulesOf(_tipGroup)); }

    void openTip(Group group) {
        _tipGroup = group;
        g_openDlgWithName("UIActivityTip", DlgManager::_window, {{"rules", tipRules()}, {"gmid", gmid}});
    }

    void uiInit() override {
        nodes["Button_details"].onTap([this] { showRules(_kind == Box ? 46 /*魔盒日志*/ : 47 /*活动说明*/); });
        part("allRecharges").onTap([this] { openTip(isRecharge); });
        part("journal").onTap([this] { openTip(isMilestone); });
    }

    void onTuichu() override { g_closeDlgWithName("UIActivityTip"); }

    void drawUI() override {
        nodes["Text_title"].setText(reader->activityname);
        countdown(nodes["Text_time"], reader->endtime, {.text = _kind == Box ? 402 /*剩余时间：*/ : 0});
        std::vector<Goal> tasks = goalsOf(rulesOf(isTask));
        if (_kind == Box)
            for (Goal& task : tasks) {
                task.text += progressNote(task.have, task.need);
                if (task.rewards.size() > 1) task.rewards.resize(1);
            }
        drawGoals(*this, _kind == Box ? tasks : inOrder(tasks), claimGoal(), goToGoal());
        drawRecharge(rulesOf(isRecharge));
        drawMilestone(rulesOf(isMilestone));
        if (UIBase* tip = g_manager->find("UIActivityTip")) tip->setData({{"rules", tipRules()}});
    }

    void drawRecharge(const std::vector<Rule>& chain) {
        if (!part("recharge").setVisible(!chain.empty()).visible()) return;
        const Rule& step = currentOf(chain);
        showRewards(part("rechargeRewards"), awardsOf(step.award));
        part("rechargeText").setText(step.describe + progressOf(step));
        nodes["Button_charge"].setVisible(claimable(step)).onTap([this, step] { claim(step); });
        part("rechargeGo").setVisible(!claimable(step)).onTap([this, last = chain.back()] { go(last); });
    }

    void drawMilestone(const std::vector<Rule>& chain) {
        if (chain.empty()) return;
        const Rule& step = currentOf(chain);
        nodes["Text_amount"].setText(progressText(step.progress, conditionOf(step)));
        nodes["LoadingBar_lv"].setPercent(std::min<double>(100, percentOf(step.progress, conditionOf(step))));
        part("journal").setDot(std::any_of(chain.begin(), chain.end(), claimable), -10, -10);
        if (_kind == Note) return void(nodes["BitmapFontLabel_digit"].setText(step.progress));
        constexpr size_t ITEM = 2;
        const int64_t counted = conditionOf(step, ITEM);
        nodes["Text_today"].setText(g_getStrById(560 /*活动*/));
        nodes["Image_act_itme"].setPicture({"res/icon/Item/item_", counted, ".png"});
        showHeld(nodes["Text_num"], counted);
        nodes["Text_accu"].setText(g_getStrById(1831 /*累计%s*/, {g_tab<TAB_Item>(counted)->s_Name}));
    }
};

// All steps of one chain. Opened with {rules, gmid}; setData replaces {rules}.
class UIActivityTip : public UIBase {
    const int64_t gmid = _args["gmid"].toInt();

    void onInit() override { setData(_args); }

    void setData(const Value& data) override {
        const auto claim = [this](const Goal& step) {
            submit(activity::MSG_ACTIVITY_ONREWARD_REQ{.gmid = gmid, .index = step.key, .count = 1}, [] {});
        };
        drawGoals(*this, inOrder(goalsOf(*data["rules"].to<std::vector<Rule>>())), claim,
                  [](const Goal&) { g_showTipsById(1406 /*尚未达成*/); });
    }
};
}  // namespace

SCREEN_AS(Journal, "UIActivityBox", Journal::Box)
SCREEN_AS(Journal, "UIActivityNote", Journal::Note)
SCREEN(UIActivityTip)
SAMPLE(UIActivityTip, {{"rules", std::make_shared<std::vector<Rule>>(
                                     orEmpty(findActivity({activities::BoxJournal}).get()).rulesOf(RULE_1040))}})
