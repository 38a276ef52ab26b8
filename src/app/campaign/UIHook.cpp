#include "app/campaign/idle_widgets.h"
#include "app/campaign/skirmish.h"
#include "cache/ChapterCache.h"
#include "cache/GuideCache.h"
#include "cache/PlayerCache.h"
#include "cache/fight.h"
#include "frame/frame.h"
#include "kit/activity_jump.h"
#include "kit/battle_overlays.h"
#include "kit/effect.h"
#include "kit/line_scene.h"
#include "kit/scenery.h"
#include "proto/chapter.h"
#include "tables/fight.h"
#include "tables/global_value.h"
#include "tables/source.h"

// The idle stage: the heroes fight on by themselves, the idle box fills, and the next stage can be challenged.
class UIHook : public UIBase {
public:
    void paseBgAciton() { skirmish.paseBgAciton(); }
    void gameBackIn() { skirmish.gameBackIn(); }

    Skirmish skirmish{nodes};

private:
    enum : int64_t { BOX_EFFECT = 8, CHALLENGE_GLOW = 131 };  // interface effects
    static constexpr int64_t LEAST_IDLE_SECONDS = 60;

    const int64_t _vipHookTime = idleCap();
    int64_t _shownStage = 0;
    Node& _offline_effect = loopEffect(nodes["Panel_offline_effect"], BOX_EFFECT, "animation_1");

    void onInit() override {
        needPlayUIAction = false;
        wireButtons();
        on([this](const chapter::MSG_CHAPTER_CHALLENGE_RESP&) { drawStage(); });
        drawOn<player::MSG_PLAYER_UPDATE_RESP>();
        onAny([this](const lineup::MSG_LINEUP_LIST_RESP&) {
            if (std::exchange(g_need_change_hook_formation, false)) skirmish.drawHeros();
        });
        loopEffect(nodes["Panel_fist_effect"], CHALLENGE_GLOW);
        drawStage();
        skirmish.drawHeros();
        addGuideEffect();
        delayFunc(playMusicAround, .1);
    }

    // While a line-up scene is open, its fight mode decides whether the panel shows.
    void onEnter() override {
        if (!findLineScene()) g_openDlgWithName("UIHookFunction", DlgManager::_ui);
    }

    void openedAgain(DlgManager::Layer, const Value&, int) override {
        onEnter();  // a scene that has closed may have taken the panel with it
    }

    void onExit() override {
        playMusicAround();
        g_closeDlgWithName("UIHookFunction");
    }

    void update() override {
        if (g_is_game_back_in) return;
        skirmish.update();
        if (_shownStage != seenStage()) drawStage();
        drawBar();
        updateCatAction();
        if (Node& hint = nodes["Panel_guide_effect"]; !hint.children.empty() && GuideCache->isLeading()) hint.clear();
    }

    void wireButtons() {
        const Fn lookDrop = [] { g_openDlgWithName("UIHookDropShow"); };
        nodes["Button_fast"].onTap([] {
            if (g_checkFuncOpen(source::QuickIdle)) g_openDlgWithName("UIFastFighting", DlgManager::_ui);
        });
        addReddot(nodes["Button_fast"], [] { return PlayerCache->reddotFastfree(); }, {.dx = -14});
        nodes["Button_lineup"].setVisible(!g_is_ios_check).onTap([] {
            g_openDlgWithName("UIStronger", DlgManager::_ui);
        });
        nodes["Button_look"].onTap(lookDrop);
        nodes["Panel_offline_effect"].onTap(receiveBox);
        for (const char* button : {"Button_challenge", "Button_challenge_lv"}) nodes[button].onTap(chanllengeNext);
        if (!marlo()) return;
        nodes["Button_get"].onTap(receiveBox);
        nodes["Button_drop_show"].onTap(lookDrop);
    }

    void drawStage() {
        drawChapterMap(nodes);
        _shownStage = seenStage();
        if (marlo()) drawIncome(nodes, _shownStage);
        drawUI();
    }

    void drawUI() override {
        checkCanIFight();
        nodes["Button_lineup"].setGrey(!g_checkFuncOpen(source::Advice, false));
        const bool locked = !g_checkFuncOpen(source::QuickIdle, false);
        lockReddot(nodes["Button_fast"].setGrey(locked), locked);
        drawBar();
        updateCatAction();
    }

    // --- the idle box ---

    void drawBar() {
        const int64_t seconds = idleSeconds(_vipHookTime);
        nodes["LoadingBar_offline"].setPercent(percentOf(seconds, _vipHookTime));
        nodes["Text_offline_time"].setText(g_getLeaveTimeH(seconds));
    }

    void updateCatAction() {
        constexpr int64_t FULL_FROM = 600, GUIDED_STEP = 1055;
        const int64_t seconds = idleSeconds(INT64_MAX);
        const bool full = seconds > FULL_FROM || (g_learn_id == GUIDED_STEP && g_manager->find("UIGuildTask"));
        const char* look = full ? "animation_3" : seconds > LEAST_IDLE_SECONDS ? "animation_2" : "animation_1";
        if (ClipPlayer& box = *ClipPlayer::of(_offline_effect); box.clip() != look) box.play(look, true);
    }

    static void receiveBox() {
        if (!g_checkFuncOpen(source::IdleBox)) return;
        if (idleSeconds(INT64_MAX) < LEAST_IDLE_SECONDS && !g_manager->find("UIGuildTask"))
            return g_showTipsById(241 /*英雄们刚刚出发，稍后再来…*/);
        g_openDlgWithName("UIHookReward");
    }

    // --- the next stage ---

    void checkCanIFight() {
        const auto next = g_tab<TAB_Level>(seenStage() + 1);
        const bool open = next && g_player.lv >= next->OpenLevel;
        nodes["Button_challenge"].setVisible(open);
        nodes["Panel_fist_effect"].setVisible(open);
        nodes["Button_challenge_lv"].setVisible(next && !open);
        nodes["Text_can_fight_lv"].setText(next->OpenLevel);
        nodes["Button_wait"].setVisible(!next).setGrey(true);
    }

    static void chanllengeNext() {
        if (resumeBattle(FIGHT_TYPE_1001)) return;
        const auto next = g_tab<TAB_Level>(g_player.levelid + 1);
        if (!next) return;
        if (g_player.lv < next->OpenLevel) return g_showTipsById(1681 /*玩家%s级后可挑战*/, {next->OpenLevel});
        openScene({{"_type", FIGHT_TYPE_1001}, {"line_type", MAIN_LINEUP}});
    }

    // A finger points beginners to the challenge button for a while.
    void addGuideEffect() {
        const bool beginner = g_player.lv >= globalValue(CHALLENGE_HINT_FIRST_LEVEL) &&
                              g_player.lv <= globalValue(CHALLENGE_HINT_LAST_LEVEL);
        if (!beginner || !nodes["Button_challenge"].visible()) return;
        Node& place = nodes["Panel_guide_effect"];
        place.after(double(globalValue(CHALLENGE_HINT_DELAY)), [&place] {
            if (GuideCache->isLeading()) return;
            loopEffect(place, FINGER).setScale(.7f, -.7f);  // clear of the bars below
            place.after(double(globalValue(CHALLENGE_HINT_SECONDS)), [&place] { place.clear(); });
        });
    }
};
SCREEN(UIHook)

// Called when the phone leaves the game and comes back.
ORDER(UIHook, paseBgAciton)
ORDER(UIHook, gameBackIn)
