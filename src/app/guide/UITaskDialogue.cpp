#include "frame/audio_utils.h"
#include "frame/frame.h"
#include "kit/effect.h"
#include "kit/story.h"

// Somebody explains a task, a line for each tap; `callBack` runs after the last one. `data` holds `s_NpcName`,
// `CallPicture`, `u_GuideTips` (lists that each begin with a line) and `u_Music` (the guide voice of each line).
class UITaskDialogue : public UIBase {
    const Value data = _args["data"], callBack = _args["callBack"];
    const int64_t created = deviceTime();
    const double musicVolume = AudioUtils::musicVolume();
    Story story{lines(), [this](const StoryLine& line) { show(line); },
                [this] {
                    close();
                    callBack.call();
                }};

    std::vector<StoryLine> lines() const {
        std::vector<StoryLine> found;
        for (const Value& tip : data["u_GuideTips"].items()) found.push_back({.text = tip[0].toText()});
        return found;
    }

    void onInit() override {
        loopEffect(nodes["Panel_effect_body"], 1073);
        nodes["Text_name"].setText(data["s_NpcName"].toText());
        nodes["Image_body"].setPicture({"res/icon/UITaskDialogue/task_guide_", data["CallPicture"].toInt(), ".png"});
        if (story.line()) story.start();
    }

    void show(const StoryLine& line) {
        AudioUtils::stopEffect();
        if (const int64_t voice = data["u_Music"][int(story.index())].toInt()) {
            AudioUtils::setMusicVolume(.3);
            AudioUtils::playGuideEffect(voice);
        }
        nodes["Text_des"].setText(line.text);
    }

    void closeUI() override {
        if (!story.isLast() || deviceTime() > created) story.next();
    }

    void onExit() override { AudioUtils::setMusicVolume(musicVolume); }
};
SCREEN(UITaskDialogue)
SAMPLE(UITaskDialogue, {{"data",
                         {{"s_NpcName", "灯童"},
                          {"CallPicture", 1},
                          {"u_GuideTips", Value::list({Value::list({"团长，先去看看今天的任务吧！"})})}}}})
