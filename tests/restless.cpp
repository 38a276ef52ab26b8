#include "restless.h"

#include <cstring>

#include "cache/HeroCache.h"
#include "cache/ItemCache.h"
#include "cache/player.h"
#include "frame/config.h"
#include "frame/game_user_default.h"
#include "frame/network.h"
#include "kit/main_screens.h"
#include "places.h"
#include "platform/device/store.h"
#include "platform/paint/canvas.h"
#include "platform/widgets/theme.h"
#include "practice/calendar.h"
#include "practice/deeds.h"
#include "practice/world.h"
#include "proto/answer.h"
#include "tables/common.h"
#include "tables/player.h"
#include "views.h"

static std::function<void(const std::string&)> onProblem;
static std::function<void(const practice::Deed&)> onDeed;
static const practice::OnDeed tellDeed([](practice::Session&, const practice::Deed& deed) {
    if (onDeed) onDeed(deed);
});

std::string openScreens() {
    std::string names;
    for (const UIBase* screen : g_manager->uiTables()) names += " " + screen->name();
    return names;
}

RestlessPlayer::RestlessPlayer(Options wanted)
    : _options(std::move(wanted)), _random(_options.seed), _client(_options.edition.c_str()) {
    onProblem = [this](const std::string& what) { problem(what); };
    onReport = [](const std::string& what) { onProblem(what); };
    onDeed = [this](const practice::Deed& deed) {
        if (deed.goal == practice::Fought) fought[deed.subject]++;
    };
    NO_PRINT_LOG = true;
    Client::late = 5;
    Client::breaks = 200;
    _client.stage().setSize(_options.stage);
    if (_options.veteran)
        _client.logInVeteran();
    else
        _client.logInNewcomer();
    _client.world().random.seed(_options.seed);
    _client.role().random.seed(_options.seed);
    listen();
    _client.enterCity();
}

RestlessPlayer::~RestlessPlayer() {
    onReport = nullptr;
    onDeed = nullptr;
    NO_PRINT_LOG = false;
    Client::late = Client::breaks = 0;
}

void RestlessPlayer::play() {
    Canvas canvas;
    constexpr int OUTING = 60, BORED = 10;  // steps until he goes back to the city; fewer if he finds nothing new
    const int betweenSkips = std::max(1, _options.steps / std::max(1, _options.days * 2));
    for (_step = 1; _step <= _options.steps; _step++) {
        constexpr int AT_THE_DOOR = 30;  // steps, before he logs in again
        const bool outside = g_manager->find("UILoginMain") || g_manager->find("Logo");
        _outside = outside ? _outside + 1 : 0;
        if (g_manager->quit || _outside > AT_THE_DOOR) enter();
        if (_options.days > 0 && _step % betweenSkips == 0) skipAhead();
        if (!any(300)) loseTheLine();
        act();
        if (!any(5)) look(canvas);
        const bool turnsBack = ++_away >= OUTING || _step - _lastNew > BORED;
        if (turnsBack || _step == _options.steps) {
            goHome();
            compareWithServer();
            if (_options.compares && !any(3)) compareWithLogin();
        }
        if (turnsBack && _step < _options.steps) {
            if (any(10)) setOut();
            _away = 0;
            _lastNew = _step;
        }
        _client.sent();
        _client.toasts();
        _client.sounds();  // the driver keeps them until they are read
    }
}

// Each frame draws only what has changed. The frames together must give the same picture as drawing everything anew.
void RestlessPlayer::look(Canvas& canvas) {
    for (int frame = 0; frame < 3; ++frame) {
        pass(1 / 60.);
        canvas.begin(_client.stage().size(), .5f);
        draw(_client.stage().root, canvas);
        canvas.end();
    }
    const Bitmap seen = canvas.read();
    canvas.redraw();
    const Bitmap whole = canvas.read();
    // Without a graphics card, colours are rounded for each layer, depending on how much is drawn at once.
    constexpr int ROUNDED = 3;
    const auto same = [](uint8_t one, uint8_t other) { return std::abs(one - other) <= ROUNDED; };
    if (seen.rgba != whole.rgba &&
        !std::equal(seen.rgba.begin(), seen.rgba.end(), whole.rgba.begin(), whole.rgba.end(), same))
        problem("something has changed that was not drawn:" + openScreens());
}

