#pragma once
#include "cache/ChapterCache.h"
#include "platform/widgets/node.h"

// The next extra reward of the campaign on the idle side panel: in full over the idle stage, compact over a battle.
class ExtraRewardPanel {
public:
    explicit ExtraRewardPanel(Node& layout);
    void draw();
    void showIfAny();  // and hides once all are claimed
    void shrink();     // for good
    bool isOutdated() const { return nextExtraReward().stage != _reward.stage; }

private:
    Node& _nodes;
    ExtraReward _reward;
    bool _compact = false;

    int64_t cleared() const;  // the last stage; over a battle the one before it, whoever wins
    bool reached() const;
    void drawFull(), drawFigure(), drawCompact();
    void getExtraReward() const;
    void showMessage() const;
};
