#include "cache/HeartenCache.h"
#include "cache/HeroCache.h"
#include "cache/ItemCache.h"
#include "cache/SkinCache.h"
#include "cache/held.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/detail_popup.h"
#include "kit/follow.h"
#include "kit/hero_view.h"
#include "kit/items.h"
#include "kit/jump.h"
#include "kit/openers.h"
#include "kit/popups.h"
#include "kit/rewards.h"
#include "tables/drop.h"
#include "tables/local_data.h"
#include "tables/player.h"

namespace {

// The last row of `Table` (head frames or titles) that the item unlocks, or 0.
template <class Table>
int64_t unlockedBy(int64_t configid) {
    int64_t id = 0;
    for (const Table& row : g_tabSrc<Table>())
        if (int64_t(row.u_Rule[1]) == configid) id = row.id;
    return id;
}

bool holdsSkinItem(int64_t skin) {
    return std::any_of(ItemCache->itemInfo.begin(), ItemCache->itemInfo.end(), [skin](const ItemPtr& held) {
        const auto row = g_tab<TAB_Item>(held->configid);
        return familyOf(*row) == SKIN_FAMILY && !row->u_ComposeID.size() && int64_t(row->u_SkinID[0]) == skin;
    });
}

// The hero of the skin that a shard composes into. 0 while the player still needs to compose it.
int64_t heroOfOwnedSkin(const TAB_Item& shard) {
    const auto skin = g_tab<TAB_Skin>(g_tab<TAB_Item>(shard.u_ComposeID[0])->u_SkinID[0]);
    if (!skin) return 0;
    for (const skin::Skin& owned : SkinCache->skinList)
        if (!owned.exist_time && g_tab<TAB_Skin>(owned.configid)->HeroId == skin->HeroId) return skin->HeroId;
    return skin->EffTime < 0 && holdsSkinItem(skin->id) ? skin->HeroId : 0;
}

// The details of all that is neither equipment, rune nor treasure. Opened with `configid`, and perhaps `star` and
// `nogetway`; the bag adds `showUse` and the stack as `data`.
class UITipsItem : public DetailPopup {
    const int64_t configid = _args["configid"].toInt();
    const TAB_Item& row = *g_tab<TAB_Item>(configid);
    const item::Item stack = itemOf(_args["data"]);
    const bool showUse = _args["showUse"].toBool();
    const bool isShard = row.ButtonType == BT_FRAGMENT;
    const bool inShop = anyOpen({"UIShop", "UIShopCentre"});

    void onInit() override {
        drawHeader();
        nodes["Text_basic_des"].setText(g_getStrById(214 /*使用方法*/));
        textBlock("Panel_function", row.s_UseDesc);
        textBlock("Panel_account_des", row.s_Describe);
        drawGifts();
        drawDrops();
        drawSourceButton();
        if (showUse) {
            if (isShard)
                offerShardActions();
            else
                offerActions();
        }
    }

    void closeUI() override {  // if two are open, the upper one closes first
        UIBase* const upper = moreUIType.text.empty() ? g_manager->findMoreAny(name()) : nullptr;
        (upper ? upper : this)->close();
    }

    void drawHeader() {
        IconOf look;
        if (isShard || row.ButtonType == BT_HERO || row.ItemType == IT_STAND_IN)
            look.star = _args["star"].toInt(row.Star);
        itemHeader(configid, look);
        const auto kept = [this] {
            const ItemPtr now = ItemCache->getItemInfo(stack.id);
            return now ? now->count : stack.count;
        };
        Node& number = nodes["Text_item_num"].setVisible(showUse);
        follow(number, kept, [&number](int64_t count) { number.setText({"拥有 ", g_getBigNumString(count)}); });
    }

    void drawGifts() {
        std::vector<item::Award> gifts;
        for (const List gift : row.u_GiftItem)
            if (gift[2] <= g_player.lv && g_player.lv <= gift[3])
                gifts.push_back({.configid = gift[0], .count = gift[1]});
        if (gifts.empty()) return;
        block("Panel_gifts")["Text_gifts"].setText(row.ItemType == IT_CHOICE ? "任选其一" : "内含道具");
        showRewards(nodes["ListView_suits"], gifts, [](Node& cell, const item::Award& gift, int) {
            setMark(cell, Mark::Usable, false);
            if (const auto entry = g_tab<TAB_Item>(gift.configid); entry->ItemType == IT_HERO_ITEM)
                cell.onTap([entry] { previewHero(entry->HeroID, entry->Star); });
        });
    }

    void drawDrops() {
        if (!row.DropID || isShard || row.ItemType == IT_HERO_ITEM) return;
        block("Panel_drops")["ListView_drops"].fill(dropRows(row.DropID), [](Node& cell, const TAB_Drop* drop) {
            const Words count = drop->MinDropNum == drop->MaxDropNum ? Words(drop->MinDropNum)
                                                                     : Words{drop->MinDropNum, "~", drop->MaxDropNum};
            showIcon(cell["Panel_drop"], itemIcon(drop->DropItemID));
            cell["Text_item_num_have"].setText({g_tab<TAB_Item>(drop->DropItemID)->s_Name, timesText(count)});
        });
    }

