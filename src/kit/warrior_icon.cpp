#include "kit/warrior_icon.h"

#include "battle/battle_table.h"
#include "tables/artifact.h"
#include "tables/hearten.h"
#include "tables/hero.h"
#include "tables/monster.h"

std::string artifactPicture(int64_t configid, int64_t skinid) {
    const int64_t skin = g_tab<TAB_ArtifactTrans>(skinid)->IconMini;
    return Words{"res/icon/Magic/magic_", skin ? skin : g_tab<TAB_Artifact>(configid)->Icon, ".png"}.text;
}

std::unique_ptr<Node> warriorIcon(int64_t wtype, int64_t configid, bool monster, IconOf of) {
    if (const auto row = g_tab<TAB_Monster>(configid); monster && row) {
        of.star = row->InitialStar;
        of.row = &*row;
    }
    if (wtype == artifactType) of.picture = artifactPicture(configid, of.skinid);
    if (wtype == supporterType)
        of.picture = Words{"res/icon/Support/support_head_", g_tab<TAB_Hearten>(configid)->Icon, ".png"}.text;
    return itemIcon(configid, of);
}

int64_t campOf(int64_t wtype, int64_t configid) {
    return wtype == monsterType ? g_tab<TAB_Monster>(configid)->HeroRace : g_tab<TAB_Hero>(configid)->HeroRace;
}
