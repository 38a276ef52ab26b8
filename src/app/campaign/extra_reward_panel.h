#pragma once
#include "cache/ChapterCache.h"
#include "platform/widgets/node.h"

// The next extra reward of the campaign in UIHookFunction: in full over the idle stage, compact over a battle.
class ExtraRewardPanel {
public:
    explicit ExtraRewardPanel(Node& layout);
    void draw();
    void showIfAny();  // shows the panel, or hides it once all rewards are claimed
    void shrink();     // from now on the panel is compact
    bool isOutdated() const { return nextExtraReward().stage != _reward.stage; }

private:
    Node& _nodes;
    ExtraReward _reward;
    bool _compact = false;

    int64_t cleared() const;  // the last cleared stage; over a battle that battle doesn't count
    bool reached() const;
    void drawFull(), drawFigure(), drawCompact();
    void getExtraReward() const;
    void showMessage() const;
};
