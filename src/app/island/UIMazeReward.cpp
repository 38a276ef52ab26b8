#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/goals.h"
#include "kit/rewards.h"
#include "tables/labyrinth.h"

// The goals of a run through the maze, of which `index` are claimed, with `killnum` bosses beaten. UIMaze claims them.
class UIMazeReward : public UIBase {
    const int64_t index = _args["index"].toInt(), killnum = _args["killnum"].toInt();

    void onInit() override {
        std::vector<Goal> goals;
        for (const TAB_LabyrinthGoal& row : g_tabSrc<TAB_LabyrinthGoal>()) {
            const Words text{row.s_Name, progressNote(killnum, row.Number)};
            const bool claimed = int64_t(goals.size()) < index;
            goals.push_back({row.id, text.text, killnum, row.Number, claimed, dropRewards(row.Dropid)});
        }
        drawGoals(*this, std::move(goals), nullptr, nullptr, [this](Node& row, const Goal& goal) {
            row["Button_goto"].setVisible(!goal.claimed).onTap([this] { close(); });
        });
    }
};
SAMPLE(UIMazeReward, {{"index", 1}, {"killnum", 7}})
SCREEN(UIMazeReward)
