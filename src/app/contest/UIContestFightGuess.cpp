#include "app/contest/contest_words.h"
#include "app/contest/versus.h"
#include "cache/ContestCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/bets.h"
#include "kit/players.h"
#include "kit/replay.h"
#include "kit/rewards.h"
#include "kit/tabs.h"
#include "tables/global_value.h"
#include "tables/ladder.h"

using namespace compet;

// Shows who has beaten the most teams, and the match of this round that takes bets.
class UIContestFightGuess : public UIBase {
    enum Page : int64_t { Kills = 1, Betting };
    const MSG_COMPET_INIT_RESP& info = ContestCache->info;
    MSG_COMPET_GUESS_INFO_RESP guessInfo;
    int64_t round = info.round;
    Tabs tabs{nodes, [this](int64_t page) { showPage(page); }};

    bool hasVersus() const { return guessInfo.atk.actor.playerid && guessInfo.def.actor.playerid; }

    void onInit() override {
        nodes["Panel_state_1"].setVisible(ContestCache->isEnrolled());
        nodes["Panel_state_2"].setVisible(!ContestCache->isEnrolled());
        nodes["Button_my_guess"].onTap([] { g_openDlgWithName("UIContestGuess"); });
        nodes["Button_dice_blue"].onTap([this] { bet(guessInfo.atk.actor, guessInfo.atk_odds); });
        nodes["Button_dice_red"].onTap([this] { bet(guessInfo.def.actor, guessInfo.def_odds); });
        for (const char* replay : {"Button_look", "Button_round"})
            nodes[replay].onTap([this] { watchBattle({guessInfo.battleid}); });
        listen();
        drawOwnKills(0);
        drawUI();
        update();
        tabs.select(Kills);
    }

    void listen() {
        on([this](const MSG_COMPET_KILL_LIST_RESP& answer) { drawKills(answer.actor); });
        on([this](const MSG_COMPET_GUESS_INFO_RESP& answer) { guessInfo = answer; });
        on([this](const MSG_COMPET_GUESS_RESP& answer) {
            guessInfo.guessed = 1;
            guessInfo.guessid = answer.playerid;
        });
        on([this](const MSG_COMPET_GUESS_UPDATE_RESP& push) {
            guessInfo.atk_odds = push.atk_odds;
            guessInfo.def_odds = push.def_odds;
            drawOdds();
        });
        on([this](const MSG_COMPET_UPDATE_SECTION_RESP& push) { followRound(push.round); });
        on([this](const MSG_COMPET_INIT_RESP& answer) { followRound(answer.round); });  // after a lost connection
        drawOn<MSG_COMPET_GUESS_INFO_RESP, MSG_COMPET_GUESS_RESP, MSG_COMPET_GUESS_AWARD_RESP,
               MSG_COMPET_UPDATE_SECTION_RESP>();
    }

    void followRound(int64_t now) {
        if (std::exchange(round, now) != now) guessInfo.guessed = guessInfo.guessid = 0;
        send(MSG_COMPET_KILL_LIST_REQ{});
        send(MSG_COMPET_GUESS_INFO_REQ{});  // each section's answer has more: first the battle, then its result
    }

    void showPage(int64_t page) {
        nodes["Panel_fight_now"].setVisible(page == Kills);
        nodes["Panel_guess"].setVisible(page == Betting);
        if (page == Kills)
            send(MSG_COMPET_KILL_LIST_REQ{});
        else
            send(MSG_COMPET_GUESS_INFO_REQ{});
    }

    static std::vector<item::Award> prizeOf(int64_t kills) {
        constexpr int64_t FOR_KILLS = 2;
        std::vector<item::Award> prize;
        for (const TAB_UnrealPrice& row : g_tabSrc<TAB_UnrealPrice>()) {
            if (row.PriceType != FOR_KILLS || row.PriceNum != kills) continue;
            for (const auto& [item, count] : row.u_Reward.pairs()) prize.push_back({.configid = item, .count = count});
            break;
        }
        return prize;
    }

