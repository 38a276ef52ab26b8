#include "cache/FriendCache.h"
#include "cache/GuildCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "frame/record_value.h"
#include "kit/friends.h"
#include "kit/icon.h"
#include "kit/openers.h"
#include "tables/guild.h"

namespace {
// Another player's card with the friend actions; a tap on a hero opens its page below. Opened with the fields of
// MSG_PLAYER_LOOK_RESP.
class UIPlayerInfo : public UIBase {
    const PlayerCard card = readPlayer(fromValue<player::MSG_PLAYER_LOOK_RESP>(_args));
    const bool outOfReach = card.id == g_player.id || (card.serverId && card.serverId != g_serverid);
    ScreenRef uiSprite;

    void onInit() override {
        nodes["Text_name"].setText(card.name);
        nodes["AtlasLabel_vip"].setText({"V", card.vip});
        nodes["Text_lv"].setText(card.level);
        g_setPlayerIcon(nodes["Image_head"], card.head, card.frame);
        nodes["Text_id_num"].setText(card.id);
        nodes["Text_fight_num"].setText(card.power);
        drawGuild();
        drawHeros();
        nodes["Button_add_friend"].onTap([this] { addFriendInfo(); });
        nodes["Button_delete_friend"].onTap([this] { deleteFriend(); });
        nodes["Button_blacklist"].onTap([this] { addBlackList(); });
        nodes["Button_private"].onTap([this] { toSendPrivate(); });
        nodes["Button_private"].setVisible(FAXINGNAME != "dorv" || platform == Platform::Desktop);
        drawOn<nfriend::MSG_NFRIEND_REMOVE_RESP, nfriend::MSG_NFRIEND_REMOVE_BLACK_RESP,
               nfriend::MSG_NFRIEND_UPDATE_RESP, nfriend::MSG_NFRIEND_DELETE_RESP>();
        drawUI();
    }

    void onExit() override { uiSprite->close(); }

    void drawGuild() {
        const bool fellow = card.guildId && card.guildId == GuildCache->myGuildData.id;
        nodes["Text_guild"].setVisible(!fellow);
        nodes["Text_guild_name"].setVisible(!fellow).setText(card.guild.empty() ? g_getStrById(231 /*暂无公会*/)
                                                                                : card.guild);
        nodes["Text_job"].setVisible(fellow);
        nodes["Text_job_name"].setVisible(fellow);
        if (!fellow) return;
        const int64_t post = GuildCache->getMemberPos(card.id).value_or(GuildMember);
        nodes["Text_job_name"].setText(g_tab<TAB_GuildAuthority>(post)->s_AuthName);
    }

    void drawHeros() {
        nodes["ListView_item"].fill(_args["hero"].items(), [this](Node& cell, const Value& hero) {
            showIcon(cell, itemIcon(hero["configid"].toInt(), {.lv = hero["lv"].toInt()}));
            cell.onTap([this, hero] { lookHero(hero); });
        });
    }

    void drawUI() override {
        const bool isFriend = FriendCache->isFriendList(card.id), blocked = isBlocked();
        const auto offer = [this](const char* button, bool possible) -> Node& {
            return nodes[button].setGrey(outOfReach).setBright(possible).setTouchable(possible && !outOfReach);
        };
        offer("Button_add_friend", true).setVisible(!isFriend);
        offer("Button_delete_friend", true).setVisible(isFriend);
        offer("Button_blacklist", !blocked);
        offer("Button_private", !blocked);
        nodes["Text_blacklist"].setVisible(!blocked);
        nodes["Text_blacklist_end"].setVisible(blocked);
    }

    bool isBlocked() const { return FriendCache->isInBlackList(card.id); }

    void addFriendInfo() {
        if (isBlocked()) return g_showTipsById(653 /*对方在你的黑名单中*/);
        submit(nfriend::MSG_NFRIEND_APPLY_REQ{.playerid = card.id});
    }

    void deleteFriend() {
        askPlainly(654 /*确定删除这位好友吗？*/,
                   bound([this] { submit(nfriend::MSG_NFRIEND_REMOVE_REQ{.playerid = card.id}); }));
    }

    void addBlackList() {
        const Fn block = [this] { submit(nfriend::MSG_NFRIEND_ADD_BLACK_REQ{.playerid = card.id}); };
        if (FriendCache->isFriendList(card.id))
            askPlainly(655 /*拉黑后将同时解除好友关系…*/, bound(block));
        else
            block();
    }

    void toSendPrivate() {
        if (isBlocked()) return g_showTipsById(1971 /*对方在你的黑名单中*/);
        close();
        turnChatTo(card);
    }

    void lookHero(const Value& hero) {
        const Value page = Value::list({hero, _args["item"]});
        if (uiSprite) return uiSprite->setData(page);
        nodes["Text_close"].setVisible(false);
        play("move_up");
        uiSprite = g_openDlgWithName("UIPlayerSpriteInfo", DlgManager::_window, page);
    }
};

Value sample() {
    player::MSG_PLAYER_LOOK_RESP look{.playerid = 1001, .name = "灯下小满", .lv = 42, .viplv = 3, .configid = 115121};
    look.headframe = 2001;
    look.fightpower = 286540;
    for (const int64_t kind : {11512, 11513, 11407}) look.hero.push_back({.configid = kind, .lv = 80});
    return toValue(look);
}
}  // namespace
SAMPLE(UIPlayerInfo, sample())
SCREEN(UIPlayerInfo)
