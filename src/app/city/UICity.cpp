#include "app/city/UICity.h"

#include <cmath>

#include "app/city/background_battles.h"
#include "app/city/gates.h"
#include "app/city/notices.h"
#include "app/city/walkers.h"
#include "cache/ActivityCache.h"
#include "cache/ArenaHighCache.h"
#include "cache/GuildCache.h"
#include "cache/HeartenCache.h"
#include "cache/HeroCache.h"
#include "cache/MissionCache.h"
#include "cache/fight.h"
#include "cache/guide_step.h"
#include "cache/player.h"
#include "cache/town_dots.h"
#include "frame/frame.h"
#include "frame/game_user_default.h"
#include "frame/state.h"
#include "kit/battle_overlays.h"
#include "kit/building.h"
#include "kit/effect.h"
#include "kit/items.h"
#include "kit/jump.h"
#include "kit/openers.h"
#include "kit/scenery.h"
#include "kit/town_view.h"
#include "platform/clips/clip_model.h"
#include "platform/paint/canvas.h"
#include "platform/widgets/stage.h"
#include "platform/widgets/theme.h"
#include "proto/faction.h"
#include "proto/topcompetition.h"
#include "tables/city.h"
#include "tables/fight.h"
#include "tables/global_value.h"

static constexpr float SIDE_WIDTH = 100;  // of a side button, which has no size yet while its list is filled
static constexpr const char* HIDDEN_IN_REVIEW[] = {"Button_call_high", "Button_trial", "Button_treasure",
                                                   "Button_violent"};

void UICity::onInit() {
    _layers.sky().setTouchable(true).onTouch([this](const Touch& touch) { dragTown(touch); });
    nodes["Button_keep"].onTap([this] {
        if (!g_manager->isSecondTap()) uiAction();
    });
    wireSkillNotice(nodes);
    if (marlo()) wireActivityPanels(nodes);
    if (Node* const way = nodes.find("Panel_walkers")) peopleTheWay(*way);
    listenToNews();
    drawUI();
    addDots();
    play(_unfolded ? "action_show" : "folded");  // the buttons at the side; they don't fold in front of the player
    nodes["Image_keep"].setScale(_unfolded ? -1 : 1, 1);
    _root.every(.5, [this, level = g_player.lv]() mutable {
        if (std::exchange(level, g_player.lv) != g_player.lv) drawUI();  // the new level has opened buildings
        _guide.look();
    });
    delayFunc([this] {
        playMusicAround();
        addChampFinalRedpak(nodes);
        taskBar.drawTask(true);
        if (isOpen()) ActivityCache->openFirstActivity();  // a guide may have led the player away
    });
}

void UICity::listenToNews() {
    on([this](const mission::MSG_MISSION_GET_LIST_RESP& answer) {
        if (answer.datatype == MainMission) taskBar.drawTask();
    });
    on([this](const mission::MSG_MISSION_UPDATE_RESP& push) {
        if (push.mission.datatype == MainMission && taskBar.shows(push.mission.configid)) taskBar.drawTask();
    });
    on([this](const mission::MSG_MISSION_GET_REWARD_RESP& answer) {
        if (answer.datatype != MainMission) return;
        taskBar.drawTask();
        g_award(answer.award);
    });
    on([this](const topcompetition::MSG_TOPCOMPETITION_FINAL_REWARD_LIST_RESP& list) {
        if (list.reward.empty()) addChampFinalRedpak(nodes);  // else a message for each packet follows
    });
    on([this](const topcompetition::MSG_TOPCOMPETITION_FINAL_REWARD_INFO_RESP&) { addChampFinalRedpak(nodes); });
    on([this](const topcompetition::MSG_TOPCOMPETITION_FINAL_REWARD_RESP&) { addChampFinalRedpak(nodes); });
    if (marlo()) on([this](const player::MSG_PLAYER_UPDATE_RESP&) { drawActivityPanels(nodes); });
}

