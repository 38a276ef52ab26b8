#pragma once
#include "app/arena/variant.h"
#include "kit/rank_list.h"

// A ranking by score with praise and the own row, in an empty panel of a screen.
class ArenaRanks {
public:
    ArenaRanks(UIBase& screen, Node& holder);  // of the ranked arena
    ArenaRanks(UIBase& screen, Node& holder, const Variant&);
    void draw();

private:
    const Standing& _standing;
    Node& _area;
    RankList _list;

    ArenaRanks(UIBase& screen, Node& holder, const Standing&, Praise, TextId unranked);
};

Praise arenaPraise();
