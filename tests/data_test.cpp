#include <set>

#include "battle/make_battle.h"
#include "client.h"
#include "frame/screen_command.h"
#include "practice/role.h"
#include "tables/activity.h"
#include "tables/adventure.h"
#include "tables/arena.h"
#include "tables/artifact.h"
#include "tables/attribute.h"
#include "tables/campaign.h"
#include "tables/city.h"
#include "tables/collection.h"
#include "tables/common.h"
#include "tables/competition.h"
#include "tables/drop.h"
#include "tables/equip.h"
#include "tables/expedition.h"
#include "tables/fight.h"
#include "tables/guide.h"
#include "tables/guild.h"
#include "tables/guild_war.h"
#include "tables/hearten.h"
#include "tables/hero.h"
#include "tables/island.h"
#include "tables/labyrinth.h"
#include "tables/ladder.h"
#include "tables/league.h"
#include "tables/lineup.h"
#include "tables/monster.h"
#include "tables/national.h"
#include "tables/shop.h"
#include "tables/skill.h"
#include "tables/source.h"
#include "tables/task.h"
#include "tables/tower.h"
#include "tables/treasure.h"

namespace {
// The ids of a cell: the number itself, those of a flat list, the first ones of a list of pairs. 0 names nothing.
std::vector<int64_t> ids(int64_t cell) { return cell ? std::vector{cell} : std::vector<int64_t>{}; }
std::vector<int64_t> ids(const List& cell) {
    std::vector<int64_t> found;
    for (const List& entry : cell)
        if (const int64_t id = entry.kind() == List::Items ? entry[0] : entry) found.push_back(id);
    return found;
}

template <class To, class From, class Cell>
void refers(const char* column, Cell From::*cell) {
    for (const From& row : g_tabSrc<From>())
        for (const int64_t id : ids(row.*cell))
            EXPECT_TRUE(g_tab<To>(id)) << column << " of row " << row.id << " names " << id;
}
#define REFERS(From, column, To) refers<To, From>(#From " " #column, &From::column)

bool drops(int64_t drop) { return !!g_tab<TAB_Drop>(drop * 100 + 1); }

// What a row promises exists.
template <class Row, class... Drops>
void gives(Drops Row::*... drop) {
    for (const Row& row : g_tabSrc<Row>())
        for (const int64_t id : {row.*drop...})
            EXPECT_TRUE(!id || drops(id)) << typeid(Row).name() << row.id << " gives " << id;
}

// Enemies are known and stand on the places of their formation, those of the daily instances anywhere.
template <class Row>
void fights() {
    for (const Row& row : g_tabSrc<Row>()) {
        const List points = g_tab<TAB_Arrangment>(row.Formationid)->u_Point;
        for (const List::Pair& monster : row.u_Monster.pairs()) {
            EXPECT_TRUE(g_tab<TAB_Monster>(monster.id)) << typeid(Row).name() << row.id << ": " << monster.id;
            EXPECT_TRUE((std::is_same_v<Row, TAB_Instance>) || std::count(points.begin(), points.end(), monster.count))
                << typeid(Row).name() << row.id;
        }
    }
}
}  // namespace

