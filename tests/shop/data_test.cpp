#include "client.h"
#include "tables/shop.h"

TEST(ShopData, GoodsHaveTheirPriceAndTheIdOfTheirPlace) {
    Client client;
    for (const TAB_Goods& goods : g_tabSrc<TAB_Goods>()) {
        EXPECT_GT(goods.u_Price[1], 0) << "TAB_Goods " << goods.id;
        EXPECT_EQ(goods.id / 100, goods.GroupID * 100 + goods.ShopPosition);
    }
}
