#include "app/guild/guild_widgets.h"
#include "kit/rank_list.h"
#include "tables/global_value.h"

using namespace faction;

// The server's guilds to apply to, and joining any with one tap.
class UIGuildList : public UIBase {
    void onInit() override {
        nodes["Button_accede"].onTap([this] { submit(MSG_FACTION_AUTO_ENTER_REQ{}); });
        drawOn<MSG_FACTION_LIST_RESP>();
        send(MSG_FACTION_LIST_REQ{});
    }

    void drawUI() override {
        nodes["ListView_join_content"].fill(GuildCache->guildList, [this](Node& row, const Faction& guild, int index) {
            drawPlace(row, index + 1);
            drawGuild(row, guild);
        });
    }

    void drawGuild(Node& row, const Faction& guild) {
        const bool reached = g_player.lv >= guild.needlv, applied = GuildCache->hasApplied(guild.id);
        row["Image_join_head"].setPicture(badgePicture(guild.icon));
        row["Text_join_name"].setText(guild.name);
        row["Text_join_man_lv"].setText(guild.lv);
        row["Text_join_man_num"].setText({guild.curr_member, "/", guild.max_member});
        if (reached)
            row["Text_limit_lev"]
                .setText(g_getStrById(guild.verify ? 430 /*需要审批*/ : 429 /*无需审批*/))
                .setColor(Color{});
        else
            row["Text_limit_lev"].setText({"需要等级", guild.needlv}).setColor(g_getColor(5));
        row["Text_apply"].setText(applied ? "已申请" : g_getStrById(420 /*申请*/));
        row["Button_apply"].onTap([this, guild] { apply(guild); }).setBright(!applied).setTouchable(!applied);
    }

    void apply(const Faction& guild) {
        if (g_player.lv < guild.needlv) return g_openTips("等级不足");
        if (g_server_time < g_player.exit_faction_time + globalValue(GUILD_REJOIN_SECONDS))
            return g_showTipsById(942 /*退出公会不久，还不能申请…*/);
        if (int64_t(GuildCache->myRequestId.size()) >= globalValue(MOST_GUILD_APPLICATIONS))
            return g_openTips("申请数量已达上限");
        submit(MSG_FACTION_REQUEST_REQ{.factionid = guild.id}, [this, id = guild.id] {
            GuildCache->addRequestId(id);
            drawUI();
        });
    }
};
SCREEN(UIGuildList)
