#include "app/artifacts/artifact_widgets.h"

#include "kit/amount.h"
#include "kit/goals.h"
#include "kit/jump.h"
#include "kit/popups.h"
#include "kit/rewards.h"
#include "kit/stand.h"
#include "platform/clips/clip_player.h"
#include "tables/local_data.h"

ArtifactLook lookOf(int64_t configid, int64_t skinid) {
    if (const auto skin = g_tab<TAB_ArtifactTrans>(skinid))
        return {std::string(skin->s_TransName), skin->Icon, skin->RoleShapesID};
    const auto row = g_tab<TAB_Artifact>(configid);
    return {std::string(row->s_Name), row->Icon, row->RoleShapesID};
}

ArtifactLook lookOf(int64_t configid) { return lookOf(configid, ArtifactCache->skinOf(configid)); }
std::string refineMark(int64_t refinelv) { return Words{"【", g_getStrById(562 /*精炼*/), "+", refinelv, "】"}.text; }

void showModel(Node& holder, int64_t model, const char* clip, float scale, bool locked) {
    const std::string name = Words{model, " ", clip}.text;
    if (holder.find(name)) return;
    Node& figure = standBody(holder, model, scale).setGrey(locked);
    figure.name = name;
    ClipPlayer::of(figure)->play(clip, true);
}

const TAB_Skill& skillOfArtifact(int64_t configid, int64_t level) {
    return *skillAtLevel(g_tab<TAB_Artifact>(configid)->Skill, level);
}

std::string pictureOf(const TAB_Skill& skill) { return Words{"res/icon/Skill/skill_", skill.Icon, ".png"}.text; }
void openSkillDetails(int64_t configid, int64_t level) { openSkill(g_tab<TAB_Artifact>(configid)->Skill, level); }

void openArtifactDetails(int64_t configid, bool maxview) {
    g_openDlgWithName("UITipsMagic", DlgManager::_window, {{"magicType", configid}, {"maxview", maxview}});
}

void g_jump_UIHook_check_cache() { g_openUIBySouceType(source::Campaign); }

// During the strong guide only the second task's button works. It leads to the idle stage.
static void go(const UIBase& screen, const ArtifactTask& task, int number) {
    if (!g_manager->find("UIGuildTask")) return void(goToPlace(task.jump));
    if (number != 2) return;
    g_jump_UIHook_check_cache();
    g_checkLearnTaskEnd(screen.name(), "Button_go_2");
}

bool drawArtifactTasks(UIBase& screen, const std::vector<ArtifactTask>& tasks,
                       std::function<void(const ArtifactTask&)> claim) {
    Node& nodes = screen.root();
    const int64_t all = int64_t(tasks.size());
    const int64_t claimed = std::count_if(tasks.begin(), tasks.end(), [](const Goal& task) { return task.claimed; });
    nodes["LoadingBar_progress"].setPercent(percentOf(claimed, all));
    nodes["Text_progress_num"].setText(g_getStrById(1264 /*%s/%s*/, {claimed, all}));
    nodes["ListView_task"].fill(tasks, [&screen, claim](Node& row, const ArtifactTask& task, int index) {
        Goal goal = task;
        goal.text += progressNote(task.have, task.need);
        goal.rewards = dropRewards(task.dropid);
        const int number = index + 1;
        drawGoal(
            row, goal, [claim, task](const Goal&) { claim(task); },
            [&screen, task, number](const Goal&) { go(screen, task, number); });
        row.role("go")->name = Words{"Button_go_", number}.text;
        row.role("claim")->setDot(true, -6, -4).name = Words{"Button_get_", number}.text;
    });
    return claimed == all;
}
