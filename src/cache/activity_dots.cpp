// The red dots of activities. They show where the player can claim something.
#include <algorithm>

#include "cache/ActivityCache.h"
#include "cache/CompetitionCache.h"
#include "cache/RechargeCache.h"
#include "cache/TrainingCache.h"
#include "cache/account.h"
#include "cache/activity_rules.h"
#include "cache/card_board.h"
#include "cache/held.h"
#include "cache/player.h"
#include "frame/game_user_default.h"
#include "frame/numbers.h"
#include "frame/texts.h"
#include "frame/time.h"
#include "tables/global_value.h"
#include "tables/player.h"

using namespace activity;

RedDot markerOf(std::string screen, std::string widget, std::string clickArg) {
    return {.clickArg = std::move(clickArg), .screen = std::move(screen), .widget = std::move(widget)};
}

std::string tabKey(const ActivityRecord& record) { return Words{record.activityid, record.picture}.text; }

template <class List, class Wanted>
static bool any(const List& list, Wanted wanted) {
    return std::any_of(list.begin(), list.end(), wanted);
}

static bool affordable(const Rule& rule) {
    return !rule.cost.empty() && heldOf(rule.cost[0].configid) >= rule.cost[0].count;
}

static bool canExchange(const Rule& rule) {
    return rule.ruletype == EXCHANGE_1023 && conditionOf(rule) > rule.progress && affordable(rule);
}

static bool isFreeGift(const Rule& rule) { return rule.ruletype == GIFT_1002 && !claimed(rule); }

static bool isFreeOffer(const Rule& rule) {
    return rule.ruletype == SEVENDAY_1034 && conditionOf(rule, offer::PRICE) == 0 && !claimed(rule);
}

static RedDot tabOf(const char* category, const ActivityRecord& record) {
    return markerOf(category, "Button_crossing", tabKey(record));
}

static bool unseenOnBar(const char* page) {
    const CityActivityBar* const bar = cityActivityBar();
    const std::string button = bar ? bar->getButtonByActui(page) : "";
    return !button.empty() && !markerOf("UICityActivity", button).seenThisLogin();
}

static bool reddotRuleHaneler(const ActivityRecord& record, const RedDot& dot) {
    return g_server_time >= record.endtime && !dot.seenThisLogin();
}

static bool reddotFaRulegmdata(const ActivityRecord& record) {
    return !record.rule.empty() && heldOf(firstOf(record.rule[0].cost).configid) > 0 &&
           g_server_time > record.endtime && !tabOf("UIActivityTitle", record).seenThisLogin();
}

static bool reddotActivityid6002(const MSG_ACTIVITY_MAKEWISH_RESP& wishes) {
    return wishes.wishstatus == 1 && any(wishes.list, [&](const MakeWishData& wish) {
               return wish.status == 0 && heldOf(wishes.itemid) >= wish.needcount;
           });
}

static bool reddotActivityid1029(const Rule& rule) {
    using namespace battlePass;
    const int64_t group = conditionOf(rule, GROUP);
    const bool mission = group == Daily || group == Weekly ||
                         (group == Others && rule.ruletype != RULE_1040 && rule.ruletype != RULE_1035);
    return mission && claimable(rule);
}

static bool reddotActivityid1030(const ActivityRecord& record) {
    const Rule* const flips = record.firstRule(cardBoard::FLIP_ITEM);
    return (flips && heldOf(conditionOf(*flips, cardBoard::ITEM)) > 0) ||
           any(record.rule, [](const Rule& rule) { return rule.ruletype < cardBoard::FIRST_OWN && claimable(rule); });
}

static bool liftCard(const ActivityRecord& record) {
    const auto last = [&](int64_t type) -> const Rule& { return orEmpty(record.lastRule(type)); };
    if (g_player.vipLv < conditionOf(last(VIP_4012)) || g_player.lv < conditionOf(last(LEVEL_4004))) return false;
    return isFreeGift(last(GIFT_1002)) || (last(RULE_1035).progress > 0 && last(STORE_9008).progress > 0);
}

// The dot is visible until the page stores "false_" with the end time of the current run.
static bool reddotActivityid1055(const ActivityRecord& record) {
    const std::string key = Words{"UIActivityTitlePrivate_Button_crossing", tabKey(record), "_", g_player.id}.text;
    const std::string flag = GameUserDefault::getString(key), unseen = Words{"true_", record.endtime}.text;
    if (flag == Words{"false_", record.endtime}.text) return false;
    if (flag != unseen) GameUserDefault::setString(key, unseen);
    return true;
}

