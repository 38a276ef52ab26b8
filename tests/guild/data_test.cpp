#include "data_checks.h"
#include "tables/common.h"
#include "tables/guild.h"
#include "tables/guild_war.h"
#include "tables/skill.h"
#include "tables/source.h"

TEST(GuildData, IdsNameRows) {
    Client client;
    fights<TAB_GuildLevel>();
    gives(&TAB_GuildWarRank::DropId);
    gives(&TAB_GuildContribute::Dropid);
    REFERS(TAB_GuildWarGoods, ItemID, TAB_Item);
    REFERS(TAB_GuildActive, Sourceid, TAB_Source);
    REFERS(TAB_GuildPvpSkill, Skillid, TAB_Skill);
}
