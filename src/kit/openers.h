#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "cache/owned.h"
#include "frame/dlg_manager.h"
#include "tables/ids.h"

// The screens that one or two other features open, each with the arguments that it takes. What many of them open is in
// kit/popups.h.

namespace battle {
struct BattleData;
}
namespace chat {
struct ChatInfo;
}
namespace hallow {
struct Hallow;
}
namespace hearten {
struct Hearten;
}
namespace lineup {
struct Lineup;
}
namespace treasure {
struct Scheme;
}
namespace worldrank {
struct Guild;
}
struct ActivityRecord;
struct LookedPlayer;
struct RunningBattle;
struct Statistics;

// --- heroes and what they wear ---

void openRoster(int64_t camp);  // UIMyHeroBag, on its heroes
void openHeroSkins(const HeroPtr&);
void showRisenHero(const HeroPtr& before, const HeroPtr& now);
// What a hero's values consist of. Of another player's hero `guildSkill` is the level that its owner has.
void openAttributes(const HeroPtr&, std::optional<int64_t> guildSkill);
void openUsualAttributes(const HeroPtr&);  // as the handbook has them

void choosePiece(const HeroPtr&, int64_t slot);  // equipment to put on
void openWornPiece(int64_t piece, const HeroPtr&, int64_t slot, std::optional<int64_t> score = {});
void openSoulLevels(const std::vector<int64_t>& skills, int64_t level);
void chooseRune(const HeroPtr&, int64_t slot);
void openWornRune(const ItemPtr&, const HeroPtr&, int64_t slot);
void chooseTreasure(const ItemPtr& inPlaceOf, const std::shared_ptr<treasure::Scheme>&);
void openTreasureBonus(const HeroPtr&);
void renameScheme(int64_t scheme);

void openHallowRule(int64_t camp);
void openHallowReset(int64_t camp);
void chooseHallowHero(int64_t camp, const HeroPtr& chosen);
void showNewHallow(int64_t camp, int64_t level);  // a row of TAB_HallowsLevel
void showHallowGain(const hallow::Hallow&, int64_t step);

// --- items and the workshop ---

void openHeld(const ItemPtr&);      // a stack's details, with what can be done with it
void openStack(const item::Item&);  // UIBagUse: how many of a gift to open
void openComposing(int64_t configid);
void openTreasureDetail(int64_t configid);
enum class WorkshopTab : uint8_t { Equipment = 1, Runes, Treasures };
void openWorkshop(WorkshopTab);
void recastRune(const ItemPtr&);
void refineRune(const ItemPtr&);
void openTreasureWash(const ItemPtr&);
void openTreasureChange(const ItemPtr&);
void confirmSale(const std::vector<ItemPtr>& treasures, Fn sell);
void confirmSale(const ItemPtr& treasure, Fn sell);                                     // it is named
void chooseTreasures(const std::shared_ptr<std::vector<ItemPtr>>& chosen, Fn changed);  // it writes into `chosen`
struct HeroReturn {
    HeroPtr hero;
    int64_t row = 0;  // of TAB_Return
    std::vector<item::Award> returns;
    bool asCopies = false, isFree = false;
    Fn confirmed;
};
void confirmReturn(const HeroReturn&);

// --- companions, artifacts, research ---

void showNewCompanion(const hearten::Hearten&);
void showNewFeature(int64_t source);
void chooseCompanion(int64_t fightType, int64_t chosen);
void chooseArtifact(int64_t fightType, int64_t lineType, const std::vector<lineup::Lineup>&, int64_t shown);
void showArtifactSkin(int64_t skin);
void guideThroughArtifacts();
void openResearch(int64_t hero, int64_t star);

// --- battles and what follows them ---

UIBase& playHere(const battle::BattleData&, const std::string& heading = "");         // over the screen that asks
UIBase& playOneMore(const battle::BattleData&, DlgManager::Layer = DlgManager::_ui);  // over any other replay
UIBase& openCombatHud(int64_t fightType, DlgManager::Layer);
UIBase& openStarConditions(const Value& stage, const Value& level, DlgManager::Layer, int z);
void showDefeat(const RunningBattle&);
struct MazeDefeat {
    std::string rival;
    std::vector<item::Award> award;
    int64_t boss = 0, position = 0;  // where it is tried again
};
void showDefeat(const battle::BattleData&, const MazeDefeat&);
void showTitle(int64_t title, const Statistics* won = nullptr);  // and the battle that has won it
void openNewChapter();
UIBase& openStageStory(int64_t level, int64_t group);
UIBase& openPrologueStory(int64_t group);
void choosePlaneReward(int64_t location);
// `series` is what UILose was given of a series of battles, `level` that of the treasure war.
void openSeries(const Value& series, const Value& level);

// --- arenas, guild, island ---

void arrangeHere(int64_t lineType, const std::string& uifrom);  // the line-up, above the popup that asks
void openHighArena();
void buyForDiamonds(int64_t item, int64_t most);
void openChaosSweep(int64_t camp, int64_t level);
void openMythBossRule();
void openGuildSkillsOf(int64_t profession);
void openRedPackets();  // UIGuildRed, on those that wait for a finder
void openPurgatoryRank();
void openGuildRank(int64_t rankType);
void openGuildRank(const std::vector<worldrank::Guild>&);  // of all servers

// --- activities and summoning ---

void openStageFund();
void openSummonGifts(const std::shared_ptr<ActivityRecord>&);
void showSummoned(const std::vector<item::Award>&);
void showManyAwards(const std::vector<item::Award>&);
// A chest that may become ready while the player looks at it: OK claims it. `page` is the activity's.
void openChest(const std::vector<item::Award>&, Fn claim, const std::string& page);

// --- players ---

void openSpace(const std::shared_ptr<LookedPlayer>&);
void openHeadFrame(int64_t frame, std::optional<int64_t> end);  // of one that the player holds, 0 for always
void openAchievement(const chat::ChatInfo&, int64_t achievement);
void openSeasons(const Value& shared);  // as the chat brings them
void buyResonanceSlot(int64_t number);
void showFailure(const std::string&);
void askPlainly(TextId question, Fn ok);
void runBulletin(const std::string& line);
