#include "app/supreme/tiers.h"

#include "cache/FightCache.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/attempts.h"
#include "tables/competition.h"
#include "tables/player.h"

using namespace topcompetition;

int64_t topTier() { return int64_t(g_tabSrc<TAB_Stage>().size()); }
std::string tierName(int64_t tier) { return std::string(g_tab<TAB_Stage>(std::max<int64_t>(tier, 1))->s_StageName); }

std::string tierPicture(int64_t tier) {
    const int64_t icon = g_tab<TAB_Stage>(within(tier, 1, topTier()))->StageIcon;
    return Words{"res/icon/UISupremeFight/supremefight_", icon, ".png"}.text;
}

std::vector<item::Award> rewardsOfPairs(List pairs) {
    std::vector<item::Award> rewards;
    for (const auto& [item, count] : pairs.pairs()) rewards.push_back({.configid = item, .count = count});
    return rewards;
}

void drawTier(Node& panel, int64_t tier) {
    if (Node* emblem = panel.role("emblem")) emblem->setPicture(tierPicture(tier));
    if (Node* name = panel.role("tier")) name->setText(tierName(tier));
}

bool drawScore(Node& panel, int64_t tier, int64_t score) {
    const auto row = g_tab<TAB_Stage>(tier);
    const int64_t needed = row->StageExp, cushion = row->CushionExp, whole = needed + cushion;
    const int64_t left = within(cushion + score, 0, cushion);
    const bool top = tier == topTier();
    double filled = 0, protection = top ? percentOf(left, cushion) / 10 : percentOf(left, whole);
    Words words = left ? Words(left) : Words{"0/", needed};
    if (score >= 0) {
        filled = top ? 10 + .9 * percentOf(score, needed) : percentOf(score + cushion, whole);
        words = top ? Words(score) : Words{score, "/", needed};
        if (top) protection = 10;
    }
    panel.role("filled")->setPercent(filled);
    panel.role("cushion")->setPercent(protection);
    panel.role("score")->setText(words);
    return left > 0;
}

void drawSeries(Node& panel, int64_t tier, const std::vector<int64_t>& results) {
    const bool single = g_tab<TAB_Stage>(tier)->StageNum == 1;
    for (size_t number = 1; number <= 3; number++) {
        Node& mark = panel[{"Image_round_", number}].setVisible(!single || number == 2);
        const size_t index = single ? 0 : number - 1;
        const bool played = index < results.size();
        mark.role("won")->setVisible(played && results[index] == 1);
        mark.role("lost")->setVisible(played && results[index] != 1);
    }
}

Tries Tries::ofTiers() {
    return {TopCompetitionCache->count, TopCompetitionCache->buyCount, SUPREME_TRIES, BOUGHT_SUPREME_TRIES,
            SUPREME_PRICES};
}

Tries Tries::ofPeak() {
    return {TopCompetitionCache->_count, TopCompetitionCache->_buyCount, PEAK_TRIES, BOUGHT_PEAK_TRIES, PEAK_PRICES};
}

int64_t Tries::perDay() const { return g_getVipCount(granted, g_player.vipLv); }

int64_t Tries::buyable() const {
    int64_t most = 0;
    for (const TAB_Vip& row : g_tabSrc<TAB_Vip>())
        if (row.VIPType == sold) most = std::max<int64_t>(most, row.u_Configure[0]);
    return most - bought;
}

void Tries::draw(Node& panel) const {
    panel["Text_num"].setText({left, "/", perDay()});
    panel["Text_last_num"].setText(buyable());
}

static int64_t vipThatAllowsMore(int64_t privilege, int64_t allowed) {
    for (const TAB_Vip& row : g_tabSrc<TAB_Vip>())
        if (row.VIPType == privilege && row.u_Configure[0] > allowed) return row.param;
    return 0;
}

void Tries::offer(UIBase& screen, TextId question, Fn buy, TextId noneLeft) const {
    const Attempts attempts{left, buyable(), bought, priceRow};
    const int64_t allowed = g_getVipCount(sold, g_player.vipLv);
    if (attempts.buyable > 0 && allowed <= bought)
        return g_showTipsById(1685 /*贵族%s可购买*/, {vipThatAllowsMore(sold, allowed)});
    offerAttempt(screen, attempts, g_getStrById(question, {Attempts::CURRENCY, attempts.price(), 1}), noneLeft,
                 std::move(buy));
}

bool refusesAfterClosing() {
    const bool closed = g_server_time >= supremeClosingTime();
    if (closed) g_showTipsById(3081 /*今日挑战已结束*/);
    return closed;
}
