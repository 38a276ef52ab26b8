#include "app/login/UILoginMain.h"

#include "app/city/town_layers.h"
#include "app/login/reentry.h"
#include "app/login/server_groups.h"
#include "app/login/start.h"
#include "cache/GuildCache.h"
#include "cache/LoginCache.h"
#include "cache/account.h"
#include "cache/minors.h"
#include "cache/player.h"
#include "cache/purchase.h"
#include "frame/audio_utils.h"
#include "frame/backend.h"
#include "frame/config.h"
#include "frame/frame.h"
#include "frame/game_user_default.h"
#include "frame/network.h"
#include "frame/phone.h"
#include "kit/effect.h"
#include "platform/net/http.h"
#include "platform/paint/canvas.h"
#include "proto/login.h"
#include "tables/text.h"

static constexpr int64_t ERR_ACCOUNT_HELD = 1269;
static std::string accountKey() { return "userID_" + FAXINGNAME; }
std::string lastAccount() { return GameUserDefault::getString(accountKey()); }
void setLastAccount(const std::string& name) { GameUserDefault::setString(accountKey(), name); }
static bool isJov() { return FAXINGNAME == "jov" || FAXINGNAME == "jov2"; }
static std::string local(LocalId id) { return std::string(g_tab<TAB_local>(id)->s_Describe_cn); }

void UILoginMain::onInit() {
    wayIn.begin(Way::Login);
    g_outGuild = false;
    g_actors_jump_learn = g_main_task_id = 0;
    g_sdk_phoneType = "windows";
    g_sdk_phoneversion = "";  // until a phone tells its own
    for (const char* before : {"UILoadResouse", "UIUpdate"}) g_closeDlgWithName(before);
    drawLinks();
    nodes["Button_login_show"].onTap([this] { showLogin(); });
    nodes["Button_change_login"].onTap([this] { showLogin(); });
    nodes["Panel_ready_login"].setVisible(false);
    nodes["Panel_server"].onTap([] {
        if (!g_is_ios_check) g_openDlgWithName("UILoginServer");
    });
    nodes["Button_enter_game"].onTap([this] { enterGame(); });
    nodes["Button_announcement"].onTap([] {
        g_closeDlgWithName("UILoginNotice");  // it may still be hidden, until its notices arrive
        g_openDlgWithName("UILoginNotice");
    });

    on([this](const login::MSG_LOGIN_LOGIN_ACCOUNT_RESP& answer) { loggedIn(answer); });
    on([this](const login::MSG_LOGIN_AUTOENTER_GAME_RESP& answer) { loggedIn(answer); });
    const auto refused = [this](int64_t code) {
        if (!code) return;
        _staying = 0;                         // somebody else may log in next
        if (platform != Platform::Desktop) {  // the token may have expired
            g_sdkValidated = false;
            offerLogin();
        }
        if (code == ERR_ACCOUNT_HELD && FAXINGNAME != "jov")
            confirm(g_getStrById(3261 /*账号状态异常，请联系客服*/), [] {},
                    {.hideCancel = true, .layer = DlgManager::_tips});
    };
    onAny([refused](const login::MSG_LOGIN_LOGIN_ACCOUNT_RESP& answer) { refused(answer.returncode); });
    onAny([refused](const login::MSG_LOGIN_AUTOENTER_GAME_RESP& answer) { refused(answer.returncode); });
    onAny([this](const login::MSG_LOGIN_ENTER_GAME_RESP& answer) { entered(answer.returncode); });

    if (!_args["switchAcount"].toBool()) _account = lastAccount();
    if (!_account.empty() && _account == g_account) _passwd = g_passwd;
    logInByPlatform();
    AudioUtils::playMusic("login");
    loopEffect(nodes["Panel_effect"].setVisible(!g_is_ios_check), 91).setScale(.6f);
    if (!g_is_ios_check) askPaymentSwitch();
    _root.every(.2, [painted = false]() mutable {  // while the player looks at this screen
        if (painted || !Canvas::hasTimeAhead()) return;
        painted = true;
        paintTownAhead();
    });
}

void UILoginMain::onEnter() {
    if (!g_is_ios_check) g_openDlgWithName("UILoginNotice", DlgManager::_window, {{"greets", true}});
}

