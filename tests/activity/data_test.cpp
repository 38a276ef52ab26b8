#include "data_checks.h"
#include "tables/activity.h"
#include "tables/monster.h"
#include "tables/source.h"

TEST(ActivityData, IdsNameRows) {
    Client client;
    fights<TAB_ActivityChess>();
    REFERS(TAB_Trial, u_MonsterId, TAB_Monster);
    REFERS(TAB_ActivityJump, Jumpid, TAB_Source);
}
