// The guild's rules without widgets.
#include <gtest/gtest.h>

#include "app/guild/guild_widgets.h"
#include "app/guild/member_list.h"
#include "cache/guild_skills.h"
#include "driver.h"

using namespace faction;

TEST(GuildState, NamesCountTwoLatinLettersAsOne) {
    EXPECT_EQ(guildNameLength("灯笼街abc"), 5);
    EXPECT_EQ(guildNameLength("abcd"), 2);
    Client client;
    const std::pair<const char*, TextId> names[] = {{"灯", 976 /*公会名过短*/},
                                                    {"一二三四五六七八", 975 /*公会名过长*/},
                                                    {"灯笼#", 2737 /*名字中含有不能使用的字符*/}};
    for (const auto& [name, refusal] : names) {
        EXPECT_FALSE(checkGuildName(name));
        EXPECT_EQ(client.toasts(), g_getStrById(refusal));
    }
    EXPECT_TRUE(checkGuildName("灯笼") && checkGuildName("一二三四五六七"));
}

TEST(GuildState, AnAbsentLeadersRowCountsDown) {
    constexpr int64_t NOW = 10'000'000, WEEK = 7 * 86400;
    Client client;

    const struct {
        int64_t left, impeachedSince;
        const char* text;
    } cases[] = {{86400, 0, "last seen"},
                 {86399, 0, "23小时后可弹劾"},
                 {3600, 0, "1小时后可弹劾"},
                 {3599, 0, "59分钟后可弹劾"},
                 {0, 0, "button"},
                 {0, 1, "23小时后弹劾生效"},
                 {0, 90000, "0分钟后弹劾生效"}};

    for (const auto& one : cases) {
        MyGuild guild;
        guild.authority = GuildMember;
        guild.impeach_time = one.impeachedSince ? NOW - one.impeachedSince : 0;
        const auto note = leaderNote(guild, {.authority = GuildLeader, .off_time = NOW - WEEK + one.left}, NOW);
        EXPECT_EQ(!note ? "last seen" : note->canImpeach ? "button" : note->text, one.text);
    }
}

TEST(GuildState, ARoutineResetGivesAllCoinAndHalfTheGold) {
    Client client;
    std::vector<player::Trick> slots;
    for (int64_t slot = 1; slot <= 6; slot++) slots.push_back({.pos = slot, .lv = 1, .profession = 1});
    const auto refund = SkillTree(RoutineSkills, 1, slots).refund();
    ASSERT_EQ(refund.size(), 2u);
    EXPECT_EQ(refund[0].count, 54);
    EXPECT_EQ(refund[1].count, 16200);
    for (player::Trick& slot : slots) slot.lv = 78;
    EXPECT_TRUE(SkillTree(RoutineSkills, 1, slots).nextStep().top);
}

TEST(GuildState, PushesFollowTheirLists) {
    Client client;
    client.answer(MSG_FACTION_UPDATE_MEMBER_RESP{.member = {.playerid = 5}})
        .answer(MSG_FACTION_CREATE_REQUEST_RESP{.request = {.id = 1}});
    EXPECT_FALSE(myGuild().member || myGuild().request);
    client.answer(MSG_FACTION_LEVEL_UPDATE_RESP{.levelid = 8});
    EXPECT_TRUE(myGuild().killed);
    client.answer(MSG_FACTION_LEVEL_UPDATE_RESP{.levelid = 8});
    EXPECT_FALSE(myGuild().killed);

    Envelope fresh{.id = 1, .configid = 32, .create_time = g_server_time}, old = fresh;
    old.id = 2;
    old.create_time -= 86400;
    client.answer(MSG_FACTION_REDENVELOPE_LIST_RESP{.envelope = {fresh, old, {.id = 3, .configid = 99}}});
    ASSERT_EQ(GuildCache->redPacks.size(), 1u);
    fresh.member.assign(10, {.id = g_player.id});
    client.answer(MSG_FACTION_REDENVELOPE_RESP{.envelope = fresh});
    EXPECT_TRUE(GuildCache->redPacks[0].isrob);
    EXPECT_EQ(GuildCache->redPacks[0].robSort, RedPack::Empty);
}

TEST(GuildState, TheWarsDotsFollowItsAnswers) {
    Client client;
    client.logIn().skipTo("mon 7:30").advance(1);
    client.answer(factionwar::MSG_FACTIONWAR_OPEN_RESP{.status = 1, .mine = {{.id = g_player.id}}});
    EXPECT_FALSE(GuildCache->reddotWarMain());
    client.skip(3600);
    EXPECT_TRUE(GuildCache->reddotWarFightCount());
    client.answer(
        factionwar::MSG_FACTIONWAR_BOX_RESP{.boxlist = {{.pos = 1, .opendid = 0}, {.pos = 2, .opendid = 77}}});
    EXPECT_TRUE(GuildCache->reddotWarBoxReward());
    GuildCache->warBoxReader->boxlist[1].opendid = g_player.id;
    EXPECT_FALSE(GuildCache->reddotWarBoxReward());
    client.answer(factionwar::MSG_FACTIONWAR_ACHIEVEMENT_RESP{
        .wincount = 3,
        .factionwincount = 10,
        .achievelist = {{.atype = 1, .rewardid = 1, .status = 0}, {.atype = 2, .rewardid = 1, .status = 0}}});
    EXPECT_FALSE(GuildCache->reddotWarAchieveType(1));
    EXPECT_TRUE(GuildCache->reddotWarAchieveType(2));
    GuildCache->warBoxReader->boxlist[1].opendid = 0;
    client.skip(24 * 3600);
    EXPECT_FALSE(GuildCache->reddotWarFightCount() || GuildCache->reddotWarBoxReward()) << "there is no war today";
}

TEST(GuildState, CraftsCountHealthAndStars) {
    Client client;
    client
        .answer(MSG_FACTION_LOOK_RESP{.position = {{.craft = 1, .pos = 1, .hp = 3},
                                                   {.craft = 2, .pos = 1, .hp = 3},
                                                   {.craft = 3, .pos = 1, .hp = 0},
                                                   {.craft = 9, .pos = 1, .hp = 5}}})
        .answer(MSG_FACTION_LOOK_ENEMY_RESP{});
    EXPECT_EQ(GuildCache->getCraftHp(1), 21);
    EXPECT_EQ(GuildCache->getCraftHp(3) + GuildCache->getCraftHp(9), 0);
    EXPECT_EQ(GuildCache->getCraftStarNum(2, 1), 1.5);
    EXPECT_EQ(GuildCache->fightEnemyScore, 10000);
    client.answer(MSG_FACTION_UPDATE_LINEUP_RESP{.lineup = {{.id = 4}, {.id = 5}, {.id = 4, .craft = 2}}});
    EXPECT_EQ(GuildCache->fightLineUp.size(), 2u);
    EXPECT_EQ(GuildCache->getCanSetCraft().size(), 1u);
}
