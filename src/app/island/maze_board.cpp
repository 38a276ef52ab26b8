#include "app/island/maze_board.h"

#include "kit/effect.h"
#include "kit/items.h"
#include "kit/stand.h"
#include "tables/attribute.h"
#include "tables/monster.h"

using namespace maze;

MazeBoard::MazeBoard(HostScreen& screen) : _screen(screen), _nodes(screen.root()) {
    screen.on([this](const MSG_MAZE_OPEN_RESP&) { _refused.clear(); });
    screen.on([this](const MSG_MAZE_SELECTPOS_RESP& answer) { cellAnswered(answer); });
    screen.on([](const MSG_MAZE_AUTOSELECTPOS_RESP& answer) { toastAwards(answer.award); });
}

void MazeBoard::draw() {
    for (int64_t cell = 1; cell <= MAZE_CELLS; cell++) drawCell(cell);
    queueAutomatic();
    if (mazeData().isLastLayer() && mazeData().isOpen(CENTRE_CELL) && std::exchange(_hasChallenged, false))
        g_openDlgWithName("UIChampionOver", DlgManager::_border);
}

// The marker of a cell, cleared for drawing.
Node& MazeBoard::markerOf(int64_t cell) {
    Node*& marker = _markers[size_t(cell - 1)];
    if (!marker) marker = &_nodes[{"Panel_box_", cell}].add(_nodes["Panel_templates"]["Panel_pos"].clone());
    for (const char* holder : {"Panel_effect", "Panel_hero"}) (*marker)[holder].clear();
    for (const char* part : {"Image_type", "Panel_monster_hp", "Image_monster"}) (*marker)[part].setVisible(false);
    (*marker)["Panel_respond"].onTap([] {});
    return marker->setVisible(true);
}

// Until the maze is reloaded, it shows an event that is already done. A second tap on that cell does nothing.
void MazeBoard::onTouch(Node& marker, int64_t cell, Fn run) {
    marker["Panel_respond"].onTap([this, cell, run = std::move(run)] {
        const bool again = std::exchange(_touched, cell) == cell;
        if (!again || !isMazeReloading()) run();
    });
}

void MazeBoard::drawCell(int64_t cell) {
    const MazeRun& run = mazeData();
    const TAB_LabyrinthMould* const event = run.eventOn(cell);
    const bool open = event && run.isOpen(cell);
    Node& marker = markerOf(cell);
    if (bossOn(cell)) {
        if (!open) return drawBoss(marker, cell);
        if (cell == CENTRE_CELL && !run.isLastLayer()) return drawPortal(marker);
        return void(marker.setVisible(false));
    }
    const bool covered = !open && !run.isUncovered(cell), taken = open || _asked.count(cell);
    _nodes[{"Image_box_", cell}].setVisible(covered).onTap([] { g_showTipsById(1467 /*先击败这里的守卫*/); });
    if (!covered && event && (!taken || event->EventType == MazeEvent::Shop))
        drawEvent(marker, *event);
    else
        marker.setVisible(false);
}

void MazeBoard::drawPortal(Node& marker) {
    marker["Image_type"].setVisible(true).setPicture("res/icon/UIMaze/maze_portal.png");
    loopEffect(marker["Panel_effect"], 66).setScale(.8f);
    onTouch(marker, CENTRE_CELL,
            [this] { _screen.confirm(g_getStrById(1350 /*离开后不能返回这一层，确…*/), [this] { takePortal(); }); });
}

void MazeBoard::drawBoss(Node& marker, int64_t cell) {
    constexpr int PLATES[] = {2, 3, 1, 4, 5};
    const MazeRun& run = mazeData();
    const int64_t boss = bossOn(cell);
    if (!run.canChallenge(boss))
        return void(marker["Image_type"].setVisible(true).setPicture(eventPicture(MazeEvent::Boss)));
    marker["Image_monster"].setVisible(true).setPicture({"monster_", PLATES[boss - 1], ".png"});
    drawHealth(marker["Panel_monster_hp"].setVisible(true)["LoadingBar_hp_monster"], run.bossHealth(boss));
    standBody(marker["Panel_hero"], g_tab<TAB_Monster>(run.bossMonster(boss))->RoleShapesID, .21f);
    onTouch(marker, cell, [this, cell] { challenge(cell); });
}

void MazeBoard::drawEvent(Node& marker, const TAB_LabyrinthMould& event) {
    if (event.EventType != MazeEvent::Nothing)
        marker["Image_type"].setVisible(true).setPicture(eventPicture(event.EventType));
    if (event.Effect > 0) loopEffect(marker["Panel_effect"], event.Effect);
    onTouch(marker, event.Place, [this, &event] { touchEvent(event); });
}

