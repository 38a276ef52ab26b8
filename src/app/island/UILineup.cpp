#include "app/island/myth_boss.h"
#include "cache/player.h"
#include "kit/party_picker.h"

// Chooses the heroes who fight the mythic boss, beginning with those of the main line-up. Opened with its row of
// TAB_MythBoss; the boss's screen plays the battle.
class UILineup : public PartyPicker {
    const int64_t configid = _args["configid"].toInt();

    void onInit() override {
        PartyPicker::onInit();
        beginWith(g_player.lineups[MAIN_LINEUP].heroid);
        const auto row = g_tab<TAB_MythBoss>(configid);
        nodes["Text_boss"].setText({row->s_Name, "  推荐战力 ", row->FightValueRecommend});
    }
    void done(const std::vector<int64_t>& heroids) override {
        submit(boss::MSG_BOSS_CHALLENGE_REQ{.hero = heroids}, [this] { close(); }, {.alone = true});
    }
};
SAMPLE(UILineup, {{"configid", 1}})
SCREEN(UILineup)
