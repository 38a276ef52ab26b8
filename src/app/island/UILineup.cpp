#include "app/island/myth_boss.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "cache/victory.h"
#include "frame/gains.h"
#include "kit/later.h"
#include "kit/party_picker.h"

// Chooses the heroes who fight the mythic boss, beginning with those of the main line-up. Opened with its row of
// TAB_MythBoss.
class UILineup : public PartyPicker {
    const int64_t configid = _args["configid"].toInt();

    void onInit() override {
        PartyPicker::onInit();
        beginWith(g_player.lineups[MAIN_LINEUP].heroid);
        const auto row = g_tab<TAB_MythBoss>(configid);
        nodes["Text_boss"].setText({row->s_Name, "  推荐战力 ", row->FightValueRecommend});
    }

    void done(const std::vector<int64_t>& heroids) override {
        const auto fought = [own = ScreenRef(*this)](const boss::MSG_BOSS_CHALLENGE_RESP& answer) {
            own->close();
            showAfter(g_showFightUI(answer.data), [answer] {
                if (isWon(answer.data)) return g_award(answer.award);
                showDefeat(
                    *battleOf(answer.data, {.description = g_getStrById(578 /*首领战*/), .award = answer.award}));
            });
        };
        g_submit(boss::MSG_BOSS_CHALLENGE_REQ{.hero = heroids}, fought, {.alone = true, .costs = true});
    }
};
SAMPLE(UILineup, {{"configid", 1}})
SCREEN(UILineup)
