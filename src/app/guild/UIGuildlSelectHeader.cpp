#include "app/guild/guild_widgets.h"
#include "kit/choice.h"
#include "kit/rank_list.h"

using namespace faction;

// The leader picks his successor. Opened with a list: 1 if he leaves the guild afterwards, 2 if he stays.
class UIGuildlSelectHeader : public UIBase {
    static constexpr int64_t TO_SUCCESSOR = 4;
    const bool leaves = _args[0].toInt() == 1;
    Choice successor;

    void onInit() override {
        nodes["Text_title"].setText(g_getStrById(leaves ? 396 /*移交并退出*/ : 415 /*移交会长*/));
        nodes["Text_func"].setText(leaves ? g_getStrById(417 /*移交并退出*/) : "移交");
        nodes["Button_func"].onTap([this] { handOver(); });
        std::vector<Member> others;
        for (const Member& member : GuildCache->members())
            if (member.playerid != g_player.id) others.push_back(member);
        std::stable_sort(others.begin(), others.end(), g_sort_table_max(&Member::enliven));
        if (!others.empty()) successor.choose(others[0].playerid);
        nodes["ListView_man"].fill(others, [this](Node& row, const Member& member, int index) {
            drawPlace(row, index + 1);
            drawCandidate(row, member);
        });
    }

    void drawCandidate(Node& row, const Member& member) {
        g_setPlayerIcon(row["Image_head"], member.configid, member.headframe);
        row["Text_name"].setText(member.name);
        row["Text_lv"].setText(member.lv);
        row["Text_pos_name"].setText(postName(member.authority));
        row["Text_active"].setText({g_getStrById(395 /*活跃：*/), member.enliven});
        drawLastSeen(row["Text_leaveTime"], member.off_time);
        successor.add(row, member.playerid);
    }

    void handOver() {
        if (!successor.value()) return g_openTips("请选择一名成员");
        submit(MSG_FACTION_AUTHORITY_REQ{.playerid = successor.value(), .authority = TO_SUCCESSOR},
               [this] {
                   if (leaves)
                       send(MSG_FACTION_EXIT_REQ{});
                   else
                       g_openTips("会长之位已移交");
                   close();
               },
               {.alone = true});
    }
};
SAMPLE(UIGuildlSelectHeader, Value::list({2}))
SCREEN(UIGuildlSelectHeader)
KIND(UIGuildlSelectHeader, OfGuild)