void UICity::claimTask(int64_t configid) {
    submit(mission::MSG_MISSION_GET_REWARD_REQ{.configid = configid, .datatype = MainMission});
}

void UICity::drawUI() {
    updateBtns();
    taskBar.drawTask();
    drawEffBattleIn(nodes);
    if (marlo()) drawActivityPanels(nodes);
}

// --- buildings -------------------------------------------------------------------------------------------------------
void UICity::updateBtns() {
    enum : int64_t { FIRST_COLUMN = 1, SECOND_COLUMN };  // at the town's side
    std::vector<const TAB_OpenShow*> lists[2];
    for (const TAB_OpenShow& row : g_tabSrc<TAB_OpenShow>()) {
        if (isBuilding(row))
            drawBuilding(row);
        else if ((row.Type == FIRST_COLUMN || row.Type == SECOND_COLUMN) && g_player.lv >= row.u_OpenParms[0] &&
                 row.IosShow == 1)
            lists[row.Type - FIRST_COLUMN].push_back(&row);
    }
    _sideButtons = lists[0];
    _sideButtons.insert(_sideButtons.end(), lists[1].begin(), lists[1].end());
    for (int i = 0; i < 2; i++)
        nodes[{"ListView_sys_", i + 1}].fill(
            lists[i], [this](Node& cell, const TAB_OpenShow* row) { drawSideButton(cell, *row); });
    nodes["Button_keep"].setVisible(!_sideButtons.empty());
}

void UICity::drawBuilding(const TAB_OpenShow& row) {
    Node* const building = nodes.find(row.s_BtnName);
    if (!building) return;  // a layout need not have them all
    const std::string stem(row.s_ImageName);
    const bool reviewed = g_is_ios_check && std::find(std::begin(HIDDEN_IN_REVIEW), std::end(HIDDEN_IN_REVIEW),
                                                      building->name) != std::end(HIDDEN_IN_REVIEW);
    const bool alone = row.s_UiName == "UISupport" && HeartenCache->hearten.empty();
    const bool shown = row.IosShow != 0 && !reviewed && !alone;
    building->setVisible(shown);
    if (Node* const effect = nodes.find("Panel_" + stem + "_effect")) effect->setVisible(shown);
    Node& label = nodes["Image_" + stem].setVisible(shown);
    const Doorway door = doorwayOf(row);
    label["Text_" + stem].setText(row.s_Name).setStyle(door.pale ? "plaque.pale" : door.grey ? "plaque.off" : "plaque");
    label["Image_lock"].setVisible(door.lockImage);
    label["Text_openlv"].setVisible(door.level).setText(g_getStrById(7 /*%s级开启*/, {int64_t(row.u_OpenParms[0])}));
    label["Panel_" + stem].setStyle(door.lockImage ? "plaque.off" : "plaque");
    lockReddot(*building, door.locked);
    for (Node* part : {building, &label}) {  // players also tap the name
        part->onTouch([this, building](const Touch& touch) { touchBuilding(*building, touch); });
        part->onTap([this, &row, building] {
            PushManager::tapped(*building);
            touchBtnFunc(row);
        });
    }
}

void UICity::drawSideButton(Node& cell, const TAB_OpenShow& row) {
    Node& button = *cell.role("system");
    button.name = "Button_system_" + std::string(row.s_UiName);
    button["Image_system"].setPicture({row.s_Icon, ".png"});
    button["Text_system"].setText(row.s_Name);
    button.onTap([this, &row] { touchBtnFunc(row); });
    if (const TownDot* const dot = TownDot::of(row.s_UiName))
        addReddot(button, dot->question, {.pushType = dot->type, .dx = marlo() ? 18 - SIDE_WIDTH : -14, .dy = -6});
    else
        remReddot(button);  // the cell may have shown another row before
}

