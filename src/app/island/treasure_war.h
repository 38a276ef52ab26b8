#pragma once
#include "cache/TreasureCache.h"
#include "frame/frame.h"
#include "kit/statistics.h"
#include "proto/battle.h"
#include "tables/treasure.h"

// What the screens of the treasure war share.
constexpr RuleId WAR_RULE = 72 /*宝具之战*/;

void openWarStage(int64_t stage);
void drawWarAttempts(UIBase&);  // Text_item_num, Text_num and Button_add
// Runs `act` if an attempt is left. Otherwise asks with the text `offer` whether to buy one, and runs `act` afterwards.
void withWarAttempt(UIBase&, TextId offer, Fn act);
void claimStarBox(int64_t stage, int64_t pos);

Statistics warStatistics(const battle::BattleData&, const TAB_TreasureLevel&);

// The record of a challenge, as the battle scene hands it to the result: stage, level, award, startype, createtime,
// thefirst and datalist, its battles.
Value sampleWarRecord();
