#include "app/island/myth_boss.h"
#include "kit/icon.h"

using namespace boss;

// How to beat the mythic boss `bossIndex` of the difficulty `isEasy`, and its clears `note`.
class UIMythBosslist : public UIBase {
    const RowOf<TAB_MythBoss> row = g_tab<TAB_MythBoss>(_args["bossIndex"].toInt());
    const int64_t isEasy = _args["isEasy"].toInt();

    void onInit() override {
        nodes["Text_apply_title"].setText(g_getStrById(isEasy == 1   ? 694 /*简单难度*/
                                                       : isEasy == 2 ? 695 /*困难难度*/
                                                                     : 1534 /*噩梦难度*/));
        nodes["Text_skillDescribeN"].setText(row->s_Introduce);
        nodes["ListView_reward"].fill(std::vector<int64_t>(row->u_AdviseHero.begin(), row->u_AdviseHero.end()),
                                      [](Node& slot, int64_t hero) { showIcon(slot, itemIcon(hero)); });
        nodes["ListView_noteList"].fill(
            weakestFirst(*_args["note"].to<Clears>()),
            [this](Node& cell, const Note& clear, int index) { drawClear(cell, clear, index); });
    }

    void drawClear(Node& cell, const Note& clear, int index) {
        cell["Panel_title_line"].setVisible(index < 2);
        cell["Text_title"].setText(g_getStrById(index == 0 ? 697 /*最低战力通关*/ : 698 /*最近通关*/));
        g_setPlayerIcon(cell["Image_icon"], clear.configid, 0, clear.lv);
        cell["Text_name"].setText(clear.name);
        cell["Text_fight_num"].setText(clear.power);
        cell["Image_playFight"].onTap([this, battleid = clear.battleid] {
            submit(MSG_BOSS_PLAY_BACK_REQ{.battleid = battleid},
                   [](const MSG_BOSS_PLAY_BACK_RESP& answer) { g_showFightUI(answer.data); });
        });
    }
};
SAMPLE(UIMythBosslist, {{"bossIndex", 1},
                        {"isEasy", 1},
                        {"note", std::make_shared<Clears>(Clears{
                                     {.id = 1, .configid = 1, .name = "晨羽", .lv = 102, .power = 380000},
                                     {.id = 2, .configid = 2, .name = "灯下客", .lv = 120, .power = 910000}})}})
SCREEN(UIMythBosslist)
