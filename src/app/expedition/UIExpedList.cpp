#include "app/expedition/expedition_widgets.h"
#include "cache/player.h"
#include "kit/effect.h"
#include "platform/device/files.h"

using namespace expedition;

// The expedition's levels with their progress, and a last row for those to come.
class UIExpedList : public UIBase {
    static constexpr int64_t UNDER_WAY_EFFECT = 178, CLEARED_EFFECT = 179;
    static constexpr TextId OPENS_AT = 3207 /*通关%s关后开启*/;

    void onInit() override {
        nodes["Button_get"].onTap([] { g_openDlgWithName("UIExpedCardList"); });
        on([this](const MSG_EXPEDITION_INIT_RESP&) { showLevelList(); });
        on([this](const MSG_EXPEDITION_RESET_LEVEL_RESP&) { showLevelList(); });
        submit(MSG_EXPEDITION_INIT_REQ{});
    }

    void showLevelList() {
        std::vector<const TAB_ExpeditionLevel*> levels;
        for (const ExpeditionLevelInfo& entry : ExpeditionCache->level)
            if (const auto row = g_tab<TAB_ExpeditionLevel>(entry.levelid)) levels.push_back(&*row);
        std::stable_sort(levels.begin(), levels.end(), g_sort_table_min(&TAB_ExpeditionLevel::Order));
        levels.push_back(nullptr);
        nodes["ListView_city"].fill(levels, drawRow);
    }

    static void drawRow(Node& row, const TAB_ExpeditionLevel* level) {
        const auto last = g_tab<TAB_ExpeditionLevel>(int64_t(g_tabSrc<TAB_ExpeditionLevel>().size()));
        row["Image_bg"].setPicture(
            {"res/images/UIExpedCity/expedcity_banner_", (level ? *level : *last).Banner, ".png"});
        row["Panel_fight_effect"].clear();
        for (const char* part :
             {"Image_fight", "Image_fighting", "Panel_lock", "Image_load_bg", "Text_name", "Text_level"})
            row[part].setVisible(false);
        row["Panel_no"].setVisible(!level);
        row.setTouchable(level);
        if (level) drawLevel(row, *level);
    }

    static bool isLocked(const TAB_ExpeditionLevel& level) { return g_player.levelid < level.ClearLevel; }

    static void drawLevel(Node& row, const TAB_ExpeditionLevel& level) {
        const int64_t progress = within(ExpeditionCache->progressOf(level.id), 0, 100);
        const bool underWay = level.id == ExpeditionCache->levelid, cleared = !underWay && progress == 100;
        const std::string name = Words{"res/icon/UIExped/exped_name_", level.Map_c, ".png"}.text;
        const bool lettered = !g_getdecode(name).empty();
        row["Text_name"].setPicture(name).setVisible(lettered);
        row["Text_level"].setText(level.s_Name).setVisible(!lettered);
        row["Image_load_bg"].setVisible(!isLocked(level));
        row["Text_num"].setText({progress, "%"});
        row["LoadingBar_2"].setPercent(double(progress));
        row["Image_fighting"].setVisible(underWay);
        row["Image_fight"].setVisible(cleared && !isLocked(level));
        if (underWay || cleared) loopEffect(row["Panel_fight_effect"], underWay ? UNDER_WAY_EFFECT : CLEARED_EFFECT);
        row["Panel_lock"].setVisible(isLocked(level));
        row["Text_lock"].setText(g_getStrById(OPENS_AT, {level.ClearLevel}));
        row.onTap([&level] {
            if (isLocked(level)) return g_showTipsById(OPENS_AT, {level.ClearLevel});
            g_openDlgWithName("UIExpedCity", DlgManager::_ui, {{"levelid", level.id}});
        });
    }
};
SCREEN(UIExpedList)