void MazeBoard::touchEvent(const TAB_LabyrinthMould& event) {
    const Value place{{"pos", event.Place}}, placeAndRow = place.with("parm", event.EventParam);
    switch (event.EventType) {
        case MazeEvent::Quiz:
            return void(g_openDlgWithName("UIMazeEvent", DlgManager::_window, placeAndRow));
        case MazeEvent::Chest:
            return void(g_openDlgWithName("UIMazeOpenBox", DlgManager::_window, placeAndRow));
        case MazeEvent::Shop:
            _touched = 0;  // the shop stays open for further taps
            return void(g_openDlgWithName("UIMazeRiddles", DlgManager::_window, place));
        case MazeEvent::Divination:
            return void(g_openDlgWithName("UIMazeDivine", DlgManager::_window, place));
        case MazeEvent::Key:
            _screen.submit(MSG_MAZE_SELECTPOS_REQ{.openpos = event.Place, .val = event.EventParam},
                           {.toast = 1650 /*获得一把钥匙*/, .alone = true});
    }
}

void MazeBoard::challenge(int64_t cell) {
    if (!mazeData().strongestAlive()) return g_showTipsById(1466 /*没有可以战斗的英雄了*/);
    _hasChallenged = true;
    g_openDlgWithName("UIMazeFight", DlgManager::_window, {{"bossId", bossOn(cell)}, {"pos", cell}});
}

void MazeBoard::takePortal() {
    g_submit(MSG_MAZE_NEXTLAYER_REQ{}, [](const MSG_MAZE_NEXTLAYER_RESP& answer) {
        g_openDlgWithName("UIMazeGet", DlgManager::_window,
                          {{"reward", std::make_shared<std::vector<Pick>>(answer.list)}});
        reloadMaze();
    });
}

static bool collectsItself(int64_t cell) {
    const MazeRun& run = mazeData();
    return !run.isOpen(cell) && run.isUncovered(cell) && orEmpty(run.eventOn(cell)).Auto == 1;
}

void MazeBoard::queueAutomatic() {
    std::vector<int64_t> fresh;
    for (int64_t cell = 1; cell <= MAZE_CELLS; cell++)
        if (collectsItself(cell) && !_asked.count(cell) && !_refused.count(cell) && _queued.insert(cell).second)
            fresh.push_back(cell);
    if (fresh.empty()) return;
    const auto pass = [this, fresh] {
        for (const int64_t cell : fresh) collect(cell);
    };
    _screen.delayFunc(pass, 1.5);
}

static void announce(const TAB_LabyrinthMould& event) {
    if (event.EventType == MazeEvent::Buff) {
        const auto buff = g_tab<TAB_LabyrinthBuff>(event.EventParam);
        const std::string amount = attributeText(buff->u_Attribute[0], buff->u_Attribute[1]);
        return g_showTipsById(1645 /*获得祝福：%s*/, {fillSlots(buff->s_AttrDes, {amount})});
    }
    constexpr std::pair<int64_t, TextId> NAMES[] = {{MazeEvent::Potion, 1651 /*治疗药水*/},
                                                    {MazeEvent::Poison, 1652 /*驱魔符*/},
                                                    {MazeEvent::Summon, 1748 /*流动商人的召唤铃*/}};
    for (const auto& [kind, name] : NAMES)
        if (event.EventType == kind) g_showTipsById(1648 /*获得%s*/, {g_getStrById(name)});
}

void MazeBoard::collect(int64_t cell) {
    _queued.erase(cell);
    if (!collectsItself(cell)) return;
    _asked.insert(cell);
    drawCell(cell);
    const auto collected = [this, cell, event = mazeData().eventOn(cell)] {
        _asked.erase(cell);
        announce(*event);
    };
    const auto failed = [this, cell] {
        _asked.erase(cell);
        _refused.insert(cell);
    };
    _screen.submit(MSG_MAZE_AUTOSELECTPOS_REQ{.openpos = {cell}}, collected, {.undo = failed});
}

void MazeBoard::cellAnswered(const MSG_MAZE_SELECTPOS_RESP& answer) {
    const bool watched = answer.data.sceneid > 0 && !MazeCache->skipsBattles();
    if (watched) return;  // the scene shows the rewards and loads the maze, once the battle is over
    if (g_manager->find("UIMazeEvent")) {
        toastAwards(answer.award);
    } else if (!answer.award.empty()) {
        _won.insert(_won.end(), answer.award.begin(), answer.award.end());
        _screen.delayFunc([this] { showWon(); }, .8);
    }
}

void MazeBoard::showWon() { g_award(std::exchange(_won, {})); }
