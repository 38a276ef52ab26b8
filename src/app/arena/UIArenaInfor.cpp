#include "app/arena/challenge.h"
#include "frame/frame.h"
#include "kit/team.h"

using Looked = arena::MSG_ARENA_RANK_LOOK_RESP;

// A rival of the ranked arena with his defence. Opened with `rival`, the answer to the look-up, and `skips`, the
// checkbox of UIArena for skipping battles.
class UIArenaInfor : public UIBase {
    const std::shared_ptr<Looked> rival = _args["rival"].to<Looked>();
    const bool skips = _args["skips"].toBool();

    void onInit() override {
        drawTeam(nodes, readTeam(*rival));
        nodes["Text_integral_num"].setText(rival->rodeo.score);
        nodes["Button_challenge"].onTap([this] {
            if (!mayChallenge()) return;
            challengeInArena(rival->rodeo, skips);
            close();
        });
    }
};
SAMPLE(UIArenaInfor, {{"rival", std::make_shared<Looked>(Looked{.rodeo = {.playerid = 1150,
                                                                          .name = "晨羽",
                                                                          .lv = 42,
                                                                          .headid = 112021,
                                                                          .frameid = 2001,
                                                                          .modelid = 1,
                                                                          .power = 36800,
                                                                          .praise = 3,
                                                                          .score = 1250},
                                                                .hero = {{.id = 1, .configid = 13514, .star = 5},
                                                                         {.id = 2, .configid = 13514, .star = 5}}})}})
SCREEN(UIArenaInfor)
