#include <algorithm>
#include <cmath>

#include "app/fight/scene/editing_view.h"
#include "app/fight/scene/scene_battle.h"
#include "app/fight/scene/surroundings.h"
#include "battle/fight_times.h"
#include "cache/HeroCache.h"
#include "cache/MissionCache.h"
#include "frame/audio_utils.h"
#include "frame/successor.h"
#include "kit/battle_overlays.h"
#include "kit/effect.h"
#include "kit/line_scene.h"
#include "kit/rewards.h"
#include "kit/scenery.h"
#include "kit/side_bar.h"
#include "platform/widgets/stage.h"
#include "tables/global_value.h"
#include "tables/guide.h"
#include "tables/lineup.h"

// The line-up and battle scene of all modes; cache/fight.h opens it. A FightMode holds all that differs by fight type.
// - `_type` is the fight type, and distinguishes the open scenes. With 0, the scene only edits a line-up.
// - `line_type` is the line-up.
// - If a battle of this type is running, the scene shows it. Otherwise it shows the editing view, or with `nextlevel`
//   only the field.
class UILine : public FightScene, public LineScene, public Successor {
    enum { OPENING = 1 };
    const RowOf<TAB_FightGround> fightGround = g_tab<TAB_FightGround>(type);
    std::unique_ptr<FightMode> mode;
    std::unique_ptr<EditingView> editor;
    std::unique_ptr<SceneBattle> field;  // null until State::Opening
    Value appearanceData;
    std::vector<std::string> overlays;
    int playSpeed = battleSpeed();
    double lastFrame = g_manager->stage->now();

    void onInit() override {
        // These are read later, or only by some fight types.
        for (const char* field :
             {"uifrom", "uifromZOrder", "uifromParams", "uifromZedOrder", "page", "aviewbase", "argback", "nextlevel",
              "battleData", "award", "fightdata", "position", "g_type", "auto", "back"})
            _args.ignore(field);
        if (g_manager->find(name()) != this) moreUIType = type;
        if (type != FIGHT_TYPE_14001) g_closeDlgWithName("UIHookFunction");
        battle = runningBattle();
        resumed = battle != nullptr;
        if (resumed) state = State::Opening;
        mode = FightMode::of(*this);
        draft.begin(*mode);
        editor = std::make_unique<EditingView>(*this, *mode, [this] { drawUI(); });
        if (!resumed) foes = mode->foes();
        rightName = resumed ? battle->rightName : foes.name;

        wireButtons();
        on([this](const lineup::MSG_LINEUP_LIST_RESP&) {
            draft.follow();
            drawUI();
        });
        on([this](const player::MSG_PLAYER_APPEARANCE_UPDATE_RESP& push) {
            appearanceData = std::make_shared<player::Appearance>(push.data);
            if (battle) battle->otherData = battle->otherData.with("appearanceData", appearanceData);
        });
        mode->onInit();
        drawScenery(nodes, mode->ground());
        AudioUtils::playMusic("fight");
        if (resumed) return;

        editor->grid.drawFoes(foes);
        if (_args["nextlevel"].toBool())
            delayFunc([this] {  // after a lost connection: no challenge was sent
                if (state == State::Closed) showEditingView();
            });
        else
            showEditingView();
        drawUI();
    }

    void onEnter() override {
        if (type != 0) {
            UIBase& hud = openOverlay("UICombat", {{"_type", type}});
            if (!marlo()) hud.root().setPosition(0, -nodes["Panel_title_room"].size().height);
            openOverlay("UIBigMove", {}).hide();
        }
        mode->onEnter();
        if (resumed) showBattle();
    }

    // A battle in the argument `battleData` is stored in FightCache first, like any other.
    RunningBattlePtr runningBattle() const {
        if (!FightCache->find(type) && _args["battleData"])
            fightInBackground(*_args["battleData"].to<BattleTable>(), {.type = type,
                                                                       .rival = _args["rightname"].toText(),
                                                                       .award = rewardsOf(_args["award"]),
                                                                       .more = {{"fightdata", _args["fightdata"]}}});
        return FightCache->find(type);
    }