void UICity::addDots() {
    constexpr size_t KIND = std::string_view("Button_").size();
    for (const TownDot* dot : TownDot::all()) {
        Node* const building = nodes.find(dot->door);
        if (!building) continue;  // the door is a side button, or one that this edition lacks
        Node* const name = nodes.find("Panel_" + building->name.substr(KIND));
        const bool left = marlo() && building->name == "Button_call";
        addReddot(*building, dot->question, atName(*building, name, dot->type, left));
    }
    if (marlo())
        for (const auto& [figure, category] : {std::pair("Panel_activity_1", 700), {"Panel_activity_2", 701}})
            addReddot(nodes[figure]["Panel_activity_show"],
                      [](const RedDot& dot) { return ActivityCache->reddotEachActRewards(dot); },
                      {.dx = -14, .args = {{"outside", category}}});
    addReddot(nodes["Button_keep"], [this] { return !_unfolded && hasSideDot(); }, {.dx = -6, .dy = -6});
}

bool UICity::hasSideDot() const {
    return std::any_of(_sideButtons.begin(), _sideButtons.end(), [](const TAB_OpenShow* row) {
        const TownDot* const dot = TownDot::of(row->s_UiName);
        return dot && dot->question() > 0;
    });
}

// Starts the effects that play in the town all the time, one a frame, so that no frame takes long. EFFECTS has the
// panel of each. The drawn town moves by itself, so there only effects that have files of their own are played.
void UICity::update() {
    if (_layers.hasStood()) paintPlaceAhead();  // the first frame has enough to do
    _layers.stand();
    updateSkillNotice(nodes);
    static constexpr std::pair<const char*, const char*> EFFECTS[] = {
        {"Panel_call_effect", "27"},       {"Panel_research_effect", "29"}, {"Panel_yun_effect", "36"},
        {"Panel_mall_effect", "30"},       {"Panel_tower_effect", "31"},    {"Panel_towersp_effect", "37"},
        {"Panel_back_effect", "136"},      {"Panel_trial_effect", "137"},   {"Panel_violent_effect", "151"},
        {"Panel_resonance_effect", "152"}, {"Panel_gezi_effect", "153"},    {"Panel_call_high_effect", "154"}};
    if (_effectaddindex >= (marlo() ? 8 : std::size(EFFECTS))) return;
    const auto& [widget, id] = EFFECTS[_effectaddindex++];
    Node* const panel = nodes.find(widget);
    if (panel && ClipModel::own(ClipKind::Interface, id)) loopEffect(*panel, id);
}

// While the player looks at the town, the places that he opens most are painted.
void UICity::paintPlaceAhead() {
    static constexpr const char* PLACES[] = {"UIHook", "UICall", "UIMap"};
    if (_placesAhead == std::size(PLACES) || !Canvas::hasTimeAhead()) return;
    Node& opened = _root.add(loadLayout(Words{"res/ccs/", PLACES[_placesAhead++], ".csb"}.text)).setFill();
    g_manager->stage->arrange();
    if (opened.find("Panel_land")) {
        drawChapterMap(opened);
        g_manager->stage->arrange();
    }
    const std::unique_ptr<Node> place = opened.take();
    Canvas::ahead(place->size(), [&place](Canvas& canvas) { draw(*place, canvas); });
}

// --- the finger ------------------------------------------------------------------------------------------------------
// True if a guide keeps the town in place. A weak guide whose step isn't locked doesn't: the drag closes it.
bool UICity::guideHoldsTown() {
    if (g_IsInGuide()) return true;
    UIBase* const weak = g_manager->find("UIWeakGuide");
    if (weak && weakStep(g_main_task_id).locked) return true;
    if (weak) weak->close();
    return false;
}

void UICity::dragTown(const Touch& touch) {
    if (touch.phase != Touch::Moved || !guideHoldsTown()) _layers.drag(touch);
}

