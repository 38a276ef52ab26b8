#include "app/league/league_widgets.h"
#include "frame/frame.h"
#include "kit/cooldown.h"

using namespace league;

// The rival teams that the server offers.
class UIHeroRaceChoose : public UIBase {
    Cooldown rest{nodes["Button_refresh"], nodes["Text_refresh"], g_getStrById(247 /*刷新*/),
                  [](int64_t left) { return g_getLeaveTimeH(left - 1); }};

    void onInit() override {
        const int64_t rank = TeamCache->rank;
        nodes["Text_rank"].setText(rank ? g_getStrById(640 /*第%s名*/, {rank}) : g_getStrById(660 /*未上榜*/));
        nodes["Text_integral"].setText(g_getStrById(863 /*我的积分：%s*/, {TeamCache->myTeamInfo.score}));
        nodes["Button_refresh"].onTap([this] {
            constexpr int64_t SECONDS = 4;  // shown as 3, 2, 1 and 0
            if (rest.running()) return;
            rest.start(SECONDS);
            submit(team::MSG_TEAM_MATCHING_REQ{.refresh = 1});
        });
        on([this](const team::MSG_TEAM_MATCHING_RESP& answer) {
            nodes["ListView_list"].fill(answer.rivallist, &drawRival);
        });
        submit(team::MSG_TEAM_MATCHING_REQ{.refresh = 0});
    }

    void update() override { nodes["Button_refresh"].setTouchable(!rest.running()); }

    static void drawRival(Node& row, const team::RivalTeam& rival) {
        const Cards members = cardsOf(rival.teamlist, rival.instance);
        drawSeats(row, members);
        row["Text_team_name"].setText(rival.teamname);
        row["Text_integral_num"].setText(rival.score);
        row["Text_team_power"].setText(powerOf(members));
        row["Button_challenge"].onTap([chosen = std::make_shared<team::RivalTeam>(rival)] {
            if (checkAttempts()) g_openDlgWithName("UIHeroRaceFight", DlgManager::_window, Value::list({chosen}));
        });
    }
};
SCREEN(UIHeroRaceChoose)