    static void drawKiller(Node& row, const PlayerCard& who, int64_t server, int64_t kills) {
        drawPlayer(row, who);
        row["Text_server"].setText(serverLabel(server));
        row["Text_kill_num"].setText(kills);
        showRewards(row["ListView_item"], kills ? prizeOf(kills) : std::vector<item::Award>{});
    }

    void drawOwnKills(int64_t kills) {
        Node& own = nodes["Panel_state_1"];
        drawKiller(own, ownCard(), g_serverid, kills);
        own["ListView_item"].setVisible(kills != 0);
        own["Text_clear"].setVisible(kills == 0);
    }

    void drawKills(std::vector<Actor> fighters) {
        std::stable_sort(fighters.begin(), fighters.end(), g_sort_table_max(&Actor::killnum));
        const auto own = std::find_if(fighters.begin(), fighters.end(),
                                      [](const Actor& one) { return one.playerid == g_player.id; });
        drawOwnKills(own == fighters.end() ? 0 : own->killnum);
        nodes["ListView_list"].fill(std::move(fighters), [](Node& row, const Actor& one) {
            drawKiller(row, readPlayer(one), one.serverid, one.killnum);
        });
    }

    void drawUI() override {
        nodes["Text_item_num"].setText(info.guessmoney);
        nodes["Panel_versus"].setVisible(hasVersus());
        nodes["Text_no_versus"].setVisible(!hasVersus());
        if (!hasVersus()) return;
        nodes["Image_vs"].setVisible(info.section != bs_battle && info.section != bs_award);
        nodes["Button_look"].setVisible(info.section == bs_battle && guessInfo.battleid);
        nodes["Button_round"].setVisible(info.section == bs_award && guessInfo.battleid);
        nodes["Text_gusee"].setText(g_getStrById(2593 /*第%s轮*/, {info.round}));
        drawSide(nodes["Panel_line_show"], nodes["Button_dice_blue"], guessInfo.atk);
        drawSide(nodes["Panel_other_show"], nodes["Button_dice_red"], guessInfo.def);
        drawOdds();
    }

    void drawSide(Node& panel, Node& button, const VersusActor& side) const {
        const bool backed = guessInfo.guessid == side.actor.playerid;
        drawVersusSide(panel, side, info.section == bs_award && guessInfo.resultcode);
        button.setGrey(!backed && (guessInfo.guessed == 1 || info.section != bs_guess));
        button["Text_blue"].setText(g_getStrById(backed ? 1247 /*已支持*/ : 866 /*支持*/));
    }

    void drawOdds() {
        const int64_t both = guessInfo.atk_odds + guessInfo.def_odds;
        nodes["Text_odds_blue"].setText(g_getStrById(1054 /*赔率：%s*/, {oddsText(guessInfo.atk_odds)}));
        nodes["Text_odds_red"].setText(g_getStrById(1054 /*赔率：%s*/, {oddsText(guessInfo.def_odds)}));
        nodes["LoadingBar_blue"].setPercent(percentOf(guessInfo.def_odds, both));
        nodes["LoadingBar_red"].setPercent(percentOf(guessInfo.atk_odds, both));
    }

    void update() override {
        static constexpr TextId CAPTIONS[] = {2621 /*竞猜倒计时*/, 2594 /*交战倒计时*/, 2622 /*结算倒计时*/};
        Node& clock = nodes["Text_fight"];
        if (ContestCache->hasEnded()) {
            clock.setText(g_getStrById(2549 /*本周赛事已结束*/));
        } else if (info.section >= bs_guess && info.section <= bs_award) {
            const int64_t index = info.section - bs_guess,
                          end = info.sectiontime + globalValue(CONTEST_SECTION_SECONDS, index);
            clock.setText({g_getStrById(CAPTIONS[index]), contestClock(end - g_server_time)});
        }
    }

    void bet(const Actor& side, int64_t odds) const {
        if (!hasVersus()) return;
        if (guessInfo.guessed == 1) return g_showTipsById(1247 /*已支持*/);
        if (info.section != bs_guess) return g_showTipsById(1771 /*现在不是竞猜时间*/);
        g_openDlgWithName("UIContestGuessCost", DlgManager::_window,
                          {{"playerid", side.playerid}, {"playername", side.name}, {"odds", odds}});
    }
};
SCREEN(UIContestFightGuess)
