#include "app/guide/overlay.h"
#include "cache/FightCache.h"
#include "cache/GuideCache.h"
#include "cache/MissionCache.h"
#include "frame/frame.h"
#include "frame/network.h"
#include "tables/task.h"

// The overlay of the weak guide, for the one step g_main_task_id.
class UIWeakGuide : public GuideOverlay {
    void onInit() override {
        GuideOverlay::onInit();
        tell("UICity.remGuideEffect");
        drawStep(weakStep(g_main_task_id));
    }

    // The player may have done this step by himself, and the news come late. Its button would then refuse him.
    void update() override {
        if (!GuideCache->isOvertaken(guideTaskData) || NetWorkManager::sharedInstance().isAnswerPending())
            return GuideOverlay::update();
        GuideCache->pass(GuideStep(guideTaskData));
    }

    static bool taskIsComplete() {
        const auto& tasks = MissionCache->maintask;
        return !tasks.empty() && tasks[0].progress >= g_tab<TAB_MainTask>(tasks[0].configid)->Progress;
    }

    Node* findTarget() override {
        return guideTaskData.claimsTask() && !taskIsComplete() ? nullptr : GuideOverlay::findTarget();
    }

    bool belongsTo(std::string_view) const override { return g_main_task_id; }  // it leads the player there
    void screenIsGone() override { close(); }
    bool offersSkip() const override { return guideTaskData.locked; }
    void skip() override { GuideCache->skipChain(); }

    // A hidden target may be done already, such as a claimed reward. The next step may be on the same screen.
    void targetIsHidden() override {
        const GuideStep now = guideTaskData;
        if (FightCache->find(now.Fight))
            return now.awaitedScreen().empty() ? GuideCache->g_closeWeekGuide()  // the step's battle has begun
                                               : GuideCache->leadThereAgain(now);
        const bool leadsOn = now.screen() && weakStep(now.JumpId).screenName() == now.screenName();
        if (now.endsWithTap() && leadsOn)
            GuideCache->pass(now);
        else
            close();
    }
};
LAYOUT(UIWeakGuide, "UIGuildTask")
SCREEN(UIWeakGuide)
