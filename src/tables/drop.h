#pragma once
#include "tables/table.h"

struct TAB_Drop : Row {
    COLUMN(DropID);
    COLUMN(DropGroupID);
    COLUMN(DropType);
    COLUMN(DropItemID);
    COLUMN(MinDropNum);
    COLUMN(MaxDropNum);
    COLUMN(Weight);
};
TABLE(TAB_Drop)
