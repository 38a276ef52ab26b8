#include "kit/story.h"

#include <utility>

#include "frame/audio_utils.h"

Story::Story(std::vector<StoryLine> lines, std::function<void(const StoryLine&)> show, Fn end)
    : _lines(std::move(lines)), _show(std::move(show)), _end(std::move(end)) {}

const StoryLine* Story::line() const { return _ended || _index >= _lines.size() ? nullptr : &_lines[_index]; }

void Story::start(size_t from) {
    _index = from;
    const StoryLine* const shown = line();
    if (!shown) return finish();
    if (!shown->voice.empty() && shown->voice != "0") {
        AudioUtils::stopEffect();
        AudioUtils::playEffect(shown->voice, true);
    }
    _show(*shown);
}

void Story::next() { start(_index + 1); }

void Story::finish() {
    if (std::exchange(_ended, true)) return;
    AudioUtils::stopEffect();
    _end();
}
