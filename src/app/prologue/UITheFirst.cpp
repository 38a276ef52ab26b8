#include "app/prologue/prologue_view.h"
#include "battle/prologue.h"
#include "frame/audio_utils.h"
#include "frame/frame.h"
#include "kit/battle_overlays.h"
#include "kit/openers.h"
#include "kit/story.h"
#include "platform/widgets/stage.h"

// The scripted battles that an account without a role sees, from `battleId` on, with the stories between their actions.
// However it ends, role creation follows.
class UITheFirst : public UIBase {
    static constexpr int64_t SKIPPED_FROM = 3;
    int64_t battleId = _args["battleId"].toInt(1);
    int64_t maxBattleId = 0, maxStoryGroup_id = 0;
    PrologueView field{nodes};
    std::unique_ptr<BattlePlayer> player;
    ScreenRef combat, bigmove, story;
    bool telling = false;
    double lastFrame = g_manager->stage->now();

    void onInit() override {
        combat = openCombatHud(FIGHT_TYPE_1001, DlgManager::_touchLayer);
        bigmove = g_openDlgWithNameMore("UIBigMove", DlgManager::_touchLayer);
        bigmove->hide();
        for (const TAB_FirstFightPlay& row : g_tabSrc<TAB_FirstFightPlay>()) {
            maxBattleId = row.Battle_id;
            maxStoryGroup_id = row.StoryGroup_id;
        }
        nodes["Button_first_jump"].onTap([this] { closeUI(); });
        field.onRow = [this](const TAB_FirstFightPlay& row) { return fightBegin(row); };
        runView();
        AudioUtils::playMusic("fight");
    }

    void runView() {
        player = std::make_unique<BattlePlayer>(prologueBattle(battleId), prologueRules, field);
        field.stage(battleId, *player);
        player->start();
    }

    void update() override {
        const double now = g_manager->stage->now(), passed = now - std::exchange(lastFrame, now);
        field.combat = combat.as<CombatHud>();
        field.bigmove = bigmove.as<UltimatePortrait>();
        if (telling && !story) nextBegin();
        player->update(passed);
        if (!isOpen()) return;
        field.update();
        if (!player->over()) return;
        if (battleId++ >= maxBattleId) return closeUI();
        runView();
    }

    bool fightBegin(const TAB_FirstFightPlay& row) {
        if (battleId >= SKIPPED_FROM) nodes["Button_first_jump"].setVisible(true);
        if (row.StoryGroup_id > 0)
            tellStory(row.StoryGroup_id);
        else if (row.Qipao_id > 0)
            field.showQipao(row, [this] { nextBegin(); });
        return row.StoryGroup_id > 0 || row.Qipao_id > 0;
    }

    void tellStory(int64_t group) {
        story = openPrologueStory(group);
        telling = true;
        nodes["Panel_field"].onTap([this] {  // the story leaves this panel free, for the skip button
            if (story && story->isSeen()) story->closeUI();
        });
        if (group != maxStoryGroup_id) return;
        if (auto* panel = story.as<StoryPanel>()) panel->setBackBlack();
        close();  // the story's end opens role creation
    }

    void nextBegin() {
        telling = false;
        nodes["Panel_field"].onTap(nullptr);
        player->hold(false);
    }

    void closeUI() override {
        if (!isOpen()) return;
        if (story) story->close();
        close();
        g_closeDlgWithName("UILoginMain");
        g_openDlgWithName("UIRole", DlgManager::_border);
    }

    void onExit() override {
        for (const ScreenRef& overlay : {combat, bigmove})
            if (overlay) overlay->close();
        for (const char* inspector : {"UIBuff", "UIBuffShow"}) g_closeDlgWithName(inspector);
        AudioUtils::setMusicVolume(.7);
    }
};
SCREEN(UITheFirst)
SAMPLE(UITheFirst, {{"battleId", 1}})
