#pragma once
#include <optional>

#include "cache/roster.h"
#include "kit/host_screen.h"

// The page of the dimension summon on which a hero is offered for another, and the result is kept or given up.
class ExchangePage {
public:
    ExchangePage(HostScreen&, Node& page);
    void enter();  // draws it and asks the server whether a result is waiting
    void draw();   // leaves the heroes of the list in their places

private:
    struct Result {
        int64_t configid = 0, lv = 0;  // lv 0: the level of the chosen hero
    };

    HostScreen& _screen;
    Node& _nodes;
    int64_t _camp = ALL_CAMPS;
    HeroPtr _chosen;
    std::optional<Result> _result;  // of the hero that the exchange holds; the player may look at another one
    bool _exchanging = false;       // from the request to the end of its effect

    void filter(int64_t camp);
    void drawList();
    void drawCell(Node& cell, const HeroPtr&);
    void drawChosen();
    void drawResult();
    void tapped(const HeroPtr&);
    void choose(const HeroPtr&);
    void askState();
    bool showsResult() const;
    void exchange();
    void keep();
    void cancel();
    bool isBusy() const;
};
