// What a server names without a row in the tables is shown to nobody: whoever runs it finds it in the log.
#include "cache/MissionCache.h"
#include "frame/state.h"
#include "platform/words.h"
#include "proto/artifact.h"
#include "proto/hearten.h"
#include "proto/hero.h"
#include "proto/item.h"
#include "proto/player.h"
#include "proto/skin.h"
#include "proto/totem.h"
#include "tables/artifact.h"
#include "tables/campaign.h"
#include "tables/collection.h"
#include "tables/common.h"
#include "tables/hearten.h"
#include "tables/hero.h"
#include "tables/ladder.h"
#include "tables/local_data.h"
#include "tables/task.h"

template <class T>
static void tellMissing(int64_t id) {
    if (id && !g_tab<T>(id)) report({TableOf<T>::table.name, " has no row ", id, ", which the server names"});
}
static void tellMissing(const std::vector<hero::Hero>& heroes) {
    for (const hero::Hero& hero : heroes) {
        tellMissing<TAB_Hero>(hero.configid);
        if (hero.star && g_tab<TAB_Hero>(hero.configid) && !getHeroBaseInfo(hero.configid, hero.star))
            report({"TAB_StarModel has no row of hero ", hero.configid, " with ", hero.star,
                    " stars, which the server names"});
    }
}
static void tellMissing(const mission::Mission& task) {
    switch (task.datatype) {
        case DailyMission:
            return tellMissing<TAB_DailyMission>(task.configid);
        case AchievementMission:
            return tellMissing<TAB_Achievement>(task.configid);
        case AdvancedMission:
            return tellMissing<TAB_AdvAchievement>(task.configid);
        case ArtifactMission:
            return tellMissing<TAB_ArtifactOpen>(task.configid);
        case ArtifactSkinMission:
            return tellMissing<TAB_ArtifactTaskAct>(task.configid);
        case MainMission:
            return tellMissing<TAB_MainTask>(task.configid);
        case HelpMission:
            return tellMissing<TAB_SupportTask>(task.configid);
        case ContestMission:
            return tellMissing<TAB_UnrealAchievement>(task.configid);
        default:
            report({"the server names a task of datatype ", task.datatype, ", of which there are none"});
    }
}

namespace {
struct MissingRows : Listener {
    template <class T, class Answer, class Record, class Id>
    void watch(std::vector<Record> Answer::*list, Id Record::*id) {
        on([=](const Answer& answer) {
            for (const Record& record : answer.*list) tellMissing<T>(int64_t(record.*id));
        });
    }
    MissingRows() {
        watch<TAB_Item>(&item::MSG_ITEM_BAG_RESP::item, &item::Item::configid);
        watch<TAB_Item>(&item::MSG_ITEM_CREATE_RESP::item, &item::Item::configid);
        watch<TAB_Artifact>(&artifact::MSG_ARTIFACT_LIST_RESP::artifact, &artifact::Artifact::configid);
        watch<TAB_ArtifactTrans>(&artifact::MSG_ARTIFACT_SKIN_LIST_RESP::skin, &artifact::ArtifactSkin::configid);
        watch<TAB_Skin>(&skin::MSG_SKIN_LIST_RESP::skin, &skin::Skin::configid);
        watch<TAB_Totem>(&totem::MSG_TOTEM_LIST_RESP::totem, &totem::Totem::configid);
        watch<TAB_Hearten>(&hearten::MSG_HEARTEN_LIST_RESP::hearten, &hearten::Hearten::configid);
        on([](const hero::MSG_HERO_BAG_RESP& answer) { tellMissing(answer.hero); });
        on([](const hero::MSG_HERO_CREATE_RESP& push) { tellMissing(push.hero); });
        on([](const hero::MSG_HERO_UPDATE_RESP& push) { tellMissing({push.hero}); });
        on([](const mission::MSG_MISSION_GET_LIST_RESP& answer) {
            for (const mission::Mission& task : answer.list) tellMissing(task);
        });
        on([](const player::MSG_PLAYER_ENTER_SECEN_RESP& answer) { tellMissing<TAB_Level>(answer.player.levelid); });
        on([](const player::MSG_PLAYER_UPDATE_RESP& push) { tellMissing<TAB_Level>(push.player.levelid); });
    }
};
Module<MissingRows> missingRows;
}  // namespace