    void drawSourceButton() {
        constexpr int64_t LAST_STAGE_WITHOUT = 3;
        const bool wanted = isShard || !_args["nogetway"].toBool();
        nodes["Text_shards_type"].setText(g_getStrById(239 /*获取途径*/));
        nodes["Button_shards_soure"]
            .setVisible(wanted && !inShop && row.u_SourceID.size() && g_player.levelid > LAST_STAGE_WITHOUT)
            .onTap([this] {
                close();
                g_openGetAway(configid, 0, DlgManager::_tips);
            });
    }

    void offerActions() {
        const int64_t type = row.ItemType;
        const bool opens =
            type == IT_HEAD_FRAME || type == IT_TITLE || type == IT_PACK || type == IT_CHOICE || type == IT_COMPANION;
        const bool ofHeroes = type / 3000 == 3;  // books, treasure parts and cards
        if (row.UseID || opens || ofHeroes) {
            if (row.SellPrice && (row.UseID || !opens)) offerSale();
            if (row.UseID || opens || type == IT_SKILL_A) action("Button_use", [this] { itemUse(); });
        } else if (row.SellPrice && anyOpen({"UIBag"}) && !anyOpen({"UIRuneRecast", "UIEquip"})) {
            offerSale();
        } else if (heroOfOwnedSkin(row)) {
            action("Button_use", [this] { itemUse(); });
        } else if (row.u_ComposeID.size()) {
            action("Button_compose", [this] { compose(); });
        }
    }

    void offerSale() {
        const bool resolves = row.ItemType == IT_SKILL_A;
        if (resolves) nodes["Text_sell"].setText(g_getStrById(95 /*分解*/));
        action("Button_sell", [this, resolves] {
            leaveFor("UITipsSell", DlgManager::_border, Value::list({configid, _args, resolves ? 2 : Value()}));
        });
    }

    void offerShardActions() {
        if (inShop || row.ItemType < IT_HERO_FRAGMENT || row.ItemType > IT_DRAWN_FRAGMENT) return;
        const UIBase* const first = g_manager->find(name());
        const bool overBag = anyOpen({"UIBag"});
        if (anyOpen({"UITipsSelect"}) || (overBag && first && first != this)) {
            if (row.ItemType == IT_HERO_FRAGMENT) action("Button_details", [this] { details(); });
        } else if (overBag && !anyOpen({"UIReward"})) {
            action("Button_compose", [this] { compose(); }).name = "compose";  // the guide looks for this name
            if (g_tab<TAB_Hero>(row.u_ComposeID[0])) action("Button_details", [this] { details(); });
        }
    }

    void itemUse() {
        if (row.UseID) return void(goToPlace(row.UseID));
        const Value entry{{"configid", configid}, {"count", stack.count}, {"data", {{"id", stack.id}}}};
        switch (row.ItemType) {
            case IT_SKILL_A:
                return leaveForRoster();
            case IT_HEAD_FRAME:
                return openFrames();
            case IT_TITLE:
                return unlockTitle();
            case IT_SKIN:
                return openSkins();
            case IT_COMPANION:
                return useOne();
            case IT_CHOICE:
                return void(leaveFor("UITipsSelect", DlgManager::_border, {{"data", entry}}));
            case IT_PACK:
                if (stack.count <= 1) return useOne();
                close();
                openStack(stack);
        }
    }

    void useOne() {
        // The new companion, or 0. A second token gives materials instead.
        const int64_t companion = row.ItemType == IT_COMPANION && !HeartenCache->owns(row.HeroID) ? row.HeroID : 0;
        g_submit(item::MSG_ITEM_USE_REQ{.item_id = stack.id, .num = 1},
                 [companion, leave = bound([this] { close(); })](const item::MSG_ITEM_USE_RESP& answer) {
                     leave();
                     g_award(answer.award);
                     if (companion) showNewCompanion(HeartenState::crtInitHearten(companion));
                 },
                 {.costs = true});
    }

    void openFrames() {
        close();
        openLooks(Looks::Frames, unlockedBy<TAB_RoleHeadFrame>(configid));
    }

    void unlockTitle() {
        const int64_t title = unlockedBy<TAB_RoleTitle>(configid);
        submit(player::MSG_PLAYER_UNLOCK_TITLE_REQ{.titleid = title},
               [this, title] {
                   close();
                   showTitle(title);
               },
               {.costs = true});
    }

    void openSkins() {
        const int64_t kind = heroOfOwnedSkin(row);
        close();
        for (const HeroPtr& hero : HeroCache->heroInfo)
            if (hero->configid == kind) return openHeroSkins(hero);
    }

    void compose() {
        const int64_t times = divided(heldOf(configid), row.u_ComposeID[1]);
        if (times < 1) return g_showItemNotEnough(configid);
        if (times > 1) {
            close();
            return openComposing(configid);
        }
        submit(item::MSG_ITEM_COMPOSE_REQ{.item_id = configid, .num = 1}, [this] { close(); }, {.costs = true});
    }

    void details() {
        const int64_t hero = row.u_ComposeID[0];
        if (anyOpen({"UITipsSelect", "UIBag"})) return previewHero(hero);
        close();
        openHandbook(getHeroBaseInfo(hero)->id);
    }
};
}  // namespace
SAMPLE(UITipsItem, {{"configid", 3001}, {"showUse", true}, {"data", {{"id", 77}, {"count", 3}}}})
SCREEN(UITipsItem)
