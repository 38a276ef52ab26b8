#include "tables/collection.h"
#include "tables/common.h"
#include "tables/drop.h"
#include "tables/hero.h"
#include "tables/rules.h"

REFERS(TAB_RuneRefine, TAB_Attribute, u_Attribute)
REFERS(TAB_Item, TAB_Attribute, u_AttributeID)
REFERS(TAB_Rule, TAB_Describe, u_describeid)
REFERS(TAB_Item, TAB_Drop, DropID)
REFERS(TAB_Drop, TAB_Item, DropItemID)
REFERS(TAB_RuneComp, TAB_Item, Itemid, u_Consume)
REFERS(TAB_ForgeReturn, TAB_Item, Substitute)
REFERS(TAB_EquipComp, TAB_Item, u_Consume, NeeditemId)
REFERS(TAB_ForgeLevel TAB_RuneRefine, TAB_Item, u_Cost)
REFERS(TAB_Item, TAB_Item, u_GiftItem, u_Decompose)
REFERS(TAB_Download, TAB_Item, u_Reward)
REFERS(TAB_Item, TAB_Source, u_SourceID, UseID)
REFERS(TAB_Item, TAB_Totem, TotemID)
REFERS(TAB_ForgeLevel, TAB_Item, u_Recast)
REFERS(TAB_RuneComp, TAB_Item, u_Success)
REFERS(TAB_RuneRecast, TAB_Item, u_Normal, u_Luck)
REFERS(TAB_Item, amount, u_ComposeID)

RULE(TAB_Item) {
    if (row.Quality < 1 || row.Quality > 7) wrong({"there is no Quality ", row.Quality});
    if (const List skin = row.u_SkinID; skin.size()) {  // {skin, the item that is given instead, count}
        mustHave<TAB_Skin>(skin[0], "u_SkinID", wrong);
        mustHave<TAB_Item>(skin[1], "u_SkinID", wrong);
        if (skin[2] <= 0) wrong("u_SkinID gives none of what comes in the skin's place");
    }
}

RULE(TAB_Drop) {
    if (row.id / 100 != row.DropID) wrong("its id is to be its DropID with two more digits");
}
