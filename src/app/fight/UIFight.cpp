#include "battle/make_battle.h"
#include "cache/FightCache.h"
#include "frame/audio_utils.h"
#include "frame/frame.h"
#include "kit/battle_overlays.h"
#include "kit/field_view.h"
#include "kit/layer.h"
#include "kit/openers.h"
#include "kit/side_bar.h"
#include "platform/widgets/stage.h"
#include "tables/fight.h"

// Plays a stored battle. `battleData` is a BattleTable or the battle::BattleData of an answer, `fightDes` the title.
// `uifrom` {_cname, _args, _layer} names the screen that opens afterwards. `otherdata` {stage, level} adds the star
// conditions of a treasure war.
class UIFight : public UIBase {
    const std::shared_ptr<BattleTable> battleData = tableOf(_args["battleData"]);
    FieldView field{nodes, nodes["Panel_field"]};  // the buttons are outside: they stay usable
    BattlePlayer player{battleData, replayRules, field};
    int playSpeed = battleSpeed();
    const Value uifrom = _args["uifrom"], otherdata = _args["otherdata"];
    ScreenRef hud, splash, stars;
    double last = g_manager->stage->now();
    bool ready = false;

    static std::shared_ptr<BattleTable> tableOf(const Value& given) {
        return given.holds<BattleTable>() ? getBattleData(*given.to<BattleTable>())
                                          : getBattleData(*given.to<battle::BattleData>());
    }

    void onInit() override {
        const auto ground = g_tab<TAB_FightGround>(battleData->goundid);
        const DlgManager::Layer layer = layerOf(*this);  // the overlays open on this layer, too, below the chat
        hud = g_openDlgWithNameMore("UICombat", layer, {{"_type", battleData->goundid}}, _root.z());
        splash = g_openDlgWithNameMore("UIBigMove", layer, {}, _root.z());
        splash->hide();
        findOverlays();
        if (battleData->goundid == FIGHT_TYPE_12000 && otherdata) {
            stars = openStarConditions(otherdata["stage"], otherdata["level"], layer, _root.z());
            stars->hide();
        }
        const int64_t backdrop = ground ? ground->Ground : 1;  // the mythic bosses' ground has no row
        nodes["Image_map"].setPicture({"res/images/UIFight/fight_bg_", backdrop, ".png"});
        nodes["Panel_title"].setVisible(_args.has("fightDes"));
        nodes["Text_fight_des"].setText(_args["fightDes"].toText());
        nodes["Button_fight_close"].onTap([this] { closeUI(); });
        nodes["Button_skip"].onTap([this] { closeUI(); });
        nodes["Button_buff"].onTap(
            [this] { openBuffInspector(nodes, battleData, player.position(), battleData->def.etype == 1); });
        nodes["Button_ff"].onTap([this] {
            playSpeed = playSpeed == 1 ? 3 : 1;
            setBattleSpeed(playSpeed);
            drawSpeed();
        });
        drawSideBar(nodes, 1, sideBarOf(battleData->atk));
        drawSideBar(nodes, -1, sideBarOf(battleData->def));
        drawSpeed();
        field.onFinished = [this](const BattlePosition& at) {
            if (auto* conditions = stars.as<StarConditions>()) conditions->updateAction(at.round, player);
            updateBuffInspectors(*battleData, at);
        };
        field.onOver = [this] { delayFunc([this] { closeUI(); }); };
        field.follow(player);
        player.start();
        letFightersAppear();
        AudioUtils::playMusic("fight");
    }

    // Drawing all fighters for the first time takes longer than one frame, so each appears in a frame of its own.
    void letFightersAppear() {
        int frames = 0;
        for (int place = 1; place <= PLACES; place++)
            if (Node& panel = nodes[{"Panel_hero_", place}]; !panel.children.empty())
                panel.setOpacity(0).run(sequence({wait(++frames / 60.), fadeTo(1, .15)}));
    }

    void findOverlays() {  // called before each use: an overlay may have been closed meanwhile
        field.combat = hud.as<CombatHud>();
        field.bigmove = splash.as<UltimatePortrait>();
    }

    // Where the main bars are open, they lie over a replay: moves the widgets out of their way.
    void makeRoomForBars() {
        const auto move = [](Node& widget, float by) {
            widget.setPosition(widget.position().x, widget.position().y + by);
        };
        if (g_manager->find("UIMainHomeTitle"))
            for (Node* upper : {&nodes["Image_myline"], &nodes["Image_foeline"], &nodes["Panel_round"],
                                &nodes["Panel_title"], &nodes["Panel_skill_show"], &hud->root()})
                move(*upper, -94);
        if (g_manager->find("UIMainHome"))
            for (const char* lower : {"Panel_artifact_my", "Panel_artifact_enemies", "Image_help_my",
                                      "Image_help_other", "Panel_fight_btn"})
                move(nodes[lower], 92);
    }

    void drawSpeed() {
        player.setSpeed(playSpeed);
        nodes["Text_ff"].setText(g_getStrById(playSpeed == 1 ? 764 /*×1*/ : 1790 /*×1.5*/));
    }

    void update() override {
        const double now = g_manager->stage->now(), passed = now - last;
        last = now;
        if (!std::exchange(ready, true)) return makeRoomForBars();  // all fighters and main bars exist by now
        findOverlays();
        player.update(passed);
        if (isOpen()) field.update();
    }

    void closeUI() override {
        if (!isOpen()) return;
        close();
        if (!uifrom) return;
        const DlgManager::Layer layer = DlgManager::Layer(uifrom["_layer"].toInt(DlgManager::_window));
        g_openDlgWithName(uifrom["_cname"].toText(), layer, uifrom["_args"]);
    }

    void onExit() override {
        closeBuffInspectors(*battleData);
        for (const ScreenRef& overlay : {hud, splash, stars})
            if (overlay) overlay->close();
        playMusicAround();
    }
};
SCREEN(UIFight)
KIND(UIFight, Replay)
SAMPLE(UIFight, {{"battleData", getBattleData(makeBattle(7, {1001, 12, AllFeatures}))}})