void RestlessPlayer::note(const std::string& what) {
    if (_options.trace) {
        printf("%d %s\n", _step, what.c_str());
        fflush(stdout);
    }
    if (_trail.size() == 8) _trail.erase(_trail.begin());
    _trail.push_back(what);
}

void RestlessPlayer::problem(const std::string& what) {
    std::string before = "step " + std::to_string(_step) + ", after";
    for (const std::string& one : _trail) before += " | " + one;
    if (problems.emplace(what, before).second && _options.trace) printf("%d PROBLEM %s\n", _step, what.c_str());
}

void RestlessPlayer::pass(double seconds) {
    do {
        g_manager->frame(std::min(seconds, .1));
        for (const UIBase* screen : g_manager->screens) reached.insert(screen->name());
    } while ((seconds -= .1) > 0);
}

// --- the line --------------------------------------------------------------------------------------------------------
void RestlessPlayer::enter() {
    note("logs in anew");
    g_manager->quit = false;
    wayIn.begin(Way::Login);
    NetWorkManager::sharedInstance().connected = nullptr;
    g_removeLoadingImg();
    _client.logInAnew();
    listen();
    openMainScreens();  // with all that greets a player
    pass(.4);
}

// Sits between client and server, and can refuse requests in place of the server.
void RestlessPlayer::listen() {
    onSend = [this, sendOn = onSend](const MessageType& type, const void* request) {
        if (_options.trace) printf("    %s\n", print(type, request).c_str());
        const MessageType* const answer = answerTo(type);
        if (!_refusing || !answer || !answer->count || strcmp(answer->fields[0].name, "returncode"))
            return sendOn(type, request);
        if (_refused.empty()) _refused = type.name;
        const std::unique_ptr<void, void (*)(void*)> refusal(answer->make(), answer->free);
        constexpr int64_t BUSY = 1009;
        *reinterpret_cast<int64_t*>(static_cast<char*>(refusal.get()) + answer->fields[0].offset) = BUSY;
        g_manager->after(.02, [id = answer->id, bytes = encode(*answer, refusal.get())] { deliver(id, bytes); });
    };
}

void RestlessPlayer::loseTheLine() {
    note("loses the line");
    _client.world().drop();
}

// Skips about half a day, often into the evening, when most events run. Or the phone sleeps for a night: then the line
// breaks, and the client notices it when it wakes up.
void RestlessPlayer::skipAhead() {
    int64_t seconds = 3600 + any(20 * 3600);
    if (any(2)) seconds = *practice::nextTime("20:00", g_server_time) - g_server_time + any(2 * 3600);
    const bool sleeps = !any(3);
    if (sleeps) {
        seconds = *practice::nextTime("06:00", g_server_time) - g_server_time + any(4 * 3600);
        _client.breakLine();
    }
    note((sleeps ? "sleeps " : "waits ") + std::to_string(seconds) + " s");
    startClock(deviceTime() + seconds);
    if (!_options.veteran) grow();
    pass(.2);
}

// A new role gets levels and stages without playing for them, since random taps win hardly any battle. They open the
// features and tasks that lead him on.
void RestlessPlayer::grow() {
    constexpr int64_t LEVELS = 2, STAGES = 3;
    practice::Role* const role = ownRole();
    if (!role) return;
    int64_t experience = 0;
    for (int64_t level = 0; level < LEVELS; level++) experience += g_tab<TAB_RoleExp>(role->player.lv + level)->Exp;
    role->player.levelid += STAGES;
    role->give({{PLAYER_EXPERIENCE, experience}, {HERO_EXP, 20 * experience}, {GOLD, 20 * experience}});
}

// --- the finger ------------------------------------------------------------------------------------------------------
static std::string rowOf(const Node& node) {
    for (const Node* around = &node; around->parent; around = around->parent)
        for (int row = 0; row < around->parent->cells(); row++)
            if (around->parent->cell(row) == around) return "[" + std::to_string(row) + "]";
    return "";
}