static bool canWish(const ActivityRecord& record) {  // enough rewards can be chosen
    return std::count_if(record.rule.begin(), record.rule.end(), wishBoard::isMet) >=
           int64_t(record.rulesOf(wishBoard::PLACE).size());
}

static bool reddotMonthCards(const ActivityState& state) {
    for (const int64_t picture : {1, 2}) {
        const ActivityPtr card = state.getGmdataByPicidAndActid(activities::MonthCards, picture);
        if (!card) return false;
        if (any(card->rule, [](const Rule& rule) {
                return claimable(rule) && rule.ruletype != RULE_1033 && rule.ruletype != RULE_1001;
            }))
            return true;
    }
    return false;
}

static bool reddotLinkedSteps(const ActivityRecord& record) {
    int64_t unlocked = 0;
    for (const Rule& rule : record.rule) {
        const int64_t unlocking = conditionOf(rule, growthPacks::UNLOCKED_BY);
        if (unlocking <= 0) continue;
        if (isFreeGift(rule)) return true;
        unlocked += reached(orEmpty(record.ruleAt(unlocking)));
    }
    const std::string key = Words{"actopen1051_", g_player.id}.text, seen = GameUserDefault::getString(key);
    if (seen.empty()) GameUserDefault::setString(key, std::to_string(unlocked));
    return !seen.empty() && seen != std::to_string(unlocked);
}

// `place` is the rule's index in the record, from 0.
static bool ruleWaits(const ActivityRecord& record, const Rule& rule, size_t place) {
    const int64_t type = rule.ruletype;
    const auto at = [&](size_t n) { return conditionOf(rule, n); };
    const bool dayOpen = rule.subid <= record.openday;
    switch (record.activityid) {
        case activities::Carnival:
            return dayOpen && (type == SEVENDAY_1034 ? isFreeOffer(rule) : claimable(rule));
        case activities::LevelGifts:
            return copiesLeft(rule) && claimable(rule);
        case activities::GrowthFund:
            return dayOpen && claimable(rule) && type != RULE_1035;
        case activities::HeroVisit:
            return place >= 2 && dayOpen && claimable(rule);
        case activities::LuckyLoot:
            return type == lootWheel::DRAW ? heldOf(at(lootWheel::ITEM)) > 0 : claimable(rule);
        case activities::Posters:
        case activities::WeekCards:
        case activities::FestivalOpening:
            return false;
        case activities::SkinPuzzle:
            return (type == BOX_1058 && claimable(rule)) ||
                   (type == EXCHANGE_1023 && affordable(rule) && !claimed(rule));
        case activities::PrizeTower:
            if (type != prizeTower::DRAW) return false;
            if (g_server_time >= record.endtime) return heldOf(prizeTower::SHOP_COIN) > 0;
            return heldOf(at(prizeTower::ITEM)) >= at(prizeTower::PRICE) && at(prizeTower::PRICE_OF_FIVE);
        case activities::ArtifactLottery:
            return type == prizeLottery::DRAW && at(prizeLottery::DRAWS) == 1 &&
                   heldOf(at(prizeLottery::ITEM)) >= at(prizeLottery::PRICE);
        case activities::ArtifactBoard:
            return type == diceBoard::DIE && rule.progress > 0;
        case activities::WishSummon:
            return type == wishSummon::DRAW && heldOf(at(wishSummon::DRAW_ITEM)) > 0;
        case activities::WishBoard:
            return type == wishBoard::WISH && rule.progress == 0 && canWish(record);
        case activities::WishPacks:
            return type == RULE_1061 && claimable(rule);
        case activities::HeroCollection:
            return claimable(rule) && g_player.vipLv >= at(heroCollection::VIP_LEVEL) &&
                   !heroCollection::followsUnfinished(record, rule.subid);
    }
    return claimable(rule);
}

