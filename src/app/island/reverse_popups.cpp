// The popups around the dimensional boss.
#include "frame/frame.h"
#include "kit/bands.h"
#include "kit/goods.h"
#include "kit/rank_list.h"
#include "kit/result.h"
#include "kit/rewards.h"
#include "kit/rich_text.h"
#include "kit/sample_ranking.h"
#include "proto/ranking.h"
#include "tables/island.h"
#include "tables/monster.h"
#include "tables/shop.h"

using ranking::Ranker;

// After a battle or, with `sweepHurt`, a sweep: its damage `curhurt`, the player's total `sumhurt` and his `rank`.
class UIReverseEnd : public ResultScreen {
    void onInit() override {
        drawResult({.banner = Banner::Neutral});
        nodes["Button_data"].setVisible(!_args["sweepHurt"].toBool());
        nodes["Text_hurt_num"].setText(_args["rank"].toInt());
        nodes["Text_now_hurt"].setText(g_getStrById(1283 /*本次伤害：%s*/, {_args["curhurt"].toInt()}));
        nodes["Text_totalhurt"].setText(g_getStrById(1284 /*累计伤害：%s*/, {_args["sumhurt"].toInt()}));
        for (const char* button : {"Button_sure", "Button_back"}) nodes[button].onTap([this] { backSystem(); });
    }

    void backSystem() {
        close();
        g_openDlgWithName("UIReverse", DlgManager::_ui);
    }
};
SAMPLE(UIReverseEnd, {{"rank", 12},
                      {"curhurt", 1834200},
                      {"sumhurt", 5120400},
                      {"award", Value::list({{{"configid", 8037}, {"count", 230}}})}})
SCREEN(UIReverseEnd)
KIND(UIReverseEnd, Result)

// What the server's total damage `hurtsum` earns everybody, the highest threshold first.
class UIReverseHurtReward : public UIBase {
    static constexpr int64_t MYRIAD = 10000;
    const int64_t hurtsum = _args["hurtsum"].toInt();

    void onInit() override {
        auto rows = g_tabSrc<TAB_BossLevelReward>([](const TAB_BossLevelReward&) { return true; });
        std::reverse(rows.begin(), rows.end());
        const auto passed =
            std::find_if(rows.begin(), rows.end(), [&](auto* row) { return row->id * MYRIAD < hurtsum; });
        const int marked = passed == rows.end() ? -1 : int(passed - rows.begin());
        Node& list = nodes["ListView_chapter_reward"];
        list.fill(rows, [marked](Node& cell, const TAB_BossLevelReward* row, int index) {
            cell["Image_now_hurt"].setVisible(index == marked);
            cell["BitmapFontLabel_hurt"].setText(row->id >= MYRIAD ? Words{row->id / MYRIAD, g_getStrById(1578 /*亿*/)}
                                                                   : Words{row->id, g_getStrById(1577 /*万*/)});
            showRewards(cell["ListView_reward"], dropRewards(row->Reward));
        });
        list.showRow(std::max(marked - 2, 0));
    }
};
SAMPLE(UIReverseHurtReward, {{"hurtsum", 420000000}})
SCREEN(UIReverseHurtReward)

// The damage ranking; opened with its entries.
class UIReverseRank : public UIBase {
    static RankList::Wording damageIn(TextId text) {
        return [text](int64_t damage) { return g_getStrById(text, {g_getBigNumString(damage)}); };
    }

    RankList ranks{nodes, 624 /*未上榜*/, damageIn(1280 /*总伤害：%s*/), damageIn(1281 /*最高伤害：%s*/)};

    void onInit() override {
        ranks.look = nullptr;
        ranks.draw(ranked(*_args.to<std::vector<Ranker>>(), &Ranker::param, &Ranker::param2));
    }
};
SAMPLE(UIReverseRank, sampleRankers(52000000, 8400000))
SCREEN(UIReverseRank)

// What the places earn at the boss `bossindex`, and the player's own place `myrank`.
class UIReverseReward : public UIBase {
    const RowOf<TAB_BossLevel> boss = g_tab<TAB_BossLevel>(_args["bossindex"].toInt());
    const int64_t myrank = _args["myrank"].toInt();

    void onInit() override {
        std::vector<Band> bands = {{.rewards = dropRewards(boss->KoiReward), .words = "幸运奖"}};
        for (const List& band : boss->u_EndReward) bands.push_back({band[0], band[1], dropRewards(band[2])});
        drawBands(*this, bands, myrank);
        if (const Band* own = bandOf(bands, myrank); own && own->from != own->to)
            nodes["Text_rank_all_my"].setText({own->from, "-", own->to});
    }
};
SAMPLE(UIReverseReward, {{"bossindex", 1}, {"myrank", 7}})
SCREEN(UIReverseReward)

// The story of the boss `bossindex`.
class UIReverseRule : public UIBase {
    void onInit() override {
        const auto boss = g_tab<TAB_BossLevel>(_args["bossindex"].toInt());
        nodes["Text_title"].setText(g_tab<TAB_Monster>(boss->u_Monster[0][0])->s_Name);
        nodes["ListView_des"].fillCells(1, [boss](Node& cell, int) { cell["Text_des"].setText(boss->s_Des); });
    }
};
SAMPLE(UIReverseRule, {{"bossindex", 1}})
SCREEN(UIReverseRule)

// The mode's shop, which has a limit line of its own.
class UIReverseShop : public ShopScreen {
    static std::string limitOf(const Goods& goods) {
        static constexpr TextId PERIODS[] = {1042 /*日*/, 1688 /*周*/, 1041 /*月*/};
        if (goods.max_buy <= 0 || goods.limit == 0) return "";
        if (goods.limit < 0 || goods.limit > 3) return limitLine(goods);
        return g_getStrById(1951 /*每%s限购：%s/%s*/,
                            {g_getStrById(PERIODS[goods.limit - 1]), goods.buy_count, goods.max_buy});
    }

    void drawUI() override {
        drawShop(nodes, DIMENSION_BOSS_SHOP);  // only the currency: the goods are drawn below
        nodes["ListView_commodity"].fill(goodsOf(DIMENSION_BOSS_SHOP), [](Node& cell, const Goods& goods) {
            drawGoods(cell, goods);
            setRich(cell["Text_lock"], limitOf(goods));
            cell.onTap([goods] { tryBuy(goods); });
        });
    }
};
SCREEN(UIReverseShop)
