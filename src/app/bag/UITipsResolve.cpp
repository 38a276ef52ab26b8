#include "cache/bag.h"
#include "frame/frame.h"
#include "kit/cost.h"
#include "kit/detail_popup.h"
#include "kit/items.h"
#include "kit/returns_popup.h"
#include "kit/rewards.h"
#include "proto/hero.h"
#include "tables/collection.h"
#include "tables/hero.h"

namespace {
// Shows what comes back before something is given up: `num` shards of the bag entry `data`, or else the hero
// `spaceHero`. Of a hero, `returnHeromat` lists the returns, `spaceData` is its row of TAB_Return, `ifFree` waives the
// price, `_type` tells from which page it comes, and `confirmed` (an Fn) asks for the return.
class UITipsResolve : public ReturnsPopup {
    static constexpr int64_t FROM_THIRD_PAGE = 1;
    const bool ofShards = _args.has("data");
    const int64_t num = _args["num"].toInt(1);
    const item::Item shards = itemOf(_args["data"]["data"]);
    const std::shared_ptr<hero::Hero> hero = _args["spaceHero"].to<hero::Hero>();
    const List price = g_tab<TAB_Return>(_args["spaceData"].toInt())->u_Cost;
    const Awards heroReturns = rewardsOf(_args["returnHeromat"]);
    const int64_t from = _args["_type"].toInt();
    const bool isFree = _args["ifFree"].toBool();
    const std::shared_ptr<Fn> confirmed = _args["confirmed"].to<Fn>();

    void onInit() override {
        nodes["Button_Close"].onTap([this] { close(); });
        nodes["Text_sure"].setText(g_getStrById(73 /*确定*/));
        nodes["Text_close"].setText(g_getStrById(74 /*取消*/));
        nodes["ListView_3"].setVisible(!ofShards);
        if (ofShards)
            previewShards();
        else
            previewHero();
    }

    void previewShards() {
        const auto row = g_tab<TAB_Item>(shards.configid);
        Awards returns;
        addReturns(returns, row->u_Decompose.pairs(), num);
        showReturns(g_getStrById(1654 /*是否分解%s个%s？*/, {num, row->s_Name}), returns);
    }

    void previewHero() {
        showReturns(g_getStrById(from == FROM_THIRD_PAGE ? 1668 /*将获得以下道具*/ : 1750 /*将返还以下道具*/), {});
        const auto quality = [](const item::Award& one) { return g_tab<TAB_Item>(one.configid)->Quality; };
        Awards returns = heroReturns;
        std::stable_sort(returns.begin(), returns.end(), [&](auto& a, auto& b) { return quality(a) > quality(b); });
        showRewards(nodes["ListView_3"], returns, [this](Node& cell, const item::Award& one, int) {
            if (one.star > 0) g_showItemTips(cell, {{"configid", one.configid}, {"star", one.star}});
            if (one.configid == hero->configid && hero->skinid)
                showIcon(cell["Panel_item"],
                         itemIcon(one.configid,
                                  {.count = one.count, .star = one.star, .lv = one.lv, .skinid = hero->skinid}));
        });
    }

    void giveUp() override {
        if (ofShards) return resolve();
        const Cost cost{{price[0], isFree ? 0 : int64_t(price[1])}};
        confirm(g_getStrById(1669 /*需要%s×%s，是否继续？*/, {g_tab<TAB_Item>(cost[0].id)->s_Name, cost[0].count}),
                [this, cost] {
                    if (!holdsOr(Short::Offer, cost)) return;
                    close();
                    if (*confirmed) (*confirmed)();
                });
    }

    void resolve() {
        submit(item::MSG_ITEM_RESOLVE_REQ{.itemid = shards.id, .count = num},
               [this](const item::MSG_ITEM_RESOLVE_RESP& answer) {
                   g_award(answer.award);
                   close();
               },
               {.alone = true});
    }
};
}  // namespace
SAMPLE(UITipsResolve, {{"num", 3}, {"data", bagEntry(sampleItem(6011512))}})
SCREEN(UITipsResolve)
