#include "frame/dlg_manager.h"

#include <algorithm>
#include <cctype>
#include <map>

#include "frame/audio_utils.h"
#include "frame/guide.h"
#include "frame/network.h"
#include "frame/opening.h"
#include "frame/pending_request.h"
#include "frame/placeholder.h"
#include "frame/state.h"
#include "frame/steady_window.h"
#include "frame/successor.h"
#include "frame/texts.h"
#include "frame/time.h"
#include "frame/ui_base.h"
#include "platform/net/http.h"
#include "platform/widgets/stage.h"
#include "platform/widgets/theme.h"
#include "platform/widgets/window_exit.h"
#include "tables/load.h"

DlgManager* g_manager = nullptr;
std::map<std::string, std::function<UIBase*()>, std::less<>> DlgManager::replaced;
DlgManager::Opening* DlgManager::_opening;

namespace {
// --- classes -------------------------------------------------------------------------------------------------------
struct Known {
    ScreenClass::Make make = nullptr;
    ScreenClass::Arguments sample = nullptr;
    const char* layout = nullptr;  // null: named as the class
    ScreenKind kind = ScreenKind::Place;
};
}  // namespace

static std::map<std::string, Known, std::less<>>& known() {
    static std::map<std::string, Known, std::less<>> all;
    return all;
}

ScreenClass::ScreenClass(const char* name, Make make, SourcePlace place) {
    if (registerOnce("SCREEN", name, place)) known()[name].make = make;
}

ScreenClass::ScreenClass(const char* name, Arguments sample, SourcePlace place) {
    if (registerOnce("SAMPLE", name, place)) known()[name].sample = sample;
}

ScreenClass::ScreenClass(const char* name, const char* layout, SourcePlace place) {
    if (registerOnce("LAYOUT", name, place)) known()[name].layout = layout;
}

ScreenClass::ScreenClass(const char* name, ScreenKind kind, SourcePlace place) {
    if (registerOnce("KIND", name, place)) known()[name].kind = kind;
}

std::vector<std::string> screenNames() {
    std::vector<std::string> names;
    for (auto& [name, screen] : known())
        if (screen.make && name.compare(0, 6, "UITest") != 0) names.push_back(name);
    return names;
}

Value sampleOf(std::string_view screen) {
    const auto found = known().find(screen);
    return found != known().end() && found->second.sample ? found->second.sample() : Value();
}

bool isScreen(std::string_view name) {
    const auto found = known().find(name);
    return found != known().end() && found->second.make;
}

std::string layoutOf(std::string_view screen) {
    const auto found = known().find(screen);
    return found != known().end() && found->second.layout ? found->second.layout : std::string(screen);
}

static ScreenKind kindOf(std::string_view screen) {
    const auto found = known().find(screen);
    return found == known().end() ? ScreenKind::Place : found->second.kind;
}

static bool isPlace(std::string_view screen) {
    const ScreenKind kind = kindOf(screen);
    return kind == ScreenKind::Place || kind == ScreenKind::OfScene || kind == ScreenKind::OfGuild;
}

// --- screens -------------------------------------------------------------------------------------------------------
static constexpr const char* TOO_FAST = "点得太快了，请看清后再点";

DlgManager::DlgManager()
    : stage(new Stage),
      root(stage->root.add(std::make_unique<Node>())),
      underFinger([this](Point finger) { return widgetAt(finger); }) {
    root.name = "g_manager";
    root.setFill();
    for (int i = _bg; i <= _study; i++) root.add(std::make_unique<Node>()).setFill();
    stage->services = [this] {
        cause = {};
        guarded([] { http->poll(); }, "the web");
        guarded([] { NetWorkManager::sharedInstance().poll(); }, "the game line");
        cause = {};
        PendingRequest::endOverdue();
        PendingRequest::markOvertaken();
        updatePlaceholders();
        if (!isReplayOpen())
            for (const Fn& show : std::exchange(_postponed, {})) guarded(show, "a postponed result");
    };
    const auto steady = std::make_shared<SteadyWindows>();
    stage->update = [this, steady, drawnFor = stage->size()](double) mutable {
        if (const Size now = stage->size(); now.width != drawnFor.width || now.height != drawnFor.height) {
            drawnFor = now;  // a phone was unfolded, or a window resized
            steady->centre();
            for (UIBase* ui : uiTables())
                if (ui->_open) guarded([ui] { ui->drawUI(); }, ui->name());
        }
        for (UIBase* ui : uiTables()) {
            if (ui->_open) guarded([ui] { ui->update(); }, ui->name());
            if (!ui->_root.visible()) ui->_hidden = stage->now();
        }
        PushManager::evaluate();
        stage->arrange();
        steady->arranged();
    };
    stage->onTapped = [this, steady](Node& widget) {
        if (widget.taps() || widget.kind == Node::Kind::CheckBox)
            after(0, AudioUtils::playButtonEffect);  // the tap may stop all sounds, to make room for a voice
        cause = {.screen = screenAround(widget), .button = &widget, .tap = ++taps, .playerWaits = true};
        if (cause.screen) steady->tapped(*cause.screen, widget);
        PushManager::tapped(widget);
    };
    stage->setFilter(root, [this](const Touch& touch) {
        if (touch.phase == Touch::Moved) underFinger.moved(touch.at);
        if (touch.phase != Touch::Began || underFinger.takesTap(touch.at, stage->now())) return true;
        if (underFinger.needsPause() && !underFinger.isSecond()) g_openTips(TOO_FAST);
        return false;
    });
}

