// Reports ids in messages that have no row in the tables. Players don't see such things, but the server's operator
// finds them in the log.
#include <algorithm>
#include <functional>
#include <map>

#include "cache/MissionCache.h"
#include "frame/arrival.h"
#include "platform/words.h"
#include "proto/artifact.h"
#include "proto/hearten.h"
#include "proto/hero.h"
#include "proto/item.h"
#include "proto/mail.h"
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
#include "tables/player.h"
#include "tables/task.h"

template <class T>
static void tellMissing(int64_t id) {
    if (id && !g_tab<T>(id)) report({TableOf<T>::table.name, " has no row ", id, ", which the server names"});
}

static void tellMissing(const hero::Hero& hero) {
    tellMissing<TAB_Hero>(hero.configid);
    if (hero.star && g_tab<TAB_Hero>(hero.configid) && !getHeroBaseInfo(hero.configid, hero.star))
        report({"TAB_StarModel has no row of hero ", hero.configid, " with ", hero.star,
                " stars, which the server names"});
}

static void tellMissing(const mission::Mission& task) {
    if (!task.configid) return;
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
// Checks every record of one type, in any message.
struct Check {
    const MessageType& record;
    std::function<void(const void*)> look;
};

template <class Record, class Look>
Check each(Look look) {
    return {typeOf<Record>(), [look](const void* record) { look(*static_cast<const Record*>(record)); }};
}

template <class T, class Record, class Id>
Check each(Id Record::*id) {
    return each<Record>([id](const Record& record) { tellMissing<T>(int64_t(record.*id)); });
}
}  // namespace

static const std::vector<Check>& checks() {
    static const std::vector<Check> all{
        each<TAB_Item>(&item::Item::configid),
        each<TAB_Item>(&item::Award::configid),
        each<TAB_Item>(&mail::Attachment::itemid),
        each<TAB_Artifact>(&artifact::Artifact::configid),
        each<TAB_ArtifactTrans>(&artifact::ArtifactSkin::configid),
        each<TAB_Skin>(&skin::Skin::configid),
        each<TAB_Totem>(&totem::Totem::configid),
        each<TAB_Hearten>(&hearten::Hearten::configid),
        each<player::Player>([](const player::Player& player) {
            tellMissing<TAB_Level>(player.levelid);
            tellMissing<TAB_RoleHead>(player.configid);
        }),
        each<hero::Hero>([](const hero::Hero& hero) { tellMissing(hero); }),
        each<mission::Mission>([](const mission::Mission& task) { tellMissing(task); }),
    };
    return all;
}

static const Check* checkOf(const MessageType& type) {
    const auto found =
        std::find_if(checks().begin(), checks().end(), [&](const Check& one) { return &one.record == &type; });
    return found == checks().end() ? nullptr : &*found;
}

// Whether messages of this type can contain a record with a check.
static bool concerns(const MessageType& type) {
    static std::map<const MessageType*, bool> known;
    if (const auto found = known.find(&type); found != known.end()) return found->second;
    known[&type] = false;  // ends the recursion if the type contains itself
    const bool any =
        checkOf(type) || std::any_of(type.fields, type.fields + type.count, [](const MessageType::Field& field) {
            return field.record && concerns(*field.record);
        });
    return known[&type] = any;
}

static void look(const MessageType& type, const void* message) {
    if (const Check* check = checkOf(type)) check->look(message);
    for (const MessageType::Field* field = type.fields; field != type.fields + type.count; field++) {
        if (!field->record || !concerns(*field->record)) continue;
        const void* const value = static_cast<const char*>(message) + field->offset;
        if (field->kind == MessageType::Record) look(*field->record, value);
        if (field->kind != MessageType::Records) continue;
        for (size_t i = 0; const void* each = field->record->at(value, i); i++) look(*field->record, each);
    }
}

static void lookAtAll(const MessageType& type, const void* message) {
    if (returncode(type, message) == 0) look(type, message);
}

static const bool isSet = (onArrival = lookAtAll, true);
