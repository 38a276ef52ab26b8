// Popups in states that need more than opening them.
#include "cache/MailCache.h"
#include "frame/frame.h"
#include "frame/network.h"
#include "pages/page.h"
#include "platform/widgets/stage.h"

static void ask(const char* question, Confirm how = {}) {
    g_confirm(
        question, [] {}, std::move(how));
}

PAGE(confirm_long) {
    ask("分解后将返还全部#C(#F69D1E)金币#C(#FFFFFF)、#C(#BE69FF)英雄经验#C(#FFFFFF)和进阶石，英雄本身会消失，确定分解"
        "#C(#FF2C5E)月砂#C(#FFFFFF)吗？",
        {.rich = true, .seconds = 5});
}

PAGE(confirm_notice) { ask("账号状态异常，请联系客服", {.hideCancel = true}); }

PAGE(confirm_labels) {
    ask("本次挑战还没有结束，确定离开吗？进度会保留到下次。", {.sure = "离开", .close = "继续挑战"});
}

PAGE(mail_read) {
    const auto mail =
        std::make_shared<mail::Mail>(mail::Mail{.id = 7, .title = "活动奖励", .readed = true, .from = "街长"});
    for (int line = 0; line < 12; line++) mail->context += "灯笼街的朋友们，感谢你们一直以来的陪伴。";
    for (const int64_t item : {8002, 1003}) mail->attachment.push_back({.itemid = item, .count = 5});
    g_openDlgWithName("UIMailReward", DlgManager::_window, Value::list({mail}));
}

PAGE(connecting) {  // the loading picture over the loading screen, as at a slow login
    onSend = nullptr;
    g_openDlgWithName("UILoading", DlgManager::_touchLayer, {{"msg", true}});
    g_createLoadingImg();
}

PAGE(toasts) {
    g_openDlgWithName("UIMail", DlgManager::_ui);
    g_openTips("根据防沉迷规定，未成年人仅可在周五、周六、周日和法定节假日的20时至21时进入游戏。");
    g_manager->frame(.2);
    g_showListTips("获得 #C(#F69D1E)高级召唤券#C(#FFFFFF) ×10");
    g_manager->frame(.2);
    g_openTips("请先加入公会");
}