DlgManager::~DlgManager() {
    cleanAll();
    PendingRequest::all.clear();
    PendingRequest::missed.clear();
}

template <size_t N>
static bool isOneOf(const char* const (&names)[N], const std::string& name) {
    return std::find(std::begin(names), std::end(names), name) != std::end(names);
}

// A hash of the button's words, pictures and visible parts. If it changes, the button does something else: 领取 has
// become 前往, or a free offer shows a coin. Numbers don't count, because they run on.
static size_t whatItSays(const Node& button) {
    std::string all = button.name + button.picture();
    for (const char letter : button.text())
        if (uint8_t(letter) >= 0x80 || std::isalpha(uint8_t(letter))) all += letter;
    size_t says = std::hash<std::string>()(all) + button.grey();
    for (const auto& part : button.children)
        if (part->visible()) says = says * 31 + whatItSays(*part);
    return says;
}

UnderFinger::Widget DlgManager::widgetAt(Point finger) {
    Node* const hit = stage->hit(finger);
    const UIBase* const screen = hit ? screenAround(*hit) : nullptr;
    if (!screen) return {};
    const bool isResult = screen->_kind == ScreenKind::Result;
    const bool closes = isOneOf(CLOSERS, hit->name) || (isResult && hit->name == "Button_sure") ||
                        (hit->kind == Node::Kind::Button && hit->role("exit") == hit);
    bool inWindow = false;  // only the theme's style "window" has pictures on its corners
    for (const Node* at = hit; at != &screen->_root; at = at->parent) inWindow |= !at->look().corner.empty();
    const bool answers = inWindow && !closes && hit->taps();
    const size_t says = hit->kind == Node::Kind::Button ? whatItSays(*hit) : std::hash<std::string>()(hit->name);
    return {screen->_alive, says, closes, answers, screen->_hidden};
}

std::vector<UIBase*> DlgManager::uiTables() { return screens; }

UIBase* DlgManager::screenAround(const Node& widget) {
    for (const Node* at = &widget; at; at = at->parent)
        for (UIBase* ui : screens)
            if (&ui->_root == at) return ui;
    return nullptr;
}

UIBase* DlgManager::find(std::string_view wanted) {
    for (UIBase* ui : screens)
        if (ui->name() == wanted && !ui->isOneOfMany() && !ui->isHiddenFor(UIBase::HiddenFor::Deed)) return ui;
    return nullptr;
}

UIBase* DlgManager::findMore(std::string_view wanted, const Words& key) {
    for (UIBase* ui : screens)
        if (ui->name() == wanted && ui->isOneOfMany() && ui->moreUIType.text == key.text) return ui;
    return nullptr;
}

UIBase* DlgManager::findMoreAny(std::string_view wanted) {
    for (UIBase* ui : screens)
        if (ui->name() == wanted && ui->isOneOfMany()) return ui;
    return nullptr;
}

UIBase& DlgManager::closedScreen(std::string_view name) {
    Node& node = root.add(std::make_unique<Node>());
    node.name = name;
    Opening nothing{node, {}};
    _opening = &nothing;
    auto inert = std::make_shared<UIBase>();
    inert->_alive.reset();
    node.companion = inert;
    node.remove();
    return *inert;
}

