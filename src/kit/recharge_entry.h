#pragma once
#include <cstdint>

class UIBase;

// Opens the recharge store on a tab. If the player's level is too low, a toast names the level that he needs.
enum class StoreTab : uint8_t { Packages = 1, Vip, Gifts, Privileges };
void openRechargeStore(StoreTab);
// True if the store is open to the player; else a toast names the level that he needs. For screens that close before
// they open the store.
bool mayRecharge();

// Shows the player's diamonds, and perhaps gold, on a screen that hides the title bar in the marlo edition. In the
// other edition it does nothing. Call it once: the numbers update themselves. The "+" of the diamonds closes the screen
// and opens the store, that of the gold opens UIGold. All this stands in the upper right corner, unless the layout has
// its own "Text_coins_num_1" (and "_2", with "Button_coins_add_1" and "_2").
enum class Coins : uint8_t { Diamonds, DiamondsAndGold };
void marloCoins(UIBase& screen, Coins = Coins::Diamonds);
