#include "kit/bets.h"

#include <cstdio>

#include "frame/frame.h"
#include "kit/follow.h"
#include "kit/reports.h"
#include "tables/arena.h"
#include "tables/global_value.h"

std::string oddsText(int64_t tenThousandths) {
    char text[40];
    snprintf(text, sizeof text, "%.12g", double(tenThousandths) / Bet::EVEN);
    return text;
}

// The attacker's share of all stakes, in percent. The server sends only the odds, so this is the middle of their band.
static std::optional<double> attackerShare(const Bet& bet) {
    for (const TAB_ChampionGambling& band : g_tabSrc<TAB_ChampionGambling>())
        if (band.LeftOdds == bet.atkOdds && band.RightOdds == bet.defOdds)
            return double(band.u_LeftRatio[0] + band.u_LeftRatio[1]) / 2;
    return std::nullopt;
}

static Words coinPicture(int64_t coin) { return {"res/icon/Item/item_", g_tab<TAB_Item>(coin)->Icon, ".png"}; }

void drawBet(Node& panel, const Bet& bet, BetLook look, const std::function<void(bool attacker)>& vote) {
    if (Node* bar = panel.role("share")) bar->setPercent(attackerShare(bet).value_or(bar->percent()));
    for (const bool attacker : {true, false}) {
        Node* const side = panel.role(attacker ? "backAttacker" : "backDefender");
        if (!side) continue;
        const PlayerCard& who = (attacker ? bet.match.atk : bet.match.def).who;
        const bool backed = bet.placed && bet.chosen == who.id;
        if (Node* name = side->role("name")) name->setText(who.name);
        if (Node* odds = side->role("odds"))
            odds->setText(g_getStrById(1054 /*赔率：%s*/, {oddsText(attacker ? bet.atkOdds : bet.defOdds)}));
        if (Node* words = side->role("voteWords"))
            words->setText(g_getStrById(backed ? look.backedText : 866 /*支持*/));
        if (Node* button = side->role("vote"))
            button->setGrey(!backed && (bet.placed || !look.open)).onTap([vote, attacker] { vote(attacker); });
    }
}

void drawWagers(Node& area, const std::vector<Wager>& wagers, int64_t coin, RoundName roundName) {
    Node* const list = area.role("wagers");
    if (!list) return report({area.name, " has no list of role wagers"});
    list->fill(wagers, [coin, roundName](Node& row, const Wager& wager) {
        const Report& match = wager.report;
        const bool won = wager.winnings > 0;
        drawReport(row, match);
        if (Node* round = row.role("round")) round->setText(roundName(match));
        if (Node* backed = row.role("backed"))
            backed->setText((won == match.attackerWon ? match.atk : match.def).who.name);
        if (Node* verdict = row.role("verdict"))
            verdict->setText(g_getStrById(won ? 1065 /*获得：*/ : 1066 /*投入：*/));
        if (Node* picture = row.role("coin")) picture->setPicture(coinPicture(coin));
        if (Node* amount = row.role("amount"))
            amount->setText(won ? wager.winnings : wager.stake).setColor(won ? GREEN : RED);
    });
}

void StakePopup::onInit() {
    nodes["Button_Close"].onTap([this] { closeUI(); });
    nodes["Button_Sure"].onTap([this] {
        const int64_t stake = _steps.value() * Bet::UNIT;
        if (stake <= 0 || stake > terms().held) return g_openTips({g_tab<TAB_Item>(terms().coin)->s_Name, "不足"});
        place(stake);
    });
    follow(
        nodes["Text_cost_num"], [this] { return terms().held; }, [this](int64_t) { drawUI(); });
}

void StakePopup::drawUI() {
    const Terms now = terms();
    nodes["Text_player_name"].setText(now.name);
    nodes["Text_odds"].setText(g_getStrById(1054 /*赔率：%s*/, {oddsText(now.odds)}));
    nodes["Text_cost_num"].setText(now.held);
    for (const char* picture : {"Image_coin", "Image_26", "Image_26_0"})
        nodes[picture].setPicture(coinPicture(now.coin));
    const int64_t most = std::max<int64_t>(std::min(now.held, globalValue(MOST_STAKE)) / Bet::UNIT, 0);
    nodes["Button_Sure"].setGrey(!most);
    _steps.range(std::min<int64_t>(most, 1), most);
}

void StakePopup::drawAmounts() {
    const Terms now = terms();
    const int64_t stake = _steps.value() * Bet::UNIT, back = stake * now.odds;
    nodes["Text_coin_num"].setText(stake);
    nodes["Text_get_num"].setText(now.roundsDown ? Words(back / Bet::EVEN) : Words(oddsText(back)));
}

void StakePopup::placed() {
    g_showTipsById(1204 /*竞猜成功*/);
    close();
}