// Only the topmost window says how to close it. These words of a window below would be visible through the backdrop.
static void showExits(const Node& layers) {
    bool covered = false;
    for (int layer = DlgManager::_study; layer >= DlgManager::_ui; layer--) {
        auto& open = layers.children[size_t(layer)]->children;
        for (auto screen = open.rbegin(); screen != open.rend(); ++screen) {
            if (Node* exit = (*screen)->find("closing_hint")) exit->setOpacity(covered ? 0 : 1);
            covered |= (*screen)->visible() && backdropOf(**screen);
        }
    }
}

// Steps of the guides end when a screen opens or closes.
static void tellGuides(const char* event, std::string_view screen) {
    if (g_learn_id || g_main_task_id) tell(event, screen);
}

UIBase& DlgManager::open(std::string_view wanted, Layer layer, const Value& args, int z, bool more,
                         SourcePlace opener) {
    const bool isResult = kindOf(wanted) == ScreenKind::Result;
    if (isResult) results++;
    if (cause.overtaken && isPlace(wanted)) return closedScreen(wanted);
    // A result that the player hasn't asked for waits for the end of a replay: that may be the battle that decided it.
    const bool byItself = !cause.tap && !cause.playerWaits;
    const bool waits = isResult && (_leaving || (byItself && isReplayOpen()));
    if (waits)
        _postponed.push_back([=, this, name = std::string(wanted)] { open(name, layer, args, z, more, opener); });
    if (waits || _leaving || _closingAll) return closedScreen(wanted);
    UIBase* open = more ? nullptr : find(wanted);
    // The open screen still waits for its content. The player has tapped another entry meanwhile.
    if (open && open->isHiddenFor(UIBase::HiddenFor::Content)) {
        open->close();
        open = nullptr;
    }
    if (open) {
        lift(*open);
        if (open->isHiddenFor(UIBase::HiddenFor::Scene)) open->show();
        guarded([&] { open->openedAgain(layer, args, z); }, open->name());
        tellGuides("GuideCache.screenOpened", wanted);
        return *open;
    }
    if (!isScreen(wanted)) {
        constexpr TextId NOT_OPEN = 161 /*暂未开放*/;
        const std::string row = wanted.empty() ? "" : rowNaming(wanted);
        report({row.empty() ? opener.text() : row, ": no screen is called ", wanted});
        g_showTipsById(NOT_OPEN);
        return closedScreen(wanted);
    }
    if (cause.tap && isPlace(wanted)) closeFormerChoices();
    UIBase* const made = create(wanted, layer, args, z);
    if (!made) return closedScreen(wanted);
    made->_more = more;
    made->_opener = opener;
    enter(*made);
    return *made;
}

// The screen above which this popup must lie.
const UIBase* DlgManager::beneath(const UIBase& popup) const {
    for (int layer = _tips; popup._kind == ScreenKind::Result && layer >= _window; layer--) {
        auto& open = root.children[size_t(layer)]->children;
        for (auto node = open.rbegin(); node != open.rend(); ++node) {
            const UIBase* const other = static_cast<UIBase*>((*node)->companion.get());
            if (other->_kind != ScreenKind::Always && (*node)->visible()) return other;
        }
    }
    return cause.screen && cause.screen->_layer <= _tips ? cause.screen : nullptr;
}

void DlgManager::lift(UIBase& popup) {
    const UIBase* const other = beneath(popup);
    if (!other || other == &popup || popup._layer > other->_layer || !backdropOf(popup._root)) return;
    popup._layer = other->_layer;
    const int z = std::max(popup._root.z(), other->_root.z());
    root.children[size_t(popup._layer)]->add(popup._root.take(), z);
}

UIBase* DlgManager::create(std::string_view name, Layer layer, const Value& args, int z) {
    const auto other = replaced.find(name);
    const Known& real = known().find(name)->second;
    const std::string layout = other == replaced.end() ? layoutOf(name) : "";
    std::unique_ptr<Node> look = layout.empty() ? std::make_unique<Node>() : loadLayout("res/ccs/" + layout + ".csb");
    Node& made = root.children[size_t(layer)]->add(std::move(look), z);
    made.name = name;
    made.setFill();
    stage->arrange();
    Opening now{made, args};
    _opening = &now;
    std::shared_ptr<UIBase> ui;
    if (!guarded([&] { ui.reset(other == replaced.end() ? real.make() : other->second()); }, made.name)) {
        made.remove();  // otherwise the layout would cover the game, and nothing would close it
        return nullptr;
    }
    made.companion = ui;
    ui->_layer = layer;
    ui->_tap = cause.tap;
    ui->_lastTap = taps;
    ui->_hidden = stage->now();
    ui->_kind = real.kind;
    lift(*ui);
    return ui.get();
}

