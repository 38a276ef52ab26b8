#include "app/fight/scene/side_slots.h"

#include "battle/battle_player.h"
#include "cache/ArtifactCache.h"
#include "cache/HeartenCache.h"
#include "kit/effect.h"
#include "kit/openers.h"
#include "kit/popups.h"
#include "kit/stand.h"
#include "tables/hearten.h"
#include "tables/lineup.h"

static constexpr int64_t PEDESTAL_EFFECT = 160, SILHOUETTE = 100000;
static constexpr RuleId REINFORCEMENT_RULE = 70 /*援军说明*/;
static constexpr const char* PEDESTAL_NAMES[] = {"Panel_help_me_effect", "Panel_help_other_effect"};

SideSlots::SideSlots(FightScene& scene, const FightMode& mode)
    : _scene(scene),
      _layout(scene.root()),
      _mode(mode),
      _pedestals{_layout[PEDESTAL_NAMES[0]].position(), _layout[PEDESTAL_NAMES[1]].position()} {
    const Draft& draft = scene.draft;
    _layout["Button_formation"].onTap([this, &draft] {
        openPopup("UILineArray", {{"parentUI", _scene.type}, {"formationid", draft.line().formationid}});
    });
    _layout["Panel_support"].onTap([this, &draft] {
        if (!_scene.isLocked()) chooseCompanion(_scene.type, draft.line().heartenid);
    });
    _layout["Panel_artifact_my"].onTap([this, &draft] {
        if (_scene.isLocked()) return;
        std::vector<lineup::Lineup> lineups;
        for (size_t page = 0; page < draft.pages.size(); page++)
            if (_mode.hasTeams() || page == draft.page()) lineups.push_back(draft.pages[page].line);
        chooseArtifact(_scene.type, draft.line().lineuptype, lineups, _mode.hasTeams() ? draft.page() + 1 : 1);
    });
    _layout["Button_help_tips"].onTap([] { g_openRule(REINFORCEMENT_RULE); });
    _layout["Panel_help_me_hero"].onTap([this] {
        if (_mode.bench() == FightMode::Bench::Locked) openPopup("UIHelpTask", {});
    });
}

void SideSlots::openPopup(const char* screen, const Value& args) const {
    if (!_scene.isLocked()) g_openDlgWithName(screen, DlgManager::_window, args.offered());
}

void SideSlots::draw() {
    drawFormation();
    initWeapon();
    initHearten();
    initReliefer();
    if (marlo())
        _layout["Image_artifact_my"].setVisible(_layout["Panel_support"].visible() ||
                                                _layout["Panel_artifact_my"].visible());
}

void SideSlots::drawFormation() {
    const auto formation = arrangement(_scene.draft.line().formationid);
    const int64_t shape = formation->u_IconShow[0], face = formation->u_IconShow[1];
    _layout["Image_formation"].setPicture({"ui_linearray_", shape, ".png"});
    _layout["Text_formation"].setText(formation->s_Name);
    _layout["Button_formation"].setVisible(true).setPicture({marlo() ? "ui_linearray_" : "ui_lineshow_", face, ".png"});
}

void SideSlots::initWeapon() {
    const int64_t weapon = _scene.draft.line().weaponid;
    const bool lent = _mode.lendsArtifacts();
    Node& slot = _layout["Panel_artifact_my"].setVisible(lent || !ArtifactCache->artifact.empty());
    slot["Image_add_artfact"].setVisible(!weapon);
    slot["Text_artifact_change"].setVisible(!weapon);
    for (int pip = 1; pip <= 3; pip++) slot[{"Image_anger_", pip}].setVisible(false);

    const int64_t skin = lent ? 0 : ArtifactCache->skinOf(weapon);
    const std::string body = weapon ? bodyOf({.wtype = artifactType, .configid = weapon, .skinid = skin}) : "";
    if (std::exchange(_artifact, body) == body) return;
    Node& holder = slot["Panel_artifact_effect"];
    if (weapon)
        standBody(holder, body, .27f).setPosition(42, 8);
    else
        holder.clear();
}

void SideSlots::initHearten() {
    const int64_t supporter = _scene.draft.line().heartenid;
    _layout["Panel_support"].setVisible(!_mode.hasTeams() && !HeartenCache->hearten.empty());
    _layout["Button_support_change"].setVisible(!supporter);
    _layout["Text_support"].setVisible(!supporter);
    Node& head = _layout["Image_support_head"].setVisible(supporter);
    if (supporter) head.setPicture({"res/icon/Support/support_activity_", g_tab<TAB_Hearten>(supporter)->Icon, ".png"});
}

void SideSlots::initReliefer() {
    const FightMode::Bench bench = _mode.bench();
    const bool there = bench != FightMode::Bench::None, locked = bench == FightMode::Bench::Locked;
    const bool rival = _mode.hasTeams() && _mode.fights(), empty = !_scene.draft.at(BENCH_SLOT);
    _layout["Panel_my_bench"].setVisible(there);
    _layout["Panel_other_bench"].setVisible(rival);
    _layout["Button_help_tips"].setVisible(there);
    _layout["Panel_help_activie"].setVisible(locked);
    _layout["Text_help_name"].setVisible(there && !locked && empty);

    const std::string look = !there ? "" : locked ? "black" : empty ? "light" : "holdon";
    if (std::exchange(_pedestal, look) == look) return;
    Node& pedestal = _layout[PEDESTAL_NAMES[0]].setVisible(there);
    pedestal.clear();
    if (there) loopEffect(pedestal, PEDESTAL_EFFECT, look).setScale(.3f);
    if (locked)
        loopEffect(pedestal, SILHOUETTE, "holdon", ClipKind::Anim).setScale(.22f).setOpacity(.45f).setGrey(true);
    Node& other = _layout[PEDESTAL_NAMES[1]].setVisible(rival);
    if (rival && other.children.empty()) loopEffect(other, PEDESTAL_EFFECT, "holdon").setScale(.3f);
}

void SideSlots::hideButtons() {
    for (const char* name : {"Panel_support", "Button_formation", "Button_help_tips", "Panel_help_activie",
                             "Text_help_name", "Image_add_artfact", "Text_artifact_change"})
        _layout[name].setVisible(false);
    if (marlo()) _layout["Image_artifact_my"].setVisible(false);
}

void SideSlots::clear() {
    hideButtons();
    _layout["Panel_artifact_my"].setTouchable(false);
    for (size_t side = 0; side < 2; side++) {
        Node& pedestal = _layout[PEDESTAL_NAMES[side]];
        pedestal.stopAll();
        pedestal.setPosition(_pedestals[side]).clear();
    }
}

void SideSlots::makeWayFor(const BattlePlayer& player) {
    const bool own = player.beside(reinforcementType, 1);
    _layout["Panel_my_bench"].setVisible(own);
    _layout["Panel_other_bench"].setVisible(player.beside(reinforcementType, -1));
    const std::string look = std::exchange(_pedestal, "");
    if (own || look.empty()) return;
    Node& unused = _layout[PEDESTAL_NAMES[0]].setVisible(true);
    loopEffect(unused, PEDESTAL_EFFECT, look).setScale(.3f);
    unused.run(sequence({moveTo({-100, _pedestals[0].y}, .5), call([&unused] { unused.setVisible(false).clear(); })}));
}
