// The stake of a bet in the contest, and the week's bets.
#include "cache/ContestCache.h"
#include "frame/frame.h"
#include "kit/bets.h"
#include "kit/replay.h"
#include "kit/reports.h"

using namespace compet;

// Opened with `playerid`, `playername` and `odds` of the side to back.
class UIContestGuessCost : public StakePopup {
    const int64_t playerid = _args["playerid"].toInt(), odds = _args["odds"].toInt();
    const std::string playername = _args["playername"].toText();

    void onInit() override {
        StakePopup::onInit();
        on([this](const MSG_COMPET_UPDATE_SECTION_RESP&) { close(); });
    }

    Terms terms() const override { return {playername, odds, ContestState::COIN, ContestCache->info.guessmoney, true}; }

    void place(int64_t stake) override {
        submit(MSG_COMPET_GUESS_REQ{.playerid = playerid, .num = stake}, [this] { placed(); },
               {.alone = true, .costs = true});
    }
};
SAMPLE(UIContestGuessCost, {{"playerid", 1010}, {"playername", "云初晴"}, {"odds", 17500}})
LAYOUT(UIContestGuessCost, "UIArenaHighGuessCost")
SCREEN(UIContestGuessCost)

// The week's bets, the latest round first.
class UIContestGuess : public UIBase {
    void onInit() override {
        on([this](const MSG_COMPET_GUESS_LIST_RESP& answer) {
            std::vector<CompetGuess> bets = answer.gs;
            std::stable_sort(bets.begin(), bets.end(), g_sort_table_max(&CompetGuess::round));
            nodes["ListView_mu_video"].fill(std::move(bets), [this](Node& row, const CompetGuess& bet) {
                drawMatch(row, bet);
                drawPayout(row, bet);
            });
        });
        send(MSG_COMPET_GUESS_LIST_REQ{});
    }

    static bool isSettled(const CompetGuess& bet) {
        return bet.round != ContestCache->info.round || ContestCache->hasEnded();
    }

    void drawMatch(Node& row, const CompetGuess& bet) {
        const CompetVersus& versus = bet.vs;
        const bool settled = isSettled(bet), decided = versus.resultcode == 1 || versus.resultcode == 2;
        drawReport(row, readReport(versus));
        row["Text_betting_round"].setText(g_getStrById(2115 /*第%s轮*/, {bet.round}));
        row["Text_betting_player"].setText((bet.playerid == versus.atk.playerid ? versus.atk : versus.def).name);
        for (const char* mark : {"Image_win", "Image_otherwin"}) row[mark].setVisible(settled && decided);
        row["Button_new"].setVisible(settled);
        row["Button_video"].setVisible(settled && versus.battleid).onTap([battle = versus.battleid] {
            watchBattle({battle});
        });
    }

    static void drawPayout(Node& row, const CompetGuess& bet) {
        const bool settled = isSettled(bet);
        row["Panel_betting"].setVisible(!settled);
        row["Panel_bet_win"].setVisible(settled && bet.offmoney > 0);
        row["Panel_bet_lose"].setVisible(settled && bet.offmoney <= 0);
        row["Text_betting_num"].setText(bet.wagermoney);
        row["Text_betting_win_num"].setText(bet.offmoney);
        row["Text_betting_lose_num"].setText(bet.wagermoney);
    }
};
SCREEN(UIContestGuess)
