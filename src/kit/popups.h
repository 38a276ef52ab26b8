#pragma once
#include <optional>
#include <vector>

#include "frame/dlg_manager.h"
#include "proto/item.h"
#include "tables/ids.h"

// Open the popups that many features share. Those that only one or two features open are in kit/openers.h. See also
// g_award and g_showItemNotEnough (items.h), g_showItemTips (frame/widgets.h), openRechargeStore (recharge_entry.h),
// previewHero (hero_view.h) and `confirm`.

namespace hero {
struct Hero;
}

namespace totem {
struct Totem;
}

constexpr int ABOVE_ALL = 9999;  // z of a page that must cover everything in its layer

// UIRule: explains something. The text is a row of TAB_Rule, a row with a percentage for each paragraph, or
// `paragraphs`, which are separated by "|".
void g_openRule(RuleId ruleId, DlgManager::Layer = DlgManager::_window);
void g_openRule(RuleId ruleId, const std::vector<int64_t>& percents, DlgManager::Layer = DlgManager::_window);
void g_openRuleText(const std::string& paragraphs, DlgManager::Layer = DlgManager::_window);

// UIGetAway: lists the places where the player can get an item, or with `star` a hero of that star.
void g_openGetAway(int64_t itemId, int64_t star = 0, DlgManager::Layer = DlgManager::_window);

// UIRewardBox: shows the content of a box or the reward of a goal, under `text` or the usual heading.
void g_openRewardBox(const std::vector<item::Award>&, const std::string& text = "",
                     DlgManager::Layer = DlgManager::_window);

// UIAddBuy: sells one more use of something that is limited.
struct AddBuy {
    int64_t needMoney = 0;              // the price
    std::string funcDes;                // what it buys
    int64_t buyMaxNum = 0, buyNum = 0;  // uses allowed and bought
    Fn call;                            // called after OK if a use is left; a screen passes it through `bound`
};

void g_openAddBuy(const AddBuy&, DlgManager::Layer = DlgManager::_window);

// Presents a hero that the player has just got. Star 0 stands for the star with which the hero starts.
void revealHero(int64_t hero, int64_t star = 0);

// UIHandbook: shows a look of a hero, a row of TAB_StarModel. The second function lets the player page through several
// looks, beginning with `shown`. `activity` is the page to which the handbook leads back.
void openHandbook(int64_t look, DlgManager::Layer = DlgManager::_ui, int z = 0, const Value& activity = {});
void openHandbook(const std::vector<int64_t>& looks, int64_t shown);

// UIShopCentre, on one of its shops.
enum class Mall : uint8_t { Items, Heroes, Planes, Arena, Guild, Wheel, Supreme, Skills, Skins };
void openMall(Mall);

// UITipsSkill: explains a skill. `skill` is a row of TAB_Skill, or a group of levels with the `level` to show. With
// SkillNext, a last line says what unlocks the skill, what raises it next, or that it has reached the highest level
// (Unowned).
enum class SkillNext : uint8_t { Untold, Unlocks, Raises, Unowned };
void openSkill(int64_t skill, int64_t level = 0, SkillNext = SkillNext::Untold, DlgManager::Layer = DlgManager::_border,
               bool withoutLevel = false);

// The details of an item as the tables have it. For a stack that the player has use openHeld (kit/openers.h).
void openItem(int64_t configid, DlgManager::Layer = DlgManager::_border);
// The details of an item that somebody has shared. They don't tell where to get it.
void openSharedItem(int64_t configid, const std::shared_ptr<item::Item>& item = nullptr);

// UITipsRunes: the details of one of the player's runes. Usable: with its actions. Still: without them. Refined: as the
// rune will be after refining.
enum class RuneView : uint8_t { Usable, Still, Refined };
void openRune(const std::shared_ptr<item::Item>&, RuneView = RuneView::Usable, DlgManager::Layer = DlgManager::_window);

// UIMyHeroSkinMax: shows a skin. With offerSkin the player can also put it on: `itemid` is the kind of item that gives
// the skin, and `held` is the id of that item in the bag.
void openSkin(int64_t skin);
void offerSkin(int64_t itemid, int64_t held);

// UISpaceHeroMessage: any hero with all that he wears. For another player's hero pass what the owner has. Otherwise the
// player's own things count.
struct OwnersThings {
    std::shared_ptr<std::vector<item::Item>> items;
    std::shared_ptr<std::vector<totem::Totem>> cards;
    std::optional<int64_t> facSkillLv;
};

void openHeroSheet(const std::shared_ptr<hero::Hero>&, DlgManager::Layer = DlgManager::_window,
                   const OwnersThings& = {});

// UIMyHero: one of the player's heroes. The player can page through `among`. `camp` is the filter of the list where the
// hero was tapped. `uifrom` is the screen to which UIMyHero leads back.
void openHero(const std::shared_ptr<hero::Hero>&, const std::vector<std::shared_ptr<hero::Hero>>& among, int64_t camp,
              const std::string& uifrom = "");

// UISpaceFigure: the player chooses his head, frame, figure or title. `shown` is the row that is selected first.
enum class Looks : uint8_t { Heads = 1, Frames, Figures, Titles };
void openLooks(Looks, int64_t shown = 0, DlgManager::Layer = DlgManager::_ui);
