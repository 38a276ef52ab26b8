#include "app/guild/guild_widgets.h"

// Steps through the posts that the player can give a member, or expels him. Opened with a list that holds the member.
class UIGuildJob : public UIBase {
    const faction::Member member = *_args[0].to<faction::Member>();
    int64_t post = member.authority;

    void onInit() override {
        drawMemberCard(nodes, member);
        nodes["Button_left"].onTap([this] { select(post - 1); });
        nodes["Button_right"].onTap([this] { select(post + 1); });
        nodes["Button_sure"].onTap([this] {
            send(faction::MSG_FACTION_AUTHORITY_REQ{.playerid = member.playerid, .authority = post});
            close();
        });
        nodes["Button_del"].onTap(
            [this] { confirm(g_getStrById(497 /*确定将这名成员移出公会吗…*/), [this] { expel(); }); });
        drawUI();
    }

    void drawUI() override {
        const int64_t vices = GuildCache->getMemberAuthorityNum(GuildVice);
        const int64_t limit = g_tab<TAB_Guild>(myGuild().lv)->ViceChairman;
        nodes["Text_guild_job"].setText(postName(post));
        nodes["Text_position"].setText(post == GuildVice ? Words{vices, "/", limit} : Words(""));
        nodes["Button_sure"].setGrey(post == GuildVice && vices >= limit);
        nodes["Button_left"].setGrey(!canGive(post - 1));
        nodes["Button_right"].setGrey(!canGive(post + 1));
    }

    static bool canGive(int64_t post) { return post >= GuildMember && post < myGuild().authority; }

    void select(int64_t wanted) {
        if (canGive(wanted)) post = wanted;
        drawUI();
    }

    void expel() {
        send(faction::MSG_FACTION_CLICK_REQ{.playerid = member.playerid});
        close();
    }
};
SAMPLE(UIGuildJob, Value::list({sampleMember()}))
SCREEN(UIGuildJob)
KIND(UIGuildJob, OfGuild)
