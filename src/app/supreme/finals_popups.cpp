// The bets, comments and notices of the supreme finals.
#include "cache/TopCompetitionCache.h"
#include "frame/frame.h"
#include "kit/bets.h"
#include "kit/bullets.h"
#include "kit/reports.h"
#include "kit/tournament_notices.h"
#include "tables/competition.h"

using namespace topcompetition;

static SupremeFinals& finals() { return TopCompetitionCache->final; }
static RowOf<TAB_StageFinRule> rules() { return g_tab<TAB_StageFinRule>(1); }

// The stake on the attacker (`_type` 1) or the defender of the offered match.
class UISupremeFinalGuessCost : public StakePopup {
    const bool attacker = _args["_type"].toInt() == 1;
    const Bet& bet = finals().bet;
    const PlayerCard backed = (attacker ? bet.match.atk : bet.match.def).who;

    void onInit() override {
        StakePopup::onInit();
        drawOn<MSG_TOPCOMPETITION_GUESS_UPDATE_RESP>();
        on([this](const MSG_TOPCOMPETITION_STAGE_RESP&) { close(); });
    }

    Terms terms() const override {
        return {backed.name, attacker ? bet.atkOdds : bet.defOdds, rules()->GambItem, finals().guessnum};
    }

    void place(int64_t stake) override {
        submit(MSG_TOPCOMPETITION_GUESS_REQ{.rodeoid = backed.zoneId, .num = stake}, [this] { placed(); },
               {.alone = true, .costs = true});
    }
};
LAYOUT(UISupremeFinalGuessCost, "UIArenaHighGuessCost")
SCREEN(UISupremeFinalGuessCost)

// The player's bets.
class UISupremeFinalGuess : public UIBase {
    void onInit() override {
        drawOn<MSG_TOPCOMPETITION_GUESS_LIST_RESP>();
        send(MSG_TOPCOMPETITION_GUESS_LIST_REQ{});
        drawUI();
    }

    void drawUI() override { nodes["ListView_mu_video"].fill(finals().logs, drawRow); }

    static void drawRow(Node& row, const GuessLog& bet) {
        const bool current = finals().section_time && bet.stage == finals().stage && bet.round == finals().round;
        const bool fought = !current || finals().section == SupremeFinals::Battle, won = bet.awardnum > 0;
        Report match = readReport(bet);
        match.instance = SupremeFinals::INSTANCE;
        drawReport(row, match);
        for (const char* part : {"Button_video", "Button_new", "Image_win", "Image_otherwin"})
            row[part].setVisible(fought);
        row["Text_fight_round"].setText(g_getStrById(bet.stage == 1   ? 2953 /*小组赛*/
                                                     : bet.stage == 2 ? 992  /*淘汰赛*/
                                                                      : 989 /*决赛*/));
        row["Text_betting_player"].setText(bet.guess_name);
        row["Text_fight_des"].setText(g_getStrById(fought && won ? 1065 /*获得：*/ : 1066 /*投入：*/));
        row["Text_item_num"].setText(won ? bet.awardnum : bet.betnum).setColor(!fought ? Color{} : won ? GREEN : RED);
        row.role("coin")->setPicture({"res/icon/Item/item_", g_tab<TAB_Item>(rules()->GambItem)->Icon, ".png"});
    }
};
LAYOUT(UISupremeFinalGuess, "UIArenaHighGuess")
SCREEN(UISupremeFinalGuess)

class UISupremeFinalSorv : public BulletPopup {
    void post(const std::string& text) override { submit(MSG_TOPCOMPETITION_SEND_BULLET_REQ{.context = text}); }

public:
    UISupremeFinalSorv()
        : BulletPopup(finals().bullet, {.cost = rules()->BarrageCost,
                                        .longest = rules()->BarrageLong,
                                        .tooLong = 3127 /*弹幕不能超过%s个字*/,
                                        .empty = 1074 /*说点什么吧*/}) {}
};
LAYOUT(UISupremeFinalSorv, "UIArenaHighSorv")
SCREEN(UISupremeFinalSorv)

class UISupremeFinalSorvShow : public BulletLayer {
public:
    UISupremeFinalSorvShow() : BulletLayer(finals().bullet, 2) {}
};
LAYOUT(UISupremeFinalSorvShow, "UIArenaHighSorvShow")
SCREEN(UISupremeFinalSorvShow)

LAYOUT(UISupremeFinalTips, "UIArenaHighTips")
SCREEN_AS(TournamentReminder, "UISupremeFinalTips", 13003)

// The best three of the season whose finals ended at `end`.
class UISupremeFinalWinner : public UIBase {
    void onInit() override {
        constexpr int64_t CELEBRATION = 174;
        std::vector<PlayerCard> best;
        for (const Legend& legend : TopCompetitionCache->RankRecord) best.push_back(readPlayer(legend));
        nodes["Text_title"].setText("巅峰总决赛三强");
        drawWinners(nodes, best, CELEBRATION, _args["end"].toInt());
    }
};
LAYOUT(UISupremeFinalWinner, "UIArenaHighWiner")
SAMPLE(UISupremeFinalWinner, {{"end", 1'790'000'000}})
SCREEN(UISupremeFinalWinner)
KIND(UISupremeFinalWinner, Result)
