#pragma once
#include "frame/ui_base.h"
#include "proto/shop.h"

namespace activity {
struct ActivityRule;
}

// One offer of a shop or an exchange, with what UIShopBuy needs to order it: {shopId, position}, {from =
// "UIGuildWarShop", id} or {from = "UIActivityShop", gmid, index}.
struct Goods : shop::Goods {
    Value order;
};
std::vector<Goods> goodsOf(int64_t shopType);
// A rule of an activity that exchanges its first cost for its first reward, as often as its first condition says.
Goods exchangeOf(int64_t gmid, const activity::ActivityRule&, const char* from = "UIActivityShop");

// Opens UIShopBuy, or tells the player the first of these reasons that holds.
enum class Refuse : uint8_t { Vip, SoldOut, Money };
using Refusals = std::vector<Refuse>;
void tryBuy(const Goods&, const Refusals& = {Refuse::SoldOut, Refuse::Money});
// For the `undo` of a purchase: a refusal for the player's level does not say which one the goods need.
Fn tellNeededLevel(int64_t shopType, int64_t position);

// A cell shows what it has a role for: "name", "icon" (a tap opens the details), "coin" and "price", "limit" (the line
// of `limitLine`), "bought" ("限购：2/5"), "off" with its text "discount", "exclusive", "soldout", and "dim", which is
// grey while the goods are sold out. res/ccs/UIShopCentre.xml has one to copy. The tap that buys is the caller's.
void drawGoods(Node& cell, const shop::Goods&);
std::string limitLine(const shop::Goods&);  // the VIP level that is missing, "每日限购：1/3" or ""; rich text

// For a shop that sells one piece after a question: the price, what it buys, and how many the player holds. Rich text.
std::string purchaseQuestion(const shop::Goods&);

// An item's picture, which opens its details, and how much of it the player holds.
void drawHeld(Node& picture, Node& amount, int64_t item);

// Fills the list of role "goods", whose cells buy on a tap (or their widget of role "buy" does), and shows the shop's
// currency in the widgets of role "currency" and "balance".
void drawShop(Node& screen, int64_t shopType, const Refusals& = {Refuse::SoldOut, Refuse::Money});

// A screen that draws again whenever the shops or the player's holdings change. With a type it is that whole shop:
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
