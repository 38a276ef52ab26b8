#include "cache/ChapterCache.h"
#include "kit/fight_mode.h"
#include "kit/openers.h"
#include "proto/chapter.h"
#include "tables/campaign.h"

// The next stage of the idle campaign. Some stages have a story before their battle, and one after a victory.
class IdleStage : public FightMode {
    using FightMode::FightMode;
    enum : int64_t { before = 1, after };  // the groups of a story
    const RowOf<TAB_Level> stage = g_tab<TAB_Level>(g_player.levelid + 1);
    const Node& skillName = scene.root()["Panel_skill_show"];
    int64_t telling = 0, told = 0;
    bool namesSkill = false;

    void onInit() override {
        // Because it has this handler, the scene opens anew if the answer gets lost with the connection. The player may
        // have won by then, and meets the next foes.
        scene.on([](const chapter::MSG_CHAPTER_CHALLENGE_RESP&) {});
    }

    int64_t ground() const override { return scene.battle ? FightMode::ground() : stage->FightGround; }
    Foes foes() const override { return monsterFoes(stage->s_Name, stage->u_Monster); }
    std::string description() const override { return g_getStrById(179 /*%s*/, {g_getStrById(309 /*主线*/)}); }

    void onFight() override {
        sendChallenge<chapter::MSG_CHAPTER_CHALLENGE_RESP>(
            chapter::MSG_CHAPTER_CHALLENGE_REQ{.levelid = g_player.levelid});
    }

    void battleShown(bool) override {
        g_openDlgWithName("UIHookFunction", DlgManager::_ui);
        if (UIBase* portraits = scene.overlay("UIBigMove")) portraits->root().setZ(0);  // stays above that panel
        tell("UIHookFunction.artifactHide");
    }

    // Closes the idle stage and opens it again, so that it shows the stage that the player has reached.
    void onLeave() override {
        for (const char* screen : {"UIHook", "UIHookFunction"}) g_closeDlgWithName(screen);
        if (g_manager->find("UIMap") || g_manager->find("UIExpedition")) return;
        g_closeDlgWithName("UIArena");
        g_openDlgWithName("UIHook", DlgManager::_view);
    }

    // --- stories ---

    static bool hasStory(int64_t level, int64_t group) {
        const auto rows = g_tabSrc<TAB_MainStory>();
        return !marlo() && std::any_of(rows.begin(), rows.end(),
                                       [=](auto& row) { return row.StoryLevel == level && row.StoryGroup == group; });
    }

    void tellStory(int64_t level, int64_t group) {
        telling = group;
        openStageStory(level, group);
    }

    bool holdsBack() const override { return !told && hasStory(ChapterCache->req_level + 1, before); }

    void readyToStart() override {
        if (UIBase* panel = g_manager->find("UIHookFunction")) panel->show();
        if (holdsBack()) tellStory(ChapterCache->req_level + 1, before);
    }

    void recordOver() override {
        if (told == before && scene.battle->won() && hasStory(g_player.levelid, after))
            tellStory(g_player.levelid, after);
        else
            scene.finish();
    }

    void storyOver(int64_t group) override {
        if (!telling || group != telling) return;
        told = std::exchange(telling, 0);
        if (told == after) return scene.finish();
        if (!scene.resumed) FightCache->calFightTimes(scene.battle);  // the battle's time starts only now
        scene.release();
    }

    void update() override {
        if (telling && !g_manager->find("UIGuideFirst")) storyOver(telling);  // something else has closed the story
        const bool names = skillName.visible();
        if (std::exchange(namesSkill, names) != names) tell("UIHookFunction.makeWay", names);
    }
};
FIGHT_MODE(IdleStage, FIGHT_TYPE_1001)
