#pragma once
#include "app/activity/ActBase.h"
#include "cache/player.h"
#include "kit/cost.h"
#include "kit/effect.h"
#include "kit/items.h"
#include "kit/popups.h"
#include "kit/rewards.h"
#include "kit/rich_text.h"
#include "proto/player.h"

// The page of an event game. Its heading has "Text_title", the activity's name.
class GamePage : public ActBase {
protected:
    using Operated = activity::MSG_ACTIVITY_OPERATION_RESP;
    static constexpr TextId TIME_LEFT = 1405 /*剩余时间：%s*/, OVER = 1841 /*活动已结束*/;

    Rule ruleOf(int64_t type, size_t place = 0) const;  // the rule at `place` (from 0) of this type, or an empty one
    void drawHeading(Node& time, Countdown = {.over = OVER, .overAlone = true});
    void showOwnRules() const { g_openRuleText(reader->des, DlgManager::_border); }

    void drawOnHoldings() {
        drawOn<item::MSG_ITEM_UPDATE_RESP, item::MSG_ITEM_DELETE_RESP, player::MSG_PLAYER_UPDATE_RESP>();
    }

    // Calls `done` when the server agrees. Returns false, and sends nothing, while another operation is pending.
    bool operateThen(const Rule&, std::vector<int64_t> param, std::function<void(const Operated&)> done);
    bool isOperating() const { return isPending<activity::MSG_ACTIVITY_OPERATION_REQ>(); }
};

item::Award awardOf(int64_t configid, int64_t count);
Words iconPath(int64_t icon);
std::string_view itemName(int64_t configid);
void drawHolding(Node& image, Node& number, int64_t configid);
void drawItemSlot(Node& slot, const item::Award&);  // its icon; a tap opens the details
void openItemDetails(int64_t configid);             // for a long press on a cell whose tap chooses

// Showcase battles are files, res/report/ID.bin, each an encoded battle::BattleData. An art pack brings them.
void g_playLocalReport(int64_t id);
void offerLocalReport(Node& button, int64_t id);  // hidden where there is no such battle

// A line of a prize pool. drawPoolAndRules shows the lines above the game's rules, in the layout UIActivityEggShow.
struct PoolLine {
    int64_t configid = 0, count = 0, drawn = 0, total = 1;
};

void drawPoolAndRules(Node& layout, std::vector<PoolLine>, const std::string& rules);
