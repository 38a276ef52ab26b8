#include "cache/player.h"
#include "frame/audio_utils.h"
#include "frame/frame.h"
#include "kit/line_scene.h"
#include "kit/story.h"
#include "tables/campaign.h"
#include "tables/fight.h"

// Tells a story, one line per tap. `StoryType` 1 is a stage's story: `StoryLevel` names the stage, and `StoryGroup` 1
// comes before its battle, 2 after it. `StoryType` 2 is the story `StoryGroup` of the prologue; the last one leads to
// role creation.
class UIGuideFirst : public UIBase, public StoryPanel {
    const bool ofPrologue = _args["StoryType"].toInt() == 2;
    const int64_t group = _args["StoryGroup"].toInt(), level = _args["StoryLevel"].toInt();
    Story story{lines(), [this](const StoryLine& line) { show(line); }, [this] { goOn(); }};

    template <class Row>
    static StoryLine lineOf(const Row& row, std::string_view voice) {
        constexpr int64_t OWN_PORTRAIT = 1;
        const int64_t portrait = row.RoleDrawing == OWN_PORTRAIT ? within(g_player.gender, 1, 2) : row.RoleDrawing;
        return {.id = row.id,
                .speaker = std::string(row.s_RoleName),
                .text = std::string(row.s_Des),
                .portrait =
                    Words{marlo() ? "res/icon/HeroDraw/herodraw_" : "res/icon/HeroMvp/heromvp_", portrait, ".png"}.text,
                .voice = std::string(voice),
                .left = row.DrawingDir == 1};
    }

    std::vector<StoryLine> lines() const {
        std::vector<StoryLine> found;
        if (ofPrologue) {
            for (const TAB_FirstFightDialogue& row : g_tabSrc<TAB_FirstFightDialogue>())
                if (row.StoryGroup == group) found.emplace_back(lineOf(row, row.s_Sound)).large = row.Isbig == 1;
        } else {
            for (const TAB_MainStory& row : g_tabSrc<TAB_MainStory>())
                if (row.StoryLevel == level && row.StoryGroup == group) found.push_back(lineOf(row, row.s_Voice));
        }
        return found;
    }

    void onInit() override {
        for (const char* panel : {"Panel_touch", "Panel_touch_2"}) nodes[panel].onTap([this] { closeUI(); });
        // In the prologue, taps go to UITheFirst below: it has the skip button and passes other taps on to the story.
        nodes["Panel_touch"].setTouchable(!ofPrologue);
        delayFunc([this] { play("beckon", true); });
        if (!story.line()) return delayFunc([this] { story.finish(); });  // after the opener has got this screen
        story.start();
        report();
    }

    void closeUI() override {  // each tap shows the next line; the story closes after the last one
        report();
        story.next();
    }

    void onExit() override {
        if (story.line()) AudioUtils::stopEffect();
    }

    void report() const {
        if (ofPrologue && story.line()) send(player::MSG_PLAYER_FIRST_BATTLELOG_REQ{.processid = story.line()->id});
    }

    void show(const StoryLine& line) {
        nodes[line.left ? "Image_right" : "Image_left"].setVisible(false);
        Node& portrait = nodes[line.left ? "Image_left" : "Image_right"];
        if (!portrait.visible() || portrait.picture() != line.portrait) portrait.setOpacity(0).run(fadeTo(1, .15));
        portrait.setPicture(line.portrait).setVisible(true).setScale(line.left ? 1 : -1, 1);
        nodes["Text_name"].setText(line.speaker);
        nodes["Text_des"].setText(line.text).setFontSize(line.large ? 36 : 0);
    }

    void goOn() {
        close();
        if (ofPrologue && !g_manager->find("UITheFirst")) g_openDlgWithName("UIRole", DlgManager::_border);
        if (LineScene* scene = ofPrologue ? nullptr : findLineScene(FIGHT_TYPE_1001))
            scene->setOperaImplantStage(group);
    }

    void setBackBlack() override { nodes["Panel_touch"].setStyle("black").setTouchable(true); }
};
SCREEN(UIGuideFirst)
SAMPLE(UIGuideFirst, {{"StoryType", 1}, {"StoryLevel", 1}, {"StoryGroup", 1}})