    void wireButtons() {
        nodes["Button_challenge"].onTap([this] { changeFunc(); });
        if (!mode->fights()) nodes["Text_challenge"].setText(g_getStrById(242 /*保存*/));
        nodes["Button_restrain"].onTap([] { g_openDlgWithName("UIMyHeroSubdue"); });
        nodes["Button_formation_tips"].onTap([] { g_openDlgWithName("UITipsHelp"); });
        nodes["Button_ff"].onTap([this] { changeSpeed(); });
        nodes["Button_buff"].onTap([this] { showBuff(); });
        nodes["Button_skip"].onTap([this] { fightEnd(); });
        nodes["Button_skip"].setVisible(fightGround && mode->showsSkip() &&
                                        showsSkip(*fightGround, g_player.lv, g_player.vipLv, g_is_ios_check));
        drawSpeed();
    }

    void update() override {
        const double now = g_manager->stage->now(), passed = now - std::exchange(lastFrame, now);
        mode->update();
        nodes["Panel_watched"].setVisible(isLocked());
        if (!field || !isOpen()) return;
        field->combat = dynamic_cast<CombatHud*>(overlay("UICombat"));
        field->bigmove = dynamic_cast<UltimatePortrait*>(overlay("UIBigMove"));
        field->update(passed);
    }

    void drawUI() override {
        drawSheet();
        if (!field) editor->draw();
        if (!field && !isEditing()) editor->slots.hideButtons();
        drawMessage();
    }

    // --- editing ---

    // On a taller screen, half of the additional height is below the field. The sheet with the heroes grows into it, if
    // it has enough rows.
    void drawSheet() {
        constexpr float SHEET = 474, SCREEN = 1280, SHOWN = 2;  // rows
        const Size screen = _root.size();
        const float columns = float(nodes["ListView_hero"].arrangement().columns), row = marlo() ? 132 : 104,
                    rows = std::ceil(float(mode->heroes().size() + (mode->guest() ? 1 : 0)) / columns);
        nodes["Panel_edit"].setSize(
            screen.width, SHEET + std::clamp((rows - SHOWN) * row, 0.f, std::max(0.f, screen.height - SCREEN) / 2));
    }

    int64_t fightType() const override { return type; }
    bool isEditing() const override { return nodes["Panel_edit"].visible(); }
    bool belongsTo(std::string_view place) const override { return type == FIGHT_TYPE_1001 && place == "UIHook"; }

    void showEditingView() {
        state = State::Editing;
        nodes["Panel_edit"].setVisible(true);
        nodes["Image_vs"].setVisible(mode->fights() && !mode->hasTeams());
        editor->list.drawHeros();
        play("up_action");
        drawUI();
        if (mode->hasTeams()) return;
        addReddot(nodes["Panel_artifact_my"], [this] { return !draft.line().weaponid; }, {.dx = -17, .dy = -17});
        addReddot(nodes["Panel_help_me_hero"], [] { return MissionCache->reddotRelieferTask(); },
                  {.dx = -10, .dy = -40});
    }

    void showPage(size_t index) override {
        draft.open(index);
        if (mode->hasTeams()) editor->grid.drawFoes(foes = mode->foes());
        drawUI();
        showReddot();
    }

    void takeOver(UIBase& former) override {
        draft.takeEdits(dynamic_cast<UILine&>(former).draft);
        if (!battle) showPage(draft.page());
    }

    void setTempLineupWeapon(int64_t configid) override {
        if (isLocked()) return;
        draft.edit().weaponid = configid;
        drawUI();
        showReddot();
    }

    void setTempLineupHearten(int64_t configid) override {
        if (isLocked()) return;
        draft.edit().heartenid = configid;
        drawUI();
    }

    void chanegFormation(int64_t formationid) override {
        if (isLocked()) return;
        draft.setFormation(formationid);
        drawUI();
    }

    void initReliefer() override { drawUI(); }
    Point getHelpLocationPos() override { return nodes["Panel_help_me_hero"].centre(); }
    Node* getHeroNode() override { return ownedHeroNode(g_tab<TAB_Guide>(g_learn_id)->u_ExecuteScript[0]); }
    Node* getWeekItemNode() override { return ownedHeroNode(g_tab<TAB_GuideTask>(g_main_task_id)->u_ExecuteScript[0]); }

    Node* ownedHeroNode(int64_t configid) {
        return isEditing() && HeroCache->getHeroInfoByConfigid(configid) ? editor->list.cellOf(configid) : nullptr;
    }

