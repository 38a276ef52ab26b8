#include <random>

#include "app/ladder/challenge.h"
#include "cache/ZoneCache.h"
#include "cache/fight.h"
#include "frame/frame.h"
#include "frame/week.h"
#include "kit/cooldown.h"
#include "kit/countdown.h"
#include "kit/goods.h"
#include "kit/popups.h"
#include "kit/stand.h"
#include "proto/player.h"
#include "tables/global_value.h"
#include "tables/ladder.h"
#include "tables/local_data.h"

using namespace zone;

// The weekend ladder: five rivals to challenge.
class UIMartialArts : public UIBase {
    static constexpr size_t RIVALS = 5;
    static constexpr TextId CLOSED = 1248 /*天梯在周六、周日开放*/;
    bool isActiveOpen = false;
    const std::vector<int64_t> randomHero = pickBystanders();
    Cooldown refreshing{nodes["Button_refresh"], nodes["Text_refresh"], g_getStrById(247 /*刷新*/)};

    // The heroes that fill the places without a rival.
    static std::vector<int64_t> pickBystanders() {
        std::set<int64_t> listed;
        for (const TAB_RobotHeroTemp& row : g_tabSrc<TAB_RobotHeroTemp>()) listed.insert(row.Heroid);
        std::vector<int64_t> heroes(listed.begin(), listed.end());
        std::shuffle(heroes.begin(), heroes.end(), std::minstd_rand(uint32_t(g_server_time)));
        heroes.resize(RIVALS);
        return heroes;
    }

    void onInit() override {
        openOrClose();
        wireSideScreens();
        wireActions();
        seedLineup(LADDER_LINEUP);
        addReddot(nodes["Button_king"], [] { return ZoneCache->praiseRot(); }, {.dx = -8, .dy = -8});
        addReddot(nodes["Button_log"], [] { return ZoneCache->reddotFightRecord(); }, {.dx = -8, .dy = -8});
        on([this](const MSG_ZONE_ARENA_TARGET_RESP&) { drawHero(); });
        on([this](const MSG_ZONE_ARENA_AUTO_RESP&) { submit(MSG_ZONE_ARENA_TARGET_REQ{}); });  // the player has climbed
        updateRankOn<MSG_ZONE_ARENA_INIT_RESP, MSG_ZONE_ARENA_BUY_RESP, MSG_ZONE_ARENA_BATTLE_RESP,
                     item::MSG_ITEM_UPDATE_RESP, player::MSG_PLAYER_UPDATE_RESP>();
        drawUI();
    }

    void openOrClose() {
        isActiveOpen = isLadderOpen(g_server_time);
        ZoneCache->ZoneChallengePlayer.clear();  // the server offers new rivals for each visit and refuses the old ones
        if (isActiveOpen) submit(MSG_ZONE_ARENA_TARGET_REQ{});
        nodes["Text_finish"].setText(g_getStrById(isActiveOpen ? 823 /*距离结束：*/ : 1689 /*尚未开放*/));
        nodes["Text_finish_time"].setVisible(isActiveOpen);
        countdown(nodes["Text_finish_time"], timeInWeek(g_server_time, weekSecond(8, 0, 0)));
        nodes["Button_challenge"].setGrey(!isActiveOpen);
    }

    void midnightRefresh() override {  // the ladder opens or closes at midnight
        if (isActiveOpen == isLadderOpen(g_server_time)) return;
        openOrClose();
        drawUI();
    }

    template <class... Messages>
    void updateRankOn() {
        (on([this](const Messages&) { updateRank(); }), ...);
    }

    void closeUI() override {
        close();
        if (!g_manager->find("UISeverFightMain")) g_openDlgWithName("UISeverFightMain", DlgManager::_ui);
    }

    void wireSideScreens() {
        for (const auto& [button, screen] : {std::pair{"Button_log", "UIMartialArtsReport"},
                                             {"Button_rewards", "UIMartialArtsReward"},
                                             {"Button_shop", "UIMartialArtsShop"},
                                             {"Button_rank", "UIMartialArtsRank"}})
            nodes[button].onTap([screen = screen] { g_openDlgWithName(screen); });
        nodes["Button_instr"].onTap([] { g_openRule(64 /*跨服天梯*/); });
        nodes["Button_line"].onTap([] { editLineup(LADDER_LINEUP, "UIMartialArts"); });
        nodes["Button_king"].onTap([this] {
            if (ZoneCache->ZoneMaininfo.empty()) return g_showTipsById(660 /*未上榜*/);
            submit(MSG_ZONE_ARENA_INIT_REQ{}, [] { g_openDlgWithName("UIMartialArtsTop"); });
        });
    }

