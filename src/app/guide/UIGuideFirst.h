#pragma once

// What the prologue asks of UIGuideFirst.
class StoryPanel {
public:
    virtual ~StoryPanel() = default;
    virtual void setBackBlack() = 0;  // nothing of the screens behind it shows
};
