#pragma once
#include "app/supreme/tiers.h"
#include "kit/rank_list.h"

// The ranking of the peak or of the finals, in an empty panel.
class SupremeRanks {
public:
    explicit SupremeRanks(Node& holder, const std::string& linedes = "");
    void draw(const std::vector<Ranked>&, const Ranked* own = nullptr);

private:
    Node& _area;
    RankList _list{_area, 660 /*未上榜*/};
};

std::string bracketedName(const PlayerCard&);  // "[S2]晨羽"
