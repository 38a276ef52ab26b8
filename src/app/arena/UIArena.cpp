#include "app/arena/arena_ranks.h"
#include "app/arena/challenge.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "frame/game_user_default.h"
#include "kit/amount.h"
#include "kit/bands.h"
#include "kit/cooldown.h"
#include "kit/countdown.h"
#include "kit/follow.h"
#include "kit/goals.h"
#include "kit/items.h"
#include "kit/popups.h"
#include "kit/recharge_entry.h"
#include "kit/rewards.h"
#include "proto/turntable.h"
#include "tables/competition.h"

using namespace arena;

// The ranked arena: rivals to challenge, the ranking, and the daily and the season's rewards. In the marlo edition the
// last three open above the rivals.
class UIArena : public UIBase {
    enum Page { Rivals = 1, Ranks, DailyRewards, SeasonRewards };

    const std::string skipKey = Words{g_player.id, "arenajumpFight"}.text;    // "1" or "0" once skipping was offered
    const std::string watchKey = Words{g_player.id, "arenawatchFight"}.text;  // "1": he watches though he may skip
    int selectPage = Rivals;
    bool isJumpFight = false;
    bool showsSeason = false;  // marlo: the page of the daily rewards shows those of the season
    ArenaRanks ranks{*this, nodes["Panel_ranks_holder"]};
    Cooldown refreshing{nodes["Button_refresh"], nodes["Text_refresh"], g_getStrById(247 /*刷新*/)};

    void onInit() override {
        _args.ignore("selectPage");
        for (const char* holder : {"Panel_daily_holder", "Panel_season_holder"})
            nodes[holder].add(widgetFrom("res/ccs/ArenaPages.csb", "Panel_rewards"));
        for (int page = Rivals; page <= SeasonRewards; page++)
            nodes[{"Button_arena_", page}].onTap([this, page] { changeType(page); });
        if (marlo()) wireOverlays();
        wireButtons();
        listen();
        addReddot(nodes["Button_challengerecord"], [] { return ArenaCache->attacked(); });
        readSkipChoice();
        seedLineup(ARENA_LINEUP);
        changeType(Rivals);
        if (!ArenaCache->starTime) send(MSG_ARENA_INIT_REQ{});  // not asked at login: the player's level was too low
        if (ArenaCache->ArenaRank.empty()) send(MSG_ARENA_RANK_TARGET_REQ{});
        send(MSG_ARENA_RANK_LIST_REQ{});
    }

    void wireButtons() {
        nodes["Button_place"].onTap([] { g_openDlgWithName("UIArenaMain", DlgManager::_ui); });
        nodes["Button_challengerecord"].onTap([] { g_openDlgWithName("UIArenaVideo"); });
        nodes["Button_defenline"].onTap([this] { editLineup(ARENA_LINEUP, name(), selectPage); });
        nodes["Button_sportinggoods"].onTap([] { openMall(Mall::Arena); });
        nodes["Button_add"].onTap([] {
            g_openDlgWithName("UIArenaBuy", DlgManager::_window, {{"buyid", ARENA_TICKET}});
        });
        nodes["CheckBox_jump"].onChecked([this](bool) { switchSkipping(); });
        nodes["Button_refresh"].onTap([this] {
            if (refreshing.running()) return;
            refreshing.start(3);
            send(MSG_ARENA_RANK_TARGET_REQ{});
        });
    }

    void wireOverlays() {
        marloCoins(*this);
        for (const char* backdrop : {"Panel_close_rank", "Panel_close_reward", "Panel_close_season"})
            nodes[backdrop].onTap([this] { changeType(Rivals); });
        nodes["Button_daily"].onTap([this] {
            showsSeason = false;
            drawUI();
        });
        nodes["Button_race"].onTap([this] {
            showsSeason = true;
            drawUI();
        });
    }

    void listen() {
        drawOn<MSG_ARENA_INIT_RESP, MSG_ARENA_RANK_TARGET_RESP, MSG_ARENA_RANK_LIST_RESP, MSG_ARENA_RANK_BEATTACK_RESP,
               MSG_ARENA_RANK_PRAISE_RESP>();
        on([this](const MSG_ARENA_RANK_CHALLENGE_RESP&) {
            send(MSG_ARENA_RANK_LIST_REQ{});
            send(MSG_ARENA_INIT_REQ{});
            drawUI();
        });
        on([this](const MSG_ARENA_RANK_LOOK_RESP& answer) {
            const auto rival = std::make_shared<MSG_ARENA_RANK_LOOK_RESP>(answer);
            g_openDlgWithName("UIArenaInfor", DlgManager::_ui, {{"rival", rival}, {"skips", isJumpFight}});
        });
        on([](const turntable::MSG_TURNTABLE_GETBOXREWARD_RESP& answer) { g_award(answer.award); });
    }

    void midnightRefresh() override {
        readSkipChoice();
        drawUI();
        send(MSG_ARENA_RANK_LIST_REQ{});
    }

    void closeUI() override {
        close();
        if (!marlo()) g_openDlgWithName("UIArenaMain", DlgManager::_ui);
    }

    void changeType(int page) {
        selectPage = page;
        drawUI();
    }