void UILoginMain::drawLinks() {
    nodes["Text_verson"].setText({"版本 ", g_getVersionId()});
    nodes["Text_change_server"].setText(g_getStrById(50 /*服务器选择*/));
    const LocalId lines[] = {1992 /*抵制不良游戏，拒绝盗版游…*/, 1155 /*注意自我保护，谨防受骗上…*/,
                             1156 /*适度游戏益脑，沉迷游戏伤…*/, 1157 /*合理安排时间，享受健康生…*/,
                             1158 /*未成年人请在监护人陪同下…*/};
    for (int i = 0; i < 5; i++) nodes[{"Text_decl", i}].setText(local(lines[i])).setVisible(i > 2 || !isJov());
    nodes["Text_help_3"].setText(local(2007 /*《隐私政策》*/)).onTap([] {
        g_openDlgWithName("UILoginAgree", DlgManager::_window, {{"sender", "Privacy"}});
    });
    nodes["Text_help_4"].setText(local(1990 /*《用户协议》*/)).onTap([] {
        g_openDlgWithName("UILoginAgree", DlgManager::_window, {{"sender", "UserAgree"}});
    });
    nodes["Image_16"].setVisible(!isJov()).onTap([] { g_openDlgWithName("UIRightAgeTips"); });
    nodes["Button_service_login"].setVisible(isJov() && platform != Platform::Desktop && !g_is_ios_check).onTap([] {
        g_openPage(local(2012));
    });
}

// --- logging in ------------------------------------------------------------------------------------------------------
void UILoginMain::logInByPlatform() {
    if (platform == Platform::Desktop) {
        g_authentication.reset();
        if (!_passwd.empty()) userLogin();  // known only in this run: the device stores no password
        return;
    }
    nodes["Button_change_login"].setVisible(false);
    const auto logIn = [this] {
        if (g_sdkValidated)
            sdkUserLogin(g_sdkUserId, g_sdkTokenId);
        else if (!_args["switchAcount"].toBool() && !g_thrownOut)  // after a logout he taps the login button first
            sdk_UserLogin();
    };
    g_authentication = 0;
    if (platform == Platform::Android || isJov()) return logIn();
    g_authentication.reset();  // until the console answers
    request(console_ip_address + "/master/GM/api/get_honest?accountid=" + g_encodeURI(_account) +
                "&edition=" + std::to_string(IOS_CHECK_PACK_VERSION),
            [logIn](const std::string& body) {
                g_authentication = int64_t(strtod(body.c_str(), nullptr));
                logIn();
            });
}

void UILoginMain::showLogin() {
    g_thrownOut = false;
    if (platform == Platform::Desktop)
        g_openDlgWithName("UILogin");
    else
        sdk_UserLogin();
}

void UILoginMain::setAccountAnPsd(const std::string& name, const std::string& secret) {
    _account = name;
    _passwd = secret;
}

template <class Request>
static Request loginRequest(const std::string& account, const std::string& passwd) {
    Request request;
    request.account = account;
    request.passwd = passwd;
    request.version = g_getVersionId();
    request.channel = g_sdkChannelId.empty() ? "0" : g_sdkChannelId;
    request.uuid = g_is_ios_check ? "1" : "";
    request.needidcard = g_authentication.value_or(0);
    return request;
}

void UILoginMain::userLogin() {
    if (!_account.empty()) submit(loginRequest<login::MSG_LOGIN_LOGIN_ACCOUNT_REQ>(_account, _passwd));
}

void UILoginMain::sdkUserLogin(const std::string& userId, const std::string& token) {
    if (!g_authentication) return;  // logInByPlatform logs in when the console has answered
    setAccountAnPsd(userId, userId);
    if (token.empty()) return userLogin();
    auto request = loginRequest<login::MSG_LOGIN_AUTOENTER_GAME_REQ>(userId, userId);
    request.token = token;
    submit(request);
}

void UILoginMain::logInAgain() {
    _entering = false;
    const bool phone = platform != Platform::Desktop;
    if (phone ? !g_sdkValidated : _passwd.empty()) return offerLogin();
    _staying = _selectServerId;
    if (phone)
        sdkUserLogin(g_sdkUserId, g_sdkTokenId);
    else
        userLogin();
}

void UILoginMain::switchAcount() {
    setAccountAnPsd("", "");
    offerLogin();
}

void UILoginMain::offerLogin() {
    nodes["Panel_ready_login"].setVisible(false);
    nodes["Button_login_show"].setVisible(true);
}

