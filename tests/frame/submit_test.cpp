#include "client.h"
#include "frame/gains.h"
#include "frame/network.h"
#include "frame/state.h"
#include "proto/shop.h"

namespace {
using Buy = shop::MSG_SHOP_SIMPLE_BUY_REQ;
using Bought = shop::MSG_SHOP_SIMPLE_BUY_RESP;
constexpr int64_t REFUSED = ERR_PLAYER_NO_EXIST;  // an error that players don't see
constexpr TextId TOAST = 1100 /*不能再少了*/;

std::string did;
std::string taken() { return std::exchange(did, ""); }

struct UITestBuyer : UIBase {
    bool buy(int64_t item, Submit how = {}) {
        how.undo = [] { did += "undo "; };
        return submit(
            Buy{.configid = item, .num = 1},
            [item](const Bought&) {
                did += Words{"got", item, " "}.text;
            },
            how);
    }

    bool busy() const { return isPending<Buy>(); }
    void drawUI() override { did += busy() ? "drawn-busy " : "drawn "; }
};
LAYOUT(UITestBuyer, "")
SCREEN(UITestBuyer)

struct UITestListener : UIBase {
    void onInit() override {
        on([](const Bought& answer) { g_award(answer.award); });
    }

    void buy() { submit(Buy{}); }
};
LAYOUT(UITestListener, "")
SCREEN(UITestListener)

class Submitting : public testing::Test {
protected:
    Client client;
    Submitting() { did = ""; }
    static UITestBuyer& open() { return dynamic_cast<UITestBuyer&>(g_openDlgWithNameMore("UITestBuyer")); }
};
}  // namespace

TEST_F(Submitting, ASecondTapPaysNothingAndSuccessComesWithTheAnswer) {
    UITestBuyer& buyer = open();
    EXPECT_TRUE(buyer.buy(1, {.toast = TOAST}));
    EXPECT_FALSE(buyer.buy(1) || buyer.buy(2, {.alone = true}));
    EXPECT_EQ(client.sent(), "MSG_SHOP_SIMPLE_BUY_REQ configid: 1 num: 1");
    EXPECT_EQ(client.toasts() + taken(), "");
    client.answer(Bought{}).answer(Bought{});
    EXPECT_EQ(taken(), "got1 ");
    EXPECT_EQ(client.toasts(), g_getStrById(TOAST));
    EXPECT_TRUE(buyer.buy(1));
}

TEST_F(Submitting, EveryFailureUndoesAndFrees) {
    const struct {
        const char *why, *toasts;
        Fn fail;
    } cases[] = {
        {"refused", "", [&] { client.answer(Bought{.returncode = REFUSED}); }},
        {"line lost", "",
         [&] {
             NetWorkManager::sharedInstance().disconnect();
             client.advance(0);
         }},
        {"no answer", "服务器没有响应，请确认刚才的操作是否成功", [&] { client.advance(15.1); }},
    };

    for (const auto& one : cases) {
        SCOPED_TRACE(one.why);
        UITestBuyer& buyer = open();
        buyer.buy(1, {.toast = TOAST});
        one.fail();
        EXPECT_EQ(taken(), "undo drawn ");
        EXPECT_EQ(client.toasts(), one.toasts);

        const ScreenRef popup = buyer;
        EXPECT_TRUE(buyer.buy(1, {.hide = true}));
        EXPECT_FALSE(buyer.root().visible());
        one.fail();
        EXPECT_FALSE(popup) << "it must not stay open unseen";
        EXPECT_EQ(taken(), "undo ");
        client.toasts();
    }
}

TEST_F(Submitting, ACodeThatNoRowExplainsIsShownToWhoAsked) {
    std::string told;
    const auto failing = std::exchange(onReport, [&](const std::string& problem) { told += problem + "\n"; });
    client.answer(Bought{.returncode = 7});  // answers a request that the client sends by itself
    EXPECT_EQ(client.toasts(), "");
    open().buy(1);
    client.answer(Bought{.returncode = 7});
    EXPECT_EQ(client.toasts(), "操作没有成功（7）");
    onReport = failing;
    const std::string line = "shop.MSG_SHOP_SIMPLE_BUY_RESP has returncode 7, which has no row in TAB_Error\n";
    EXPECT_EQ(told, line + line);
}

