#pragma once
#include <optional>
#include <vector>

#include "frame/dlg_manager.h"
#include "proto/item.h"
#include "tables/ids.h"

// The popups that many screens open, each with the arguments that it takes. See also g_award and g_showItemNotEnough
// (items.h), g_showItemTips (frame/widgets.h), openRechargeStore (recharge_entry.h), previewHero (hero_view.h) and
// `confirm`.

namespace hero {
struct Hero;
}
namespace totem {
struct Totem;
}
constexpr int ABOVE_ALL = 9999;  // the z of a page that covers whatever lies in its layer

// UIRule: a row of TAB_Rule; the same with a percentage for each paragraph; a text with "|" between its paragraphs.
void g_openRule(RuleId ruleId, DlgManager::Layer = DlgManager::_window);
void g_openRule(RuleId ruleId, const std::vector<int64_t>& percents, DlgManager::Layer = DlgManager::_window);
void g_openRuleText(const std::string& paragraphs, DlgManager::Layer = DlgManager::_window);

// UIGetAway: where an item comes from; with `star` where a hero of that star is missing.
void g_openGetAway(int64_t itemId, int64_t star = 0, DlgManager::Layer = DlgManager::_window);

// UIRewardBox: what a box or a step would give, under `text` or the usual words.
void g_openRewardBox(const std::vector<item::Award>&, const std::string& text = "",
                     DlgManager::Layer = DlgManager::_window);

// UIAddBuy: sells one more use of something that is limited.
struct AddBuy {
    int64_t needMoney = 0;              // the price
    std::string funcDes;                // what it buys
    int64_t buyMaxNum = 0, buyNum = 0;  // uses allowed and bought
    Fn call;                            // after OK, while one is left; a screen gives it through `bound`
};
void g_openAddBuy(const AddBuy&, DlgManager::Layer = DlgManager::_window);

// Introduces a hero that the player has won, at this star or at the one that it starts with.
void revealHero(int64_t hero, int64_t star = 0);

// UIHandbook: one look of a hero, a row of TAB_StarModel; or `shown` among others to page through. `activity` is the
// page that it leads back to.
void openHandbook(int64_t look, DlgManager::Layer = DlgManager::_ui, int z = 0, const Value& activity = {});
void openHandbook(const std::vector<int64_t>& looks, int64_t shown);

// UIShopCentre, on one of its shops.
enum class Mall : uint8_t { Items, Heroes, Planes, Arena, Guild, Wheel, Supreme, Skills, Skins };
void openMall(Mall);

// UITipsSkill: `skill` is a row of TAB_Skill or a group of levels; without a level it is shown at the row's. It may end
// with what unlocks the skill, with what raises it next, or with the word that only its owner sees that.
enum class SkillNext : uint8_t { Untold, Unlocks, Raises, Unowned };
void openSkill(int64_t skill, int64_t level = 0, SkillNext = SkillNext::Untold, DlgManager::Layer = DlgManager::_border,
               bool withoutLevel = false);

// The details of an item that is named somewhere, as the tables have it.
void openItem(int64_t configid, DlgManager::Layer = DlgManager::_border);
// One that somebody has shared, which the player can't get from there.
void openSharedItem(int64_t configid, const std::shared_ptr<item::Item>& item = nullptr);

// UITipsRunes: a rune of the player's, with what may be done with it, without, or as it is once it is refined.
enum class RuneView : uint8_t { Usable, Still, Refined };
void openRune(const std::shared_ptr<item::Item>&, RuneView = RuneView::Usable, DlgManager::Layer = DlgManager::_window);

// UIMyHeroSkinMax: a skin to be looked at, or one that an item of the bag (its id) gives, to be put on.
void openSkin(int64_t skin);
void offerSkin(int64_t itemid, int64_t held);

// UISpaceHeroMessage: any hero with all that it wears. Without its owner's things the player's own count.
struct OwnersThings {
    std::shared_ptr<std::vector<item::Item>> items;
    std::shared_ptr<std::vector<totem::Totem>> cards;
    std::optional<int64_t> facSkillLv;
};
void openHeroSheet(const std::shared_ptr<hero::Hero>&, DlgManager::Layer = DlgManager::_window,
                   const OwnersThings& = {});

// UIMyHero: a hero of the player's, and the others to page through; `camp` is the filter that they were listed with,
// and `uifrom` a screen that it leads back to.
void openHero(const std::shared_ptr<hero::Hero>&, const std::vector<std::shared_ptr<hero::Hero>>& among, int64_t camp,
              const std::string& uifrom = "");

// UISpaceFigure, on one of its pages; `shown` is the row that it begins with.
enum class Looks : uint8_t { Heads = 1, Frames, Figures, Titles };
void openLooks(Looks, int64_t shown = 0, DlgManager::Layer = DlgManager::_ui);