static void keepResourceList(const std::string& body) {
    if (body.empty() || body == "null") return;
    const Value list = backendValue(body);
    g_dowload_small_net_data = list;
    const std::string key = Words{"is_compressed", list["downurls"].size()}.text;
    if (GameUserDefault::getString(key) == "ok") g_is_commpress_over = true;
}

template <class Answer>
void UILoginMain::loggedIn(const Answer& answer) {
    if (_account.empty() && platform != Platform::Desktop) return;  // the player has logged out meanwhile
    g_account = _account;
    g_passwd = _passwd;
    g_id_card = answer.account.idcard;
    setServerTime(answer.servertime);
    setLastAccount(_account);
    updateDraw();
    if (const int64_t chosen = std::exchange(_staying, 0); LoginCache->getServerInfoById(chosen)) changeServer(chosen);
    g_closeDlgWithName("UILogin");
    if (g_sdkChannelId.empty()) g_sdkChannelId = "0";  // a reconnect sends it, and must reach the same account
    g_requestHttpServer(console_ip_notice_address + "/master/GM/api/getresource?version=" +
                            g_encodeURI(g_getBigVersionId()) + "&channel=" + g_encodeURI(g_sdkChannelId),
                        keepResourceList);
    if (platform == Platform::Ios && FAXINGNAME != "jov" && g_authentication == 1 && answer.authentication == 0)
        g_openDlgWithName("UIRealName", DlgManager::_tips, Value::list({1, g_sdkUserId}));
}

// --- the server ------------------------------------------------------------------------------------------------------
void UILoginMain::updateDraw() {
    const login::Server* server = LoginCache->getLastServer();
    // A new account without a new or recommended server gets the first open one.
    for (const login::Server& open : LoginCache->servers)
        if (!server && open.status) server = &open;
    if (!server) {
        logLine("the answer to the login has no `servers` with a `status` above 0: nobody can enter");
        return g_openTips("暂时没有可以进入的服务器，请稍后再试");
    }
    nodes["Panel_ready_login"].setVisible(true);
    nodes["Button_login_show"].setVisible(false);
    changeServer(server->id);
}

void UILoginMain::changeServer(int64_t id) {
    _entering = false;
    _selectServerId = LoginCache->last_server = id;
    const login::Server& server = orEmpty(LoginCache->getServerInfoById(id));
    g_serverid = id;
    g_server_name = server.name;
    const int64_t icon = serverIcon(server);
    nodes["Text_server_name_fu"].setText(server.title);
    nodes["Text_server_name"].setText(server.name);
    nodes["Image_server_icon"].setVisible(icon > 0).setPicture({"ui_loginserver_", icon, ".png"});
    nodes["Image_23"].setVisible(server.flag == 1 || server.flag == 2);
    nodes["Text_flag"].setText(server.flag == 1 ? "新服" : "推荐");
}

// --- entering --------------------------------------------------------------------------------------------------------
bool UILoginMain::refuseMinor() {
    if (!keptOutByMinorsRule()) return false;
    confirm(g_getStrById(3262 /*根据防沉迷规定，未成年人…*/), [] {}, {.layer = DlgManager::_tips});
    return true;
}

void UILoginMain::enterGame() {
    if (!nodes["CheckBox_help"].checked()) return g_showTipsById(1603 /*请先阅读并同意《用户协议…*/);
    if (refuseMinor() || _entering) return;
    _entering = submit(login::MSG_LOGIN_ENTER_GAME_REQ{.serverid = _selectServerId},
                       {.undo = [this] { _entering = false; }, .alone = true});
}

void UILoginMain::entered(int64_t returncode) {
    if (!_entering) return;  // the answer is for role creation above this screen, after a reconnect
    _entering = returncode == 0;
    if (returncode == 0) {
        g_openDlgWithName("UILoading", DlgManager::_touchLayer, {{"msg", true}});
        return close();
    }
    if (returncode != ERR_PLAYER_NO_EXIST || refuseMinor()) return;
    if (!marlo() && g_is_ios_check) {
        g_openDlgWithName("UILoading", DlgManager::_touchLayer, {{"open", true}});
    } else if (!marlo()) {
        g_openDlgWithName("UITheFirst", DlgManager::_border);
        close();
    } else {
        g_openDlgWithName("UIRole", DlgManager::_border);
    }
}
SCREEN(UILoginMain)
