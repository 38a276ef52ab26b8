// The pages that open by themselves after a login, a victory or a new level.
#include <algorithm>

#include "cache/ActivityCache.h"
#include "cache/SkinCache.h"
#include "cache/player.h"
#include "cache/skin_notice.h"
#include "frame/dlg_manager.h"
#include "frame/game_user_default.h"
#include "frame/texts.h"
#include "frame/time.h"

namespace {
enum PopType { Once = 1, EveryLogin = 2 };
enum PopParam { AnyClaimable, FirstClaimable, NotRecharged, Always };

// Set on this device once the page has popped up.
std::string shownKey(const TAB_ActivityDescribe& row) {
    return Words{"actpop_", row.Activityid, "_", row.Photoid, "_", g_player.id}.text;
}

std::string skinNoticeKey() { return Words{"remskin_notice_", g_player.id}.text; }

std::string skinNoticeOfToday(bool dismissed) {
    const std::string day = std::to_string(g_FormatUnixTime2Date(g_server_time).dayOfYear);
    return (dismissed ? "true~" : "false~") + std::string(3 - day.size(), '0') + day;
}

// No skin is recommended for a hero that has one for good.
bool wantsSkinNotice(const ActivityRecord& record) {
    const int64_t hero = record.rule.empty() ? 0 : conditionOf(record.rule[0]);
    const bool dismissed = GameUserDefault::getString(skinNoticeKey()) == skinNoticeOfToday(true);
    return !dismissed && g_tab<TAB_Skin>(SkinCache->shownSkin(hero))->EffTime >= 0;
}

bool wantsPopup(int64_t condition, const ActivityRecord& record) {
    constexpr int64_t FIRST_RECHARGE = 6;
    const auto& rules = record.rule;
    switch (condition) {
        case AnyClaimable:
            return std::any_of(rules.begin(), rules.end(), claimable);
        case FirstClaimable:
            return !rules.empty() && claimable(rules[0]);
        case NotRecharged:
            return std::any_of(rules.begin(), rules.end(), [](const Rule& rule) {
                return rule.ruletype == RULE_1033 && conditionOf(rule) == FIRST_RECHARGE && rule.progress == 0;
            });
        case Always:
            return record.activityid != activities::SkinPosters || wantsSkinNotice(record);
    }
    return false;
}
}  // namespace

void dismissSkinNotice(bool dismissed) { GameUserDefault::setString(skinNoticeKey(), skinNoticeOfToday(dismissed)); }

void ActivityState::openFirstActivity() {
    if (!cityActivityBar()) return;
    for (const TAB_ActivityDescribe& row : g_tabSrc<TAB_ActivityDescribe>()) {
        if (row.Popup <= 0 || g_player.lv < row.PopLevel || g_player.levelid < row.PopStage ||
            g_player.vipLv < row.PopVip)
            continue;
        const bool isNew = row.PopType == Once && GameUserDefault::getString(shownKey(row)).empty();
        if (row.PopType != EveryLogin && !isNew) continue;
        const bool queued = std::any_of(g_openfirst_popup.begin(), g_openfirst_popup.end(), [&](const Popup& popup) {
            return popup.actdes->Activityid == row.Activityid && popup.actdes->Photoid == row.Photoid;
        });
        const ActivityPtr found = getGmdataByPicidAndActid(row.Activityid, row.Photoid);
        if (queued || !found || found->sinfo || !isLive(*found) || !wantsPopup(row.PopParam, *found)) continue;
        g_openfirst_popup.push_back({&row});
    }
    std::stable_sort(g_openfirst_popup.begin(), g_openfirst_popup.end(),
                     [](const Popup& a, const Popup& b) { return a.actdes->PopupID < b.actdes->PopupID; });
}

void ActivityState::openNextPopup() {
    const bool readsResult = g_manager->findMoreAny("UIWin") || g_manager->find("UILevelUp");
    if (g_first_popup_opening || readsResult) return;
    for (Popup& popup : g_openfirst_popup) {
        const TAB_ActivityDescribe& row = *popup.actdes;
        if (std::exchange(popup.open, true)) continue;
        GameUserDefault::setString(shownKey(row), "true");
        // Skip pages that are open already: only a page that this queue has opened opens the next one when it closes.
        if (!isScreen(row.s_activity) || g_manager->find(row.s_activity)) continue;
        g_first_popup_opening = true;
        g_openDlgWithName(
            row.s_activity, DlgManager::_tips,
            Value{
                {"guide", true}, {"activityid", row.Activityid}, {"picture", row.Photoid}, {"g_openfirst_popup", true}}
                .offered());
        return;
    }
}
