#pragma once
#include "cache/tournament.h"
#include "frame/ui_base.h"
#include "kit/quantity.h"

std::string oddsText(int64_t tenThousandths);  // 17500 is "1.75"

// Draws a match with its odds. Roles of the panel: "share" (a bar with the attacker's share of all stakes),
// "backAttacker" and "backDefender". Both of these have the roles "name", "odds", the button "vote" and its label
// "voteWords".
struct BetLook {
    bool open = false;                    // bets are accepted now; otherwise the buttons are grey
    TextId backedText = 2210 /*已竞猜*/;  // the button's label once the player has bet on this side
};

void drawBet(Node& panel, const Bet&, BetLook, const std::function<void(bool attacker)>& vote);

// Fills the list of role "wagers" with past bets. Roles of a row: those of drawReport, and "round", "backed",
// "verdict", "coin" and "amount". res/ccs/UIArenaHighGuess.xml has them all.
using RoundName = std::function<std::string(const Report&)>;
void drawWagers(Node& area, const std::vector<Wager>&, int64_t coin, RoundName);

// The popup in which the player chooses his stake: in steps of ten, up to what he holds and the rules allow. Derive a
// class for each mode: `terms` describes the bet, `place` sends the request. With LAYOUT(Mine, "UIArenaHighGuessCost")
// it needs no layout of its own.
class StakePopup : public UIBase {
protected:
    struct Terms {
        std::string name;  // of the player on whom the bet is placed
        int64_t odds = 0;
        int64_t coin = 0, held = 0;
        bool roundsDown = false;  // the return is shown without its fraction
    };

    virtual Terms terms() const = 0;        // asked at every drawUI
    virtual void place(int64_t stake) = 0;  // sends the request; `stake` is never 0, nor more than the player holds
    void placed();                          // call this when the server has taken the bet: shows a toast and closes

    void onInit() override;
    void drawUI() override;

private:
    Quantity _steps{nodes, [this] { drawAmounts(); }};

    void drawAmounts();
};
