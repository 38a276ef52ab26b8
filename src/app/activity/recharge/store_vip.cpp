#include "app/activity/recharge/store.h"
#include "cache/ActivityCache.h"
#include "cache/RechargeCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/cost.h"
#include "kit/items.h"
#include "kit/popups.h"
#include "kit/rewards.h"
#include "kit/rich_text.h"
#include "tables/player.h"

static void takeGift(int64_t gifttype, int64_t level) {
    g_submit(recharge::MSG_RECHARGE_GETVIPGIFT_REQ{.gifttype = gifttype, .vipid = level},
             [](const recharge::MSG_RECHARGE_GETVIPGIFT_RESP& answer) { g_award(answer.award); }, {.costs = true});
}

VipPage::VipPage(UIBase& store) : _store(store), _page(store.root()["Panel_page_vip"]) {
    _page["Button_race"].onTap([this] { claimDailyGift(); });
    _page["CheckBox_noshow"].onChecked(
        [](bool) { send(player::MSG_PLAYER_SHOW_VIP_REQ{.show = g_player.showvip == 0 ? 1 : 0}); });
}

void VipPage::selectOwnLevel() {
    constexpr int ABOVE = 2;  // rows above the player's own, so that the next level stands in the middle
    _level = g_player.vipLv;
    draw();
    _page["ListView_activity"].after(
        0, [&list = _page["ListView_activity"], row = int(_level)] { list.showRow(std::max(0, row - ABOVE)); });
}

void VipPage::draw() {
    const TAB_VipPrivilege& row = *g_tab<TAB_VipPrivilege>(_level + 1);
    drawVipProgress(_page);
    _page["Panel_noshow"].setVisible(g_player.vipLv > 0);
    _page["CheckBox_noshow"].setChecked(g_player.showvip == 0);
    _page["Text_privilege"].setText(g_getStrById(1850 /*%s特权*/, {Words{"vip", _level}}));
    setRich(_page["Text_tip"], g_getStrById(1814 /*累计充值%s%s即可享受*/, {row.VipExp, DIAMONDS}));
    drawLevels();
    drawLines();
    drawDailyGift();
    drawWeeklyGift(row);
}

void VipPage::drawLevels() {
    const int64_t highest = std::max<int64_t>(10, g_player.vipLv + 1);
    const auto levels = g_tabSrc<TAB_VipPrivilege>([=](const TAB_VipPrivilege& row) { return row.Vip <= highest; });
    _page["ListView_activity"].fill(levels, [this](Node& cell, const TAB_VipPrivilege* row) {
        cell["Text_lv"].setText({"vip", row->Vip});
        cell["Text_reword"].setText(row->s_title);
        cell["Button_vip_page"].setBright(row->Vip != _level).onTap([this, row] {
            _level = row->Vip;
            draw();
            _page["ListView_list"].scrollTo(0);
        });
    });
}

void VipPage::drawLines() {
    constexpr int64_t LISTED = 1;
    auto lines = g_tabSrc<TAB_Vip>([this](const TAB_Vip& line) {
        return line.Type == LISTED && line.param == _level && !line.s_Description.empty();
    });
    std::stable_sort(lines.begin(), lines.end(), g_sort_table_max(&TAB_Vip::Top));
    _page["ListView_list"].fill(std::move(lines), [](Node& cell, const TAB_Vip* line) {
        setRich(cell["Text_privilege_list"], line->s_Description);
        cell["Image_new"].setVisible(line->New == 1);
        cell["Image_up"].setVisible(line->ValueUp == 1);
    });
}

void VipPage::drawDailyGift() {
    const VipGift* const gift = RechargeCache->vipGift(RechargeState::DAILY_GIFT, _level);
    const bool card = hasSmallMonthCard(), taken = card && orEmpty(gift).status != 0;
    showRewards(_page["ListView_vip"], awardsOf(orEmpty(gift).award),
                [counted = _level > 0](Node& cell, const item::Award&, int) { setMark(cell, Mark::Count, counted); });
    _page["Text_draw"].setText(g_getStrById(!card ? 1851 /*前往开通*/ : taken ? 846 /*已领取*/ : 126 /*领取*/));
    _page["Button_race"].setVisible(gift).setBright(!taken).setDot(card && !taken && _level == g_player.vipLv, -6, -6);
}

void VipPage::drawWeeklyGift(const TAB_VipPrivilege& row) {
    const VipGift& gift = orEmpty(RechargeCache->vipGift(RechargeState::WEEKLY_GIFT, _level));
    const bool offered = !gift.award.empty(), bought = _level <= g_player.vipLv && gift.status > 0;
    const int64_t currency = row.u_WeekGiftsCost[0];
    showRewards(_page["ListView_gift"], awardsOf(gift.award));
    _page["Image_sell_vip"].setVisible(offered && bought);
    _page["Panel_original"].setVisible(offered && !bought);
    _page["Button_buy"].setVisible(offered && !bought).onTap([this, &row] { buyWeeklyGift(row); });
    _page["Image_mond_vip"].setPicture({"res/icon/Item/item_", currency, ".png"});
    _page["Text_emption"].setText(g_getBigNumString(row.u_WeekGiftsCost[1]));
    setRich(_page["Text_original"],
            g_getStrById(1970 /*原价：%s%s*/, {g_getBigNumString(row.u_WeekGiftsCost[2]), currency}));
}

void VipPage::buyWeeklyGift(const TAB_VipPrivilege& row) {
    if (row.Vip > g_player.vipLv) return g_showTipsById(1685 /*贵族%s可购买*/, {row.Vip});
    if (holdsOr(Short::Offer, {{row.u_WeekGiftsCost[0], row.u_WeekGiftsCost[1]}}))
        takeGift(RechargeState::WEEKLY_GIFT, row.Vip);
}

void VipPage::claimDailyGift() {
    if (!hasSmallMonthCard()) return goToMonthCard();
    if (_level > g_player.vipLv) return g_showTipsById(2099 /*贵族等级不足*/);
    if (orEmpty(RechargeCache->vipGift(RechargeState::DAILY_GIFT, _level)).status > 0)
        return g_showTipsById(2100 /*今日已领取*/);
    const auto take = [level = _level] { takeGift(RechargeState::DAILY_GIFT, level); };
    if (_level == g_player.vipLv) return take();
    g_confirm(g_getStrById(4912 /*每天只能领取一份礼包，是…*/, {_level}), take);
}

void VipPage::goToMonthCard() {
    constexpr int64_t PICTURE = 2;
    _store.close();
    const int64_t level = ActivityState::getActivityDesp(activities::MonthCards, PICTURE)->LvOpen;
    if (g_player.lv < level) return g_showTipsById(2179 /*%s级开启*/, {level});
    g_manager->leave(Leave::ForPlace);
    g_openDlgWithName("UIWelfareTitle", DlgManager::_ui,
                      {{"guide", true}, {"activityid", activities::MonthCards}, {"picture", PICTURE}}, ABOVE_ALL);
}
