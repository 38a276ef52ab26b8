#include "cache/GuildCache.h"
#include "kit/fight_mode.h"
#include "proto/faction.h"
#include "tables/guild.h"

// The guild's copy stage `leveleid`, whose boss has `percent` of its health left.
class GuildCopy : public FightMode {
    using FightMode::FightMode;
    const int64_t leveleid = args["leveleid"].toInt(), percent = args["percent"].toInt(100);

    Foes foes() const override {
        const int64_t current = GuildCache->myGuildData.id ? GuildCache->myGuildData.curLevel : 0;
        const auto row = g_tab<TAB_GuildLevel>(current ? current : leveleid);
        Foes foes = monsterFoes(row->s_Name, row->u_Monster);
        for (battle::WarriorInfo& foe : foes.warriors) foe.curr_hp = percent;
        return foes;
    }

    std::string description() const override { return g_getStrById(179 /*%s*/, {scene.rightName}); }

    void onFight() override {
        sendChallenge<faction::MSG_FACTION_LEVEL_RESP>(faction::MSG_FACTION_LEVEL_REQ{},
                                                       [stage = leveleid](const auto&, Fight& fight) {
                                                           fight.more = {{"guildleveleid", stage}};
                                                       });
        send(faction::MSG_FACTION_LEVEL_LIST_REQ{.levelid = {leveleid}});
    }

    bool returnsToOpener() const override { return GuildCache->myGuildData.id != 0; }  // false if he was expelled

public:
    static void showResult(const RunningBattle& battle, bool) {
        openResult("UIGuildCopiesEnd", {{"battleData", battle.table},
                                        {"notes", battle.notesValue()},
                                        {"award", battle.awardValue()},
                                        {"leveleid", battle.otherData["guildleveleid"]}});
    }
};
FIGHT_MODE(GuildCopy, FIGHT_TYPE_4000)
