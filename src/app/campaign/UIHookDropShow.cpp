#include "app/campaign/idle_widgets.h"
#include "cache/ChapterCache.h"
#include "frame/frame.h"
#include "kit/tabs.h"

// What the campaign yields: the clear rewards chapter by chapter, and the idle drops of now and of the coming stages.
class UIHookDropShow : public UIBase {
    enum : int64_t { CHAPTERS = 1, DROPS };

    struct Line {
        const TAB_Level* stage;
        bool heading;  // of the chapter that begins with this stage
    };

    const int64_t chapter = g_tab<TAB_Level>(seenStage())->ChapterId;
    int64_t unfolded = 0;
    Tabs tabs{nodes, [this](int64_t page) { drawPage(page); }};

    void onInit() override { tabs.select(CHAPTERS); }

    void drawPage(int64_t page) {
        nodes["ListView_goods"].setVisible(page == CHAPTERS);
        nodes["Panel_now"].setVisible(page == DROPS);
        if (page == CHAPTERS)
            unfold(chapter);
        else
            drawDrops();
    }

    static void drawStage(Node& row, const Words& name, List items) {
        row["Text_stanza"].setText(name);
        showPreview(row["ListView_stanza"], items);
    }

    // --- chapters ---

    static std::vector<const TAB_Level*> rewardingStages(int64_t of) {
        auto stages = ChapterState::getLevelDataByChapterId(of);
        const auto givesNothing = [](const TAB_Level* stage) { return !stage->u_ShowClearReward.size(); };
        stages.erase(std::remove_if(stages.begin(), stages.end(), givesNothing), stages.end());
        return stages;
    }

    void unfold(int64_t wanted) {  // 0: none
        unfolded = wanted;
        std::vector<Line> lines;
        for (int64_t number = 1; number <= chapter + 1; number++) {
            const auto stages = rewardingStages(number);
            if (stages.empty()) break;
            lines.push_back({stages[0], true});
            if (number != unfolded) continue;
            for (const TAB_Level* stage : stages) lines.push_back({stage, false});
        }
        nodes["ListView_goods"].fill(std::move(lines), [this](Node& cell, const Line& line) {
            Node &heading = cell["Panel_chapter"].setVisible(line.heading),
                 &row = cell["Panel_stanza"].setVisible(!line.heading);
            if (line.heading)
                drawChapter(heading, line.stage->ChapterId);
            else
                drawStage(row, line.stage->s_Name, line.stage->u_ShowClearReward);
        });
        nodes["ListView_goods"].scrollTo(0);
    }

    void drawChapter(Node& row, int64_t number) {
        const bool locked = number > chapter;
        row["Text_chapter_name"].setText(
            {g_getStrById(238 /*第%s章*/, {number}), "  ", g_tab<TAB_Chapter>(number)->s_Name});
        row["Image_lock"].setVisible(locked);
        row["Image_open_arrow"].setVisible(!locked && number != unfolded);
        row["Image_close_arrow"].setVisible(number == unfolded);
        row.onTap([this, number, locked] {
            if (!locked) unfold(number == unfolded ? 0 : number);
        });
    }

    // --- idle drops ---

    void drawDrops() {
        constexpr size_t MOST_STAGES = 3;
        drawStage(nodes["Panel_stanza_now"], g_getStrById(157 /*当前*/), idleDropsOf(seenStage()));
        std::vector<const TAB_Level*> coming;
        for (const TAB_Level& stage : g_tabSrc<TAB_Level>())
            if (stage.id > seenStage() && stage.u_ShowDrop.size() && coming.size() < MOST_STAGES)
                coming.push_back(&stage);
        Node& list = nodes["ListView_goods_now"];
        list.fill(std::move(coming),
                  [](Node& row, const TAB_Level* stage) { drawStage(row, stage->s_Name, stage->u_ShowDrop); });
        list.stopAll();
        list.setOpacity(0).run(eased(fadeTo(1, 1), Ease::Out));
    }
};
SCREEN(UIHookDropShow)
