#include "app/activity/ActBase.h"
#include "kit/effect.h"
#include "kit/icon.h"
#include "kit/popups.h"
#include "tables/hero.h"
#include "tables/local_data.h"

// Rewards for eight days of logins, claimed in order. Above them stands the hero that the chosen day advertises.
class UIActivityEight : public ActBase {
    enum Condition : size_t { HERO_DAY = 3, HERO_STAR, HERO };  // places in a day's conditions; place 1 is its number
    size_t rewardday = 0;                                       // counted from 0
    bool dayChanged = false;
    std::optional<size_t> looksAt;  // the day that the player has tapped, until his next claim

    void updateItem(const activity::MSG_ACTIVITY_ONREWARD_RESP&) override {
        looksAt.reset();
        drawUI();
        g_checkWeakGuideOver(name());
    }

    void drawUI() override {
        const std::vector<Rule>& days = reader->rule;
        const auto placeOf = [&](auto found) { return size_t(found - days.begin()); };
        const size_t unreached = placeOf(std::find_if_not(days.begin(), days.end(), reached));
        rewardday = placeOf(std::find_if(days.begin(), days.end(), claimable));
        if (rewardday == days.size())
            rewardday = std::max<size_t>(1, placeOf(std::find_if(days.rbegin(), days.rend(), claimed).base())) - 1;
        nodes["Text_title"].setText(reader->activityname);
        nodes["ListView_days"].fill(days, [=, this](Node& cell, const Rule& day, int place) {
            cell.name = Words{"Panel_days_", place + 1}.text;
            drawReward(cell, day, place + 1);
            drawWhen(cell, day, size_t(place), unreached);
            cell.onTap([this, day, place] { selectDay(day, size_t(place)); });
        });
        if (const size_t shown = looksAt.value_or(rewardday); shown < days.size()) drawShowcase(days[shown]);
    }

    static RowOf<TAB_StarModel> lookOf(const Rule& day) {
        return getHeroBaseInfo(conditionOf(day, HERO), conditionOf(day, HERO_STAR));
    }

    static void drawReward(Node& cell, const Rule& day, int number) {
        const auto reward = firstOf(day.award);
        const bool great = !g_is_ios_check && (conditionOf(day) == 2 || conditionOf(day) == 8);
        const bool hero = bool(g_tab<TAB_Hero>(reward.configid));
        cell["Panel_goods"].setVisible(!great);
        cell["Panel_hero"].setVisible(great);
        cell["Text_name"].setText(g_tab<TAB_Item>(reward.configid)->s_Name);
        showIcon(cell["Panel_item"].setVisible(!hero), itemIcon(reward.configid, reward.count));
        cell["Panel_head"].setVisible(hero);
        if (hero) {
            cell["Image_hero_head"].setPicture({"res/icon/UIActivity/activity_head_", lookOf(day)->PictureID, ".png"});
            g_setStar(cell["Panel_star"], conditionOf(day, HERO_STAR));
        }
        cell["Image_select"].setVisible(claimable(day));
        cell["Image_gets"].setVisible(claimed(day));
        cell["Panel_effect"].clear();
        if (const int64_t effect = g_tab<TAB_ActivityEightdays>(number)->effect; effect > 0)
            loopEffect(cell["Panel_effect"], effect);
    }

    void drawWhen(Node& cell, const Rule& day, size_t place, size_t unreached) {
        Node& label = cell["Text_days"].setColor(claimable(day) ? Color{0x22, 0xB9, 0x60} : Color{});
        cell["Text_name"].setColor(claimable(day) ? Color{0x31, 0xDA, 0x68} : Color{});
        stopCountdown(label);
        if (claimable(day))
            label.setText(g_getStrById(138 /*可领取*/));
        else if (place < unreached)
            label.setText(g_getStrById(1093 /*第%s天*/, {place + 1}));
        else if (place > unreached)
            label.setText(g_getStrById(1683 /*%s天后*/, {place - unreached + 1}));
        else
            countdown(label, endOfDay(), {.ended = [this] { addLoginDay(); }});
    }

    static int64_t endOfDay() {
        const Date today = g_FormatUnixTime2Date(g_server_time + 1);
        return g_getAppointTimestamp(59, 59, 23, today.day, today.month, today.year);
    }

    void addLoginDay() {
        if (std::exchange(dayChanged, true)) return;
        for (Rule& day : reader->rule) day.progress++;
        drawUI();
    }

    void selectDay(const Rule& day, size_t place) {
        if (claimable(day) && place > rewardday) return g_showTipsById(741 /*请按顺序领取*/);
        looksAt = place;
        drawShowcase(day);
        if (claimable(day))
            claim(day);
        else
            openItem(firstOf(day.award).configid);
    }

    void drawShowcase(const Rule& day) {
        const auto look = lookOf(day);
        const int64_t picture = look ? look->PictureID : conditionOf(day, HERO);
        nodes["Text_everyday"].setText(g_getStrById(1422 /*累计登录%s天可得*/, {conditionOf(day, HERO_DAY)}));
        nodes["Text_type"].setText(day.describe);
        nodes["Image_days_hero"].setPicture({"res/icon/UIActivity/activity_body_", picture, ".png"});
        nodes["Image_days"]
            .setText(g_tab<TAB_Hero>(conditionOf(day, HERO))->s_Name)
            .setPicture({"res/icon/UIActivity/activtiy_eight_", picture, ".png"});
        nodes["Button_details"].setVisible(bool(look)).onTap([id = look->id] {
            openHandbook(id, ActivityCache->g_first_popup_opening ? DlgManager::_tips : DlgManager::_window);
        });
    }
};
SCREEN(UIActivityEight)
