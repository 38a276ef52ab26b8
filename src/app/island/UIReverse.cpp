#include "cache/MazeCache.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/attempts.h"
#include "kit/effect.h"
#include "kit/popups.h"
#include "kit/recharge_entry.h"
#include "kit/rich_text.h"
#include "kit/stand.h"
#include "proto/dimensional.h"
#include "proto/ranking.h"
#include "tables/fight.h"
#include "tables/global_value.h"
#include "tables/island.h"
#include "tables/monster.h"
#include "tables/player.h"
#include "tables/skill.h"

using namespace dimensional;
using ranking::Ranker;

// The dimensional boss. All players of a server fight it together, on three days of the week.
class UIReverse : public UIBase {
    static constexpr int64_t DAMAGE_RANK = 13;
    static constexpr Buying BUYING{.shortText = 312 /*%s不足*/};
    std::optional<MSG_DIMENSIONAL_OPEN_RESP> state;
    std::vector<Ranker> ranker;
    int64_t myrank = 0;
    bool present = isBossTime(g_server_time);

    void onInit() override {
        marloCoins(*this);
        wireControls();
        seedLineup(DIMENSION_BOSS_LINEUP);
        on([this](const MSG_DIMENSIONAL_OPEN_RESP& answer) {
            state = answer;
            drawBoss();
            drawUI();
        });
        on([this](const MSG_DIMENSIONAL_ACK_RESP& answer) {
            if (state) attacked(answer.serversumhurt, state->fightnum - 1);
        });
        refresh();
        drawUI();
    }

    void update() override {
        if (present == isBossTime(g_server_time)) return;
        present = !present;
        if (present) refresh();
        drawUI();
    }

    void refresh() {
        submit(ranking::MSG_RANKING_INFO_REQ{.rank = DAMAGE_RANK},
               [this](const ranking::MSG_RANKING_INFO_RESP& answer) { takeRanking(answer.ranker); });
        submit(MSG_DIMENSIONAL_OPEN_REQ{});
    }

    // All buttons but the first two do nothing until the server has sent the boss's state.
    void wireControls() {
        const auto onceKnown = [this](const char* button, Fn act) {
            nodes[button].onTap([this, act] {
                if (state) act();
            });
        };
        const auto popup = [](const char* name, const Value& args) {
            g_openDlgWithName(name, DlgManager::_window, args);
        };
        const auto whilePresent = [=, this](const char* button, void (UIReverse::*act)()) {
            onceKnown(button, [this, act] {
                if (present)
                    (this->*act)();
                else
                    g_openTips(schedule());
            });
        };
        nodes["Button_explain"].onTap([] { g_openRule(33 /*次元魔王*/); });
        nodes["Button_shop"].onTap([] { g_openDlgWithName("UIReverseShop"); });
        onceKnown("Button_rank", [=, this] {
            popup("UIReverseReward", {{"myrank", myrank}, {"bossindex", state->bossindex}});
        });
        onceKnown("Text_look_hurt",
                  [=, this] { popup("UIReverseRank", std::make_shared<std::vector<Ranker>>(ranker)); });
        onceKnown("Button_reward_show", [=, this] {
            popup("UIReverseHurtReward", {{"hurtsum", state->serversumhurt}});
        });
        onceKnown("Button_bosstips", [=, this] { popup("UIReverseRule", {{"bossindex", state->bossindex}}); });
        whilePresent("Button_fight", &UIReverse::fight);
        whilePresent("Button_raiding", &UIReverse::sweep);
        whilePresent("Button_buy", &UIReverse::offerPurchase);
    }

    RowOf<TAB_BossLevel> boss() const { return g_tab<TAB_BossLevel>(state ? state->bossindex : 0); }
    std::string_view bossName() const { return g_tab<TAB_Monster>(boss()->u_Monster[0][0])->s_Name; }

    Attempts attempts() const {
        if (!state) return {};
        return {state->fightnum, g_getVipCount(BOUGHT_DIMENSION_ATTEMPTS, g_player.vipLv) - state->buynum,
                state->buynum, DIMENSION_BOSS_PRICES};
    }

    static Words hourOf(GlobalValue setting) {
        return {globalValue(setting) < 10 ? "0" : "", globalValue(setting), ":00"};
    }

    std::string schedule() const {
        if (present) return g_getStrById(1286 /*%s将于%s离开*/, {bossName(), hourOf(DIMENSION_BOSS_END_HOUR)});
        const Date now = g_FormatUnixTime2Date(g_server_time);
        const int earliest = now.weekday + (now.hour >= globalValue(DIMENSION_BOSS_START_HOUR));
        const TextId day = earliest <= 2 || earliest > 6 ? 1333 /*周二*/
                           : earliest <= 4               ? 1335 /*周四*/
                                                         : 1337 /*周六*/;
        return g_getStrById(1274 /*%s将于%s %s降临*/,
                            {bossName(), g_getStrById(day), hourOf(DIMENSION_BOSS_START_HOUR)});
    }

    void drawUI() override {
        nodes["Text_boss_name"].setText(state ? Words(bossName()) : g_getStrById(4330 /*次元魔王*/));
        nodes["Text_times"].setText(state ? schedule() : "");
        nodes["Text_frequency"].setText(state ? Words(attempts().left) : "");
        setRich(nodes["Text_cost"], state ? g_getStrById(1143 /*今日还可购买%s次*/, {attempts().buyable}) : "");
        nodes["Button_raiding"].setGrey(!present || !hasFought());
        drawBloodInfo();
    }

