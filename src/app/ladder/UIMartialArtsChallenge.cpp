#include "app/ladder/challenge.h"
#include "cache/ZoneCache.h"
#include "cache/fight.h"
#include "frame/frame.h"
#include "kit/team.h"
#include "tables/fight.h"

using namespace zone;

// A rival of the ladder with his defence, shown once the server has sent it. `rival` is his entry in the list.
class UIMartialArtsChallenge : public UIBase {
    Actor rival = *_args["rival"].to<Actor>();

    void onInit() override {
        submit(MSG_ZONE_ARENA_LOOK_REQ{.playerid = rival.actorid},
               [this](const MSG_ZONE_ARENA_LOOK_RESP& answer) { drawRival(answer); }, {.hide = true});
        on([this](const MSG_ZONE_ARENA_BATTLE_RESP&) { close(); });
        nodes["Button_switching"].onTap([this] { challengeOnLadder(*this, rival); });
        nodes["Button_quit"].onTap([this] { arrangeFirst(); });
    }

    void drawRival(const MSG_ZONE_ARENA_LOOK_RESP& answer) {
        const Actor& actor = answer.actor;
        rival.rank = actor.rank;
        Team team = readTeam(answer);
        team.who.id = rival.playerid;
        team.who.zoneId = 0;  // the heroes of the computer's rivals can't be looked at
        drawTeam(nodes, team);
        nodes["Text_my_name"].setText(
            {actor.serverid ? g_getStrById(1164 /*[%s区]*/, {actor.serverid}) : "", actor.name});
        nodes["Text_rank"].setText(g_getStrById(818 /*排名：%s*/, {actor.rank}));
        nodes["Text_guild"].setText(g_getStrById(
            1149 /*公会：%s*/, {actor.factionname.empty() ? g_getStrById(517 /*无*/) : actor.factionname}));
        nodes["Panel_vip"].setVisible(actor.viplv >= 0);
        nodes["BitmapFontLabel_vip"].setText({"V", actor.viplv});
        show();
    }

    void arrangeFirst() {
        ZoneCache->argsfightdata = rival;
        ZoneCache->zoneLook.rank = rival.rank;
        openScene({{"_type", FIGHT_TYPE_5002},
                   {"line_type", MAIN_LINEUP},
                   {"uifrom", name()},
                   {"uifromParams", _args},
                   {"rightName", rival.name}});
        hide();
    }
};
SAMPLE(UIMartialArtsChallenge, {{"rival", std::make_shared<Actor>(Actor{.playerid = 1010, .actorid = 1010})}})
SCREEN(UIMartialArtsChallenge)
