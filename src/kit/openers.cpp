#include "kit/openers.h"

#include "battle/make_battle.h"
#include "cache/FightCache.h"
#include "cache/HeartenCache.h"
#include "cache/RankCache.h"
#include "cache/activity.h"
#include "cache/player.h"
#include "frame/record_value.h"
#include "frame/texts.h"
#include "frame/ui_base.h"
#include "frame/widgets.h"
#include "kit/detail_popup.h"
#include "kit/jump.h"
#include "kit/players.h"
#include "kit/popups.h"
#include "kit/statistics.h"
#include "proto/battle.h"
#include "proto/chat.h"
#include "proto/hallow.h"
#include "proto/hearten.h"
#include "proto/lineup.h"
#include "proto/treasure.h"
#include "proto/worldrank.h"
#include "tables/common.h"
#include "tables/fight.h"
#include "tables/hero.h"
#include "tables/text.h"

namespace {
using Awards = std::vector<item::Award>;

template <class T>
Value copied(const T& record) {
    return std::make_shared<T>(record);
}

Value placeOf(const char* slotName, int64_t slot, const HeroPtr& hero) {
    return {{slotName, slot}, {"heroData", hero}};
}
}  // namespace

// --- heroes and what they wear ---

void openRoster(int64_t camp, int64_t heroid) {
    g_openDlgWithName("UIMyHeroBag", DlgManager::_ui,
                      {{"selectPage", 1}, {"selectRaceTypeHero", camp}, {"selectRaceTypeBook", 1}})
        .setData({{"heroid", heroid}});
}

void openHeroSkins(const HeroPtr& hero) {
    g_openDlgWithName("UIMyHeroSkin", DlgManager::_window, {{"heroData", hero}});
}

void showRisenHero(const HeroPtr& before, const HeroPtr& now) {
    g_openDlgWithName("UIMyHeroStarUP", DlgManager::_window, {{"lastHeroData", before}, {"newHeroData", now}});
}

void openAttributes(const HeroPtr& hero, std::optional<int64_t> guildSkill) {
    const Value owners = guildSkill ? Value{{"facSkillLv", *guildSkill}} : Value();
    g_openDlgWithName("UIMyHeroAttribute", DlgManager::_border, {{"heroData", hero}, {"item", owners}});
}

void openUsualAttributes(const HeroPtr& hero) {
    g_openDlgWithName("UIMyHeroAttribute", DlgManager::_tips, {{"heroData", hero}, {"ishandbook", true}});
}

void choosePiece(const HeroPtr& hero, int64_t slot) {
    g_openDlgWithName("UIMyHeroEquip", DlgManager::_window, placeOf("equipIndex", slot, hero));
}

void openWornPiece(int64_t piece, const HeroPtr& hero, int64_t slot, std::optional<int64_t> score) {
    const Value details{{"configid", piece}, {"hero", placeOf("equipIndex", slot, hero)}};
    g_openDlgWithName("UITipsEquip", DlgManager::_window, (score ? details.with("score", *score) : details).offered());
}

void openSoulLevels(const std::vector<int64_t>& skills, int64_t level) {
    g_openDlgWithName("UIEquipSoulTip", DlgManager::_border,
                      {{"data", Value::list({skills.begin(), skills.end()})}, {"lv", level}});
}

void chooseRune(const HeroPtr& hero, int64_t slot) {
    g_openDlgWithName("UIMyHeroRune", DlgManager::_ui, placeOf("runeIndex", slot, hero));
}

void openWornRune(const ItemPtr& rune, const HeroPtr& hero, int64_t slot) {
    const Value details{{"configid", rune->configid}, {"data", rune}, {"hero", placeOf("runeIndex", slot, hero)}};
    g_openDlgWithName("UITipsRunes", DlgManager::_window, details.offered());
}

void chooseTreasure(const ItemPtr& inPlaceOf, const std::shared_ptr<treasure::Scheme>& scheme) {
    g_openDlgWithName("UIMyHeroTreasureList", DlgManager::_window, {{"tredata", inPlaceOf}, {"scheme", scheme}});
}

void openTreasureBonus(const HeroPtr& hero) {
    g_openDlgWithName("UIMyHeroTreasureAdd", DlgManager::_border, {{"data", hero}});
}