TEST(Data, IdsNameRows) {
    Client client;
    REFERS(TAB_Item, u_SourceID, TAB_Source);
    REFERS(TAB_Item, UseID, TAB_Source);
    REFERS(TAB_Item, u_GiftItem, TAB_Item);
    REFERS(TAB_Item, u_Decompose, TAB_Item);
    REFERS(TAB_Item, u_AttributeID, TAB_Attribute);
    REFERS(TAB_Drop, DropItemID, TAB_Item);
    REFERS(TAB_Source, FightGround, TAB_FightGround);
    REFERS(TAB_Level, u_ShowClearReward, TAB_Item);
    REFERS(TAB_Level, u_ShowDrop, TAB_Item);
    REFERS(TAB_Skill, u_EffectShow, TAB_EffectShow);
    REFERS(TAB_Effect, PerforID, TAB_EffectPerfor);
    REFERS(TAB_Effect, BuffID, TAB_Buffer);
    REFERS(TAB_Buffer, EffectShow, TAB_EffectShow);
    REFERS(TAB_ArtifactTrans, EffectPerfor, TAB_EffectPerfor);
    REFERS(TAB_ArtifactOpen, Jump, TAB_Source);
    REFERS(TAB_Hearten, HolySeal, TAB_Item);
    REFERS(TAB_EquipComp, NeeditemId, TAB_Item);
    REFERS(TAB_MainTask, Source, TAB_Source);
    REFERS(TAB_MainTask, Jump, TAB_GuideTask);
    REFERS(TAB_GuideTask, JumpId, TAB_GuideTask);
    REFERS(TAB_GuideTask, TaskId, TAB_MainTask);
    REFERS(TAB_DailyMission, Jumpid, TAB_Source);
    REFERS(TAB_Achievement, Jumpid, TAB_Source);
    REFERS(TAB_ActivityCalendar, Jumpid, TAB_Source);
    REFERS(TAB_ActivityCalendar, u_Reward, TAB_Item);
    REFERS(TAB_LearnSkill, ItemId, TAB_Item);
    REFERS(TAB_LearnSkill, SkillId, TAB_Skill);
    REFERS(TAB_LearnSkill, u_NeedItem, TAB_Item);
    REFERS(TAB_AidProject, u_Skill, TAB_Skill);
    REFERS(TAB_AidProject, u_ItemReturn, TAB_Item);
    REFERS(TAB_Return, u_ItemReturn, TAB_Item);
    REFERS(TAB_ForgeReturn, Substitute, TAB_Item);
    REFERS(TAB_HallowsRule, JumpItem, TAB_Item);
    REFERS(TAB_RuneComp, Itemid, TAB_Item);
    REFERS(TAB_FirstFightPlay, Skill_id, TAB_Skill);
    REFERS(TAB_FirstFightPlay, Effect_id, TAB_Effect);
    for (const TAB_Guide& step : g_tabSrc<TAB_Guide>())
        EXPECT_TRUE(step.JumpId == 99999 || g_tab<TAB_Guide>(step.JumpId)) << step.id;
    for (const TAB_Item& item : g_tabSrc<TAB_Item>()) {
        EXPECT_TRUE(g_tab<TAB_Color>(item.Quality + 1)) << item.id;
        EXPECT_TRUE(!item.DropID || drops(item.DropID)) << item.id;
        EXPECT_TRUE(!item.u_ComposeID.size() || g_tab<TAB_Item>(item.u_ComposeID[0])) << item.id;
    }
    gives(&TAB_DailyMission::Dropid);
    gives(&TAB_DailyActive::Dropid);
    gives(&TAB_Achievement::Dropid);
    gives(&TAB_AdvAchievement::Dropid);
    gives(&TAB_RankReward::Dropid);
    for (const TAB_Drop& drop : g_tabSrc<TAB_Drop>()) EXPECT_EQ(drop.id / 100, drop.DropID);
    for (const TAB_Skill& skill : g_tabSrc<TAB_Skill>())
        EXPECT_TRUE(g_tab<TAB_Effect>(atoll(std::string(skill.s_Script.substr(1)).c_str()))) << skill.id;
}

// Screens take these apart at fixed bytes: a label before its pattern, a season before its tier.
TEST(Data, TextsInTwoPartsKeepTheirSizes) {
    Client client;
    const std::string_view suit = g_tab<TAB_Describe>(2478)->s_Describe_cn;
    EXPECT_EQ(suit.substr(0, 10), "已激活:");
    EXPECT_EQ(suit.substr(suit.size() - 23), "%s星 %s套装 · %s件");
    EXPECT_EQ(g_tab<TAB_Describe>(3022)->s_Describe_cn.substr(0, 9), "S%s赛季");
}