static bool walkRules(const ActivityState& state, const ActivityRecord& record, const RedDot& dot) {
    for (size_t place = 0; place < record.rule.size(); place++) {
        const Rule& rule = record.rule[place];
        if (place == 0 && rule.ruletype == SPOTGOLD_9999) return reddotRuleHaneler(record, dot);
        if (rule.condition.empty()) return false;
        if (record.activityid == activities::Offers && record.picture == 1)
            return RechargeCache->vipRedDot() || isFreeGift(rule) || state.vipDayReddot() || state.reddotDailyRedDot();
        if (record.activityid == activities::StageFund || record.activityid == activities::SeasonFund)
            return state.allAcFundPush(record.activityid, record.picture);
        if (ruleWaits(record, rule, place)) return true;
    }
    return false;
}

template <class Considered>
static bool carnivalDayWaits(const ActivityState& state, const RedDot& dot, Considered considered) {
    const ActivityPtr record = state.record(dot.args["gmid"].toInt());
    const int64_t day = dot.args["subid"].toInt();
    if (!record || !state.getActivityOpen(record->activityid, record->picture)) return false;
    for (const Rule& rule : record->rule) {
        if (rule.subid != day || !considered(rule.ruletype)) continue;
        if (&rule == &record->rule[0] && rule.ruletype == SPOTGOLD_9999) return reddotRuleHaneler(*record, dot);
        if (rule.ruletype == SEVENDAY_1034 ? isFreeOffer(rule) : claimable(rule)) return true;
    }
    return false;
}

static bool fundWaits(const ActivityRecord& fund) {
    const bool bought = orEmpty(fund.lastRule(RULE_1035)).progress > 0;
    return any(fund.rule, [=](const Rule& rule) {
        return isFundStep(rule) && reached(rule) && (rule.rewardstatus == 0 || (rule.rewardstatus == 1 && bought));
    });
}

bool ActivityState::reddotEachActRewards(const RedDot& dot) const {
    const auto waits = [&](const ActivityRecord& one) {
        return one.sinfo ? getActivityOpen(one.activityid, one.picture) && reddotSgmdata(one)
                         : reddotEachGmdata(one, dot);
    };
    if (dot.args.has("gmid")) {
        const ActivityPtr one = record(dot.args["gmid"].toInt());
        return one && waits(*one);
    }
    const int64_t outside = dot.args["outside"].toInt();
    return any(datacaches, [&](const auto& entry) {
        return entry.second->outside == outside && isLive(*entry.second) && waits(*entry.second);
    });
}

bool ActivityState::reddotEachGmdata(const ActivityRecord& one, const RedDot& dot) const {
    if (!getActivityOpen(one.activityid, one.picture)) return false;
    const auto is = [&](int64_t kind, int64_t picture = 0) {
        return one.activityid == kind && (!picture || one.picture == picture);
    };
    if (is(activities::IdleFestival)) return reddotFaRulegmdata(one);
    if (is(activities::MonthCards)) return reddotMonthCards(*this);
    if (is(activities::FirstRecharge))
        return any(one.rule, [&](const Rule& rule) {
            return rule.subid <= one.openday && claimable(rule) && rule.ruletype != RULE_1033;
        });
    if (is(activities::DailyRecharge, 2)) return any(one.rule, claimable);
    if (is(activities::Packs)) return any(one.rule, isFreeGift);
    if (is(activities::Offers, 3)) return any(one.rule, canExchange) && unseenOnBar("UIActivityLimiteSpecial");
    if (is(activities::BattlePass)) return any(one.rule, reddotActivityid1029);
    if (is(activities::CardFlip)) return reddotActivityid1030(one);
    if (is(activities::HeroReturn)) return !tabOf("UIWelfareTitle", one).seenToday();
    if (is(activities::GrowthPath)) return reddotLinkedSteps(one);
    if (is(activities::LifetimeCard, 1)) return liftCard(one);
    if (is(activities::VipRecharge))
        return any(one.rule, [](const Rule& rule) {
            return rule.ruletype != VIP_4012 && rule.ruletype != SETTING_9015 && claimable(rule);
        });
    if (is(activities::ChosenPacks, 1)) return reddotActivityid1055(one);
    if (is(activities::NewYearWish)) return reddotActivityid6002(wishData);
    return walkRules(*this, one, dot);
}