void UICity::touchBuilding(Node& building, const Touch& touch) {
    if (touch.phase == Touch::Began) {
        _notOpen = false;
        _pressed = g_manager->stage->now();
        if (!marlo()) building.setScale(1.1f);
    } else if (touch.phase == Touch::Moved) {
        const double x = _layers.panel.fromStage(touch.at).x;
        // Buildings cover much of the town, so a drag may begin on one.
        if (!_notOpen && g_manager->stage->now() - _pressed < 10 && std::abs(x - _lastPos) < TownDrag::DEAD) return;
        _notOpen = true;
        g_manager->stage->noTap();
    } else {
        building.setScale(1);
    }
    _lastPos = _layers.panel.fromStage(touch.at).x;
    dragTown(touch);
}

// `positions` are made for the standard town. The marlo edition shows the building of the next step instead.
void UICity::guideBgMove(const std::vector<int64_t>& positions) {
    const GuideStep next = weakStep(weakStep(g_main_task_id).JumpId);
    if (marlo() && next.screenName() == "UICity")
        return delayFunc([this, next] { bringIntoView(next.widgetName()); }, .1);  // once the town stands
    const double more = _layers.panel.size().width - TOWN_WIDTH;  // the positions are made for a phone's width
    Layers at = _layers.places();
    for (size_t i = 0; i < std::min(at.size(), positions.size()); i++) at[i] = double(positions[i]) + more / 2;
    glideTo(more > 0 ? _layers.within(at) : at);
}

void UICity::glideTo(const Layers& at) {
    if (CityActivityBar* bar = cityActivityBar()) bar->zoomChargeArea();
    _layers.glideTo(at);
}

void UICity::bringIntoView(std::string_view building) {
    if (!_layers.hasStood()) return delayFunc([this, name = std::string(building)] { bringIntoView(name); }, .1);
    if (const std::optional<Layers> places = _layers.placesFor(building)) glideTo(*places);
}

// --- entrances -------------------------------------------------------------------------------------------------------
void UICity::touchBtnFunc(const TAB_OpenShow& row) {
    const std::string target(row.s_UiName);
    removeIdleHint();
    if (refuseEntrance(row) || resumeBattleAt(target)) return;
    if (target == "UIArena" && ArenaHighCache->stage && g_player.lv > 7) return openHighArena();
    if (target == "UIResonance" && HeroCache->heroInfo.size() < 6)
        return g_showTipsById(1635 /*拥有6名英雄后可进入共鸣…*/);
    if (target == "UIResonance" && g_IsInGuide() && strongStep(g_learn_id).Type == GuideStep::Closes)
        g_checkNeedGuildTask();

    const bool choice =
        target == "UITower" && g_player.tower_process >= globalValue(TOWER_CHOICE_FLOOR) && !g_is_ios_check;
    if (marlo() && row.s_BtnName == "Button_guild") {
        const bool member = GuildCache->myGuildData.id;
        if (member) send(faction::MSG_FACTION_INFO_REQ{});
        g_openDlgWithName(member ? "UIGuildHall" : "UIGuildCreate", DlgManager::_view);
    } else if (choice) {
        g_openDlgWithName("UITowerChoice", DlgManager::_ui);
    } else {
        const bool resolve = marlo() && row.s_BtnName == "Button_resolve";
        g_openDlgWithName(target, DlgManager::_ui, resolve ? Value{{"_type", 2}} : Value());
    }
}

void UICity::uiAction() {
    _unfolded = !_unfolded;
    GameUserDefault::setString(_stateKey, _unfolded ? "2" : "1");
    showReddot();
    play(_unfolded ? "action_show" : "action_close");
    nodes["Image_keep"].setScale(_unfolded ? -1 : 1, 1);
}

void UICity::foldSides() {
    if (_unfolded) uiAction();
}
SCREEN(UICity)

// Called by the guides and the reward popup.
ORDER(UICity, guideEffect)
ORDER(UICity, drawTask)
ORDER(UICity, remGuideEffect)
ORDER(UICity, bringIntoView)
ORDER(UICity, guideBgMove)