// A hero who lacks one of these rows loses its picture, its next star or its next level.
TEST(Data, HeroesCanGrow) {
    Client client;
    std::map<int64_t, int64_t> levels;  // of a skill group
    std::set<std::pair<int64_t, int64_t>> looks, stars, breaks;
    for (const TAB_Skill& skill : g_tabSrc<TAB_Skill>()) EXPECT_EQ(++levels[skill.GroupID], skill.Level) << skill.id;
    for (const TAB_StarModel& look : g_tabSrc<TAB_StarModel>()) looks.insert({look.HeroId, look.Star});
    for (const TAB_BreakThrough& step : g_tabSrc<TAB_BreakThrough>()) breaks.insert({step.BreakID, step.BreakLv});
    for (const TAB_ElevateStar& step : g_tabSrc<TAB_ElevateStar>()) {
        const auto hero = g_tab<TAB_Hero>(step.StarID);
        ASSERT_TRUE(hero) << step.id;
        stars.insert({step.StarID, step.StarLevel});
        EXPECT_TRUE(step.StarLevel == 1 || stars.count({step.StarID, step.StarLevel - 1})) << step.id;
        EXPECT_TRUE(looks.count({step.StarID, step.StarLevel})) << step.id;
        EXPECT_TRUE(breaks.count({hero->BreakID, step.MaxBreakLv})) << step.id;
        for (const List::Pair& skill : step.u_Unlock.pairs())
            EXPECT_GE(levels[hero->u_SkillID[skill.id - 1]], skill.count) << step.id;
    }
    for (const TAB_Hero& hero : g_tabSrc<TAB_Hero>()) {
        const auto item = g_tab<TAB_Item>(hero.id);
        EXPECT_TRUE(item->ItemType == 5001 && item->HeroID == hero.id) << hero.id;
        // Told ids of monsters meet those of heroes: both tables then show the same camp.
        const auto twin = g_tab<TAB_Monster>(hero.id);
        EXPECT_TRUE(!twin || twin->HeroRace == hero.HeroRace) << hero.id;
        EXPECT_TRUE(levels.count(hero.NormalAttID)) << hero.id;
        EXPECT_TRUE(stars.count({hero.StarID, hero.InitialStar})) << hero.id;
    }
}

TEST(Data, StagesCanBeFought) {
    Client client;
    std::set<int64_t> bodies;
    for (const TAB_StarModel& look : g_tabSrc<TAB_StarModel>()) bodies.insert(look.RoleShapesID);
    for (const TAB_Monster& monster : g_tabSrc<TAB_Monster>()) {
        EXPECT_TRUE(bodies.count(monster.RoleShapesID)) << monster.id;
        EXPECT_TRUE(g_tab<TAB_Skill>(monster.NormalAttID)) << monster.id;
    }
    REFERS(TAB_Monster, u_SkillID, TAB_Skill);
    fights<TAB_Level>();
    gives(&TAB_Level::FirstClearReward, &TAB_Level::HangUpReward, &TAB_Level::HangUpReward2, &TAB_Level::ExtraDropid);
    REFERS(TAB_Level, FightGround, TAB_FightGround);
    REFERS(TAB_Level, ChapterId, TAB_Chapter);
    int64_t next = 0, extra = 0;
    for (const TAB_Level& stage : g_tabSrc<TAB_Level>()) {
        EXPECT_EQ(stage.id, next++);
        if (stage.ExtraDropid) EXPECT_EQ(g_tab<TAB_LevelPrice>(++extra)->StoryGroup, stage.id);
    }
}

