#pragma once
#include <functional>
#include <string>
#include <vector>

#include "platform/words.h"

struct StoryLine {
    int64_t id = 0;
    std::string speaker{}, text{}, portrait{};
    std::string voice{};  // "" or "0": none, and the last line's voice goes on
    bool left = false, large = false;
};

// Shows the lines of a story one after the other, and plays their voices. After the last line it stops the voice and
// calls `end`, once.
//     Story story{lines(), [this](const StoryLine& line) { … }, [this] { close(); }};
//     void onInit() override { story.start(); nodes["Panel_touch"].onTap([this] { story.next(); }); }
class Story {
public:
    Story(std::vector<StoryLine>, std::function<void(const StoryLine&)> show, Fn end);
    void start(size_t from = 0);  // with this line; if there is none, the story ends at once
    void next();
    void finish();  // skips the remaining lines

    const StoryLine* line() const;  // the current one; null after the end
    size_t index() const { return _index; }
    bool isLast() const { return _index + 1 >= _lines.size(); }

private:
    const std::vector<StoryLine> _lines;
    const std::function<void(const StoryLine&)> _show;
    const Fn _end;
    size_t _index = 0;
    bool _ended = false;
};

// UIGuideFirst, as the prologue uses it.
class StoryPanel {
public:
    virtual ~StoryPanel() = default;
    virtual void setBackBlack() = 0;  // hides all screens behind it
};