void renameScheme(int64_t scheme) {
    g_openDlgWithName("UIITreasureSuitName", DlgManager::_window, {{"configid", scheme}});
}

void openHallowRule(int64_t camp) { g_openDlgWithName("UIMyHeroSacristyTips", DlgManager::_border, {{"race", camp}}); }

void openHallowReset(int64_t camp) {
    g_openDlgWithName("UIMyHeroSacristyReset", DlgManager::_border, {{"race", camp}});
}

void chooseHallowHero(int64_t camp, const HeroPtr& chosen) {
    g_openDlgWithName("UIMyHeroSacristySelect", DlgManager::_window,
                      {{"race", camp}, {"data", chosen ? Value(chosen) : Value()}});
}

void showNewHallow(int64_t camp, int64_t level) {
    g_openDlgWithName("UIMyHeroSacristy", DlgManager::_border, {{"data", level}, {"des", camp}});
}

void showHallowGain(const hallow::Hallow& now, int64_t step) {
    g_openDlgWithName("UIMyHeroSacristyUp", DlgManager::_border, {{"data", copied(now)}, {"_type", step}});
}

// --- items and the workshop ---

void openHeld(const ItemPtr& stack) {
    g_openDlgWithName(itemPopup(stack->configid), DlgManager::_window, bagEntry(stack));
}

void openStack(const item::Item& stack) {
    const Value entry{{"configid", stack.configid}, {"count", stack.count}, {"data", {{"id", stack.id}}}};
    g_openDlgWithName("UIBagUse", DlgManager::_border, {{"itemData", entry}});
}

void openComposing(int64_t configid) {
    g_openDlgWithName("UITipsCompose", DlgManager::_border, {{"configid", configid}});
}

void openTreasureDetail(int64_t configid) {
    g_openDlgWithName("UITipsTreasureDetail", DlgManager::_tips, {{"configid", configid}});
}

void openWorkshop(WorkshopTab page) { g_openDlgWithName("UIEquip", DlgManager::_ui, Value::list({int(page)})); }
void recastRune(const ItemPtr& rune) { g_openDlgWithName("UIRuneRecast", DlgManager::_window, {{"data", rune}}); }
void refineRune(const ItemPtr& rune) { g_openDlgWithName("UIEquipRune", DlgManager::_ui).setData({{"rune", rune}}); }

void openTreasureWash(const ItemPtr& treasure) {
    g_openDlgWithName("UITreasureWash", DlgManager::_window, {{"tredata", treasure}});
}

void openTreasureChange(const ItemPtr& treasure) {
    g_openDlgWithName("UITreasureChange", DlgManager::_window, {{"tredata", treasure}});
}

static Value saleOf(const std::vector<ItemPtr>& treasures, Fn sell) {
    return {{"callBack", std::move(sell)}, {"treasures", Value::list({treasures.begin(), treasures.end()})}};
}

void confirmSale(const std::vector<ItemPtr>& treasures, Fn sell) {
    g_openDlgWithName("UITreasureSell").setData(saleOf(treasures, std::move(sell)).offered());
}

void confirmSale(const ItemPtr& treasure, Fn sell) {
    g_openDlgWithName("UITreasureSell").setData(saleOf({treasure}, std::move(sell)).with("type", 1).offered());
}

void chooseTreasures(const std::shared_ptr<std::vector<ItemPtr>>& chosen, Fn changed) {
    g_openDlgWithName("UITreasureMixChoose", DlgManager::_window,
                      {{"callBack", std::move(changed)}, {"selectTre", chosen}});
}

void confirmReturn(const HeroReturn& of) {
    g_openDlgWithName("UITipsResolve", DlgManager::_window,
                      {{"spaceHero", of.hero},
                       {"spaceData", of.row},
                       {"returnHeromat", copied(of.returns)},
                       {"_type", of.asCopies ? 3 : 1},
                       {"ifFree", of.isFree},
                       {"confirmed", copied(of.confirmed)}});
}

// --- companions, artifacts, research ---

void goToCompanions() {
    constexpr int64_t COMPANIONS = 169, STORIES = 42;  // row 41 leads there, too, but only from level 90 on
    goToPlace(HeartenCache->hearten.empty() ? STORIES : COMPANIONS);
}

