#include "app/guild/guild_widgets.h"

#include "kit/jump.h"
#include "tables/global_value.h"
#include "tables/source.h"

Words badgePicture(int64_t badge) { return {"res/icon/UIGuild/guild_head_icon_", badge, ".png"}; }

int64_t guildNameLength(std::string_view name) {
    const auto beginsWideLetter = [](char byte) { return uint8_t(byte) >= 0xE3; };  // from U+3000 on
    const int64_t wide = std::count_if(name.begin(), name.end(), beginsWideLetter);
    return wide + (g_strRellen(name) - wide + 1) / 2;
}

bool checkGuildName(const std::string& name) {
    const int64_t length = guildNameLength(name);
    const TextId refusal = !g_checkDesIsOk(name)                       ? 494 /*内容含有不当词语或特殊字…*/
                           : length < globalValue(SHORTEST_GUILD_NAME) ? 976 /*公会名过短*/
                           : length > globalValue(LONGEST_GUILD_NAME)  ? 975 /*公会名过长*/
                           : filter_spec_chars(name)                   ? 2737 /*名字中含有不能使用的字符*/
                                                                       : 0;
    if (refusal) g_showTipsById(refusal);
    return !refusal;
}

void leaveGuildTab(UIBase& screen) {
    constexpr int64_t MAIN_BAR = 3;
    screen.close();
    for (const TAB_OpenShow& row : g_tabSrc<TAB_OpenShow>())
        if (row.Type == MAIN_BAR && g_manager->find(row.s_UiName)) return;
    touchMainBar("Button_btn_func6");
}

void drawMemberCard(Node& card, const faction::Member& member) {
    g_setPlayerIcon(card["Image_icon"], member.configid, member.headframe);
    card["Text_name"].setText(member.name);
    card.role("post")->setText({"【", postName(member.authority), "】"});
    card["Text_lev"].setText(member.lv);
    card["Text_fight_num"].setText(member.battle_power);
    card["Text_guild_name"].setText(myGuild().name);
}

Value sampleMember() {
    return memberArgument(
        {.playerid = 1007, .name = "晨羽", .lv = 62, .authority = GuildMember, .battle_power = 86400});
}
