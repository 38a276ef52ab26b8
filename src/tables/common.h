#pragma once
#include "tables/table.h"

// Everything that can be held, by config id.
struct TAB_Item : Row {
    COLUMN(s_Name);
    COLUMN(s_Describe);
    COLUMN(Quality);
    COLUMN(Star);
    COLUMN(ItemType);
    COLUMN(ButtonType);
    COLUMN(Icon);
    COLUMN(u_ComposeID);  // {what the shards become, shards needed}
};
TABLE(TAB_Item)

struct TAB_GlobleValue : Row {
    COLUMN(Value);
};
TABLE(TAB_GlobleValue)

struct TAB_Describe : Row {
    COLUMN(s_Describe_cn);
};
TABLE(TAB_Describe)

// Goods at a fixed price, by item id.
struct TAB_SimpleShop : Row {
    COLUMN(u_CostID);  // {item to pay with, price of one}
};
TABLE(TAB_SimpleShop)