bool ActivityState::reddotSgmdata(const ActivityRecord& one) const {
    constexpr int64_t SETTLING = 3600;
    switch (one.activityid) {
        case activities::AwakeningTrial: {
            const int64_t boss = TrainingCache->TrainingCacheData.bossindex;
            return boss >= 1 && boss <= 3 && unseenOnBar("UIActivityTitleTrial");
        }
        case activities::NewYearWish:
            return reddotActivityid6002(wishData);
        case activities::Divination:
            return heldOf(divinationData.costitemid) > 0 && !tabOf("UIWelfareTitle", one).seenThisLogin();
        case activities::LimitedSummon: {
            int64_t place = 0;
            for (const LimitBoxData& box : summonData.bostlist)
                if (!g_isFinishByIndex(summonData.boxstatus, ++place) && summonData.totalsummoncount >= box.score)
                    return true;
            return summonData.free == 1;
        }
        case activities::BargainFund:
            return any(bargainFund.list, [](const BargainFund& fund) {
                return any(fund.reward,
                           [&](const BargainFundReward& day) { return day.status != 1 && day.day <= fund.day; });
            });
        case activities::ServerTrial: {
            const auto waits = [this](const TrialBox& box) {
                return !g_isFinishByIndex(trialData.boxmark, box.pos) && trialData.totalcount >= box.score;
            };
            return any(trialData.boxlist, waits) ||
                   (trialData.count > trialData.remaincount && g_server_time + SETTLING < one.endtime);
        }
        case activities::AllHeroArena:
            return allHero();
    }
    return false;
}

bool ActivityState::reddotClassify(const RedDot& dot) const {
    const List types = g_tab<TAB_ActivityClassify>(dot.args["classify"].toInt())->u_Type;
    return carnivalDayWaits(*this, dot, [&](int64_t type) { return any(types, [=](int64_t t) { return t == type; }); });
}

bool ActivityState::reddotSubidParty(const RedDot& dot) const {
    return carnivalDayWaits(*this, dot, [](int64_t type) { return type != RULE_1024; });
}

// --- for the buttons of other features -------------------------------------------------------------------------------
bool ActivityState::vipDayReddot() const {
    const auto waits = [](const VipGift& gift) { return gift.vipid <= g_player.vipLv && gift.status == 0; };
    if (RechargeCache->vipgiftlist.empty()) return false;
    if (hasSmallMonthCard() && any(RechargeCache->vipgiftlist, waits)) return true;
    return !markerOf("UIRechargeTitle", "Button_vip").seenThisLogin() &&
           any(g_tabSrc<TAB_VipPrivilege>(), [&](const TAB_VipPrivilege& level) {
               const VipGift* const gift = RechargeCache->vipGift(RechargeState::WEEKLY_GIFT, level.Vip);
               return gift && waits(*gift);
           });
}

bool ActivityState::reddotDailyRedDot() const {
    if (g_player.lv < globalValue(RECHARGE_LEVEL)) return false;
    const bool gift = any(datacaches, [this](const auto& entry) {
        return entry.second->activityid == activities::Offers && isLive(*entry.second) &&
               any(entry.second->rule, isFreeGift);
    });
    return gift || RechargeCache->reddotPrivilegeGift();
}

bool ActivityState::reddotActivityidExtraCall() const {
    const ActivityPtr gifts = getGmdataByPicidAndActid(activities::Offers, 2);
    return gifts && getActivityDesp(activities::Offers, 2)->LvOpen <= g_player.lv && any(gifts->rule, canExchange) &&
           !markerOf("UICall", "Button_gift").seenThisLogin();
}

bool ActivityState::allHerocount() const { return !CompetitionCache->isOver() && CompetitionCache->count > 0; }

bool ActivityState::allHeroBox() const {
    return !CompetitionCache->isOver() && anyClaimable(CompetitionCache->tasks());
}

bool ActivityState::allHero() const { return allHerocount() || allHeroBox() || CompetitionCache->changeRed(); }

bool ActivityState::AcFundPush(int64_t activityid, int64_t picture) const {
    const ActivityPtr fund = getGmdataByPicidAndActid(activityid, picture);
    return fund && fundWaits(*fund);
}

bool ActivityState::allAcFundPush(int64_t activityid, int64_t picture) const {
    const ActivityPtr fund = getGmdataByPicidAndActid(activityid, picture);
    return fund && any(datacaches, [&](const auto& entry) {
               return entry.second->activityname == fund->activityname && fundWaits(*entry.second);
           });
}

bool ActivityState::dowloadReward() const {
    const size_t packs = g_dowload_small_net_data["downurls"].size();
    return !g_player.loadrewarded && packs && GameUserDefault::getString(Words{"is_compressed", packs}.text) == "ok";
}
