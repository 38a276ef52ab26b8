#pragma once
#include <optional>

#include "battle/battle_table.h"
#include "cache/player_card.h"
#include "frame/ui_base.h"
#include "proto/item.h"

// How a battle has ended, from what its result screen is opened with: `fight_type` or `_type`, `battleData` or
// `battledata`, `notes`, `award`, `fight_des`, `leftName`, `rightName` and `win`. Any of them may be missing.
struct BattleEnd {
    int64_t type = 0;
    std::shared_ptr<BattleTable> table;   // null when none was given
    std::vector<battle::NoteItem> notes;  // those given, else the table's
    std::vector<item::Award> award;
    std::string fight_des, leftName, rightName;
    bool won = true;  // by `win`, else by the table

    explicit BattleEnd(const Value& args);
    void setBattle(std::shared_ptr<BattleTable>);  // with its notes and its outcome
};

// The screen with which a battle of any mode ends. It works those of these widgets that its layout has;
// res/ccs/UIWin.xml has them all.
//   Panel_win_effect   the banner, of style "result.banner", right above the window
//   role "verdict"     the window's title, of style "title reward": says won or lost unless it has words of its own
//   Text_fight_fun     the battle's description
//   ListView_reward    the rewards; hidden without any, as is the widget of role "rewards" around it
//   Button_data        the statistics
//   Button_sure        closes, like a tap beside the window
//   Text_close_time    the countdown of a screen that closes itself
// A mode changes `end` first where its arguments have other names:
//     void onInit() override { drawResult({.guard = .5, .closesItself = true}); }
class ResultScreen : public UIBase {
public:
    ResultScreen() { kind = ScreenKind::Result; }
    void closeUI() override;  // leave(), once the guard is over

protected:
    enum class Banner : uint8_t { Outcome, Neutral };  // Neutral: a fight for damage or stages, which nobody loses
    struct Rules {
        double guard = 0;  // seconds in which taps do not close it: they were meant for the battle
        bool closesItself = false;
        Banner banner = Banner::Outcome;
        bool silent = false;
    };
    BattleEnd end{_args};

    void drawResult(Rules);
    // One side of a duel: the roles of drawPlayer, "value" (its score or place) and "change" (with its sign, green for
    // a gain; hidden for 0).
    void drawSide(Node& panel, const PlayerCard&, const Words& value, int64_t change);
    void keyByFightType();  // for a screen that is open once for each type: an older one of this type closes
    void restartCountdown();
    int64_t secondsLeft() const;  // rounded down

    virtual void leave() { close(); }  // with all that follows the result
    virtual void timeUp() { close(); }
    virtual void showFightData();

private:
    double _guardEnds = 0, _closesAt = 0;
    void drawBanner(Banner);
};
