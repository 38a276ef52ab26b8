#include "app/activity/ActBase.h"

#include "kit/popups.h"
#include "platform/widgets/window_exit.h"

ActivityPtr findActivity(ActivityId id) {
    return id.picture ? ActivityCache->getGmdataByPicidAndActid(id.activityid, id.picture)
                      : ActivityCache->getGmdataByAnyActid(id.activityid);
}

item::Award firstAward(const std::vector<activity::ActivityReward>& rewards) {
    return {.configid = firstOf(rewards).configid, .count = firstOf(rewards).count};
}

Words bannerPath(int64_t number) { return {"res/icon/UIActivity/activtiy_pub_", number, ".png"}; }
Words activityIcon(int64_t number) { return {"res/icon/UIActivity/activity_", number, ".png"}; }

static ActivityPtr firstActivityOf(std::string_view page) {
    for (const TAB_ActivityDescribe& row : g_tabSrc<TAB_ActivityDescribe>())
        if (const ActivityPtr found = row.s_activity == page ? findActivity({row.Activityid, row.Photoid}) : nullptr)
            return found;
    return nullptr;
}

ActBase::ActBase() : reader(std::make_shared<ActivityRecord>()) { findRecord(); }

void ActBase::findRecord() {
    const ActivityPtr found = gmid          ? ActivityCache->record(gmid)
                              : _guide      ? findActivity(_wanted)
                              : _wantedGmid ? ActivityCache->record(_wantedGmid)
                                            : firstActivityOf(name());
    if (found) {
        reader = found;
        gmid = found->gmid;
        activityid = found->activityid;
    }
}

void ActBase::onInit() {
    ActivityCache->actOpenOrRemove(name(), true);
    uiInit();
    if (!_besideTabs && isOpen() && !hasWayOut()) standAlone(_root, [this] { closeUI(); });
    if (isOpen()) backendUpdate();
    PushManager::push("UIWelfareTitle");
    PushManager::push("UIActivityTitle");
}

bool ActBase::hasWayOut() const {
    for (const char* closer : CLOSERS)
        if (const Node* given = nodes.find(closer); given && given->visible()) return true;
    return false;
}

void standAlone(Node& root, std::function<void()> back) {
    Node& alone = root.add(widgetFrom("res/ccs/ActivityBack.csb"));
    alone.embedded = false;  // it will hold the page's own widgets
    alone.setFill();
    alone["Button_back"].onTap(std::move(back));
    for (auto& part : std::exchange(root.children.front()->children, {})) alone["Panel_page"].add(std::move(part));
}

void ActBase::backendUpdate() {
    findRecord();
    drawUI();
}

void ActBase::onExit() {
    if (_queued) ActivityCache->g_first_popup_opening = false;
    ActivityCache->actOpenOrRemove(name(), false);
    onTuichu();
}

void ActBase::claim(const Rule& rule, int64_t count, bool showReward) {
    const activity::MSG_ACTIVITY_ONREWARD_REQ request{.gmid = gmid, .index = rule.index, .count = count};
    if (submit(request, [] {}) && !showReward) ActivityCache->notShowReward(gmid, rule.index);
}

void ActBase::operate(const Rule& rule, std::vector<int64_t> param) {
    submit(activity::MSG_ACTIVITY_OPERATION_REQ{.gmid = gmid, .index = rule.index, .param = std::move(param)});
}

void ActBase::showRules(RuleId ruleId, bool ownText) const {
    if (ownText && !reader->des.empty())
        g_openRuleText(reader->des);
    else
        g_openRule(ruleId);
}

std::string ActBase::datesText() const {
    // An activity usually ends at midnight, when its last day is over.
    const Date first = g_FormatUnixTime2Date(reader->starttime), last = g_FormatUnixTime2Date(reader->endtime - 1);
    return g_getStrById(2092 /*活动时间：%s月%s日 - %s月%s…*/, {first.month, first.day, last.month, last.day});
}

Claim ActBase::claimGoal() {
    return [this](const Goal& goal) {
        if (const Rule* rule = reader->ruleAt(goal.key)) claim(*rule);
    };
}

Claim ActBase::goToGoal() const {
    return [this](const Goal& goal) {
        if (const Rule* rule = reader->ruleAt(goal.key)) go(*rule);
    };
}
