#include "app/guild/guild_widgets.h"

// What an officer can do with a member of a lower post. Opened with the member.
class UIGuildOperate : public UIBase {
    const faction::Member member = *_args.to<faction::Member>();

    void onInit() override {
        const bool leads = myGuild().authority == GuildLeader, vice = member.authority == GuildVice;
        nodes["Text_tips"].setText(g_getStrById(447 /*要对%s进行什么操作？*/, {member.name}));
        nodes["Text_appoint"].setText(g_getStrById(vice ? 909 /*撤销副会长*/ : 449 /*任命副会长*/));
        offer(nodes["Button_transfer_master"].setVisible(leads), 460 /*确定将会长之位移交给%s吗…*/,
              [this] { appoint(GuildLeader); });
        offer(nodes["Button_appoint"].setVisible(leads),
              vice ? 1663 /*确定撤销%s的副会长职位吗…*/ : 1662 /*确定任命%s为副会长吗？*/,
              [this, vice] { appoint(vice ? GuildMember : GuildVice); });
        offer(nodes["Button_removed"], 916 /*确定将%s移出公会吗？*/, [this] { expel(); });
    }

    void offer(Node& button, TextId question, Fn act) {
        button.onTap([this, question, act] { confirm(g_getStrById(question, {member.name}), act); });
    }

    void appoint(GuildPost post) {
        send(faction::MSG_FACTION_AUTHORITY_REQ{.playerid = member.playerid, .authority = post});
        close();
    }

    void expel() {
        if (GuildCache->isWarDay()) return g_showTipsById(1915 /*公会战期间不能移出成员*/);
        send(faction::MSG_FACTION_CLICK_REQ{.playerid = member.playerid});
        close();
    }
};
SAMPLE(UIGuildOperate, sampleMember())
SCREEN(UIGuildOperate)
KIND(UIGuildOperate, OfGuild)