TEST_F(Submitting, WhoeverWaitsSeesItAfterASecond) {
    const auto sign = [] { return g_manager->root.find("Image_wait"); };
    UITestBuyer& buyer = open();
    buyer.buy(1);
    client.advance(.8);
    EXPECT_FALSE(sign());
    client.advance(.4);
    ASSERT_TRUE(sign());
    EXPECT_NE(client.stage().hit(sign()->centre()), sign());
    client.answer(Bought{}).advance(0);
    EXPECT_FALSE(sign());
    buyer.buy(1);
    buyer.close();
    client.advance(2);
    EXPECT_FALSE(sign()) << "nobody waits";
}

TEST_F(Submitting, WhatWasWonIsShownAlsoAfterTheScreenHasClosed) {
    const Bought won{.award = {{.configid = 1003, .count = 2}}};
    UITestBuyer& buyer = open();
    buyer.buy(1);
    buyer.close();
    client.answer(Bought{.returncode = REFUSED, .award = won.award});
    EXPECT_FALSE(client.isOpen("UIReward"));
    UITestBuyer& another = open();
    another.buy(1);
    another.close();
    EXPECT_TRUE(client.answer(won).isOpen("UIReward"));
    EXPECT_EQ(taken(), "") << "the handler has ended with its screen";
}

TEST_F(Submitting, WhatWasWonIsShownOnceByWhoeverListens) {
    const Bought won{.award = {{.configid = 1003, .count = 2}}};
    const auto buyAndLeave = [] {
        UITestListener& listener = dynamic_cast<UITestListener&>(g_openDlgWithNameMore("UITestListener"));
        listener.buy();
        listener.close();
    };
    buyAndLeave();
    EXPECT_TRUE(client.answer(won).isOpen("UIReward"));
    g_closeDlgWithName("UIReward");

    g_openDlgWithNameMore("UITestListener");
    buyAndLeave();
    EXPECT_TRUE(client.answer(won).isOpen("UIReward"));
    g_closeDlgWithName("UIReward");
    EXPECT_FALSE(client.advance(.1).isOpen("UIReward")) << "the other one has shown it";
}

TEST_F(Submitting, EachTakesItsOwnAnswer) {
    UITestBuyer &closed = open(), &tabs = open();
    closed.buy(9, {.toast = TOAST});
    closed.close();
    for (const int64_t item : {1, 1, 2, 1}) tabs.buy(item);
    g_submit(Buy{}, [] { did += "module "; });
    client.answer(Bought{});
    EXPECT_EQ(taken(), "");
    EXPECT_EQ(client.toasts(), g_getStrById(TOAST));
    client.answer(Bought{}).answer(Bought{.returncode = REFUSED}).answer(Bought{}).answer(Bought{});
    EXPECT_EQ(taken(), "got1 undo drawn-busy got1 module ");

    g_submit(Buy{}, [] { did += "the last player's "; });
    AnyModule::restart();
    client.answer(Bought{});
    EXPECT_EQ(taken(), "");
}

TEST_F(Submitting, NobodyTakesTheAnswerToWhatWasOnlySent) {
    UITestBuyer& buyer = open();
    send(Buy{.configid = 9});
    EXPECT_FALSE(buyer.busy() || g_isPending<Buy>());
    EXPECT_TRUE(buyer.buy(1));
    client.answer(Bought{.returncode = REFUSED});
    EXPECT_EQ(taken(), "");
    client.answer(Bought{});
    EXPECT_EQ(taken(), "got1 ");

    const Fn losses[] = {[&] { client.advance(15.1); },
                         [&] {
                             NetWorkManager::sharedInstance().disconnect();
                             client.advance(0);
                         }};
    for (const Fn& noneComes : losses) {
        send(Buy{});
        noneComes();
        buyer.buy(1);
        client.answer(Bought{});
        EXPECT_EQ(taken(), "got1 ") << "it waits behind one that will never come";
    }
    EXPECT_EQ(client.toasts(), "");
}
