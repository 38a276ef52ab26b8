#pragma once
#include "cache/tournament.h"
#include "frame/ui_base.h"
#include "kit/quantity.h"

std::string oddsText(int64_t tenThousandths);  // 17500 is "1.75"

// The odds of a match in the roles that the panel has: "share" (a bar), and in each of "backAttacker" and
// "backDefender" its "name", "odds", the button "vote" and its label "voteWords".
struct BetLook {
    bool open = false;                    // bets are taken now: else the buttons are grey
    TextId backedText = 2210 /*已竞猜*/;  // on the side that the player has backed
};
void drawBet(Node& panel, const Bet&, BetLook, const std::function<void(bool attacker)>& vote);

// Past bets in the list of role "wagers": the roles of drawReport, and "round", "backed", "verdict", "coin", "amount".
// res/ccs/UIArenaHighGuess.xml has them all.
using RoundName = std::function<std::string(const Report&)>;
void drawWagers(Node& area, const std::vector<Wager>&, int64_t coin, RoundName);

// Asks for a stake in steps of ten, up to what the player holds and the rules allow. A mode gives its terms and sends
// its request; with LAYOUT(Mine, "UIArenaHighGuessCost") it needs no layout of its own.
class StakePopup : public UIBase {
protected:
    struct Terms {
        std::string name;  // of the side
        int64_t odds = 0;
        int64_t coin = 0, held = 0;
        bool roundsDown = false;  // the return is shown without its fraction
    };
    virtual Terms terms() const = 0;        // asked at every drawUI
    virtual void place(int64_t stake) = 0;  // never 0, never more than is held
    void placed();                          // says so and closes

    void onInit() override;
    void drawUI() override;

private:
    Quantity _steps{nodes, [this] { drawAmounts(); }};

    void drawAmounts();
};
