#include "app/adventure/invasion.h"
#include "app/adventure/invasion_tile.h"
#include "cache/FightCache.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "frame/game_user_default.h"
#include "kit/countdown.h"
#include "kit/effect.h"
#include "kit/items.h"
#include "kit/popups.h"
#include "platform/widgets/particles.h"
#include "tables/fight.h"

using namespace invasion;
using namespace planewar;

// The map of the otherworld invasion. Its cells open popups in which the player chooses. Battles are started here.
class UIChampion : public UIBase, public InvasionMap {
    static constexpr int64_t CHEST = 69, PORTAL = 71, CRUMBLING = 74;  // effects
    static constexpr double SUSPENSE = .8;  // before a battle, and before a relic appears after it
    std::map<int64_t, Node*> panels;        // by location
    int64_t resetsAt = 0;
    bool battleComes = false;

    static bool standsAtExit() { return cellAt(EXIT).status == gs_occ; }

    void onInit() override {
        wireButtons();
        layRoad();
        loopEffect(nodes["Panel_ground_effect"], 70);
        on([this](const MSG_PLANEWAR_OPEN_RESP& answer) { takeMap(answer); });
        on([this](const MSG_PLANEWAR_UPDATE_GRID_RESP& push) {
            for (const Grid& changed : push.grid) showChange(changed.location);
            drawExit();
        });
        on([this](const MSG_PLANEWAR_SELETE_RESP& answer) {
            if (answer.data.round.empty())
                drawHeader();
            else
                showBattle();
        });
        on([this](const MSG_PLANEWAR_NEXTLAYER_RESP&) { askForMap(); });
        drawOn<player::MSG_PLAYER_CHANGE_APPEARANCE_RESP>();
        GameUserDefault::setString("planewar_reddot", "false");
        drawUI();
        askForMap();
    }

    void wireButtons() {
        nodes["Button_revive"].onTap([] { g_openDlgWithName("UIChampionRevive"); });
        nodes["Button_hero"].onTap([] { g_openDlgWithName("UIChampionSpriteBag"); });
        nodes["Button_equip"].onTap([] { g_openDlgWithName("UIChampionBag"); });
        nodes["Button_shop"].onTap([] { openMall(Mall::Planes); });
        nodes["Button_help"].onTap([] { g_openRule(19 /*异度入侵*/); });
        nodes["Panel_over"].onTap([this] { getBossReward(); });
    }

    void layRoad() {
        constexpr Point ORIGIN{250, 24}, STEP{108, 158};
        for (int64_t location = START; location <= EXIT; location++) {
            const Spot spot = spotOf(location);
            Node& holder = nodes["Panel_road"].add(nodes["Panel_holder"].clone(), EXIT - spot.row);
            holder.name = Words{"Panel_lattice", location}.text;
            holder.setPosition(ORIGIN.x + STEP.x * float(spot.column), ORIGIN.y + STEP.y * float(spot.row));
            holder["Panel_respond"].onTap([this, location] { touchPanel(location); });
            panels[location] = &holder;
        }
    }

    void askForMap() { submit(MSG_PLANEWAR_OPEN_REQ{}); }

    void takeMap(const MSG_PLANEWAR_OPEN_RESP& answer) {
        resetsAt = g_server_time + answer.resettime;
        drawUI();
        if (answer.layer == 1 && cellAt(START).status == gs_occ) send(lineup::MSG_LINEUP_LIST_REQ{});
    }

    // --- drawing ---

    void drawUI() override {
        for (const auto& [location, holder] : panels) drawCell(location, 0);
        drawExit();
        drawHeader();
    }

    void drawCell(int64_t location, double scrollSeconds) {
        drawTile((*panels[location])["Panel_pos"], cellAt(location));
        if (cellAt(location).status != gs_occ) return;
        const double climbed = percentOf(spotOf(location).row, spotOf(EXIT).row - 2);
        nodes["ListView_road"].scrollTo(std::max(100 - climbed, 0.), scrollSeconds);
    }

    void showChange(int64_t location) {
        if (!panels.count(location)) return;
        const Grid& cell = cellAt(location);
        if (cell.status == gs_select && cell.gtype == gt_relics)
            return delayFunc([this, location] { drawCell(location, 0); }, SUSPENSE);
        if (cell.status == gs_out && (*panels[location])["Panel_pos"].visible())
            playEffect(*panels[location], CRUMBLING);
        drawCell(location, .4);
    }

    void update() override {  // fades cells out before the heading would cut them off
        constexpr float CELL_HEIGHT = 154, FADE = 24;
        const Node& view = nodes["ListView_road"];
        const float edge = nodes["Panel_road"].fromStage(view.toStage({0, view.size().height})).y;
        for (const auto& [location, holder] : panels)
            holder->setOpacity(std::clamp((edge - holder->position().y - CELL_HEIGHT) / FADE, 0.f, 1.f));
    }