    // --- the bars over both sides ---

    void drawMessage() {
        SideBar own{g_player.name, std::to_string(draft.power())};
        SideBar other{rightName, foes.power ? std::to_string(*foes.power) : "???", campsOf(foes.warriors)};
        std::vector<battle::WarriorInfo> placed;
        for (int slot = 1; slot <= 9; slot++)
            if (const HeroPtr hero = mode->hero(draft.at(slot))) placed.push_back(standingWarrior(*hero, slot));
        own.camps = campsOf(placed);
        if (battle) {
            own.camps = campsOf(battle->table->atk.warrior);
            own.power = std::to_string(powerOf(battle->table->atk.warrior));  // the heroes may be stronger by now
            other.camps = campsOf(battle->table->def.warrior);
            if (!foes.power) other.power = std::to_string(powerOf(battle->table->def.warrior));
        }
        mode->drawSides(own, other);
        drawSideBar(nodes, 1, own);
        drawSideBar(nodes, -1, other);
        nodes["Image_foeline"].setVisible(mode->fights());
        if (!marlo()) return;
        nodes["Text_lineon_num"].setText(g_getStrById(2392 /*上阵：%s*/, {Words{placed.size(), "/5"}}));
        drawCamps(nodes["Panel_my_camps"], nodes["Image_my_camp"], own.camps);
        drawCamps(nodes["Panel_foe_camps"].setVisible(mode->fights()), nodes["Image_foeline_camp"], other.camps);
    }

    // The edition marlo shows each fighter's camp, and only whether they earn a bonus.
    static void drawCamps(Node& row, Node& badge, const std::vector<int64_t>& camps) {
        badge.setPicture(activeHalos(camps).empty() ? "common_286.png" : "common_285.png");
        for (size_t i = 0; i < 5; i++) {
            Node& holder = row[{"Image_race_activate_", i + 1}];
            holder["Image_activate_select"].setVisible(i < camps.size());
            Node& mark = holder["Image_race_activate"].setVisible(i < camps.size());
            if (i < camps.size()) mark.setPicture({"res/icon/Race/race_", camps[i], ".png"});
        }
    }

    // --- the challenge ---

    void changeFunc() override {
        if (isLocked() || (mode->fights() && g_manager->isHastyTap())) return;  // the tap was meant for the last result
        if (!mode->save()) return;
        mode->onFight();

        constexpr int64_t TAP_IN_SCENE = 3;
        if (g_IsInGuide() && g_tab<TAB_Guide>(g_learn_id)->Operate == TAP_IN_SCENE) g_checkLearnTaskEnd(name());
        if (g_manager->find("UIWeakGuide") && g_tab<TAB_GuideTask>(g_main_task_id)->Operate == TAP_IN_SCENE)
            g_checkWeakGuideOver(name());
        else
            g_closeWeekGuide();
    }

    Fight fight() const override {
        return {.type = type, .lineup = line_type, .rival = rightName, .description = mode->description()};
    }

    void refused() override {
        if (!isEditing()) return leave();
        state = State::Editing;
        drawUI();
    }

    // --- the battle ---

    void playBattle(RunningBattlePtr next) override {
        battle = std::move(next);
        if (appearanceData) battle->otherData = battle->otherData.with("appearanceData", appearanceData);
        FightCache->calFightTimes(battle);
        if (field) foes.power.reset();
        showBattle();
    }

    void showBattle() {
        const bool inPlace = field != nullptr;
        auto* const inspector = g_manager->find<BuffInspector>("UIBuff");
        const bool inspected = inPlace && inspector && inspector->shows(field->player.table());
        state = State::Opening;
        BattlePosition from;
        if (resumed && !inPlace && !mode->resumesFromStart())
            from = positionAfter(*battle->table, battle->stopped, double(deviceTime() - battle->changeTime),
                                 speedFactor(playSpeed));
        _root.stop(OPENING);
        editor->grid.clear();
        editor->slots.clear();
        for (const char* name : {"Panel_artifact_my", "Panel_help_me_hero"}) remReddot(nodes[name]);
        for (const char* name : {"Panel_change", "Image_vs"}) nodes[name].setVisible(false);
        nodes["Panel_round"].setVisible(true);

        field = std::make_unique<SceneBattle>(nodes, battle->table, from, !resumed && mode->holdsBack());
        field->player.setSpeed(playSpeed);
        field->onFinished = [this](const BattlePosition& at) { actionOver(at); };
        field->onOver = [this] {
            _root.after(
                0, [this] { mode->recordOver(); }, OPENING);
        };  // in the next frame, because it may replace the field
        editor->slots.makeWayFor(field->player);
        drawMessage();
        if (inspected)
            inspector->changeBattle(battle->table, nodes["Text_myname"].text(), nodes["Text_foename"].text());
        mode->battleShown(inPlace);
        if (isEditing())
            play("down_action");
        else
            actionOverFightStart(false);
    }

