#pragma once
#include "cache/TopCompetitionCache.h"
#include "kit/tabs.h"

// The bracket of the supreme finals, stage by stage and group by group.
class FinalsBracket {
public:
    explicit FinalsBracket(Node& panel);
    void draw();

private:
    Node& _panel;
    const SupremeFinals& _finals = TopCompetitionCache->final;
    Tabs _stages;
    int64_t _group = 1;  // within the stage

    int64_t groups() const;
    void choose(int64_t group);
    void drawGroupBar();
    void drawWinner(const Match& last);
};

void replayFinal(const Match&);
