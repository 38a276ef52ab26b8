#include "data_checks.h"
#include "tables/attribute.h"
#include "tables/collection.h"
#include "tables/common.h"
#include "tables/drop.h"
#include "tables/equip.h"
#include "tables/fight.h"
#include "tables/hero.h"
#include "tables/source.h"

TEST(ItemData, IdsNameRows) {
    Client client;
    REFERS(TAB_Item, u_SourceID, TAB_Source);
    REFERS(TAB_Item, UseID, TAB_Source);
    REFERS(TAB_Item, u_GiftItem, TAB_Item);
    REFERS(TAB_Item, u_Decompose, TAB_Item);
    REFERS(TAB_Item, u_AttributeID, TAB_Attribute);
    REFERS(TAB_Drop, DropItemID, TAB_Item);
    REFERS(TAB_Source, FightGround, TAB_FightGround);
    REFERS(TAB_EquipComp, NeeditemId, TAB_Item);
    REFERS(TAB_ForgeReturn, Substitute, TAB_Item);
    REFERS(TAB_RuneComp, Itemid, TAB_Item);
    for (const TAB_Item& item : g_tabSrc<TAB_Item>()) {
        EXPECT_TRUE(g_tab<TAB_Color>(item.Quality + 1)) << item.id;
        EXPECT_TRUE(!item.DropID || drops(item.DropID)) << item.id;
        EXPECT_TRUE(!item.u_ComposeID.size() || g_tab<TAB_Item>(item.u_ComposeID[0])) << item.id;
    }
    for (const TAB_Drop& drop : g_tabSrc<TAB_Drop>()) EXPECT_EQ(drop.id / 100, drop.DropID);
    REFERS(TAB_Item, TotemID, TAB_Totem);
    for (const TAB_Item& item : g_tabSrc<TAB_Item>())  // {skin, what is given in its place, count}
        if (const List skin = item.u_SkinID; skin.size())
            EXPECT_TRUE(g_tab<TAB_Skin>(skin[0]) && g_tab<TAB_Item>(skin[1]) && skin[2] > 0) << item.id;
}