TEST(Data, OtherFightsAreReady) {
    Client client;
    fights<TAB_Instance>();
    fights<TAB_EndlessLevel>();
    fights<TAB_ClimbTower>();
    fights<TAB_PurgatoryTower>();
    fights<TAB_ChaosLevel>();
    fights<TAB_BossLevel>();
    fights<TAB_GuildLevel>();
    fights<TAB_Temple>();
    fights<TAB_ConquerCaveMonster>();
    fights<TAB_ActivityChess>();
    fights<TAB_TreasureLevel>();
    REFERS(TAB_ExpeditionMonster, u_Monster, TAB_Monster);
    REFERS(TAB_ExpeditionMonster, u_BuffId, TAB_ExpeditionBuff);
    REFERS(TAB_Trial, u_MonsterId, TAB_Monster);
    REFERS(TAB_LabyrinthMap, u_Monster, TAB_Monster);
    gives(&TAB_Instance::ResDrop);
    gives(&TAB_EndlessLevel::EveryDayReward);
    gives(&TAB_ClimbTower::FirstDrop, &TAB_ClimbTower::ResDrop);
    gives(&TAB_PurgatoryTower::FirstDrop, &TAB_PurgatoryTower::ResDrop);
    gives(&TAB_PurgatoryPrice::DropId);
    gives(&TAB_ChaosLevel::DropId, &TAB_ChaosLevel::DropId2);
    gives(&TAB_ChaosReward::DropId);
    gives(&TAB_BossLevelReward::Reward);
    gives(&TAB_LabyrinthMap::Dropid);
    gives(&TAB_LabyrinthGoal::Dropid);
    gives(&TAB_AdventureMission::Reward);
    gives(&TAB_ConquerChallenger::Dropid);
    gives(&TAB_ChampionReward::DropId, &TAB_ChampionReward::CompenDropId);
    gives(&TAB_LadderReward::DropId, &TAB_LadderReward::CompenDropId);
    gives(&TAB_GuildWarRank::DropId);
    gives(&TAB_GuildContribute::Dropid);
    gives(&TAB_NationalArena::RankDropid, &TAB_NationalArena::WinDropid, &TAB_NationalArena::LoseDropid);
    gives(&TAB_TreasureLevel::FirstDrop, &TAB_TreasureLevel::ResDrop);
    gives(&TAB_WarArenaRank::DropId);
    gives(&TAB_UnrealAchievement::Dropid);
    gives(&TAB_GroupReward::Dropid);
    gives(&TAB_Stage::FirstReward, &TAB_Stage::StageReward);
    REFERS(TAB_GuildWarGoods, ItemID, TAB_Item);
    REFERS(TAB_GuildActive, Sourceid, TAB_Source);
    REFERS(TAB_ConquerSkill, SkillId, TAB_Skill);
    REFERS(TAB_ConquerEmploy, u_Employ, TAB_Hero);
    REFERS(TAB_ChaosType, Heroid, TAB_Hero);
    REFERS(TAB_ChaosType, u_ShowSkillid, TAB_Skill);
    REFERS(TAB_BossLevel, u_ShowSkill, TAB_Skill);
    REFERS(TAB_EndlessChose, u_Skillid, TAB_Skill);
    REFERS(TAB_NationalHero, Heroid, TAB_Hero);
    REFERS(TAB_NationalHero, u_HeroSkill, TAB_Skill);
    REFERS(TAB_GuildPvpSkill, Skillid, TAB_Skill);
    REFERS(TAB_Adventure, u_ItemShow, TAB_Item);
}

TEST(Data, ShopsAndEventsAreStocked) {
    Client client;
    REFERS(TAB_Goods, GroupID, TAB_Shop);
    REFERS(TAB_Goods, ItemID, TAB_Item);
    for (const TAB_Goods& goods : g_tabSrc<TAB_Goods>()) {
        EXPECT_TRUE(g_tab<TAB_Item>(goods.u_Price[0]) && goods.u_Price[1] > 0) << goods.id;
        EXPECT_EQ(goods.id / 100, goods.GroupID * 100 + goods.ShopPosition);
    }
    REFERS(TAB_ActivityJump, Jumpid, TAB_Source);
    REFERS(TAB_Skin, HeroId, TAB_Hero);
    REFERS(TAB_Item, TotemID, TAB_Totem);
    REFERS(TAB_Item, u_SkinID, TAB_Skin);
    REFERS(TAB_StrongerHero, u_TeamHero, TAB_Hero);
    REFERS(TAB_Stronger, SourceId, TAB_Source);
    REFERS(TAB_ExpeditionTreasure, u_Raward, TAB_Item);
    REFERS(TAB_ExpeditionSupport, u_HeroGroup, TAB_Hero);
    for (const TAB_Treasure& treasure : g_tabSrc<TAB_Treasure>())
        EXPECT_TRUE(g_tab<TAB_Item>(treasure.id)) << treasure.id;
    for (const TAB_Hero& hero : g_tabSrc<TAB_Hero>())
        EXPECT_GT(g_tab<TAB_Biography>(hero.id)->u_Reward.size(), 0u) << hero.id;
}

