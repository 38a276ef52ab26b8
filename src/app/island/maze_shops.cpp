// The three places where the goods of the maze are sold, one piece at a time.
#include "app/island/maze_widgets.h"
#include "kit/cost.h"
#include "kit/goods.h"
#include "kit/items.h"

using MazeGoods = std::vector<maze::Goods>;

static shop::Goods asGoods(const maze::Goods& one) {
    return {.num = one.itemnum,
            .buy_count = one.buycount,
            .itemId = one.itemid,
            .costid = one.costid,
            .price = one.costnum,
            .max_buy = one.limitcount,
            .discount = one.discount};
}

// Fills the list of role "goods". A cell buys by its widget of role "buy", or as a whole.
class MazeStall : public UIBase {
protected:
    MazeGoods goods;

    virtual void offer(const maze::Goods& one) { buy(one); }

    virtual void sold(const maze::Goods& now) {
        for (maze::Goods& one : goods)
            if (one.pos == now.pos) one = now;
    }

    void buy(const maze::Goods& one) {
        submit(maze::MSG_MAZE_BUYSHOP_REQ{.pos = one.pos, .num = 1},
               [this](const maze::MSG_MAZE_BUYSHOP_RESP& answer) {
                   sold(answer.goods);
                   drawUI();
                   g_award(answer.award);
               },
               {.costs = true});
    }

    void drawUI() override {
        nodes.role("goods")->fill(goods, [this](Node& cell, const maze::Goods& one) { drawCell(cell, one); });
    }

private:
    void drawCell(Node& cell, const maze::Goods& one) {
        drawGoods(cell, asGoods(one));
        Node* const button = cell.role("buy");
        if (button) button->setVisible(!isSoldOut(one));
        (button ? *button : cell).onTap([this, one] {
            if (!isSoldOut(one) && holdsOr(Short::Offer, {{one.costid, one.costnum}})) offer(one);
        });
    }
};

// All that the merchants of this run have offered.
class UIMazeShop : public MazeStall {
    void onInit() override {
        countDownToReset(nodes["Text_4"], 1331 /*重置倒计时：%s*/);
        on([this](const maze::MSG_MAZE_AUTOSELECTPOS_RESP& answer) {
            if (!answer.shoplist.empty()) stock();
        });
        on([this](const maze::MSG_MAZE_OPEN_RESP&) {
            if (mazeData().shoplist.size() != goods.size()) return stock();
            for (const maze::Goods& one : mazeData().shoplist) sold(one);  // goods that were just bought stay in place
            drawUI();
        });
        stock();
    }

    void stock() {
        goods = mazeData().shoplist;
        std::stable_partition(goods.begin(), goods.end(), [](const maze::Goods& one) { return !isSoldOut(one); });
        drawUI();
    }

    void offer(const maze::Goods& one) override {
        confirm(purchaseQuestion(asGoods(one)), [this, one] { buy(one); }, {.rich = true, .fixedPrice = true});
    }
};
SCREEN(UIMazeShop)

// The merchant on the cell `pos`.
class UIMazeRiddles : public MazeStall {
    const int64_t pos = _args["pos"].toInt();

    void onInit() override {
        on([this](const maze::MSG_MAZE_AUTOSELECTPOS_RESP&) { stock(); });
        on([this](const maze::MSG_MAZE_OPEN_RESP&) { stock(); });
        stock();
        if (goods.empty()) submit(maze::MSG_MAZE_AUTOSELECTPOS_REQ{.openpos = {pos}});
    }

    void stock() {
        goods.clear();
        for (const maze::Goods& one : mazeData().shoplist)
            if (one.coordinates == (mazeData().curlayer - 1) * MAZE_CELLS + pos) goods.push_back(one);
        drawUI();
    }
};
SAMPLE(UIMazeRiddles, {{"pos", 3}})
SCREEN(UIMazeRiddles)

// The summoned merchant. The player can buy only one of his `goods`.
class UIMazeStore : public MazeStall {
    void onInit() override {
        const auto offered = _args["goods"].to<MazeGoods>();
        for (const maze::Goods& one : *offered)
            if (one.summon == 1) goods.push_back(one);
        drawUI();
    }

    void sold(const maze::Goods&) override {
        for (maze::Goods& one : goods) one.buycount++;
    }
};
SAMPLE(UIMazeStore, {{"goods", std::make_shared<MazeGoods>(MazeGoods{{.pos = 1,
                                                                      .itemid = SENIOR_SCROLL,
                                                                      .itemnum = 1,
                                                                      .costid = DIAMONDS,
                                                                      .costnum = 160,
                                                                      .limitcount = 1,
                                                                      .discount = 8000,
                                                                      .summon = 1},
                                                                     {.pos = 2,
                                                                      .itemid = 1012,
                                                                      .itemnum = 5,
                                                                      .costid = GOLD,
                                                                      .costnum = 50000,
                                                                      .limitcount = 1,
                                                                      .discount = 10000,
                                                                      .summon = 1}})}})
SCREEN(UIMazeStore)
