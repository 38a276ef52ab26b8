#include "app/mainhome/UIMainHome.h"

#include "cache/GuildCache.h"
#include "cache/PlayerCache.h"
#include "cache/guide_step.h"
#include "frame/frame.h"
#include "kit/bubble.h"
#include "kit/effect.h"
#include "kit/line_scene.h"
#include "kit/main_screens.h"
#include "platform/clips/clip_player.h"
#include "platform/widgets/stage.h"
#include "proto/faction.h"
#include "tables/guide.h"

static constexpr const char* HOOK = "Button_btn_func9";  // the idle stage has a look of its own

void UIMainHome::onInit() {
    for (const TAB_OpenShow* row : g_tabSrc<TAB_OpenShow>([](const TAB_OpenShow& row) { return row.Type == 3; })) {
        Node* const found = nodes.find(row->s_BtnName);
        if (!found) continue;
        Node& button = *found;
        button["Text_openlv"].setText(g_getStrById(7, {int64_t(row->u_OpenParms[0])}));
        button["Text_func_name"].setText(row->s_Name);
        button.onTap([this, &button] { touchBtnFunc(button); });
        Node* const glow = button.name == HOOK ? nullptr : &loopEffect(button["Panel_btn_effect"], 40);
        _btnFuncs.push_back({&button, row, glow});
    }
    _hookeffect = ClipPlayer::of(loopEffect(nodes["Panel_fight_effect"], 95, "chuji"));
    if (!_btnFuncs.empty()) select(_btnFuncs[0]);
    drawUI();

    static constexpr std::pair<const char*, const char*> DOTS[] = {
        {"Button_btn_func6", "PlayerCache.reddotMainCity"}, {"Button_btn_func7", "HeroCache.reddotMainLineup"},
        {"Button_btn_func8", "ItemCache.reddotBagMain"},    {"Button_btn_func10", "AdventureCache.reddotMainHome"},
        {"Button_btn_func11", "GuildCache.reddotMainHome"}, {"Button_btn_func12", "ArtifactCache.reddotArtMainhome"}};
    for (const auto& [button, question] : DOTS)
        addReddot(nodes[button], question, {.dx = marlo() ? -26.f : -18.f, .dy = marlo() ? -14.f : -20.f});
    on([this](const player::MSG_PLAYER_UPDATE_RESP&) { drawUI(); });
    delayFunc([this] { addGuildWeek(); }, 1);
    send(player::MSG_PLAYER_GETGUIDE_REQ{});
}

void UIMainHome::drawUI() {
    for (const Entrance& entrance : _btnFuncs) {
        const bool locked = entrance.row->OpenType == 1 && g_player.lv < entrance.row->u_OpenParms[0];
        entrance.button->setTouchable(!locked);
        (*entrance.button)["Panel_openlv"].setVisible(locked);
        lockReddot(*entrance.button, locked);
    }
}
void UIMainHome::select(const Entrance& chosen) {
    for (const Entrance& entrance : _btnFuncs) {
        entrance.button->setBright(entrance.button != chosen.button);
        if (entrance.glow) entrance.glow->setVisible(entrance.button == chosen.button);
    }
    _hookeffect->play(chosen.button->name == HOOK ? "animation2" : "chuji", true);
}

void UIMainHome::touchBtnFunc(std::string_view name) {
    for (const Entrance& entrance : _btnFuncs)
        if (entrance.button->name == name) touchBtnFunc(*entrance.button);
}
void UIMainHome::touchBtnFunc(Node& button) {
    const Entrance& entrance =
        *std::find_if(_btnFuncs.begin(), _btnFuncs.end(), [&](const Entrance& one) { return one.button == &button; });
    const int64_t level = entrance.row->u_OpenParms[0];
    if (level > g_player.lv) return g_showTipsById(7, {level});
    std::string target(entrance.row->s_UiName);
    if (target == "UIGuildHall" && !GuildCache->myGuildData.id) target = "UIGuildCreate";
    select(entrance);
    removeGuildWeek();
    closeOthers(target);
    if (!g_manager->find("UIMainHomeTitle")) g_openDlgWithName("UIMainHomeTitle");
    if (target == "UIGuildHall") send(faction::MSG_FACTION_INFO_REQ{});
    g_openDlgWithName(target, DlgManager::_view, target == "UIBag" ? Value{{"selectPage", 2}} : Value());
    showChatButton();
    if (target != "UICity") return;
    constexpr int64_t ENDS_IN_CITY = 5074;
    if (g_main_task_id == ENDS_IN_CITY || weakStep(g_main_task_id).Type == GuideStep::Closes)
        g_checkWeakGuideOver(name());
    const int64_t ending = strongStep(g_learn_id).Type;
    if (g_IsInGuide() && (ending == GuideStep::CityButton || ending == GuideStep::Closes)) g_checkLearnTaskEnd(name());
}
void UIMainHome::closeOthers(const std::string& target) {
    static constexpr std::string_view KEPT[] = {"UICityActivity", "UILuckyReward", "UIMainHomeTitle",
                                                "UIGuildTask",    "UIMainHome",    "UIMainHomeChat"};
    for (UIBase* screen : g_manager->uiTables()) {
        const std::string& open = screen->name();
        if (g_manager->find(open) != screen) {  // a screen with a key: only battles are closed
            const std::string& key = screen->moreUIType.text;
            if (open == "UIFight" || (open == "UILine" && !(key == "1001" && target == "UIHook"))) screen->close();
        } else if (open != target && std::find(std::begin(KEPT), std::end(KEPT), open) == std::end(KEPT) &&
                   !(open == "UIHookFunction" && target == "UIHook") && !(open == "UIWeakGuide" && g_main_task_id)) {
            screen->close();
        }
    }
}
void UIMainHome::update() {
    const auto isOpen = [](const char* name) { return g_manager->find(name) || g_manager->findMoreAny(name); };
    const bool covered =
        g_manager->find("UIExpedition") || g_manager->find("UIChampion") || g_manager->find("UIAllHeroFight");
    const LineScene* scene = findLineScene();
    const bool editing = marlo() && scene && scene->isEditing();  // the hero list takes its room
    const bool givesWay = marlo() && (isOpen("UIResearch") || isOpen("UIEquip") || isOpen("UICall") ||
                                      isOpen("UIGuildHall") || isOpen("UIGuildCreate") || isOpen("UIGuildCopies") ||
                                      isOpen("UIArenaMain") || isOpen("UILucky") || isOpen("UIReverse"));
    const bool looking = ask("UIHandbook.islooking").toBool();
    _root.setVisible(!editing && !looking && !givesWay &&
                     (!covered || scene || isOpen("UIFight") || isOpen("UIShopCentre")));
}

// --- a hint for those who forget the idle stage
// ------------------------------------------------------------------------
void UIMainHome::addGuildWeek() {
    const auto hint = g_tab<TAB_GuideWeak>(1);
    if (g_player.lv < hint->OpenLv || g_player.lv > hint->CloseLv) return;
    if (g_manager->find("UIGuildTask") || g_manager->find("UIGuide")) return;
    if (ask("UICity.guideEffect").toBool()) return;
    loopEffect(nodes["Panel_finger"], 61).setScale(.6f);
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

static const Answer press("UIMainHome.touchBtnFunc", [](const Value& button) {
    touchMainBar(button.toText());
    return Value();
});
