#pragma once
#include <functional>
#include <string>
#include <vector>

#include "platform/words.h"

struct StoryLine {
    int64_t id = 0;
    std::string speaker{}, text{}, portrait{};
    std::string voice{};   // "" and "0": none, and the voice of the line before goes on
    std::string answer{};  // the second answer, where the line is a choice
    bool left = false, large = false;
};

// Tells lines one after the other, each with its voice. After the last one the sounds stop and `end` runs, once.
//     Story story{lines(), [this](const StoryLine& line) { … }, [this] { close(); }};
//     void onInit() override { story.start(); nodes["Panel_touch"].onTap([this] { story.next(); }); }
class Story {
public:
    Story(std::vector<StoryLine>, std::function<void(const StoryLine&)> show, Fn end);
    void start(size_t from = 0);  // a story without such a line ends at once
    void next();
    void finish();  // without the lines that are left

    const StoryLine* line() const;  // that is shown; null after the end
    size_t index() const { return _index; }
    bool isLast() const { return _index + 1 >= _lines.size(); }

private:
    const std::vector<StoryLine> _lines;
    const std::function<void(const StoryLine&)> _show;
    const Fn _end;
    size_t _index = 0;
    bool _ended = false;
};

// What the prologue asks of UIGuideFirst.
class StoryPanel {
public:
    virtual ~StoryPanel() = default;
    virtual void setBackBlack() = 0;  // nothing of the screens behind it shows
};
