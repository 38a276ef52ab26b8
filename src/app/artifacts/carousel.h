#pragma once
#include "platform/widgets/node.h"

// The marlo hub's pages, one for each artifact that is owned or next to unlock, and the five skills below them.
class ArtifactCarousel {
public:
    ArtifactCarousel(Node& hub, std::function<void(int64_t configid)> swiped);
    void draw(int64_t configid);  // turns to its page

private:
    Node& _hub;
    int64_t _page = 0;  // from 1

    void drawSkills();
};
