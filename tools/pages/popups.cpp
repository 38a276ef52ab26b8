// Popups in states that no single opening shows.
#include "frame/frame.h"
#include "pages/page.h"
#include "platform/stage.h"

namespace {
void ask(const char* question, Confirm how = {}) { g_confirm(question, [] {}, std::move(how)); }
}  // namespace

PAGE(confirm_rich) {
    ask("是否花费#I(T0)res/icon/Item/item_8002.png#C(#1580C4)50#C(#FFFFFF)购买英雄栏位？", {.rich = true});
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
PAGE(toasts) {
    g_openDlgWithName("UIMail", DlgManager::_ui);
    g_openTips("38级开启");
    g_manager->frame(.2);
    g_showListTips("获得 #C(#F69D1E)高级召唤券#C(#FFFFFF) ×10");
    g_manager->frame(.2);
    g_openTips("请先加入公会");
}
