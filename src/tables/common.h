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
// Items that the code refers to. Currencies are items, too.
constexpr int64_t BREAK_STONE = 1001, SUMMON_SCROLL = 1002, SENIOR_SCROLL = 1003, DISPATCH_TICKET = 1006,
                  ARENA_TICKET = 1007, SUMMON_CRYSTAL = 1008, EXCHANGE_COIN = 1009, LIFE_CRYSTAL = 1016, GOLD = 8001,
                  DIAMONDS = 8002, ADVENTURE_POINTS = 8003, PLAYER_EXPERIENCE = 8004, HERO_EXP = 8005,
                  SUMMON_POINTS = 8006, GUILD_COIN = 8007, GUILD_EXP = 8008, ARENA_COIN = 8009, INVASION_BADGES = 8010,
                  HONOUR = 8011, ACTIVITY_POINTS = 8013, PRAYERS = 8014, HERO_ESSENCE = 8015, HERO_COIN = 8020,
                  FRIENDSHIP = 8027, RUNE_ESSENCE = 8028, BET_COIN = 8029, LADDER_COIN = 8036, ALL_HERO_COIN = 8042,
                  ZONE_BET_COIN = 8129;

// Kinds of items (ItemType). For a currency this is the id of its item.
enum : int64_t {
    IT_STAND_IN = 1023,  // replaces a hero where heroes are the material
    IT_SKIN = 2001,
    IT_PACK = 3001,
    IT_CHOICE = 3002,     // a pack from which the player chooses one item
    IT_COMPANION = 3004,  // brings a companion
    IT_WEAPON = 4001,
    IT_HEAD_FRAME = 4051,
    IT_TITLE = 4052,
    IT_HERO_ITEM = 5001,
    IT_HERO_FRAGMENT = 6001,
    IT_DRAWN_FRAGMENT = 6009,  // has a picture of its own
    IT_BADGE = 8010,
    IT_SKILL_A = 9001,     // a book
    IT_DISPLAY = 10000,    // shows what a draw can give; the bag never lists it
    IT_FLOOR_KEY = 10002,  // opens the next floor of the prize tower
    IT_CARD = 11001
};

enum : int64_t { MATERIAL_FAMILY = 1, SKIN_FAMILY, PACK_FAMILY, FRAGMENT_FAMILY = 6, CURRENCY_FAMILY = 8 };
inline int64_t familyOf(const TAB_Item& item) { return item.ItemType / 1000; }
// What an item's details offer (ButtonType).
enum : int64_t { BT_PLAIN, BT_EQUIP, BT_LISTED, BT_FRAGMENT, BT_RUNE, BT_HERO, BT_TREASURE };

struct TAB_Color : Row {
    COLUMN(s_Color);
};
TABLE(TAB_Color)
