#include "app/adventure/trial.h"
#include "cache/TrialCache.h"
#include "frame/frame.h"
#include "kit/most_of_drop.h"
#include "kit/rewards.h"
#include "kit/tabs.h"
#include "tables/adventure.h"
#include "tables/campaign.h"
#include "tables/local_data.h"

// What the track `ctype` of the trial gives: each day, by rank, and for first clears.
class UIAdventureTrialReward : public UIBase {
    enum : int64_t { DAILY = 1, RANKS, FIRST_CLEARS };
    static constexpr int64_t LISTED = 10;

    struct Line {
        std::string label;
        std::vector<item::Award> rewards;
        std::string note = {};
    };

    const int64_t ctype = _args["ctype"].toInt(1);
    Tabs tabs{nodes, [this](int64_t page) { drawPage(page); }};

    const infinitetrial::Track& track() const { return TrialCache->getTypchapterData(ctype); }

    void onInit() override { tabs.select(DAILY); }

    void drawPage(int64_t page) {
        nodes["Text_22"].setVisible(page == DAILY);
        Node& list = nodes["ListView_reward"];
        list.fill(page == DAILY   ? daily()
                  : page == RANKS ? ranks()
                                  : firstClears(),
                  [](Node& cell, const Line& line) {
                      cell["Text_rank"].setText(line.label);
                      cell["Text_21"].setText(line.note).setVisible(!line.note.empty());
                      showRewards(cell["ListView_goods"], line.rewards);
                  });
        list.scrollTo(0);
    }

    std::vector<Line> daily() const {
        const int64_t current =
            track().first == 1 || !track().rewardchapterid ? track().initchapterid : track().rewardchapterid;
        const int64_t first = std::min(current, trialLevels(ctype) - LISTED);
        std::vector<Line> lines;
        for (int64_t level = first; level <= first + LISTED; level++)
            if (const auto row = getEndlessLevelData(ctype, level))
                lines.push_back(
                    {level == current ? g_getStrById(157 /*当前*/) : g_getStrById(336 /*通关%s关*/, {level}),
                     mostOfDrop(row->EveryDayReward)});
        return lines;
    }

    std::vector<Line> ranks() const {
        std::vector<Line> lines;
        for (const Band& band : trialBands(ctype)) {
            const Words places = band.from == band.to ? Words(band.from) : Words{band.from, "-", band.to};
            lines.push_back({g_getStrById(477 /*排名*/) + places.text, band.rewards});
        }
        return lines;
    }

    // The next steps of the open track. Where they don't fill the list, passed steps stand before them.
    std::vector<Line> firstClears() const {
        const int64_t best = track().maxchapterid, tid = trialPlan(TrialState::OPEN_TRACK).tid;
        const auto steps = g_tabSrc<TAB_StageClear>([tid](const TAB_StageClear& row) { return row.Type == tid; });
        const int64_t count = int64_t(steps.size());
        const int64_t passed =
            std::count_if(steps.begin(), steps.end(), [best](auto* step) { return step->Param < best; });
        const int64_t first = within(passed, 0, count - LISTED);
        std::vector<Line> lines;
        for (int64_t at = first; at < std::min(first + LISTED, count); at++) {
            const TAB_StageClear& step = *steps[size_t(at)];
            lines.push_back({std::string(step.s_Description), stepRewards(step.u_Reward),
                             best >= step.Param ? "" : g_getStrById(602 /*再通关%s关可领取*/, {step.Param - best})});
        }
        return lines;
    }
};
SAMPLE(UIAdventureTrialReward, {{"ctype", 1}})
SCREEN(UIAdventureTrialReward)
