#include "cache/RankCache.h"
#include "frame/frame.h"
#include "kit/items.h"
#include "kit/players.h"
#include "kit/rewards.h"
#include "tables/task.h"

// The boxes of a leaderboard, with who has reached their goals first. Opened with the rank type.
class UIRankReward : public UIBase {
    const int64_t rankType = _args.toInt();
    Node& list = nodes["ListView_reward"];

    const std::vector<ranking::Box>& boxes() const { return RankCache->boxinfo[rankType]; }

    void onInit() override {
        on([this](const ranking::MSG_RANKING_BOX_RESP& answer) {
            if (answer.ranktype != rankType) return;
            drawUI();
            showNextBox();
        });
        drawUI();
        send(ranking::MSG_RANKING_BOX_REQ{.ranktype = rankType});
    }

    void drawUI() override {
        nodes["Image_no_list"].setVisible(boxes().empty());
        list.fill(boxes(), [this](Node& row, const ranking::Box& box) { drawItem(row, box); });
    }

    // Scrolls to the first box that can be claimed, or else to the first unclaimed one.
    void showNextBox() {
        auto next = std::find_if(boxes().begin(), boxes().end(), isClaimable);
        if (next == boxes().end())
            next = std::find_if(boxes().begin(), boxes().end(), [](const ranking::Box& box) { return !box.reward; });
        if (next != boxes().end()) list.showRow(std::max(int(next - boxes().begin()) - 2, 0));
    }

    const TAB_RankReward& rowOf(const ranking::Box& box) const {
        for (const TAB_RankReward& row : g_tabSrc<TAB_RankReward>())
            if (row.RankId == rankType && row.Order == box.boxindex) return row;
        return *g_tab<TAB_RankReward>(-1);
    }

    void drawItem(Node& row, const ranking::Box& box) {
        const TAB_RankReward& goal = rowOf(box);
        row["Text_achievement"].setText(fillSlots(goal.s_Des, {goal.Param}));
        row["Text_no"].setVisible(box.list.empty());
        row["Panel_infor"].setVisible(!box.list.empty());
        if (!box.list.empty()) {
            const PlayerCard first = readPlayer(box.list.front());
            drawPlayer(row, first, [first] { lookAt(first); });
            row["Button_lookfor"].onTap([achievers = box.list] {
                g_openDlgWithName("UIRankShow", DlgManager::_window,
                                  std::make_shared<std::vector<ranking::Achiever>>(achievers));
            });
        }
        const auto mark = [this, box](Node& cell, const item::Award&, int) {
            cell["Image_get"].setVisible(box.reward != 0);
            cell["Image_mask"].setVisible(!isClaimable(box));
            cell["Panel_item"].setDot(isClaimable(box), -5, -5);
            if (isClaimable(box)) cell.onTap([this, index = box.boxindex] { onreward(index); });
        };
        showRewards(row["ListView_items"], dropRewards(goal.Dropid), mark);
    }

    void onreward(int64_t boxindex) {
        const auto show = [this](const ranking::MSG_RANKING_GETBOX_RESP& answer) {
            drawUI();
            g_award(answer.award);
        };
        submit(ranking::MSG_RANKING_GETBOX_REQ{.ranktype = rankType, .boxindex = boxindex}, show);
    }
};
SCREEN(UIRankReward)
SAMPLE(UIRankReward, int64_t(StageRank))
