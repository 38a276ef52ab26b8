#include "app/guild/guild_widgets.h"

// What an officer can do with a member of a lower post. Opened with the member.
class UIGuildOperate : public UIBase {
    const faction::Member member = *_args.to<faction::Member>();

    void onInit() override {
        const bool leads = myGuild().authority == GuildLeader, vice = member.authority == GuildVice;
        nodes["Text_tips"].setText(g_getStrById(447, {member.name}));
        nodes["Text_appoint"].setText(g_getStrById(vice ? 909 : 449));
        offer(nodes["Button_transfer_master"].setVisible(leads), 460, [this] { appoint(GuildLeader); });
        offer(nodes["Button_appoint"].setVisible(leads), vice ? 1663 : 1662,
              [this, vice] { appoint(vice ? GuildMember : GuildVice); });
        offer(nodes["Button_removed"], 916, [this] { expel(); });
    }
    void offer(Node& button, TextId question, Fn act) {
        button.onTap([this, question, act] { confirm(g_getStrById(question, {member.name}), act); });
    }
    void appoint(GuildPost post) {
        send(faction::MSG_FACTION_AUTHORITY_REQ{.playerid = member.playerid, .authority = post});
        close();
    }
    void expel() {
        if (GuildCache->isWarDay()) return g_showTipsById(1915);
        send(faction::MSG_FACTION_CLICK_REQ{.playerid = member.playerid});
        close();
    }
};
SAMPLE(UIGuildOperate, sampleMember())
SCREEN(UIGuildOperate)
KIND(UIGuildOperate, OfGuild)