void RestlessPlayer::collect(Node& node, const std::string& screen, std::vector<Target>& all) {
    if (!node.visible()) return;
    for (auto& child : node.children) collect(*child, screen, all);
    if (!node.touchable()) return;
    const std::optional<Point> at = placeToTouch(node);
    if (!at) return;
    std::string key = node.name;
    for (const Node* around = node.parent; around && key.empty(); around = around->parent)
        if (!around->name.empty()) key = around->name + "[]";
    if (Node* caption = node.find("Text_type")) key += caption->text();  // each tab of a category leads elsewhere
    all.push_back({&node, screen, screen + "/" + key, rowOf(node), *at});
}

std::vector<RestlessPlayer::Target> RestlessPlayer::targets() {
    std::vector<Target> all;
    for (UIBase* screen : g_manager->uiTables()) collect(screen->root(), screen->name(), all);
    std::map<std::string, int> alike;  // the cells of a board have the same key, but differ like the rows of a list
    for (const Target& target : all) alike[target.key] += target.row.empty();
    std::map<std::string, int> counted;
    for (Target& target : all)
        if (target.row.empty() && alike[target.key] > 1) target.row = "#" + std::to_string(++counted[target.key]);
    return all;
}

double RestlessPlayer::interestIn(const std::string& screen) { return 1 / (1 + _spent[screen] / 30.); }

// Whether a button starts a mode or a battle, judged by its text.
static bool goesOn(const std::string& caption) {
    for (const char* word : {"挑战", "战斗", "进入", "出发", "开始", "上阵"})
        if (caption.find(word) != caption.npos) return true;
    return false;
}

// How much he wants to tap this widget. An untried row of a list may open another screen, but that is less likely the
// more rows he has tried. Widgets with the same name usually open the same popup on all screens.
double RestlessPlayer::appealOf(const Target& target) {
    if (isWayOut(target.widget->name)) return .1;
    const double times = 1 + _tried[target.key + target.row], others = 1 + _tried[target.key] - times;
    const auto usual = _leadsTo.find(target.widget->name), door = _leadsTo.find(target.key + target.row);
    const double here = _tried[target.key] ? interestIn(target.screen) : 1;
    const double own =
        here * (usual == _leadsTo.end() ? 1 : interestIn(usual->second)) / (times * times * (1 + others / 2));
    const double least = goesOn(target.widget->text()) ? .15 / times : .005;
    const double all =
        least + std::max(own, door == _leadsTo.end() ? 0 : .8 * _promise[door->second] / std::sqrt(times));
    return _step < _staysUntil && target.screen.compare(0, 10, "UIMainHome") == 0 ? all * .02 : all;
}

const RestlessPlayer::Target& RestlessPlayer::choose(const std::vector<Target>& all,
                                                     const std::function<double(const Target&)>& weight) {
    std::map<std::string, int> rows;
    for (const Target& target : all) rows[target.key]++;
    std::vector<double> weights;
    for (const Target& target : all) weights.push_back(weight(target) / rows[target.key]);
    return all[std::discrete_distribution<size_t>(weights.begin(), weights.end())(_random)];
}

void RestlessPlayer::tap(Point at) {
    _client.stage().touch(Touch::Began, at);
    _client.stage().touch(Touch::Ended, at);
    pass(0);
}

void RestlessPlayer::drag(Point from) {
    const float way = float(any(1000) - 500);
    const Point by = any(2) ? Point{way, float(any(200) - 100)} : Point{0, way};
    _client.stage().touch(Touch::Began, from);
    for (const float part : {.1f, .4f, .8f, 1.f}) {
        _client.stage().touch(part < 1 ? Touch::Moved : Touch::Ended, {from.x + by.x * part, from.y + by.y * part});
        pass(.03);
    }
}

void RestlessPlayer::typeSomething() {
    const std::string texts[] = {
        "",    "1",      "7",           "-3",       "99999999999999999999", "灯火",
        "a b", "%s%d%n", "#C(#FF0000)", "😀\"'<&\\", std::string(300, 'w'),  "提灯" + std::to_string(any(1000))};
    _client.stage().key(Key::SelectAll);
    _client.stage().key(Key::Backspace);
    _client.stage().typeText(texts[any(int(std::size(texts)))]);
    _client.stage().key(Key::Enter);
    pass(0);
    _client.stage().focus(nullptr);
}

