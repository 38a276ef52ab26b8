#include "data_checks.h"
#include "tables/city.h"
#include "tables/common.h"
#include "tables/hero.h"
#include "tables/shop.h"
#include "tables/source.h"
#include "tables/table.h"

TEST(ShopData, IdsNameRows) {
    Client client;
    REFERS(TAB_Goods, GroupID, TAB_Shop);
    REFERS(TAB_Goods, ItemID, TAB_Item);
    for (const TAB_Goods& goods : g_tabSrc<TAB_Goods>()) {
        EXPECT_TRUE(g_tab<TAB_Item>(goods.u_Price[0]) && goods.u_Price[1] > 0) << goods.id;
        EXPECT_EQ(goods.id / 100, goods.GroupID * 100 + goods.ShopPosition);
    }
    REFERS(TAB_StrongerHero, u_TeamHero, TAB_Hero);
    REFERS(TAB_Stronger, SourceId, TAB_Source);
}