void showNewCompanion(const hearten::Hearten& companion) {
    g_openDlgWithName("UISupportLvUp", DlgManager::_window, {{"hearten", copied(companion)}, {"activate", true}});
}

void showNewFeature(int64_t source) { g_openDlgWithName("UISupportOpen", DlgManager::_window, {{"Sourceid", source}}); }

void chooseCompanion(int64_t fightType, int64_t chosen) {
    g_openDlgWithName("UISupportLine", DlgManager::_window, {{"lineroot", fightType}, {"heartenid", chosen}});
}

void chooseArtifact(int64_t fightType, int64_t lineType, const std::vector<lineup::Lineup>& lineups, int64_t shown) {
    const Value args{{"line_type", lineType},
                     {"_type", fightType},
                     {"uiline", fightType},
                     {"lineups", copied(lineups)},
                     {"line_index", shown}};
    g_openDlgWithName("UIMagicChange", DlgManager::_window, args.offered());
}

void showArtifactSkin(int64_t skin) {
    g_openDlgWithName("UIMagicActivate", DlgManager::_border, {{"magicId", 0}, {"skinId", skin}});
}

void guideThroughArtifacts() { g_openDlgWithName("UIGuide", DlgManager::_study, {{"magicGuide", true}}); }

void openResearch(int64_t hero, int64_t star) {
    g_openDlgWithName("UIResearch", DlgManager::_ui, {{"configid", hero}, {"star", star}});
}

// --- battles and what follows them ---

UIBase& playHere(const battle::BattleData& record, const std::string& heading) {
    const Value args{{"battleData", copied(record)}};
    return g_openDlgWithName("UIFight", DlgManager::_window, heading.empty() ? args : args.with("fightDes", heading));
}

UIBase& playOneMore(const battle::BattleData& record, DlgManager::Layer layer) {
    return g_openDlgWithNameMore("UIFight", layer, {{"battleData", copied(record)}});
}

UIBase& openCombatHud(int64_t fightType, DlgManager::Layer layer) {
    return g_openDlgWithNameMore("UICombat", layer, {{"_type", fightType}});
}

UIBase& openStarConditions(const Value& stage, const Value& level, DlgManager::Layer layer, int z) {
    return g_openDlgWithNameMore("UIThreeStar", layer, {{"level", level}, {"stage", stage}}, z);
}

void showDefeat(const RunningBattle& battle) {
    g_openDlgWithNameMore("UILose", DlgManager::_window, battle.endRecord().offered());
}

void showDefeat(const battle::BattleData& record, const MazeDefeat& of) {
    g_openDlgWithNameMore("UILose", DlgManager::_window,
                          {{"fight_type", FIGHT_TYPE_9000},
                           {"battleData", getBattleData(record)},
                           {"award", copied(of.award)},
                           {"fight_des", of.rival},
                           {"leftName", g_player.name},
                           {"rightName", of.rival},
                           {"bossId", of.boss},
                           {"openpos", of.position}});
}

void showTitle(int64_t title, const Statistics* won) {
    constexpr int TITLE = 3;
    Value args{{"data", {{"configid", title}, {"appearancetype", TITLE}}}};
    if (won) args = args.with("notes", copied(won->notes)).with("leftName", won->leftName);
    if (won) args = args.with("rightName", won->rightName);
    g_openDlgWithName("UITempleReward", DlgManager::_ui, args);
}

void openNewChapter() { g_openDlgWithName("UIMap", DlgManager::_window, {{"needGuide", true}}); }

UIBase& openStageStory(int64_t level, int64_t group) {
    return g_openDlgWithName("UIGuideFirst", DlgManager::_window,
                             {{"StoryType", 1}, {"StoryLevel", level}, {"StoryGroup", group}});
}

UIBase& openPrologueStory(int64_t group) {
    return g_openDlgWithName("UIGuideFirst", DlgManager::_border, {{"StoryType", 2}, {"StoryGroup", group}});
}

void choosePlaneReward(int64_t location) {
    g_openDlgWithName("UIChampionSelect", DlgManager::_window, Value::list({location}));
}

void openSeries(const Value& series, const Value& level) {
    g_openDlgWithName("UIWarVideoList", DlgManager::_window, {{"otherdata", series}, {"level", level}});
}

// --- arenas, guild, island ---

