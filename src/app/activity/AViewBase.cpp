#include "app/activity/AViewBase.h"

#include "kit/effect.h"
#include "kit/recharge_entry.h"

Node& drawActivityTab(Node& cell, const TAB_ActivityDescribe& row, const Words& name, bool chosen) {
    cell["Text_type"].setText(name);
    cell["Image_type"].setPicture(activityIcon(row.Buttonid));
    cell["Image_select"].setVisible(chosen);
    cell["Panel_select_effect"].clear();
    if (chosen && row.Effectid > 0) loopEffect(cell["Panel_select_effect"], row.Effectid);
    return cell["Button_crossing"];
}

void AViewBase::onInit() {
    ActivityCache->actOpenOrRemove(name(), true);
    _root.setZ(CATEGORY_Z);
    marloCoins(*this);
    findTabs();
    nodes["Panel_no_activity"].setVisible(_postable.empty());
    if (_postable.empty()) return;

    const auto find = [this](auto wanted) { return std::find_if(_postable.begin(), _postable.end(), wanted); };
    auto chosen = find([this](const ActivityPtr& one) { return one->gmid == _gmid; });
    if (chosen == _postable.end())
        chosen = find([this](const ActivityPtr& one) { return ActivityCache->reddotEachActRewards(dotOf(*one)); });
    if (chosen == _postable.end()) chosen = _postable.begin();
    dotOf(**chosen).markSeen();
    tabbuttonSelected(*chosen);
    constexpr int ABOVE = 3;  // tabs above the chosen one, which puts it in the middle
    nodes["ListView_activity"].showRow(std::max(0, int(chosen - _postable.begin()) - ABOVE));
}

void AViewBase::onExit() {
    ActivityCache->actOpenOrRemove(name(), false);
    g_closeDlgWithName(_actui);
}

void AViewBase::findTabs() {
    const ActivityId wanted{_args["activityid"].toInt(), _args["picture"].toInt()};
    const ActivityId nolimit{_args["nolimit"]["activityid"].toInt(), _args["nolimit"]["picture"].toInt()};
    _args.ignore("argback");  // a page reads it from `oriargs`
    if (_args["guide"].toBool()) {
        const ActivityPtr found = findActivity(wanted);
        if (!found) return;
        _outside = found->outside;
        _gmid = found->gmid;
    }
    for (const TAB_ActivityDescribe& row : g_tabSrc<TAB_ActivityDescribe>())
        if (!_outside && row.s_activity == name()) _outside = row.Activityid;
    _postable = ActivityCache->getPostableBy(_outside, nolimit);
}

RedDot AViewBase::dotOf(const ActivityRecord& one) const {
    RedDot dot = markerOf(name(), "Button_crossing", tabKey(one));
    dot.pushType = RedDot::Daily;  // the device remembers taps, and some activities then hide their dot
    dot.dx = -22;
    dot.dy = -18;
    dot.args = {{"gmid", one.gmid}};
    return dot;
}

void AViewBase::drawTabs() {
    nodes["ListView_activity"].fill(_postable, [this](Node& cell, const ActivityPtr& one) {
        const auto row = ActivityState::getActivityDesp(one->activityid, one->picture);
        Node& button = drawActivityTab(cell, *row, one->activityname, one->gmid == _gmid);
        button.onTap([this, one] { tabbuttonSelected(one); });
        addReddot(
            button, [](const RedDot& dot) { return ActivityCache->reddotEachActRewards(dot); }, dotOf(*one));
    });
}

void AViewBase::tabbuttonSelected(const ActivityPtr& chosen) {
    g_closeDlgWithName(std::exchange(_actui, ""));
    _gmid = chosen->gmid;
    drawTabActivityinfo(*chosen);
    drawTabs();
    if (UIBase* missions = g_manager->find("UIActivitySupportMission")) missions->closeUI();
}

void AViewBase::drawTabActivityinfo(const ActivityRecord& one) {
    const Value aviewbase = Value{
        {"__cname", name()},
        {"__gmid", one.gmid},
        {"__actid", one.activityid},
        {"__outside", _outside}}.offered();
    if (resumeActivityBattle(one.activityid, aviewbase)) return delayFunc(g_closeActivityView);
    _actui = ActivityState::getActivityDesp(one.activityid, one.picture)->s_activity;
    const Value args{{"gmid", one.gmid}, {"aviewbase", aviewbase}, {"oriargs", std::exchange(_oriargs, {}).offered()}};
    const bool shown = g_openDlgWithName(_actui, DlgManager::_ui, args.offered(), PAGE_Z).isOpen();
    nodes["Panel_no_activity"].setVisible(!shown);
}

SCREEN_AS(AViewBase, "UIActivityTitle")
LAYOUT(UIWelfareTitle, "UIActivityTitle")
SCREEN_AS(AViewBase, "UIWelfareTitle")
