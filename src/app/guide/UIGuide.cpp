#include "cache/GuideCache.h"
#include "cache/player.h"
#include "frame/audio_utils.h"
#include "frame/frame.h"

// The lines of a dialogue step of the strong guide, or with `view` of the weak one. They follow by themselves, and a
// tap closes the panel. `magicGuide` and `mapGuide` show a fixed line that introduces the artifacts or the map.
class UIGuide : public UIBase {
    struct Line {
        std::string speaker, text;
        int64_t voice = 0;
    };

    const bool view = _args["view"].toBool();
    const bool magicGuide = _args["magicGuide"].toBool(), mapGuide = _args["mapGuide"].toBool();
    const GuideStep guideData = magicGuide || mapGuide ? GuideStep()
                                : view                 ? weakStep(g_main_task_id)
                                                       : strongStep(g_learn_id);
    const std::vector<Line> lines = readLines();

    std::vector<Line> readLines() const {
        if (magicGuide || mapGuide)
            return {
                {g_getStrById(1884 /*灯童*/),
                 g_getStrById(magicGuide ? 1767 /*这里陈列着五件神器，点一…*/ : 1883 /*新的章节开启了！看看地图…*/)}};
        std::vector<Line> read;
        for (size_t i = 0; i < guideData.u_Dialogue.size(); i++) {
            const auto line = guideData.u_Dialogue[i];
            const std::string speaker = line[0].text() == "npc" ? std::string(line[1].text()) : g_player.name;
            read.push_back({speaker, std::string(line[2].text()), guideData.u_Sound[i]});
        }
        return read;
    }

    void onInit() override {
        nodes["Panel_touch_2"].onTap([this] {
            if (isSeen()) closeUI();
        });
        if (guideData) AudioUtils::stopEffect();
        if (!lines.empty()) say(0);
    }

    static void drawLine(Node& panel, const Line& line) {
        panel["Text_guide_name"].setText(line.speaker);
        panel["Text_guide_des"].setText(line.text);
    }

    void say(size_t index) {
        if (const int64_t voice = lines[index].voice) {
            AudioUtils::stopEffect();
            AudioUtils::playGuideEffect(voice);
        }
        drawLine(nodes["Panel_main"], lines[index]);
        const std::vector<Line> earlier(lines.rend() - ptrdiff_t(index), lines.rend());  // the newest first
        nodes["ListView_history"].setVisible(index > 0).fill(earlier, [](Node& cell, const Line& line) {
            drawLine(cell, line);
            cell.setOpacity(.4f).run(fadeTo(1, .2));
        });
        if (guideData && index + 1 < lines.size()) delayFunc([this, index] { say(index + 1); }, 1);
    }

    void closeUI() override {
        if (!isOpen()) return;
        close();
        if (magicGuide) g_openDlgWithName("UIGuildTask", DlgManager::_study, {{"magicGuide", true}});
        if (guideData) {
            if (view)
                GuideCache->pass(guideData);
            else
                endStrongStep();
        }
    }

    void endStrongStep() const {
        send(player::MSG_PLAYER_GUIDID_REQ{.guidid = guideData.JumpId, .guidid2 = 0});
        if (!fitsLevel(guideData.id)) return g_manager->after(.5, [] { g_closeDlgWithName("UIGuildTask"); });
        g_learn_id = guideData.JumpId;
        g_checkNeedGuildTask();
    }

    void onExit() override { AudioUtils::stopEffect(); }
};
SAMPLE(UIGuide, {{"mapGuide", true}})
SCREEN(UIGuide)

// The speech panel without a speech.
class UIGuideDialogue : public UIBase {
    void onInit() override {
        nodes["Panel_touch_2"].onTap([this] { closeUI(); });
    }
};
LAYOUT(UIGuideDialogue, "UIGuide")
SCREEN(UIGuideDialogue)