    void drawExit() {
        Node& prize = nodes["Panel_over2"];
        prize.clear();
        if (!standsAtExit()) return;
        if (!PlanewarCache->bosreward)
            loopEffect(prize, CHEST);
        else if (PlanewarCache->layer < EASY_LAYER)
            loopEffect(prize, PORTAL);
    }

    void drawHeader() {
        const int64_t layer = PlanewarCache->layer;
        const auto maps = g_tabSrc<TAB_ConquerMap>([layer](const TAB_ConquerMap& row) { return row.Layer == layer; });
        nodes["Text_title_name"].setText(maps.empty() ? g_getStrById(360 /*第%s层*/, {std::max<int64_t>(layer, 1)})
                                                      : std::string(maps[0]->s_Show));
        if (resetsAt) countdown(nodes["Text_time"], resetsAt, {.ended = [this] { askForMap(); }});
        nodes["Image_wargold"].setPicture({"res/icon/Item/item_", g_tab<TAB_Item>(GOLD)->Icon, ".png"});
        nodes["Image_coin"].setPicture({"res/icon/Item/item_", g_tab<TAB_Item>(INVASION_BADGES)->Icon, ".png"});
        nodes["Text_wargold"].setText(g_getBigNumString(PlanewarCache->item_1));
        nodes["Text_coin"].setText(g_getBigNumString(PlanewarCache->item_2));
    }

    // --- choices ---

    void touchPanel(int64_t location) {
        if (battleComes || g_isPending<MSG_PLANEWAR_SELETE_REQ>()) return;  // the cells are about to change
        const Grid& cell = cellAt(location);
        if (cell.status != gs_select && cell.status != gs_show) return;
        const auto open = [](const char* popup, Value cell) {
            g_openDlgWithName(popup, DlgManager::_window, Value::list({std::move(cell)}));
        };
        switch (cell.gtype) {
            case gt_targrt:
            case gt_mine:
                return open("UIChampionFight", location);
            case gt_hire:
                return open("UIChampionHelp", std::make_shared<Grid>(cell));
            case gt_pool:
            case gt_resurrection:
                return open("UIChampionRecover", location);
            case gt_relics:
                return open("UIChampionSelect", location);
            case gt_shop:
                return open("UIChampionShop", location);
        }
    }

    void getBossReward() {
        const int64_t layer = PlanewarCache->layer;
        if (!standsAtExit() || isPending<MSG_PLANEWAR_OPEN_REQ>()) return;
        if (!PlanewarCache->bosreward)
            submit(MSG_PLANEWAR_GETREWARD_REQ{.layer = layer},
                   [this](const MSG_PLANEWAR_GETREWARD_RESP& answer) { showBossReward(answer); });
        else if (layer == EASY_LAYER - 1 && g_player.tower_process >= HARD_FROM_FLOOR)
            g_openDlgWithName("UIChampionDifficulty");
        else if (layer < EASY_LAYER)
            submit(MSG_PLANEWAR_NEXTLAYER_REQ{.layer = layer + 1});
    }

    void showBossReward(const MSG_PLANEWAR_GETREWARD_RESP& answer) {
        if (PlanewarCache->layer >= EASY_LAYER) g_openDlgWithName("UIChampionOver");
        g_award(answer.award);
        drawExit();
    }

    void showBattle() {
        if (skipsInvasionBattles()) {
            FightCache->openFightResult(FIGHT_TYPE_3002);
            return drawHeader();
        }
        battleComes = true;
        delayFunc(
            [this] {
                battleComes = false;
                // The battle's time has run since the answer. It starts anew, or the scene would skip the first blow.
                if (const auto battle = FightCache->find(FIGHT_TYPE_3002)) FightCache->setBattleData(*battle, {});
                resumeBattle(FIGHT_TYPE_3002, INVASION_LINEUP);
                drawHeader();  // only now: the numbers in the header would give the result away
            },
            SUSPENSE);
    }

public:
    void lizhi(Point onStage, Fn arrived) override {
        if (marlo()) return arrived();
        Node& spark =
            _root.add(nodes["Panel_spark"].clone(), 1000).setAnchor(.5f, .5f).setPosition(_root.fromStage(onStage));
        Particles::on(spark, {.each = 90, .life = .5f, .size = 34});
        spark.run(sequence(
            {eased(moveTo(_root.fromStage(nodes["Button_equip"].centre()), .4), Ease::In), call([&spark, arrived] {
                 spark.remove();
                 arrived();
             })}));
    }
};
SCREEN(UIChampion)