    // A player below the end of the ranking may have fought, too.
    bool hasFought() const { return myrank || (state && state->lasthust); }

    void drawBoss() {
        Node& figure = nodes["Panel_hero_model"];
        figure.clear();
        nodes["Image_rift"].setVisible(!present);
        if (present)
            standBody(figure, int64_t(boss()->u_Modeid[0]), .6f);
        else
            loopEffect(figure, int64_t(boss()->u_Modeid[1]), "holdon2").setScale(.6f);
        const List skills = boss()->u_ShowSkill;
        nodes["ListView_skill"].fill(std::vector<int64_t>(skills.begin(), skills.end()), [](Node& cell, int64_t id) {
            const auto skill = g_tab<TAB_Skill>(id);
            cell["Image_skill"].setPicture({"res/icon/Skill/skill_", skill->Icon, ".png"});
            cell.onTap([skill] { openSkill(skill->GroupID, skill->Level); });
        });
    }

    void drawBloodInfo() {
        const int64_t dealt = state ? state->serversumhurt : 0;
        int64_t target = 0;
        for (const TAB_BossLevelReward& row : g_tabSrc<TAB_BossLevelReward>())
            if (target <= dealt) target = row.id * 10000;
        nodes["Text_blood"].setText(state ? progressText(dealt, target) : "");
        nodes["LoadingBar_blood"].setVisible(bool(state)).setPercent(std::min(100., percentOf(dealt, target)));
    }

    void takeRanking(const std::vector<Ranker>& list) {
        ranker = list;
        const auto own =
            std::find_if(list.begin(), list.end(), [](const Ranker& one) { return one.id == g_player.id; });
        if (own != list.end()) myrank = own->index;
        nodes["Text_no"].setVisible(false);
        nodes["ListView_level_rank"].fillCells(3, [this](Node& row, int index) {
            const Ranker* const one = size_t(index) < ranker.size() ? &ranker[size_t(index)] : nullptr;
            row["Image_rank_num"].setPicture({"number_", index + 1, ".png"});
            row["Text_player_name"].setText(one ? one->name : g_getStrById(1272 /*虚位以待*/));
            row["Text_hurt_num"].setText(one ? g_getStrById(1276 /*伤害：%s*/, {g_getBigNumString(one->param)})
                                             : g_getStrById(1272 /*虚位以待*/));
        });
        drawUI();
    }

    std::string offer(TextId text) const {
        return g_getStrById(text, {Attempts::CURRENCY, attempts().price(), state->lasthust});
    }

    void buy() {
        submit(MSG_DIMENSIONAL_BUY_REQ{.count = 1},
               [this] {
                   state->buynum++;
                   MazeCache->MazeData.worldbossCount = ++state->fightnum;
                   drawUI();
               },
               {.costs = true});
    }

    void offerPurchase() {
        offerAttempt(
            *this, attempts(), offer(1289 /*是否花费%s%s购买1次挑战？*/), 887 /*购买次数已用完*/, [this] { buy(); },
            BUYING);
    }

    void fight() {
        if (resumeBattle(FIGHT_TYPE_6002, DIMENSION_BOSS_LINEUP)) return;
        const auto arrange = [this] {
            openScene({{"_type", FIGHT_TYPE_6002},
                       {"bossindex", state->bossindex},
                       {"rightname", bossName()},
                       {"line_type", DIMENSION_BOSS_LINEUP}});
        };
        withAttempt(
            *this, attempts(), offer(2077 /*次数不足，是否花费%s%s购买…*/), 887 /*购买次数已用完*/, [this] { buy(); },
            arrange, BUYING);
    }

    void sweep() {
        if (!hasFought()) return g_showTipsById(637 /*没有伤害记录，不能扫荡*/);
        const auto run = [this] {
            submit(MSG_DIMENSIONAL_AUTO_REQ{.count = 1},
                   [this](const MSG_DIMENSIONAL_AUTO_RESP& answer) { swept(answer); }, {.costs = true});
        };
        if (state->fightnum > 0)
            return confirm(g_getStrById(542 /*扫荡将按%s点伤害结算，是…*/, {state->lasthust}), run, {.rich = true});
        withAttempt(
            *this, attempts(), offer(2072 /*次数不足，是否花费%s%s购买…*/), 887 /*购买次数已用完*/, [this] { buy(); },
            run, BUYING);
    }

    void swept(const MSG_DIMENSIONAL_AUTO_RESP& answer) {
        state->lasthust = answer.lasthust;
        g_openDlgWithName("UIReverseEnd", DlgManager::_window,
                          {{"sweepHurt", true},
                           {"award", std::make_shared<std::vector<item::Award>>(answer.award)},
                           {"rank", answer.rank},
                           {"curhurt", answer.lasthust},
                           {"sumhurt", answer.sumhurt}});
        attacked(answer.serversumhurt, answer.fightnum);
    }

    void attacked(int64_t serversumhurt, int64_t fightnum) {
        state->serversumhurt = serversumhurt;
        state->fightnum = fightnum;
        drawUI();
        refresh();
    }
};
SCREEN(UIReverse)