    void onEvent(const std::string& event) override {
        if (event == "down_action_over") actionOverFightStart(true);
    }

    void actionOverFightStart(bool needEffect) {
        constexpr int64_t START_EFFECT = 15;
        nodes["Panel_edit"].setVisible(false);
        nodes["Panel_fight_btn"].setVisible(true);
        editor->grid.hideMarks();
        const auto start = [this] {
            mode->readyToStart();
            if (!mode->holdsBack()) release();
        };
        const auto soon = [this, start] { _root.after(.2, start, OPENING); };
        if (needEffect && fightGround->ShowStar == 1)
            playEffect(_root, START_EFFECT, "animation", soon);
        else
            soon();
    }

    void release() override {
        state = State::Fighting;
        field->start();
    }

    void setOperaImplantStage(int64_t storyGroup) override {
        if (field) mode->storyOver(storyGroup);
    }

    void actionOver(const BattlePosition& at) {
        mode->actionOver(field->player);
        updateBuffInspectors(*battle->table, at);
    }

    void changeSpeed() {
        const int64_t level = globalValue(TRIPLE_SPEED_LEVEL), vip = globalValue(TRIPLE_SPEED_VIP);
        if (playSpeed == 1 && g_player.lv < level && g_player.vipLv < vip)
            return g_showTipsById(2163 /*%s级或贵族%s可使用战斗加速*/, {level, vip});
        setBattleSpeed(playSpeed = playSpeed == 1 ? 3 : 1);
        drawSpeed();
    }

    void drawSpeed() {
        nodes["Text_ff"].setText(g_getStrById(playSpeed == 1 ? 764 /*×1*/ : 1790 /*×1.5*/));
        if (field) field->player.setSpeed(playSpeed);
    }

    void showBuff() {
        const std::vector<battle::WarriorInfo>& others = battle->table->def.warrior;
        openBuffInspector(
            nodes, battle->table, field->position(),
            std::any_of(others.begin(), others.end(), [](auto& one) { return one.wtype == monsterType; }));
    }

    void fightEnd() {
        if (!canSkip(*fightGround, g_player.lv, g_player.vipLv, g_is_ios_check))
            return g_showTipsById(1946 /*%s级后可跳过战斗*/, {fightGround->JumpLv});
        if (!mode->refusesSkip()) finish();
    }

    void finish() override {
        if (!isOpen()) return;
        if (FightCache->find(type) == battle) FightCache->removeBattleData(type);
        leave();  // first, so that the result opens above the screens that return
        showResult(*battle, true);
    }

    // --- leaving ---

    UIBase* overlay(const char* screen) override { return g_manager->findMore(screen, type); }

    UIBase& openOverlay(const char* screen, const Value& arguments) override {
        overlays.push_back(screen);
        UIBase& opened = g_openDlgWithNameMore(screen, DlgManager::_ui, arguments);
        opened.moreUIType = type;
        return opened;
    }

    void closeUI() override {
        if (!mode->asksToLeave()) leave();
    }

    void leave() override {
        if (!isOpen()) return;
        closeScenePopups();
        mode->onLeave();
        returnToOpener(mode->returnsToOpener() ? _args : Value(), type == 0);
        close();
    }

    void onExit() override {
        if (!mode) return;
        for (const std::string& screen : overlays) g_closeMoreDlgWithName(screen, type);
        if (field) {
            FightCache->setBattleData(*battle, field->position());
            closeBuffInspectors(*battle->table);
        }
        restoreScreens();
    }
};
SCREEN(UILine)
KIND(UILine, Scene)
SAMPLE(UILine, {{"_type", FIGHT_TYPE_1001}, {"line_type", MAIN_LINEUP}})