void DlgManager::enter(UIBase& ui) {
    ui._open = true;
    screens.push_back(&ui);
    tellGuides("GuideCache.screenOpened", ui.name());
    if (ui._kind == ScreenKind::Scene) bringToFront(ui);
    // It covers the text field in which the player may be typing.
    if (ui._kind == ScreenKind::Scene || backdropOf(ui._root)) stage->focus(nullptr);
    guarded([&] { ui.onInit(); }, ui.name());
    if (ui._open && ui._layer >= _window && backdropOf(ui._root)) {
        showExits(root);
        ui.playOpening();
    }
    if (ui._open) guarded([&] { ui.onEnter(); }, ui.name());
    if (ui._open && backdropOf(ui._root)) hideUntilFilled(ui);
    ui._entered = true;
}

// The player has tapped twice, and both answers open a page. He wants to see the last one, so the earlier page closes.
void DlgManager::closeFormerChoices() {
    if (cause.tap != taps) return;
    std::vector<UIBase*> newer = screens;
    newer.erase(newer.begin(), std::find(newer.begin(), newer.end(), cause.asker));
    for (UIBase* ui : newer) {
        const bool isFormerChoice = ui->_tap && ui->_tap < cause.tap && ui->_lastTap == taps;
        if (isFormerChoice && ui != cause.asker && isPlace(ui->name())) ui->close();
    }
}

void DlgManager::close(UIBase& ui) {
    if (cause.screen == &ui) cause.screen = nullptr;
    ui._open = false;
    ui._alive.reset();
    ui.stopListening();
    screens.erase(std::find(screens.begin(), screens.end(), &ui));
    ui._root.remove();
    showBehindScenes();
    if (!_closingAll) showExits(root);
    guarded([&] { ui.onExit(); }, ui.name());
    if (!_closingAll) tellGuides("GuideCache.screenClosed", ui.name());
    if (const std::string unread = ui._args.unread(); ui._entered && !unread.empty())
        report({ui._opener.text(), ": ", ui.name(), " has never read its argument ", unread});
}

void DlgManager::cleanUp(Layer layer) {
    for (UIBase* ui : uiTables())
        if (ui->_layer == layer && ui->_kind != ScreenKind::Always) ui->close();
}

void DlgManager::bringToFront(UIBase& scene) {
    for (UIBase* ui : uiTables())
        if (ui->_kind == ScreenKind::Replay) ui->close();  // it would go on unseen
    const auto place = std::find(screens.begin(), screens.end(), &scene);
    std::rotate(place, place + 1, screens.end());
    bool over = false;
    for (size_t layer = size_t(scene._layer); layer <= _tips; layer++)
        for (const auto& node : root.children[layer]->children) {
            UIBase& ui = *static_cast<UIBase*>(node->companion.get());
            const bool stays = ui._kind == ScreenKind::Always || ui._kind == ScreenKind::Scene;
            if (over && node->visible() && !stays) {
                ui.hide();
                ui._hiddenFor = UIBase::HiddenFor::Scene;
            }
            over |= &ui == &scene;
        }
}

void DlgManager::showBehindScenes() {
    for (auto at = screens.rbegin(); at != screens.rend() && (*at)->_kind != ScreenKind::Scene; ++at)
        if ((*at)->isHiddenFor(UIBase::HiddenFor::Scene)) (*at)->show();
}

void DlgManager::cleanAll() {
    _closingAll = true;
    for (UIBase* ui : uiTables()) ui->close();
    _postponed.clear();
    _closingAll = false;
}

bool DlgManager::staysOpen(const UIBase& ui, Leave how, std::string_view place) const {
    if (ui._kind == ScreenKind::Always || ui.belongsTo(place)) return true;
    const bool popup = ui._layer >= _window && ui._layer <= _tips;
    switch (how) {
        case Leave::ForPlace:
            return ui.name() == place && !ui.isOneOfMany();
        case Leave::ForReplay:
            return ui._kind == ScreenKind::Scene ||
                   (!popup && ui._kind != ScreenKind::Replay && ui._kind != ScreenKind::Result);
        case Leave::ForNewDay:
            return !popup || ui._kind == ScreenKind::Scene || ui._kind == ScreenKind::Replay ||
                   ui._kind == ScreenKind::Result;
        case Leave::Scene:
            return ui._kind != ScreenKind::OfScene;
        case Leave::Guild:
            return ui._kind != ScreenKind::OfGuild;
    }
    return true;
}

