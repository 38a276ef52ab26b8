#include "app/mainhome/UIMainHome.h"

#include "cache/AdventureCache.h"
#include "cache/ArtifactCache.h"
#include "cache/GuideCache.h"
#include "cache/GuildCache.h"
#include "cache/HeroCache.h"
#include "cache/ItemCache.h"
#include "cache/PlayerCache.h"
#include "cache/guide_step.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/bubble.h"
#include "kit/effect.h"
#include "kit/follow.h"
#include "kit/line_scene.h"
#include "kit/main_screens.h"
#include "platform/clips/clip_player.h"
#include "platform/widgets/stage.h"
#include "proto/faction.h"
#include "tables/guide.h"

static constexpr const char* HOOK = "Button_btn_func9";  // the idle stage has a look of its own

void UIMainHome::onInit() {
    constexpr int64_t OF_MAIN_BAR = 3;
    for (const TAB_OpenShow* row :
         g_tabSrc<TAB_OpenShow>([](const TAB_OpenShow& row) { return row.Type == OF_MAIN_BAR; })) {
        Node* const found = nodes.find(row->s_BtnName);
        if (!found) continue;
        Node& button = *found;
        button["Text_openlv"].setText(g_getStrById(7 /*%s级开启*/, {int64_t(row->u_OpenParms[0])}));
        button["Text_func_name"].setText(row->s_Name);
        button.onTap([this, &button] { touch(button); });
        Node* const glow = button.name == HOOK ? nullptr : &loopEffect(button["Panel_btn_effect"], SELECTED_GLOW);
        _btnFuncs.push_back({&button, row, glow});
    }
    _hookeffect = ClipPlayer::of(loopEffect(nodes["Panel_fight_effect"], 95, "chuji"));
    if (!_btnFuncs.empty()) select(_btnFuncs[0]);
    follow(
        _root, [] { return g_player.lv; }, [this](int64_t) { drawUI(); });

    const std::pair<const char*, DotQuestion> dots[] = {
        {"Button_btn_func6", [] { return PlayerCache->reddotMainCity(); }},
        {"Button_btn_func7", [] { return HeroCache->reddotMainLineup(); }},
        {"Button_btn_func8", [] { return ItemCache->reddotBagMain(); }},
        {"Button_btn_func10", [] { return AdventureCache->reddotMainHome(); }},
        {"Button_btn_func11", [] { return GuildCache->reddotMainHome(); }},
        {"Button_btn_func12", [] { return ArtifactCache->reddotArtMainhome(); }}};
    for (const auto& [button, question] : dots)
        addReddot(nodes[button], question, {.dx = marlo() ? -26.f : -18.f, .dy = marlo() ? -14.f : -20.f});
    delayFunc([this] { addGuildWeek(); }, 1);
    send(player::MSG_PLAYER_GETGUIDE_REQ{});
}

void UIMainHome::drawUI() {
    for (const Entrance& entrance : _btnFuncs) {
        const int64_t level = entrance.row->OpenType == 1 ? int64_t(entrance.row->u_OpenParms[0]) : 0;
        const bool locked = g_player.lv < level;
        entrance.button->setTouchable(!locked);
        (*entrance.button)["Panel_openlv"].setVisible(locked);
        lockReddot(*entrance.button, locked);
    }
}

// Marks the button of the open page, since other ways lead to these pages, too.
void UIMainHome::followPage() {
    for (auto screen = g_manager->screens.rbegin(); screen != g_manager->screens.rend(); ++screen)
        for (const Entrance& entrance : _btnFuncs)
            if ((*screen)->name() == entrance.row->s_UiName) {
                if (entrance.button->bright()) select(entrance);
                return;
            }
}

void UIMainHome::select(const Entrance& chosen) {
    for (const Entrance& entrance : _btnFuncs) {
        entrance.button->setBright(entrance.button != chosen.button);
        if (entrance.glow) entrance.glow->setVisible(entrance.button == chosen.button);
    }
    _hookeffect->play(chosen.button->name == HOOK ? "animation2" : "chuji", true);
}

bool UIMainHome::touchBtnFunc(std::string_view name) {
    for (const Entrance& entrance : _btnFuncs)
        if (entrance.button->name == name) return touch(*entrance.button);
    return true;
}

bool UIMainHome::touch(Node& button) {
    const Entrance& entrance =
        *std::find_if(_btnFuncs.begin(), _btnFuncs.end(), [&](const Entrance& one) { return one.button == &button; });
    const int64_t level = entrance.row->u_OpenParms[0];
    if (level > g_player.lv) {
        g_showTipsById(7 /*%s级开启*/, {level});
        return false;
    }
    std::string target(entrance.row->s_UiName);
    if (target == "UIGuildHall" && !GuildCache->myGuildData.id) target = "UIGuildCreate";
    select(entrance);
    removeGuildWeek();
    g_manager->leave(Leave::ForPlace, target);
    if (target == "UIGuildHall") send(faction::MSG_FACTION_INFO_REQ{});
    g_openDlgWithName(target, DlgManager::_view, target == "UIBag" ? Value{{"selectPage", 2}} : Value());
    if (target != "UICity") return true;
    constexpr int64_t ENDS_IN_CITY = 5074;
    if (g_main_task_id == ENDS_IN_CITY || weakStep(g_main_task_id).Type == GuideStep::Closes)
        g_checkWeakGuideOver(name());
    const int64_t ending = strongStep(g_learn_id).Type;
    if (g_IsInGuide() && (ending == GuideStep::CityButton || ending == GuideStep::Closes)) g_checkLearnTaskEnd(name());
    return true;
}

void UIMainHome::update() {
    const LineScene* scene = findLineScene();
    const bool editing = marlo() && scene && scene->isEditing();  // the hero list takes its room
    followPage();
    _root.setVisible(!editing && !ask("UIHandbook.islooking").toBool() && !givesWay(*this));
    if (nodes["Panel_hint"].visible() && (topmostPage() || GuideCache->isLeading())) removeGuildWeek();
}

// --- a hint for those who forget the idle stage ----------------------------------------------------------------------
void UIMainHome::addGuildWeek() {
    const auto hint = g_tab<TAB_GuideWeak>(1);
    if (g_player.lv < hint->OpenLv || g_player.lv > hint->CloseLv) return;
    if (GuideCache->isLeading() || topmostPage() || ask("UICity.guideEffect").toBool()) return;
    loopEffect(nodes["Panel_finger"], FINGER).setScale(.6f, -.6f);
    showBubble(nodes["Panel_hint"].setVisible(true), "BubbleWeak", hint->BubbleText, hint->u_Dialogue[0][0].text());
    g_manager->stage->arrange();
    const Point button = nodes[HOOK].centre();
    placeBubble(nodes["Panel_hint"], {button.x, button.y + 130});  // clear of the bar's other buttons
    delayFunc([this] { removeGuildWeek(); }, 10);
}

void UIMainHome::removeGuildWeek() {
    nodes["Panel_hint"].setVisible(false);
    nodes["Panel_finger"].clear();
}
SCREEN(UIMainHome)
KIND(UIMainHome, Always)
ORDER(UIMainHome, touchBtnFunc)  // for the guides
