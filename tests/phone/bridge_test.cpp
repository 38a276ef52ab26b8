// What the phone and the payment backend are told, by platform and build.
#include "app/phone/device.h"
#include "app/phone/sdk.h"
#include "cache/phone_orders.h"
#include "cache/phone_reports.h"
#include "on_phone.h"
#include "proto/analytics.h"

namespace {
constexpr Platform ANDROID = Platform::Android, IOS = Platform::Ios;
const std::string payment = "http://127.0.0.1/master/GM/Payment/";

struct Ann : OnPhone {  // in the game, on a phone that answers nothing

    Ann(Platform on, const char* build) : OnPhone(on, build, Value()) {
        g_player.id = 9;
        g_player.name = "A&n,n";
        g_player.lv = 12;
        g_player.vipLv = 3;
        g_player.diamond = 50;
        g_player.createtime = 1000;
        g_player.medallv = 4;
        g_serverid = 2;
        g_server_name = "East";
        g_sdkAppId = "app";
        g_sdkChannelId = "7";
        g_sdkUserId = "u";
    }
};

const PayArgs gems{"gems", "680 gems", "bag", 19.99, "usd", "shop2.gems680", "ios.gems"};
}  // namespace

TEST(Bridge, EachOperationReachesTheMethodOfItsPlatformAndBuild) {
    const auto copy = [] { sdk_copy("x"); };
    const auto open = [] {
        sdk_openUrl("https://a");
        sdk_openUrl("file:///etc");
    };
    const auto service = [] { sdk_show_service({{"url", "https://a@b/%d?q=%@&k=%@"}, {"key", "K"}, {"qq", "%@"}}); };
    const auto levelUp = [] {
        sdk_updateUserInfo("LevelUp");
        sdk_reportInfo("levelup");
    };
    const auto counted = [] {
        sdk_uploadDatas("marriage");
        sdk_uploadDatas("unknown");
        sdk_finishTaskUpload();
    };

    const struct {
        Platform platform;
        const char* build;
        Fn operation;
        const char* heard;
    } cases[] = {{IOS, "jov", sdk_UserLoginOut, "loginGame"},
                 {IOS, "kiv", sdk_getIosDevice, "getDeviceType"},
                 {IOS, "morvella", sdk_getIosDevice, "getDecie"},
                 {ANDROID, "kiv", sdk_getIosDevice, ""},
                 {IOS, "kiv", sdk_UserExit, "userExit"},
                 {ANDROID, "kiv", sdk_UserExit, R"(userExitGame ["9,A&n，n,2,East,12,1000,4,5,50"])"},
                 {ANDROID, "kiv", copy, R"(copy ["x"])"},
                 {IOS, "kiv", copy, R"(copyText {"info":"x"})"},
                 {Platform::Desktop, "kiv", copy, ""},
                 {IOS, "jov", open, R"(openUrl {"line":"https://a"})"},
                 {IOS, "kiv", open, R"(openUrl "https://a")"},
                 {ANDROID, "kiv", service, R"(showService ["https://a@b/%d?q=%@&k=%@K"])"},
                 {IOS, "kiv", service, R"(showService {"info":"https://a@b/%d?q=%@&k=K"})"},
                 {ANDROID, "jov", levelUp, R"(updateUserInfo ["9,A&n，n,2,East,12,1000,3,LevelUp,50,暂无公会"])"},
                 {IOS, "kiv", levelUp, ""},
                 {IOS, "jov", levelUp,
                  R"(reportInfo {"event":"levelup","serverid":2,"servername":"East","playerid":9,"playlevel":12,)"
                  R"("playername":"A&n,n","ext":""})"},
                 {ANDROID, "morvella", counted, "uploadDatas [\"and007\"]\nfinishTask [\"and010\"]"},
                 {IOS, "morvella", counted, "analyticsEvent {\"eventName\":\"ios007\"}\nanalyticsFinishTask"},
                 {ANDROID, "qorvm", counted, ""},
                 {ANDROID, "morvella", sdk_setEnterInfo, R"(setRoleInfo ["u,12,A&n，n,East,3,2,,50"])"},
                 {ANDROID, "kiv", [] { sdk::getInstance().initDeviceInfo(); }, "getDeviceInfo"}};

    for (const auto& one : cases) {
        Ann client(one.platform, one.build);
        one.operation();
        EXPECT_EQ(client.phone.heard(), one.heard) << "case " << &one - cases;
    }
}

TEST(Bridge, ALoginRecordIsValidatedInTheFormOfItsCallback) {
    const struct {
        Platform platform;
        const char *build, *callback;
        bool reviewed;
        std::string asked, userId;
    } cases[] = {
        {ANDROID, "qorvm", "sdk_UserLoginResult", true,
         "GET " + payment +
             "qorvm/validationRole?app_id=a&channel_id=0&user_id=u&login_token=t%26&isadult=8&timestamp=9",
         "u"},
        {ANDROID, "dorv", "sdk_UserLoginResult", false,
         "GET " + payment + "dorv/validationRole?app_id=a&channel_id=0&user_id=u&login_token=t%26", "u"},
        {IOS, "jov", "gameLoginBack", true,
         "POST " + payment + "jov/validationRoleIOS?app_id=a&channel_id=0&login_token=t%26", "other"},
        {IOS, "kiv", "sdk_loginAppBack", false,
         "GET " + payment + "kiv/validationRoleIOS?app_id=a&channel_id=0&user_id=u&login_token=t%26&timestamp=8", "u"},
        {IOS, "kiv", "sdk_loginAppBack", true, "", "u"}};

    for (const auto& one : cases) {
        SCOPED_TRACE(one.build);
        Ann client(one.platform, one.build);
        g_is_ios_check = one.reviewed;
        g_sdk_phoneType = "";
        for (const char* endpoint : {"/validationRole", "/validationRoleIOS"})
            client.web(payment + one.build + endpoint, "success,other\n");
        EXPECT_EQ(client.says(one.callback, "a,,u,t&,n,p,i,8,9,14,slate,ip").advance(.1).sent(), one.asked);
        EXPECT_TRUE(g_sdkValidated);
        EXPECT_EQ(g_sdkUserId, one.userId);
        EXPECT_EQ(g_sdk_phoneType, FAXINGNAME == "qorvm" ? "slate" : "");
    }
}

TEST(Bridge, ARefusedTokenIsTriedFiveTimesAndNoMore) {
    Ann client(IOS, "jov");
    client.says("gameLoginBack", "a,7,,t").advance(2);
    EXPECT_TRUE(client.covered());
    EXPECT_EQ(timesIn(client.advance(40).sent(), "validationRoleIOS"), 5u);
    EXPECT_FALSE(client.covered() || g_sdkValidated);
    EXPECT_FALSE(phoneCallback("sdk_UserLoginResult", "a,7,u,t")) << "that of the other platform";
}

TEST(Bridge, AWebPageIsNoLogin) {
    Ann client(IOS, "jov");
    client.web(payment + "jov/validationRoleIOS", "<html>Your login was a success, welcome</html>");
    client.says("gameLoginBack", "a,7,,t").advance(40);
    EXPECT_FALSE(g_sdkValidated);
    EXPECT_EQ(g_sdkUserId, "");
}

TEST(Bridge, OrdersAndPaysInTheFormOfItsPlatformAndBuild) {
    const std::string order =
        "/NewOrdermo?platform=%s&extends=7%7C9%7Cu%7Cgems%7C12%7C3%7Cshop2.gems680%7C2&user_id=u&app_id=app"
        "&title=680%20gems&money=%s&level=12&ip=ip";
    const std::string ios = fillSlots(order, {"ios", "19.99&server=East&role=A%26n%2Cn"});

    const struct {
        Platform platform;
        const char *build, *callback;
        std::string asked, heard;
    } cases[] = {
        {ANDROID, "qorvm", "sdk_getAndroidIP", fillSlots(order, {"android", "1999&server=2&role=9"}),
         R"(payFuc ["shop2.gems680,680 gems,bag,1999,2,East,9,A&n，n,usd,7|9|u|gems|12|3|shop2.gems680|2,12,50,3,O,)" +
             payment + R"(qorvm/android,default,1000,S"])"},
        {ANDROID, "jov", "sdk_getAndroidIP", "", ""},
        {IOS, "jov", "sdk_setIp", ios,
         R"(PlayerCmd {"playerCmdWithPlayid":"O","serverid":"2","expansion":"7|9|u|gems|12|3|shop2.gems680|2","servername":"East",)"
         R"("playername":"A%26n%2Cn","playlevel":12,"purchasem":"19.99","playerid":9,"purchaseid":"ios.gems"})"},
        {IOS, "jov", "setDeviceIp", ios,
         R"(PlayerCmd {"playerCmdWithPlayid":"O","serverid":"2","expansion":"7|9|u|gems|12|3|shop2.gems680|2","servername":"East",)"
         R"("playername":"A&n,n","playlevel":"12","purchasem":"19.99","playerid":"9","purchaseid":"ios.gems"})"},
        {IOS, "kiv", "sdk_setIp", ios,
         R"(sdkUpdateIAPInfo {"rpro":"ios.gems","pName":"680 gems","productDes":"bag","count":"19.99","serverId":"2",)"
         R"("serverName":"East","gameUId":"9","gameUserName":"A&n,n","gameCurrency":"usd",)"
         R"("gameExt":"7|9|u|gems|12|3|shop2.gems680|2","gameUserLevel":12,"diamond":50,"vplv":3,"deid":"O","line":")" +
             payment + R"(qorvm/ios","guildName":"default","g_role_create_time":1000,"sign":"S","sdkUserID":"u"})"}};

    for (const auto& one : cases) {
        Ann client(one.platform, one.build);
        client.web(payment + one.build + "/NewOrdermo", "O,S");
        g_payFunc(gems);
        g_payFunc({"second"});
        EXPECT_EQ(client.phone.heard(), one.platform == ANDROID ? "getAndroidIP" : "getIPAddress");
        client.says(one.callback, "ip").says(one.callback, "ip").advance(.1);
        EXPECT_EQ(client.sent(), one.asked.empty() ? "" : "GET " + payment + one.build + one.asked);
        EXPECT_EQ(client.phone.heard(), one.heard);
        EXPECT_EQ(timesIn(client.toasts(), "无法支付"), one.heard.empty() ? 1u : 0u);
    }
}

TEST(Bridge, APurchaseEndsWithSilenceAndWithTheLogin) {
    Ann client(ANDROID, "qorvm");
    client.web(payment + "qorvm/NewOrdermo", "O");
    g_payFunc(gems);
    EXPECT_EQ(client.advance(10.1).toasts(), g_getStrById(1857 /*支付失败，请稍后再试*/));
    g_payFunc(gems);
    client.says("sdk_getAndroidIP", "ip");
    AnyModule::restart();
    client.advance(.1);
    EXPECT_EQ(client.phone.heard(), "getAndroidIP\ngetAndroidIP");
}

TEST(Bridge, TheAnalyticsHearOfPurchasesAndOfWhatTheServerCounts) {
    Ann client(ANDROID, "morvella");
    g_productName.clear();
    EXPECT_EQ(client.says("sdk_MisOk").sent(), "");
    g_payFunc(gems);
    EXPECT_EQ(timesIn(client.says("sdk_getAndroidIP", "ip").says("sdk_MisOk").sent(), "Buy 680 golds"), 1u);
    EXPECT_EQ(client.phone.heard(), "getAndroidIP\nuploadMDatas [\"and025,19.99,USD\"]");
    client.answer(analytics::MSG_ANALYTICS_EVENT_RESP{.name = "login"});
    client.answer(analytics::MSG_ANALYTICS_EVENT_RESP{.name = "marriage", .counts = 1});
    EXPECT_EQ(client.phone.heard(), R"(uploadDatas ["and007"])");
}

TEST(Bridge, TitlesAndHoldingsStandBelowTheNotch) {
    OnPhone client(ANDROID, "kiv");
    client.stage().setSize({720, 1600});
    const auto above = [&](const char* screen, const char* widget) {
        g_openDlgWithName(screen);
        client.advance(.5);
        const Node& node = client.widget(widget);
        const float room = 1600 - node.toStage({0, node.size().height}).y;
        g_closeDlgWithName(screen);
        client.advance(.5);
        return room;
    };
    const float title = above("UIAdventureTrial", "Button_explain"), holdings = above("UIMainHomeTitle", "Panel_head");
    sdk_initBangs("1.10.0");
    EXPECT_EQ(above("UIAdventureTrial", "Button_explain"), title + 60);
    EXPECT_EQ(above("UIMainHomeTitle", "Panel_head"), holdings + 60);
    isliuhaiping = false;
    _bangsSize = 0;
    keepClearOfNotch();
}

TEST(Bridge, LearnsOfTheDevice) {
    OnPhone client(ANDROID, "kiv");
    for (const char* old : {"", "1.2.13", "1.1.99"}) sdk_initBangs(old);
    EXPECT_EQ(client.phone.heard(), "");
    EXPECT_EQ(sdk_getBangsSize(), 44);
    sdk_initBangs("1.10.0");
    EXPECT_EQ(sdk_getBangsSize(), 60);
    _bangsSize = 0;
    for (const auto& [model, low] : {std::pair{"iPhone X", false}, {"iPhone 7", true}, {"iPad", true}}) {
        g_is_low_ios = false;
        sdk_setDeviceKinds(model);
        EXPECT_EQ(g_is_low_ios, low) << model;
    }
    const Node& button = client.open("UIOffLine").advance(1).widget("Button_Watch");
    const float rest = button.centre().y;
    client.says("sdk_KeyBoardShow").says("sdk_KeyBoardShow").advance(.1);
    EXPECT_NEAR(button.centre().y, rest + 300, .1);
    client.says("sdk_KeyBoardHide").advance(.1);
    EXPECT_NEAR(button.centre().y, rest, .1);
}