// Scrolls a list, since most of its rows are out of view.
void RestlessPlayer::scroll(const std::vector<Target>& all) {
    Node* list = all[size_t(any(int(all.size())))].widget;
    while (list && list->cells() < 2) list = list->parent;
    if (!list) return;
    list->showRow(any(list->cells()));
    pass(.1);
}

void RestlessPlayer::act() {
    constexpr int SELDOM = 5;
    if (const std::vector<Target> before = targets(); !before.empty() && !any(SELDOM)) scroll(before);
    const std::vector<Target> all = targets();
    if (all.empty()) return pass(1);
    std::map<std::string, double> best;
    for (const Target& target : all) {
        best[target.screen] = std::max(best[target.screen], appealOf(target));
        if (!_tried[target.key] && !isWayOut(target.widget->name)) _untried[target.screen].insert(target.key);
    }
    for (const auto& [screen, appeal] : best) _promise[screen] = std::min(appeal, 1.);

    constexpr int DETERMINED = 3;  // with 1, even boring widgets would be tapped often
    const Target target = choose(all, [this](const Target& one) { return std::pow(appealOf(one), DETERMINED); });
    const std::string name = target.widget->name;
    _spent[target.screen]++;
    const std::vector<UIBase*> before = g_manager->uiTables();
    const int64_t taps = g_manager->taps;
    const int kind = any(100);
    note((kind < 12 ? "drags " : kind < 14 ? "holds " : kind < 22 ? "taps twice " : "taps ") + target.key + target.row);
    if (kind < 12) {
        drag(target.at);
    } else if (kind < 14) {
        _client.stage().touch(Touch::Began, target.at);
        pass(1.5);
        _client.stage().touch(Touch::Ended, target.at);
    } else if (kind < 22) {
        tap(target.at);
        pass(any(3) * .05);
        tap(target.at);
    } else if (kind < 27) {
        tapAndBeRefused(target);
    } else {
        tap(target.at);
        if (!_tried[target.key]++) _lastNew = _step;
        if (!target.row.empty()) _tried[target.key + target.row]++;
    }
    if (_client.stage().focused()) typeSomething();
    if (g_manager->findMoreAny("UILine") && !any(10)) pass(60);  // long enough for most battles
    constexpr double PAUSES[] = {0, .1, .4, .4, .4, .4, .6, .6, 1, 3};
    pass(PAUSES[any(int(std::size(PAUSES)))]);
    _untried[target.screen].erase(target.key);
    if (kind < 27) return;
    bool opened = false;
    for (UIBase* screen : g_manager->uiTables()) {
        if (screen->name() == "UITipsList" || std::count(before.begin(), before.end(), screen)) continue;
        _leadsTo[target.key + target.row] = _leadsTo[name] = screen->name();
        learnWay(target, screen->name());
        opened = true;
    }
    if (opened) findUnseen(taps);
    // If the tap has only shown a toast, it may work later. So it mostly doesn't count as tried.
    if (!opened && !_client.toasts().empty() && any(3)) _tried[target.key]--;
}

static bool holds(const Node& root, const Node* node) {
    while (node && node != &root) node = node->parent;
    return node;
}

static const Node* firstButton(const Node& node) {
    if (!node.visible() || node.kind == Node::Kind::Button) return node.visible() ? &node : nullptr;
    for (const auto& child : node.children)
        if (const Node* const found = firstButton(*child)) return found;
    return nullptr;
}

// What the player has opened since this tap must not lie under what was open before. Results come up by themselves, and
// a page with a negative z lies below the others on purpose.
void RestlessPlayer::findUnseen(int64_t tap) {
    std::set<std::string> seen;
    for (const Target& target : targets()) seen.insert(target.screen);
    for (UIBase* screen : g_manager->uiTables()) {
        if (screen->_tap <= tap || seen.count(screen->name()) || screen->root().z() < 0) continue;
        const Node* const button = firstButton(screen->root());
        const Node* const hit = button ? _client.stage().hit(button->centre()) : nullptr;
        for (UIBase* other : g_manager->uiTables())
            if (other->_lastTap <= tap && other->_kind != ScreenKind::Result && holds(other->root(), hit))
                problem(screen->name() + " has opened under " + other->name());
    }
}