void openHighArena() { g_openDlgWithName("UIArenaMain", DlgManager::_ui, {{"selectPage", 2}}); }

void buyForDiamonds(int64_t item, int64_t most) {
    g_openDlgWithName("UIArenaBuy", DlgManager::_window, {{"buyid", item}, {"canbuynum", most}});
}

void openChaosSweep(int64_t camp, int64_t level) {
    g_openDlgWithName("UIMartialArtsBuy", DlgManager::_window,
                      {{"from", "UIChaosMain"}, {"race", camp}, {"levelid", level}});
}

void openMythBossRule() {
    constexpr int64_t OWN = 88, SHARED = 2;  // operators' tables may have one row for these bosses and the guild's copy
    g_openDlgWithName("UIGuildRule", DlgManager::_window, Value::list({g_tab<TAB_Rule>(OWN) ? OWN : SHARED}));
}

void openGuildSkillsOf(int64_t profession) {
    g_openDlgWithName("UIGuildSkill", DlgManager::_tips, {{"selectPage", profession}});
}

void openRedPackets() { g_openDlgWithName("UIGuildRed").setData({{"selectRob", true}}); }
void openPurgatoryRank() { g_openDlgWithName("UITowerRank", DlgManager::_window, int64_t(PurgatoryRank)); }
void openGuildRank(int64_t rankType) { g_openDlgWithName("UIGuildRank", DlgManager::_window, rankType); }

void openGuildRank(const std::vector<worldrank::Guild>& guilds) {
    g_openDlgWithName("UIGuildRank", DlgManager::_window, {{"guildrank", copied(guilds)}});
}

// --- activities and summoning ---

void openStageFund() {
    const Value fund{{"activityid", activities::StageFund}, {"picture", 14}};
    g_openDlgWithName("UIWelfareTitle", DlgManager::_ui, fund.with("guide", true).with("nolimit", fund), ABOVE_ALL);
}

void openSummonGifts(const std::shared_ptr<ActivityRecord>& gifts) {
    g_openDlgWithName("UIActivityExtraCall", DlgManager::_window, {{"data", gifts}});
}

void showSummoned(const Awards& awards) {
    g_openDlgWithName("UIReward", DlgManager::_window, {{"award", copied(awards)}, {"isShow", true}});
}

void showManyAwards(const Awards& awards) { g_openDlgWithName("UIRewardNew", DlgManager::_border, copied(awards)); }

void openChest(const Awards& awards, Fn claim, const std::string& page) {
    g_openDlgWithName("UIRewardBox", DlgManager::_border,
                      Value::list({copied(awards), Value(), std::move(claim), page}));
}

// --- players ---

void openSpace(const std::shared_ptr<LookedPlayer>& player) {
    g_openDlgWithName("UISpace", DlgManager::_border, {{"data", player}});
}

void openHeadFrame(int64_t frame, std::optional<int64_t> end) {
    const Value data{{"id", frame}, {"overtime", end ? Value(*end) : Value()}};
    g_openDlgWithName("UITipsHeadFrame", DlgManager::_border, Value{{"data", data}}.offered());
}

void openAchievement(const chat::ChatInfo& line, int64_t achievement) {
    const Value args{{"data", toValue(line)}, {"configid", std::to_string(achievement)}};
    g_openDlgWithName("UITipsDaily", DlgManager::_border, args.offered());
}

void openSeasons(const Value& shared) {
    g_openDlgWithName("UISupremeFightLevel", DlgManager::_border, Value{{"data", shared}}.offered());
}

void buyResonanceSlot(int64_t number) {
    const List price = g_tab<TAB_Resonance>(number)->u_ClearKey;
    g_openDlgWithName("UISureAgainCost", DlgManager::_window,
                      {{"from", "UIResonance"},
                       {"u_ClearKey", Value::list({int64_t(price[0]), int64_t(price[1])})},
                       {"index", number}});
}

void askPlainly(TextId question, Fn ok) {
    g_openDlgWithName("UISureAgainCommon").setData({{"des", g_getStrById(question)}, {"callBack", std::move(ok)}});
}

void runBulletin(const std::string& line) { g_openDlgWithName("UIBulletin", DlgManager::_border).setData(line); }

void showFailure(const std::string& failure) {
    g_openDlgWithName("UIErrorCode", DlgManager::_tips, Value::list({failure}));
}
