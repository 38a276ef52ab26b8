#include "app/expedition/expedition_widgets.h"
#include "cache/FightCache.h"
#include "cache/fight.h"
#include "tables/fight.h"

using namespace expedition;

// Where the level `levelid` is started, continued or reset.
class UIExpedCity : public UIBase {
    const int64_t levelid = _args["levelid"].toInt();
    const RowOf<TAB_ExpeditionLevel> level = g_tab<TAB_ExpeditionLevel>(levelid);
    std::optional<int64_t> progress;  // once the server has told it
    bool openlevel = false;           // opens this level once the other one has been reset

    void onInit() override {
        nodes["Text_level"].setText(level->s_Name);
        nodes["Text_7"].setText(level->s_Des);
        nodes["Image_back"].setPicture({"res/images/UIExpedCity/expedcity_bg_", level->BackGround, ".png"});
        nodes["Button_go"].onTap([this] { go(); });
        nodes["Button_goon"].onTap([this] { goOn(); });
        nodes["Button_back"].onTap([this] { reset(); });
        nodes["Button_box"].onTap([this] {
            g_openDlgWithName("UIExpedBoxReward", DlgManager::_window, {{"levelid", levelid}});
        });
        on([this](const MSG_EXPEDITION_INIT_RESP&) {
            progress = within(ExpeditionCache->progressOf(levelid), 0, 100);
            drawUI();
        });
        on([this](const MSG_EXPEDITION_RESET_LEVEL_RESP&) {
            if (openlevel)
                delayFunc([this] { openMap(); });
            else
                close();
        });
        drawUI();
        submit(MSG_EXPEDITION_INIT_REQ{});
    }

    void drawUI() override {
        const bool underWay = levelid == ExpeditionCache->levelid;
        nodes["Button_go"].setVisible(!underWay);
        nodes["Button_back"].setVisible(underWay);
        nodes["Button_goon"].setVisible(underWay);
        nodes["LoadingBar_2"].setPercent(double(progress.value_or(0)));
        if (!progress) return;
        const auto liesHere = [this](const TAB_ExpeditionTreasure& chest) { return chest.Level == levelid; };
        const int64_t chests = int64_t(g_tabSrc<TAB_ExpeditionTreasure>(liesHere).size());
        nodes["Text_num"].setText({(*progress * chests + 50) / 100, "/", chests});
    }

    void openMap() {
        g_closeDlgWithName("UIExpedList");
        close();
        ExpeditionCache->levelid = levelid;
        g_openDlgWithName("UIExpedition", DlgManager::_ui, {{"levelid", levelid}});
    }

    void go() {
        if (!ExpeditionCache->levelid) {
            FightCache->removeBattleData(FIGHT_TYPE_14001);
            return openMap();
        }
        confirm(g_getStrById(3169 /*正在探索其他地图，前往【…*/, {level->s_Name}), [this] {
            openlevel = true;
            submit(MSG_EXPEDITION_RESET_LEVEL_REQ{.levelid = ExpeditionCache->levelid},
                   {.undo = [this] { openlevel = false; }, .alone = true});
        });
    }

    void goOn() {
        openMap();
        resumeBattle(FIGHT_TYPE_14001, EXPEDITION_LINEUP);
    }

    void reset() {
        const auto giveUp = [this] {
            submit(MSG_EXPEDITION_RESET_LEVEL_REQ{.levelid = levelid}, {.toast = 3216 /*地图已重置*/, .alone = true});
        };
        if (progress == 100) return giveUp();
        confirm(g_getStrById(3168 /*尚未全部探索，确定重置吗…*/), giveUp);
    }
};
SAMPLE(UIExpedCity, {{"levelid", 1}})
SCREEN(UIExpedCity)