    void wireActions() {
        nodes["Button_refresh"].onTap([this] {
            submit(MSG_ZONE_ARENA_TARGET_REQ{});
            refreshing.start(globalValue(LADDER_REFRESH_PAUSE));
        });
        nodes["Button_challenge"].onTap(whileOpen([] {
            if (ZoneCache->count <= 0) return g_showTipsById(312 /*%s不足*/, {g_getStrById(1543 /*挑战次数*/)});
            g_openDlgWithName("UIMartialArtsBuy");
        }));
        nodes["Button_coins_add"].onTap(whileOpen([] {
            if (ZoneCache->buyCount <= 0) return g_showTipsById(2168 /*今日购买次数已用完*/);
            g_openDlgWithName("UIMartialArtsSure");
        }));
    }

    Fn whileOpen(Fn act) const {
        return [this, act = std::move(act)] {
            if (isActiveOpen)
                act();
            else
                g_showTipsById(CLOSED);
        };
    }

    void drawUI() override {
        updateRank();
        drawHero();
    }

    void updateRank() {
        const ZoneState& zone = *ZoneCache;
        nodes["Text_rankdes_num"].setText(isActiveOpen && zone.myRank ? Words(zone.myRank) : g_getStrById(517 /*无*/));
        nodes["Text_challenge_num"].setText({g_getStrById(1263 /*剩余次数：*/), std::max<int64_t>(zone.count, 0)});
        nodes["Text_residuals"].setText({g_getStrById(526 /*剩余购买次数：*/), zone.buyCount});
        drawHeld(nodes["Image_coinitem"], nodes["Text_coinitem_num"], LADDER_COIN);
    }

    void drawHero() {
        // UISeverFightMain has asked for rivals, too. They aren't shown while those of this visit are pending.
        const bool told = isActiveOpen && !isPending<MSG_ZONE_ARENA_TARGET_REQ>();
        const std::vector<Actor>& rivals = ZoneCache->ZoneChallengePlayer;
        for (size_t index = 0; index < RIVALS; index++) {
            Node& panel = nodes[{"Panel_hero_", index + 1}];
            const bool taken = told && index < rivals.size();
            panel["Panel_show"].setVisible(isActiveOpen);
            panel["Panel_no_open"].setVisible(!isActiveOpen);
            panel["Button_fight"].setGrey(!taken);
            if (taken)
                drawRival(panel, rivals[index]);
            else
                drawBystander(panel, randomHero[index]);
        }
    }

    static constexpr float FIGURE_SCALE = .26f;

    void drawRival(Node& panel, const Actor& rival) {
        stand(panel["Panel_hero_hold"], rival.modelid, FIGURE_SCALE);
        panel["Text_hero_lv"].setText(g_getStrById(1293 /*第%s名*/, {rival.rank}));
        panel["Text_hero_name"].setText(rival.name);
        panel["Text_hero_fight"].setText(rival.power);
        panel["Button_fight"].onTap([this, rival] { challengeOnLadder(*this, rival); });
        panel["Panel_hero_hold"].onTap([rival] {
            g_openDlgWithName("UIMartialArtsChallenge", DlgManager::_window,
                              {{"rival", std::make_shared<Actor>(rival)}});
        });
    }

    void drawBystander(Node& panel, int64_t hero) {
        if (isPending<MSG_ZONE_ARENA_TARGET_REQ>())
            panel["Panel_hero_hold"].clear();  // a rival may take this place
        else
            standBody(panel["Panel_hero_hold"], getHeroBaseInfo(hero)->RoleShapesID, FIGURE_SCALE);
        panel["Text_hero_lv"].setText(g_getStrById(624 /*未上榜*/));
        panel["Text_hero_name"].setText(g_getStrById(620 /*虚位以待*/));
        panel["Text_hero_fight"].setText("");
        for (const char* tapped : {"Button_fight", "Panel_hero_hold"}) panel[tapped].onTap(whileOpen([] {}));
    }
};
SCREEN(UIMartialArts)
