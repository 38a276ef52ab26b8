#include "frame/frame.h"
#include "kit/story.h"
#include "tables/expedition.h"

// Tells the story `groupid` over the map, a line for each tap. The line before stays above it.
class UIExpedGuide : public UIBase {
    Story story{lines(_args["groupid"].toInt()), [this](const StoryLine& line) { show(line); }, [this] { close(); }};
    std::vector<StoryLine> history;  // the line that is shown

    static std::vector<StoryLine> lines(int64_t group) {
        std::vector<StoryLine> found;
        for (const TAB_ExpeditionStory& row : g_tabSrc<TAB_ExpeditionStory>())
            if (row.EventGroup == group)
                found.push_back({row.id, std::string(row.s_RoleName), std::string(row.s_Story),
                                 Words{"res/icon/HeroSee/herosee_", row.RoleDrawing, ".png"}.text});
        return found;
    }

    static void drawLine(Node& panel, const StoryLine& line) {
        panel["Text_guide_name"].setText(line.speaker);
        panel["Text_guide_des"].setText(line.text);
    }

    void onInit() override {
        nodes["Panel_touch_2"].onTap([this] { closeUI(); });
        story.start();
    }

    void closeUI() override { story.next(); }

    void show(const StoryLine& line) {
        nodes["Image_2"].setPicture(line.portrait);
        drawLine(nodes["Panel_main"], line);
        nodes["ListView_history"].fill(std::exchange(history, {line}), drawLine);
    }
};
SAMPLE(UIExpedGuide, {{"groupid", 3}})
SCREEN(UIExpedGuide)
