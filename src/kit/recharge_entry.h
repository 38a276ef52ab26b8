#pragma once
#include <cstdint>

class UIBase;

// The recharge store on one of its tabs, or the level from which it opens.
enum class StoreTab : uint8_t { Packages = 1, Vip, Gifts, Privileges };
void openRechargeStore(StoreTab);
bool mayRecharge();  // whether it is open to the player; says from which level. For who closes before he leads there

// The marlo edition's counters, for screens that hide the title bar there; nothing in the other edition. Call it once:
// they keep themselves up to date. The "+" of the diamonds closes the screen and opens the store, that of the gold
// opens the harvest. They stand in the upper right corner, unless the layout has its own "Text_coins_num_1" (and "_2",
// with "Button_coins_add_1" and "_2").
enum class Coins : uint8_t { Diamonds, DiamondsAndGold };
void marloCoins(UIBase& screen, Coins = Coins::Diamonds);
