#include "cache/FriendCache.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/friends.h"
#include "kit/openers.h"
#include "kit/team.h"
#include "tables/competition.h"
#include "tables/fight.h"

// Another player's card with what can be done with him. Opened by lookAt (kit/players.h) with `data`, a LookedPlayer,
// and `linedes`, the name of the line-up that it shows.
class UIChatAdd : public UIBase {
    const std::shared_ptr<LookedPlayer> data = _args["data"].to<LookedPlayer>();
    const std::string linedes = _args["linedes"].toText();
    const PlayerCard& who = data->who;
    const bool isFriend = FriendCache->isFriendList(who.id);

    void onInit() override {
        drawTeam(nodes, *data);
        const bool elsewhere = who.serverId != g_player.serverid || data->toWord;
        nodes["Text_player_name"].setText(elsewhere ? nameWithServer(who) : who.name);
        nodes["Image_vip"].setVisible(who.vip > 0);
        nodes["vip"].setText({"V", who.vip});
        if (data->toprank > 0) {
            const int64_t stage = std::min(data->toprank, int64_t(g_tabSrc<TAB_Stage>().size()));
            nodes["Text_segment_des"].setText(g_tab<TAB_Stage>(stage)->s_StageName);
        }
        if (!linedes.empty()) nodes["Text_des_1"].setText(linedes);
        if (isFriend) nodes["Text_add_friend"].setText(g_getStrById(281 /*私聊*/));

        const bool own = isMe(who), neighbour = !own && data->here && !data->toWord;
        for (const char* button : {"Button_add_friend", "Button_blacklist", "Button_reporting", "Button_space"})
            nodes[button].setVisible(neighbour).setGrey(!who.id);
        nodes["Button_reporting"].setGrey(true);
        nodes["Button_sparring"].setVisible(neighbour || (data->toWord && !own)).setGrey(!who.id);
        nodes["Button_sparring_0"].setVisible(!marlo()).onTap([this] { toPraviteChat(); });
        nodes["Button_space"].onTap([this] { openSpace(data); });
        nodes["Button_add_friend"].onTap([this] { addFriend(); });
        nodes["Button_sparring"].onTap([this] { sparring(); });
        nodes["Button_blacklist"].onTap([this] { addBlack(); });
    }

    void addFriend() {
        if (!who.id) return g_showTipsById(808 /*申请已发送*/);
        if (!isFriend) return applyAsFriend(who);
        if (openPrivateChat(who)) close();
    }

    void toPraviteChat() {
        if (!who.id) return g_showTipsById(1784 /*对方行踪神秘，无法查看*/);
        turnChatTo(who);
        close();
    }

    void addBlack() {
        const nfriend::MSG_NFRIEND_ADD_BLACK_REQ request{.playerid = who.id,
                                                         .name = who.name,
                                                         .configid = who.model,
                                                         .headframe = who.frame,
                                                         .headid = who.head,
                                                         .lv = who.level,
                                                         .power = who.power};
        confirm(g_getStrById(2174 /*确定将%s加入黑名单吗？*/, {who.name}),
                [this, request] { submit(request, [this] { close(); }, {.toast = 750 /*已加入黑名单*/}); },
                {.layer = DlgManager::_border});
    }

    void sparring() {
        const player::MSG_PLAYER_PLAY_REQ request{
            .playerid = who.id, .instance = who.instance, .linetype = data->linetype};
        const auto fought = [own = ScreenRef(*this), name = who.name](const player::MSG_PLAYER_PLAY_RESP& answer) {
            own->close();
            for (const char* list : {"UIChat", "UIFightRank", "UIRankReward"}) g_closeDlgWithName(list);
            playBattle(answer.data,
                       {.type = FIGHT_TYPE_100, .rival = name, .description = name, .award = answer.award});
        };
        g_submit(request, fought, {.alone = true, .costs = true});
    }
};
SCREEN(UIChatAdd)

static Value sample() {
    LookedPlayer player{ownTeam()};
    player.who.id++;
    player.who.name = "晨羽";
    player.who.guild = "灯火阑珊";
    player.who.vip = 6;
    player.here = true;
    player.toprank = 5;
    return {{"data", std::make_shared<LookedPlayer>(player)}};
}
SAMPLE(UIChatAdd, sample())
