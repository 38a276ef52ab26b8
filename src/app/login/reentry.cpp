#include "app/login/reentry.h"

#include "app/login/UILoginMain.h"
#include "app/login/start.h"
#include "cache/LoginCache.h"
#include "cache/account.h"
#include "cache/player.h"
#include "frame/config.h"
#include "frame/frame.h"
#include "frame/network.h"
#include "frame/pending_request.h"
#include "frame/state.h"
#include "platform/schedule.h"
#include "proto/item.h"
#include "tables/text.h"

bool g_thrownOut = false;

void loginAutoEnter() {
    UILoginMain* const login = g_manager->find<UILoginMain>("UILoginMain");
    if (login && !g_manager->find("UIRole") && !g_manager->find("UILoading")) {
        wayIn.begin(Way::Login);
        return login->logInAgain();
    }
    wayIn.begin(Way::Account);
    const bool phone = platform != Platform::Desktop;
    login::MSG_LOGIN_AUTOENTER_GAME_REQ request;
    request.account = phone ? g_sdkUserId : g_account;
    request.passwd = phone ? g_sdkUserId : g_passwd;
    request.token = g_sdkTokenId;
    request.version = g_getVersionId();
    request.channel = g_sdkChannelId;
    request.relogin = 1;
    request.uuid = g_is_ios_check ? "1" : "";
    send(request);
}

namespace {
constexpr int64_t ERR_LOGGED_IN_ELSEWHERE = 1007;

void enterScene() {
    wayIn.begin(Way::Scene);
    send(player::MSG_PLAYER_ENTER_SECEN_REQ{.channel = g_wholeNumber(g_sdkChannelId).value_or(0)});
}

// A new version may have come out meanwhile. A client that needs it restarts.
void checkVersion() {
    wayIn.begin(Way::Version);
    g_offlineGetUpdateResHttpInfo([step = wayIn.steps](bool outdated) {
        if (step != wayIn.steps) return;  // the connection was lost again meanwhile
        if (!outdated || g_is_ios_check) return enterScene();
        wayIn.begin(Way::Over);
        g_confirm(g_getStrById(2369 /*发现新版本，需要重新启动…*/), restartClient,
                  {.cancel = restartClient, .hideCancel = true});
    });
}

void serverChosen(int64_t returncode) {
    if (returncode == 0) {
        checkVersion();
    } else if (returncode == ERR_PLAYER_NO_EXIST && !g_manager->find("UIMainHome") && !g_manager->find("UILoading")) {
        // The player has no role yet, and is about to create one.
        wayIn.begin(Way::Login);
    } else {
        g_manager->backLogin();
    }
}

void kickedOff() {
    wayIn.begin(Way::Over);
    g_thrownOut = true;
    g_passwd.clear();
    g_sdkValidated = false;
    g_manager->after(.4, [] {
        restartClient();
        g_confirm(g_tab<TAB_Error>(ERR_LOGGED_IN_ELSEWHERE)->s_ErrorInformation, [] {},
                  {.key = "thrown out", .hideCancel = true});  // with a key, no other question replaces it
    });
}

// The bag is the last state that an entry asks for.
void stateIsHere() {
    if (wayIn.at == Way::Bag) wayIn.begin(Way::Playing);
    if (wayIn.leadsBack()) return;                // the connection was lost again
    for (UIBase* screen : g_manager->uiTables())  // much may have changed meanwhile
        if (screen->isOpen()) guarded([screen] { screen->drawUI(); }, screen->name());
    std::set<int> lost;
    bool hasActed = false;
    for (const PendingRequest& one : PendingRequest::missed) {
        lost.insert(one.answer->id);
        hasActed |= one.cause.playerWaits || one.how.costs;
    }
    if (lost.empty() || !g_manager->find("UIMainHome")) return;
    if (lost.count(typeOf<player::MSG_PLAYER_GETGUIDE_RESP>().id)) send(player::MSG_PLAYER_GETGUIDE_REQ{});
    g_manager->reopenWaiting(lost);
    if (hasActed) g_openTips("网络已恢复，请确认刚才的操作是否成功");  // a lost request is never sent again
}

struct ReentryState : Listener {
    ReentryState() {
        onAny([](const login::MSG_LOGIN_CKLICOFFLINE_NOTICE& notice) {
            if (notice.returncode == ERR_LOGGED_IN_ELSEWHERE) kickedOff();
        });
        onAny([](const login::MSG_LOGIN_AUTOENTER_GAME_RESP& answer) {
            if (wayIn.at != Way::Account) return;
            if (answer.returncode) return g_manager->backLogin();
            wayIn.begin(Way::Server);
            send(login::MSG_LOGIN_ENTER_GAME_REQ{.serverid = orEmpty(LoginCache->getLastServer()).id});
        });
        onAny([](const login::MSG_LOGIN_ENTER_GAME_RESP& answer) {
            if (wayIn.at == Way::Server) serverChosen(answer.returncode);
        });
        onAny([](const player::MSG_PLAYER_ENTER_SECEN_RESP& answer) {
            const bool onTheWay = wayIn.leadsBack() || g_manager->find("UILoading") || g_manager->find("UIRole");
            if (!onTheWay || (!answer.returncode && answer.player.id)) return;
            g_manager->backLogin();
            if (answer.returncode) return;
            logLine("MSG_PLAYER_ENTER_SECEN_RESP has no `player` with an `id`: nobody can enter");
            g_openTips("没有收到角色信息，请稍后再试");
        });
        onAny([](const item::MSG_ITEM_BAG_RESP&) { g_manager->after(0, stateIsHere); });
    }
};

Module<ReentryState> Reentry(AnyModule::First);
}  // namespace
