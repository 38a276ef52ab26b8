#pragma once
#include <optional>

#include "battle/battle_table.h"
#include "cache/player_card.h"
#include "frame/ui_base.h"
#include "proto/item.h"

// How a battle has ended, read from the arguments of its result screen: `fight_type` or `_type`, `battleData` or
// `battledata`, `notes`, `award`, `fight_des`, `leftName`, `rightName` and `win`. Any of them may be missing.
struct BattleEnd {
    int64_t type = 0;
    std::shared_ptr<BattleTable> table;   // null when none was given
    std::vector<battle::NoteItem> notes;  // the argument `notes`, else those of the table
    std::vector<item::Award> award;
    std::string fight_des, leftName, rightName;
    bool won = true;  // the argument `win`, else the table's outcome

    explicit BattleEnd(const Value& args);
    void setBattle(std::shared_ptr<BattleTable>);  // sets `notes` and `won`, too
};

// Base class for the screens that show a battle's result; they are also registered with KIND(…, Result). `drawResult`
// sets up these widgets, as far as the layout has them (res/ccs/UIWin.xml has all):
//   Panel_win_effect   the banner, of style "result.banner", right above the window
//   role "verdict"     the window's title, of style "title reward": says won or lost unless it has words of its own
//   Text_fight_fun     the battle's description
//   ListView_reward    the rewards; hidden without any, as is the widget of role "rewards" around it
//   Button_data        the statistics
//   Button_sure        closes, like a tap beside the window
//   Text_close_time    the countdown of a screen that closes itself
// If a mode's arguments have other names, it changes `end` before it calls `drawResult`:
//     void onInit() override { drawResult({.guard = .5, .closesItself = true}); }
class ResultScreen : public UIBase {
public:
    void closeUI() override;  // calls `leave`, but not before `guard` is over

protected:
    enum class Banner : uint8_t { Outcome, Neutral };  // Neutral: a fight for damage or stages, which nobody loses

    struct Rules {
        double guard = 0;  // seconds in which taps don't close it, since they were meant for the battle
        bool closesItself = false;
        Banner banner = Banner::Outcome;
    };

    BattleEnd end{_args};

    void drawResult(Rules);
    // Draws one side of a duel. Roles of the panel: those of drawPlayer, "value" (score or place).
    void drawSide(Node& panel, const PlayerCard&, const Words& value);
    // For a screen that may be open once for each fight type: closes an older one of the same type.
    void keyByFightType();
    void restartCountdown();
    int64_t secondsLeft() const;  // rounded down

    virtual void leave() { close(); }  // closes, and opens whatever follows the result
    virtual void timeUp() { close(); }
    virtual void showFightData();

private:
    double _guardEnds = 0, _closesAt = 0;
    void drawBanner(Banner);
};
