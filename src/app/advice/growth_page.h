#pragma once
#include "cache/owned.h"
#include "platform/widgets/node.h"
#include "proto/player.h"

struct TAB_Stronger;

// The advice screen's page on the heroes of the main line-up: each one's score in every line of growth.
class GrowthPage {
public:
    explicit GrowthPage(Node& page) : _nodes(page) {}
    void setScores(const player::MSG_PLAYER_STRONG_RESP&);
    void setMyheroStronge();

private:
    Node& _nodes;
    std::vector<player::HeroScore> _scores;
    std::vector<HeroPtr> _heroes;
    size_t _selected = 0;

    void selectHero(size_t index);
    void drawScores();
};
