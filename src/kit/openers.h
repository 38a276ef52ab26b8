#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "cache/owned.h"
#include "frame/dlg_manager.h"
#include "tables/ids.h"

// Open the screens of another feature, with the right arguments. Here are the screens that only one or two features
// open. Those that many features open are in kit/popups.h.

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

void openRoster(int64_t camp, int64_t heroid);  // UIMyHeroBag: the hero list, filtered by camp, at this hero
void openHeroSkins(const HeroPtr&);
void showRisenHero(const HeroPtr& before, const HeroPtr& now);
// Shows how a hero's values add up. For another player's hero, `guildSkill` is the level of his owner's guild skills.
void openAttributes(const HeroPtr&, std::optional<int64_t> guildSkill);
void openUsualAttributes(const HeroPtr&);  // for a hero in the handbook

void choosePiece(const HeroPtr&, int64_t slot);  // the player picks equipment for the slot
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

void openHeld(const ItemPtr&);      // details of a stack in the bag, with its actions
void openStack(const item::Item&);  // UIBagUse: asks how many of the stack to open
void openComposing(int64_t configid);
void openTreasureDetail(int64_t configid);
enum class WorkshopTab : uint8_t { Equipment = 1, Runes, Treasures };
void openWorkshop(WorkshopTab);
void recastRune(const ItemPtr&);
void refineRune(const ItemPtr&);
void openTreasureWash(const ItemPtr&);
void openTreasureChange(const ItemPtr&);
void confirmSale(const std::vector<ItemPtr>& treasures, Fn sell);
void confirmSale(const ItemPtr& treasure, Fn sell);  // the question names the treasure
void chooseTreasures(const std::shared_ptr<std::vector<ItemPtr>>& chosen, Fn changed);  // the popup changes `chosen`

struct HeroReturn {
    HeroPtr hero;
    int64_t row = 0;  // of TAB_Return
    std::vector<item::Award> returns;
    bool asCopies = false, isFree = false;
    Fn confirmed;
};

void confirmReturn(const HeroReturn&);

// --- companions, artifacts, research ---

void goToCompanions();  // to the stories of the first one while the player has none
void showNewCompanion(const hearten::Hearten&);
void showNewFeature(int64_t source);
void chooseCompanion(int64_t fightType, int64_t chosen);
void chooseArtifact(int64_t fightType, int64_t lineType, const std::vector<lineup::Lineup>&, int64_t shown);
void showArtifactSkin(int64_t skin);
void guideThroughArtifacts();
void openResearch(int64_t hero, int64_t star);

// --- battles and what follows them ---

// Plays a battle over the open screens. To close them first use playReplay (kit/replay.h).
UIBase& playHere(const battle::BattleData&, const std::string& heading = "");
// Plays a battle above a replay that may be open already. playHere would only return the open one.
UIBase& playOneMore(const battle::BattleData&, DlgManager::Layer = DlgManager::_ui);
UIBase& openCombatHud(int64_t fightType, DlgManager::Layer);
UIBase& openStarConditions(const Value& stage, const Value& level, DlgManager::Layer, int z);
void showDefeat(const RunningBattle&);

struct MazeDefeat {
    std::string rival;
    std::vector<item::Award> award;
    int64_t boss = 0, position = 0;  // for another try
};

void showDefeat(const battle::BattleData&, const MazeDefeat&);
void showTitle(int64_t title, const Statistics* won = nullptr);  // `won`: the battle that has earned it
void openNewChapter();
UIBase& openStageStory(int64_t level, int64_t group);
UIBase& openPrologueStory(int64_t group);
void choosePlaneReward(int64_t location);
// Lists the battles of a series. `series` is the argument that UILose got, `level` the level of the treasure war.
void openSeries(const Value& series, const Value& level);

// --- arenas, guild, island ---

void openHighArena();
void buyForDiamonds(int64_t item, int64_t most);
void openChaosSweep(int64_t camp, int64_t level);
void openMythBossRule();
void openGuildSkillsOf(int64_t profession);
void openRedPackets();  // UIGuildRed, on the packets that can still be taken
void openPurgatoryRank();
void openGuildRank(int64_t rankType);
void openGuildRank(const std::vector<worldrank::Guild>&);  // of all servers

// --- activities and summoning ---

void openStageFund();
void openSummonGifts(const std::shared_ptr<ActivityRecord>&);
void showSummoned(const std::vector<item::Award>&);
void showManyAwards(const std::vector<item::Award>&);
// Shows a chest that may become ready while the player looks at it. OK claims it, but only if `page` is
// "UIActivityParty" or "UIActivityCaden". For any other box use g_openRewardBox.
void openChest(const std::vector<item::Award>&, Fn claim, const std::string& page);

// --- players ---

void openSpace(const std::shared_ptr<LookedPlayer>&);
void openHeadFrame(int64_t frame, std::optional<int64_t> end);  // end: when the player's own one expires; 0: never
void openAchievement(const chat::ChatInfo&, int64_t achievement);
void openSeasons(const Value& shared);  // shared: the data of a chat line
void buyResonanceSlot(int64_t number);
void showFailure(const std::string&);
void askPlainly(TextId question, Fn ok);
void runBulletin(const std::string& line);