TEST(Data, CommandsNameScreens) {
    Client client;
    const auto check = [](int64_t row, std::string_view text, std::string_view screen = "") {
        const auto command = readCommand(text, screen);
        EXPECT_TRUE(command && isScreen(command->screen)) << row << ": " << text << " " << screen;
    };
    for (const TAB_Source& place : g_tabSrc<TAB_Source>()) {
        check(place.id, place.s_OpenInter);
        EXPECT_EQ(place.s_Belong.substr(0, 15), "Button_btn_func") << place.id;
    }
    const auto checkSteps = [&](const auto& steps) {
        for (const auto& step : steps)
            for (const List& command : {step.u_InitialScript, step.u_Other})
                if (command.size()) check(step.id, command[0].text(), command[1].text());
    };
    const auto named = [](const auto& rows, auto column) {
        for (const auto& row : rows) EXPECT_TRUE(isScreen(row.*column)) << row.id << ": " << row.*column;
    };
    named(g_tabSrc<TAB_ActivityDescribe>(), &TAB_ActivityDescribe::s_activity);
    named(g_tabSrc<TAB_Adventure>(), &TAB_Adventure::s_OpenUI);
    named(g_tabSrc<TAB_Island>(), &TAB_Island::s_OpenUI);
    named(g_tabSrc<TAB_SeverFight>(), &TAB_SeverFight::s_OpenUI);
    named(g_tabSrc<TAB_SecretTreasure>(), &TAB_SecretTreasure::s_OpenUI);
    named(g_tabSrc<TAB_TowerChoice>(), &TAB_TowerChoice::s_OpenUI);
    checkSteps(g_tabSrc<TAB_Guide>());
    checkSteps(g_tabSrc<TAB_GuideTask>());
}

// The five heroes that everyone begins with win their way by growing one level a stage, and not without it.
TEST(Data, TheFirstStagesAskForGrowth) {
    Client client;
    const auto wins = [](const TAB_Level& stage, int64_t level) {
        practice::Role role;
        BattleOptions options{.rounds = 20};
        options.atk = options.def = {.id = 1, .etype = 1, .name = "-", .formationid = 1};
        for (const List::Pair& monster : stage.u_Monster.pairs())
            options.def.warrior.push_back(makeWarrior(monster.id, 0, 0, 9 + monster.count, true));
        for (const auto& [id, place] : {std::pair(11407, 2), {33405, 4}, {32407, 6}, {44403, 7}, {51301, 9}}) {
            role.give({{id, 1}});
            hero::Hero& hero = role.heroes.back();
            hero.lv = level;
            role.changed(hero);
            options.atk.warrior.push_back(makeWarrior(id, hero.star, level, place));
            for (const hero::Attribute& value : hero.attribute)
                if (value.id == 18) options.atk.warrior.back().curr_hp = options.atk.warrior.back().max_hp = value.value;
        }
        int won = 0;
        for (uint64_t seed = 1; seed <= 20; seed++) won += makeBattle(seed, options).returncode == 1;
        return won;
    };
    for (int64_t stage = 1; stage <= 30; stage++) EXPECT_GE(wins(*g_tab<TAB_Level>(stage), stage + 2), 15) << stage;
    for (const int64_t stage : {10, 20, 30}) EXPECT_LE(wins(*g_tab<TAB_Level>(stage), 1), 5) << stage;
}
