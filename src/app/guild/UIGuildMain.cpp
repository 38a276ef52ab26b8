#include "app/guild/guild_widgets.h"
#include "app/guild/member_list.h"
#include "kit/players.h"
#include "kit/popups.h"
#include "tables/global_value.h"

using namespace faction;

// The guild's members, what its officers can do, and the way out.
class UIGuildMain : public UIBase {
    enum Leaving { Quit = 1, Dissolve };

    void onInit() override {
        nodes["Panel_touch"].onTap([this] { close(); });
        nodes["Button_tips"].onTap([] { g_openRule(41 /*公会*/); });
        nodes["Button_main"].onTap([this] { drawUI(); });
        nodes["Button_recruit"].onTap([] { openWithRight(myRights().Condition, "UIGuildSetJoinNeed"); });
        nodes["Button_apply"].onTap([] { openWithRight(myRights().Apply, "UIGuildApplyList"); });
        nodes["Button_retreat"].onTap([this] { retreat(); });
        nodes["Button_dismiss"].onTap([this] { dismiss(); });
        addReddot(nodes["Button_apply"], [] { return GuildCache->reddotApplyList(); },
                  {.pushType = RedDot::Daily, .dx = -7, .dy = -7, .clickArg = "3"});

        drawOn<MSG_FACTION_MEMBER_RESP, MSG_FACTION_AUTHORITY_RESP, MSG_FACTION_CREATE_MEMBER_RESP,
               MSG_FACTION_UPDATE_MEMBER_RESP, MSG_FACTION_DELETE_MEMBER_RESP, MSG_FACTION_UPATE_BASE_RESP>();
        on([](const MSG_FACTION_CREATE_MEMBER_RESP& push) {
            g_showTipsById(919 /*欢迎%s加入公会！*/, {push.member.name});
        });
        onAny([](const MSG_FACTION_IMPEACH_RESP&) { send(MSG_FACTION_MEMBER_REQ{}); });
        on([this](const MSG_FACTION_EXIT_RESP&) { close(); });
        on([this](const MSG_FACTION_DESTORY_RESP&) { close(); });
        send(MSG_FACTION_REQUEST_LIST_REQ{});
        send(MSG_FACTION_MEMBER_REQ{});
        drawUI();
    }

    void midnightRefresh() override { send(MSG_FACTION_MEMBER_REQ{}); }  // each member's donation of the day

    void closeUI() override {
        send(MSG_FACTION_INFO_REQ{});
        close();
    }

    static void openWithRight(bool held, const char* screen) {
        if (!held) return g_showTipsById(476 /*你的权限不足*/);
        g_openDlgWithName(screen);
    }

    static bool isAlone() { return myGuild().authority == GuildLeader && GuildCache->members().size() == 1; }

    void drawUI() override {
        const MyGuild& guild = myGuild();
        nodes["Panel_master_btn"].setVisible(guild.authority > GuildMember);
        nodes["Button_retreat"].setVisible(guild.authority != GuildLeader || isAlone());
        nodes["Button_dismiss"].setVisible(guild.authority == GuildLeader);
        nodes["Text_hall_main_man"].setText(
            {g_getStrById(419 /*成员：*/), GuildCache->members().size(), "/", guild.max_member});
        nodes["Text_master_vice"].setText({g_getStrById(437 /*副会长：*/), GuildCache->getMemberAuthorityNum(GuildVice),
                                           "/", g_tab<TAB_Guild>(guild.lv)->ViceChairman});
        nodes["ListView_hall_main_item"].fill(listedMembers(guild, g_player.id), drawMember);
    }

    static void drawMember(Node& row, const Member& member) {
        row["Image_myselect"].setVisible(member.playerid == g_player.id);
        row["Text_name"].setText(member.name);
        row["Text_lv"].setText(member.lv);
        row["Text_job_0"].setText(postName(member.authority));
        row["Text_job_0_0"].setText(member.alldonate);
        row["Text_act_num_0"].setText(member.todaydonate);
        row["Text_job"].setText(g_getStrById(439 /*活跃等级*/));
        row["Text_act_num"].setText(member.activelv);
        Node& head = row["Image_item_head"].onTap([id = member.playerid] { g_look_other_player(id); });
        g_setPlayerIcon(head, member.configid, member.headframe);

        const std::optional<LeaderNote> note = leaderNote(myGuild(), member, g_server_time);
        const bool impeach = note && note->canImpeach;
        Node& state = row["Text_time_zuzhang"].setVisible(!impeach);
        drawLastSeen(state, member.off_time);
        if (note) state.setText(note->text);
        Node& button = row["Button_func"].setText(impeach ? "弹劾" : "管理");
        button.setVisible(impeach || (member.authority < myGuild().authority && member.playerid != g_player.id));
        button.onTap([member, impeach] {
            g_openDlgWithName(impeach ? "UIGuildImpeach" : "UIGuildOperate", DlgManager::_ui, memberArgument(member));
        });
    }

    // The last member may dissolve a guild of any level.
    void retreat() { askToLeave(isAlone() ? Dissolve : Quit); }

    void dismiss() {
        if (myGuild().authority != GuildLeader) return;
        if (myGuild().lv > globalValue(GUILD_DISSOLVE_MOST_LEVEL))
            return g_showTipsById(902 /*公会超过%s级后不能解散*/, {globalValue(GUILD_DISSOLVE_MOST_LEVEL)});
        askToLeave(Dissolve);
    }

    void askToLeave(Leaving how) {
        g_openDlgWithName("UIGuildQuit").setData({{"callBack", Fn([how] { leave(how); })}, {"_type", int(how)}});
    }

    static void leave(Leaving how) {
        if (GuildCache->isWarDay()) return g_showTipsById(1916 /*公会战期间不能退出或解散…*/);
        if (how == Quit) {
            g_outGuild = true;
            g_submit(MSG_FACTION_EXIT_REQ{}, {.undo = [] { g_outGuild = false; }});
        } else if (g_submit(MSG_FACTION_DESTORY_REQ{}, {.undo = [] { countDissolution(-1); }})) {
            countDissolution(1);
        }
    }

    static void countDissolution(int64_t by) {
        GuildCache->dissolves = by > 0;
        GuildCache->myGuildData.exitcount += by;
    }
};
SCREEN(UIGuildMain)
KIND(UIGuildMain, OfGuild)