void RestlessPlayer::tapAndBeRefused(const Target& target) {
    _client.advance(0);
    pass(4);  // until earlier requests are answered and their rewards shown
    const bool rewarded = g_manager->find("UIReward") || g_manager->find("UIRewardNew");
    _client.toasts();
    _refusing = !wayIn.leadsBack();
    _refused.clear();
    tap(target.at);
    _refusing = false;
    if (_refused.empty()) return;
    note("is refused " + _refused);
    pass(.2);
    if (const std::string toasts = _client.toasts(); toasts.find("成功") != toasts.npos)
        problem(_refused + " was refused, and a toast says " + toasts);
    if (!rewarded && (g_manager->find("UIReward") || g_manager->find("UIRewardNew")))
        problem(_refused + " was refused, and a reward is shown");
}

// Null if he isn't in the game. He may have created another role at the login.
practice::Role* RestlessPlayer::ownRole() {
    for (const practice::Session* one : _client.world().clients())
        if (one->inScene && !one->ended) return one->role;
    return nullptr;
}

void RestlessPlayer::compareWithServer() {
    _client.advance(0);
    pass(1.2);
    if (!NetWorkManager::sharedInstance().isConnected() || wayIn.leadsBack()) return;
    if (!ownRole()) return;
    const practice::Role& role = *ownRole();
    const auto compare = [&](const std::string& what, int64_t here, int64_t there) {
        if (here == there) return;
        note(Words{"the client has ", here, ", the server ", there}.text);
        problem("client and server disagree on " + what);
    };
    compare("gold", g_player.gold, role.player.gold);
    compare("diamonds", g_player.diamond, role.player.diamond);
    compare("the level", g_player.lv, role.player.lv);
    compare("the size of the bag", int64_t(ItemCache->itemInfo.size()), int64_t(role.items.size()));
    for (const item::Item& item : role.items) {
        const ItemPtr known = ItemCache->getItemInfo(item.id);
        compare("the count of an item", known ? known->count : -1, item.count);
    }
    compare("the number of heroes", int64_t(HeroCache->heroInfo.size()), int64_t(role.heroes.size()));
    for (const hero::Hero& hero : role.heroes) {
        const HeroPtr known = HeroCache->getHeroInfo(hero.id);
        compare("a hero's level", known ? known->lv : -1, hero.lv);
        compare("a hero's stars", known ? known->star : -1, hero.star);
    }
}

// A new login must not change the red dots of the main screens, since the client has known everything before.
void RestlessPlayer::compareWithLogin() {
    const int64_t player = g_player.id;
    const std::string knowsHisWay = Words{"actors_jump_learn", player}.text;
    const auto dots = [&] {
        store = std::make_unique<Store>();  // forgets what the player has already seen
        GameUserDefault::init();
        GameUserDefault::setString(Words{"action_ui_state_", g_player.id}.text, "2");  // unfolds the menu
        GameUserDefault::setString(knowsHisWay, "true");  // and keeps guides from folding it
        g_closeDlgWithName("UICity");                     // resets the menu and the town
        g_openDlgWithName("UICity", DlgManager::_view);
        PushManager::push();
        _client.advance(0);
        pass(1.2);
        View all;
        for (const char* name : {"UICity", "UIMainHome", "UIMainHomeTitle"})
            if (UIBase* screen = g_manager->find(name)) addDots(screen->root(), all);
        return all;
    };
    // A new mail or a new day brings new dots.
    const auto served = [this] {
        const practice::Role* const role = ownRole();
        return role ? std::pair(role->nextId, role->lastDay) : std::pair<int64_t, int64_t>();
    };
    goHome();  // a late answer may have opened a page since
    if (wayIn.at != Way::Playing) return;
    const auto servedBefore = served();
    const View before = dots();
    const bool wasHome = isHome();  // false: a match has begun by itself, and hides the top bar
    enter();
    goHome();
    if (g_player.id != player) return;  // he had played another role, which he made at the login
    const std::string changed = difference(before, dots());
    GameUserDefault::setString(knowsHisWay, "");  // otherwise tasks would no longer guide him
    if (!changed.empty() && wasHome && served() == servedBefore) problem("a login changes a red dot: " + changed);
}
