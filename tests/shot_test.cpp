#include "cache/MailCache.h"
#include "cache/PlayerCache.h"
#include "client.h"
#include "proto/lantern.h"
#include "proto/shop.h"
static constexpr int64_t DAY = 86400;
TEST(Shot, All) {
    if (!getenv("SHOT")) GTEST_SKIP();
    {
        Client client;
        g_player.diamond = 380;
        client.answer(shop::MSG_SHOP_INIT_RESP{
            .shop = {
                {.configid = 7,
                 .goods = {
                     {.num = 1, .itemId = 1008, .costid = 8002, .price = 10, .discount = 10000, .position = 3}}}}});
        client.open("UIArenaBuy", {{"buyid", 1007}}).svg("UIArenaBuy.svg");
        g_closeDlgWithName("UIArenaBuy");
        client.open("UIFastBuy", Value::list({1008, 99, 5})).svg("UIFastBuy.svg");
        g_closeDlgWithName("UIFastBuy");
        client.open("UIAddBuy", {{"needMoney", 20}, {"funcDes", "再挑战一次"}, {"buyMaxNum", 5}, {"buyNum", 2}})
            .svg("UIAddBuy.svg");
        g_closeDlgWithName("UIAddBuy");
        client.open("UIBagUse", {{"itemData", {{"configid", 3101}, {"count", 5}, {"data", {{"id", 77}}}}}})
            .svg("UIBagUse.svg");
        g_closeDlgWithName("UIBagUse");
        client.answer(mail::MSG_MAIL_LOAD_RESP{
            .mail = {
                {.id = 1,
                 .title = "维护补偿",
                 .context = "感谢等待。维护已经结束，请领取补偿。祝你在新的版本里玩得开心，收获更多伙伴！",
                 .create_time = g_server_time - 5 * DAY,
                 .from = "运营",
                 .attachment = {{.itemid = 8001, .count = 50}, {.itemid = 8002, .count = 50}}},
                {.id = 2, .context = "星光", .create_time = g_server_time, .configid = 1},
                {.id = 3, .title = "旧信", .readed = true, .create_time = g_server_time - 2 * DAY, .from = "运营"}}});
        client.open("UIMail").svg("UIMail.svg");
        client.open("UIMailReward", Value::list({MailCache->allInfo[2]})).svg("UIMailReward.svg");
    }
    {
        Client client;
        g_player.gold = 123456;
        client.open("UILanternShop")
            .answer(lantern::MSG_LANTERN_INIT_RESP{
                .stock = {{.id = 1, .left = 30}, {.id = 2, .left = 1}, {.id = 3, .left = 7}}})
            .svg("UILanternShop.svg");
    }
    {
        Client client("marlo");
        g_player.diamond = 500;
        client.open("UIArenaBuy", {{"buyid", 1007}}).svg("marlo.svg");
    }
}
