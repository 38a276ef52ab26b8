#include "app/island/treasure_war.h"
#include "battle/battle_table.h"
#include "cache/player.h"
#include "kit/dates.h"
#include "kit/replay.h"
#include "kit/warrior_icon.h"
#include "tables/fight.h"

// The battles of one challenge. Opened with its record as `otherdata` and its row as `level`.
class UIWarVideoList : public UIBase {
    const Value otherdata = _args["otherdata"];
    const std::shared_ptr<TAB_TreasureLevel> level = _args["level"].to<TAB_TreasureLevel>();

    void onInit() override {
        nodes["Text_server_my"].setText(g_player.name);
        nodes["Text_server_enemy"].setText(level->s_Name);
        nodes["ListView_list"].fill(otherdata["datalist"].items(), [this](Node& row, const Value& battle, int index) {
            drawBattle(row, battle.to<BattleTable>(), index + 1);
        });
    }

    void drawBattle(Node& row, const std::shared_ptr<BattleTable>& battle, int number) {
        row["Text_round_num"].setText({battle->round.size(), "/", g_tab<TAB_FightGround>(battle->goundid)->Round});
        row["Text_fight_time"].setText(momentText(otherdata["createtime"].toInt()));
        const bool won = battle->returncode == 1;
        drawLine(row["Panel_line_show"], battle->atk, 0, g_player.name, won);
        drawLine(row["Panel_other_show"], battle->def, 9, g_getStrById(2115 /*第%s轮*/, {number}), !won);
        row["Panel_my_help"].clear();
        for (const battle::WarriorInfo& warrior : battle->atk.warrior) {
            if (warrior.wtype != reinforcementType) continue;
            showIcon(row["Panel_my_help"], iconOf(warrior));
            break;
        }
        row["Button_round"].onTap([this, battle] { replay(battle); });
        row["Button_data"].onTap([this, battle] { openStatistics(warStatistics(*battle, *level)); });
    }

    static std::unique_ptr<Node> iconOf(const battle::WarriorInfo& warrior) {
        return warriorIcon(warrior.wtype, warrior.configid, warrior.wtype == monsterType,
                           {.star = warrior.star,
                            .lv = warrior.level,
                            .skinid = warrior.skinid,
                            .reliefer = warrior.wtype == reinforcementType});
    }

    static void drawLine(Node& panel, const battle::EntiyInfo& side, int64_t before, const std::string& name,
                         bool won) {
        int64_t power = 0;
        for (int64_t slot = 1; slot <= 9; slot++) {
            Node& cell = panel[{"Panel_hero_line_", slot}];
            cell.clear();
            for (const battle::WarriorInfo& warrior : side.warrior) {
                if (warrior.position != before + slot) continue;
                showIcon(cell, iconOf(warrior));
                power += warrior.battlepower;
            }
        }
        panel["Text_power_num"].setText(power);
        panel["Text_player_name"].setText(name);
        panel["Image_result"].setVisible(won);
    }

    void replay(const std::shared_ptr<BattleTable>& battle) {
        playReplay(*battle, {{"uifrom", {{"_cname", name()}, {"_args", _args}}}, {"otherdata", otherdata}});
        close();
    }
};
SAMPLE(UIWarVideoList,
       {{"otherdata", sampleWarRecord()}, {"level", std::make_shared<TAB_TreasureLevel>(treasureLevel(1, 10))}})
SCREEN(UIWarVideoList)
