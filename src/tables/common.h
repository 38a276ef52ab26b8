#pragma once
#include "tables/table.h"

struct TAB_Describe : Row {
    COLUMN(s_Describe_cn);
};
TABLE(TAB_Describe)

struct TAB_GlobleValue : Row {
    COLUMN(Value);
    COLUMN(s_Describe);
};
TABLE(TAB_GlobleValue)

struct TAB_Item : Row {
    COLUMN(s_Name);
    COLUMN(s_Describe);
    COLUMN(Quality);
    COLUMN(Star);
    COLUMN(HeroRace);
    COLUMN(ItemEffect);
    COLUMN(ItemType);
    COLUMN(ButtonType);
    COLUMN(Sequence);
    COLUMN(Icon);
    COLUMN(UseLevel);
    COLUMN(u_SourceID);
    COLUMN(SellPrice);
    COLUMN(Stack);
    COLUMN(DropID);
    COLUMN(u_GiftItem);
    COLUMN(SkillID);
    COLUMN(u_ComposeID);
    COLUMN(u_AttributeID);
    COLUMN(RuneAttId);
    COLUMN(u_Decompose);
    COLUMN(HeroID);
    COLUMN(UseID);
    COLUMN(ProductID);
    COLUMN(u_HangupTime);
    COLUMN(s_TypeDesc);
    COLUMN(s_UseDesc);
    COLUMN(HandbookDisplay);
    COLUMN(s_RuneDisplay);
    COLUMN(u_SkinID);
    COLUMN(Twinkle);
    COLUMN(u_DesId);
    COLUMN(TotemID);
    COLUMN(CardId);
};
TABLE(TAB_Item)

struct TAB_Color : Row {
    COLUMN(s_Color);
};
TABLE(TAB_Color)