    void drawUI() override {
        for (int page = Rivals; page <= SeasonRewards; page++) {
            nodes[{"Button_arena_", page}].setBright(page != (marlo() ? Rivals : selectPage));
            nodes[{"Panel_arena_", page}].setVisible(page == selectPage || (marlo() && page == Rivals));
        }
        drawStatus();
        if (selectPage == Rivals || marlo()) {
            drawRivals();
            drawAttackBoxes();
        }
        if (selectPage == Ranks) ranks.draw();
        if (selectPage == DailyRewards) drawDailyPage();
        if (selectPage == SeasonRewards) drawRewards(nodes["Panel_season_holder"], true);
    }

    void drawStatus() {
        showHeld(nodes["Text_cost_coin"], ARENA_TICKET);
        nodes["Text_my_integral"].setText(captioned(g_getStrById(249 /*积分*/), ArenaCache->myScore));
        nodes["Text_my_rank"].setText(captioned(g_getStrById(477 /*排名*/), ArenaCache->myRank));
        countdown(nodes["Text_over_time"], ArenaCache->dayOfWeek(7));
        if (marlo()) nodes["Text_fight"].setText(g_player.fightpower);
    }

    // --- challenges ---

    void drawRivals() {
        nodes["CheckBox_jump"].setChecked(isJumpFight);
        nodes["ListView_rivals_show"].fill(ArenaCache->ArenaRank, [this](Node& row, const Rodeo& rival, int index) {
            drawRival(row, rival, index + 1);
        });
    }

    void drawRival(Node& row, const Rodeo& rival, int number) {
        drawPlayer(row, readPlayer(rival), [this, id = rival.playerid] {
            if (!g_is_ios_check) submit(MSG_ARENA_RANK_LOOK_REQ{.playerid = id});
        });
        row["Text_power"].setColor(g_player.fightpower >= rival.power ? Color{63, 51, 36} : Color{255, 96, 96});
        row["Text_integral"].setText(captioned(g_getStrById(249 /*积分*/), rival.score));
        const bool free = ArenaCache->freeChallenges() > 0;
        Node& button = *row.role("free");
        button.name = Words{"Button_free_challenge_", number}.text;
        button.setVisible(free).onTap([this, rival, number] { challenge(rival, number == 1); });
        row["Button_cost_challenge"].setVisible(!free).onTap([this, rival] { challenge(rival, false); });
    }

    void challenge(const Rodeo& rival, bool guided) {
        if (g_manager->isHastyTap() || !mayChallenge()) return;
        if (guided) g_checkWeakGuideOver(name());
        challengeInArena(rival, isJumpFight);
    }

    std::string skipChoice() const {
        const std::string stored = GameUserDefault::getString(skipKey);
        return stored.empty() && ArenaCache->battlejump == 1 ? "1" : stored;
    }

    void readSkipChoice() {
        const std::string choice = skipChoice();
        if (!choice.empty()) GameUserDefault::setString(skipKey, choice);
        isJumpFight = choice.empty()
                          ? g_player.rank_atk_count >= ATTACKS_TO_SKIP && GameUserDefault::getString(watchKey).empty()
                          : choice == "1";
    }

    void switchSkipping() {
        const bool chosen = !skipChoice().empty();
        if (!chosen && g_player.rank_atk_count < ATTACKS_TO_SKIP) {
            g_showTipsById(1105 /*挑战满20次后可跳过战斗*/);
            return drawUI();
        }
        isJumpFight = !isJumpFight;
        if (chosen)
            GameUserDefault::setString(skipKey, isJumpFight ? "1" : "0");
        else
            GameUserDefault::setString(watchKey, isJumpFight ? "" : "1");
        nodes["CheckBox_jump"].setChecked(isJumpFight);
    }

    void drawAttackBoxes() {
        std::vector<Goal> boxes = ArenaCache->boxes();
        const List drops = g_tab<TAB_QualifyingReward>(1)->u_TimeReward;
        for (Goal& box : boxes) box.rewards = dropRewards(drops[size_t(box.key - 1)][1]);
        nodes["Text_coll_box_num"].setText(g_getStrById(825 /*本周挑战%s次*/, {g_player.rank_atk_count}));
        drawBoxes(*this, boxes, [this](const Goal& box) {
            submit(MSG_ARENA_RANK_REWARD_REQ{.index = box.key}, [this](const MSG_ARENA_RANK_REWARD_RESP& answer) {
                g_award(answer.award);
                drawUI();
            });
        });
    }

    // --- rewards ---

    void drawDailyPage() {
        drawRewards(nodes["Panel_daily_holder"], showsSeason);
        if (!marlo()) return;
        nodes["Button_daily"].setBright(showsSeason);
        nodes["Button_race"].setBright(!showsSeason);
        nodes["Text_17"].setText(g_getStrById(showsSeason ? 2398 /*赛季奖励*/ : 2397 /*每日奖励*/));
    }

    static void drawRewards(Node& page, bool season) {
        const auto rewards = g_tab<TAB_QualifyingReward>(1);
        std::vector<Band> bands;
        for (const List band : season ? rewards->u_EndReward : rewards->u_EveryDayReward)
            bands.push_back({band[0], band[1], dropRewards(band[2])});
        drawBands(page, bands, ArenaCache->myRank);
        const Band* const own = bandOf(bands, ArenaCache->myRank);
        if (ArenaCache->myRank && !own) page.role("ownPlace")->setText(ArenaCache->myRank);
        page["Text_no_reward"].setVisible(own && own->rewards.empty());
        page["Text_notice"].setVisible(!season);
        countdown(page["Text_remaintime"].setVisible(season), ArenaCache->dayOfWeek(7), {.text = 830 /*距离结算：*/});
    }
};
SCREEN(UIArena)