void DlgManager::leave(Leave how, std::string_view place) {
    const bool nested = std::exchange(_leaving, true);
    for (UIBase* ui : uiTables()) {
        if (!ui->_open || staysOpen(*ui, how, place)) continue;
        if (ui->_kind == ScreenKind::Result)
            _postponed.push_back(
                [how, result = std::static_pointer_cast<UIBase>(ui->_root.companion)] { result->followUp(how); });
        ui->close();
    }
    _leaving = nested;
}

bool DlgManager::isReplayOpen() const {
    return std::any_of(screens.begin(), screens.end(),
                       [](const UIBase* screen) { return screen->_kind == ScreenKind::Replay; });
}

void DlgManager::backLogin(const Value& args) {
    cleanAll();
    g_removeLoadingImg();
    AnyModule::restart();
    g_openDlgWithName("UILoginMain", _window, args);
}

void DlgManager::midnightRefresh() {
    for (UIBase* ui : uiTables())
        if (ui->_open) guarded([ui] { ui->midnightRefresh(); }, ui->name());
}

// Copies what the player has typed into one screen into the empty fields of the other.
static void keepTyped(const Node& from, Node& to) {
    if (from.kind == Node::Kind::TextField && !from.text().empty())
        if (Node* field = to.find(from.name); field && field->text().empty()) field->setText(from.text());
    for (const auto& child : from.children) keepTyped(*child, to);
}

void DlgManager::reopenWaiting(const std::set<int>& answers) {
    const auto indexOf = [](auto& all, auto is) { return std::find_if(all.begin(), all.end(), is) - all.begin(); };
    const auto putBack = [](auto& all, ptrdiff_t from, ptrdiff_t to, ptrdiff_t place) {  // moves [from, to) there
        if (place < from) std::rotate(all.begin() + place, all.begin() + from, all.begin() + to);
    };
    for (UIBase* ui : uiTables()) {
        if (!ui->_open || !(ui->_missedContent || ui->handlesAny(answers))) continue;
        auto& siblings = root.children[size_t(ui->_layer)]->children;
        const auto place = indexOf(siblings, [&](auto& node) { return node.get() == &ui->_root; });
        const auto turn = indexOf(screens, [&](UIBase* other) { return other == ui; });
        const std::string name = ui->name();
        const bool visible = ui->_root.visible();
        const int z = ui->_root.z();
        ui->close();
        UIBase& anew = open(name, Layer(ui->_layer), ui->_args, z, ui->_more, ui->_opener);
        anew.moreUIType = ui->moreUIType;
        anew._root.setVisible(visible);
        anew._hiddenFor = ui->_hiddenFor;
        keepTyped(ui->_root, anew._root);
        if (auto* const successor = dynamic_cast<Successor*>(&anew)) successor->takeOver(*ui);
        // With the page go those that it has opened above itself.
        const auto first = indexOf(siblings, [&](auto& node) { return node.get() == &anew._root; });
        const auto end = indexOf(siblings, [&](auto& node) { return node->z() > anew._root.z(); });
        if (first < end) putBack(siblings, first, end, place);
        putBack(screens, indexOf(screens, [&](UIBase* other) { return other == &anew; }), std::ssize(screens), turn);
        showBehindScenes();
    }
}

void DlgManager::after(double seconds, Fn run) { root.after(seconds, std::move(run)); }

bool DlgManager::refusesBlindTap() const {
    const bool blind = cause.button && underFinger.isBlind();
    if (blind) g_openTips(TOO_FAST);
    return blind;
}

void DlgManager::frame(double seconds) {
    advanceClock(seconds);
    stage->frame(seconds);
    underFinger.look(stage->now());
}

UIBase& g_openDlgWithName(std::string_view name, DlgManager::Layer layer, const Value& args, int z,
                          SourcePlace opener) {
    return g_manager->open(name, layer, args, z, false, opener);
}

UIBase& g_openDlgWithNameMore(std::string_view name, DlgManager::Layer layer, const Value& args, int z,
                              SourcePlace opener) {
    return g_manager->open(name, layer, args, z, true, opener);
}

void g_closeDlgWithName(std::string_view name) {
    if (UIBase* open = g_manager->find(name)) open->close();
}

void g_closeMoreDlgWithName(std::string_view name, const Words& key) {
    if (UIBase* open = g_manager->findMore(name, key)) open->close();
}

bool g_IsInGuide() { return g_manager->find("UIGuildTask"); }  // the screen with the strong guide's steps
