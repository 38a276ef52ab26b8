#pragma once
#include "frame/ui_base.h"
#include "proto/shop.h"

namespace activity {
struct ActivityRule;
}

// An item for sale in a shop or an exchange. `order` tells UIShopBuy how to order it: {shopId, position}, {from =
// "UIGuildWarShop", id} or {from = "UIActivityShop", gmid, index}.
struct Goods : shop::Goods {
    Value order;
};

std::vector<Goods> goodsOf(int64_t shopType);
// From a rule of an activity: the player pays its first cost for its first reward. Its first condition is the limit.
Goods exchangeOf(int64_t gmid, const activity::ActivityRule&, const char* from = "UIActivityShop");

// Opens UIShopBuy, where the player confirms the purchase. If one of the refusals applies, he is told so instead.
enum class Refuse : uint8_t { Vip, SoldOut, Money };
using Refusals = std::vector<Refuse>;
void tryBuy(const Goods&, const Refusals& = {Refuse::SoldOut, Refuse::Money});
// For the `undo` of a purchase. If the player's level is too low, the server refuses without saying which level is
// needed. This toast names it.
Fn tellNeededLevel(int64_t shopType, int64_t position);

// Draws goods in a cell. The cell may have these roles: "name", "icon" (a tap opens the details), "coin" and "price",
// "limit" (the line of `limitLine`), "bought" ("限购：2/5"), "off" with its text "discount", "exclusive", "soldout",
// and "dim", which is grey while the goods are sold out. Copy the cell of res/ccs/UIShopCentre.xml. The caller handles
// the tap that buys.
void drawGoods(Node& cell, const shop::Goods&);
std::string discountText(int64_t discount);  // 8500 is "8.5", to be put before 折
std::string limitLine(const shop::Goods&);   // rich text: "贵族5可购买", "已拥有", "每日限购：1/3" or ""

// The question before a purchase, for shops that sell single pieces without UIShopBuy. It names the price, the goods
// and how many the player has. Rich text.
std::string purchaseQuestion(const shop::Goods&);

// Shows an item's picture, whose tap opens the details, and how many of it the player has.
void drawHeld(Node& picture, Node& amount, int64_t item);

// Draws a whole shop: its goods in the list of role "goods", and its currency in the widgets of role "currency" and
// "balance". A tap on a cell calls tryBuy.
void drawShop(Node& screen, int64_t shopType);

// A screen that calls drawUI whenever a shop or the player's holdings change. For a plain shop give it the type, and it
// needs no class of its own:
//     SCREEN_AS(ShopScreen, "UIHeroRaceShop", LEAGUE_SHOP)
class ShopScreen : public UIBase {
public:
    explicit ShopScreen(int64_t shopType = 0);

protected:
    void onInit() override { drawUI(); }
    void drawUI() override { drawShop(nodes, _shopType); }

private:
    const int64_t _shopType;
};
