// Where the restless player goes: back to what he has not tried, to a place, or home.
#include <cstring>

#include "frame/network.h"
#include "kit/jump.h"
#include "places.h"
#include "practice/world.h"
#include "restless.h"
#include "sources.h"
#include "tables/source.h"

void RestlessPlayer::setOut() {
    if (any(2)) return returnToTheUntried();
    if (any(2) || !beLed()) followAHint();
}

void RestlessPlayer::learnWay(const Target& door, const std::string& screen) {
    std::vector<Door> way;
    if (const auto known = _ways.find(door.screen); known != _ways.end())
        way = known->second;
    else if (door.screen.compare(0, 6, "UICity") && door.screen.compare(0, 10, "UIMainHome"))
        return;
    way.emplace_back(door.key, door.row);
    const auto [place, isNew] = _ways.emplace(screen, way);
    if (!isNew && way.size() < place->second.size()) place->second = way;
}

std::optional<Point> RestlessPlayer::find(const Door& door) {
    const auto look = [&] {
        std::optional<Point> found;
        for (const Target& target : targets())
            if (target.key == door.first && (!found || target.row == door.second)) found = target.at;
        return found;
    };
    if (const auto found = look()) return found;
    if (door.second.compare(0, 1, "[")) return {};
    const int row = atoi(door.second.c_str() + 1);  // it may be out of sight
    const std::function<void(Node&)> scrollAll = [&](Node& node) {
        if (node.cells() > row) node.showRow(row);
        for (auto& child : node.children) scrollAll(*child);
    };
    for (UIBase* screen : g_manager->uiTables()) scrollAll(screen->root());
    pass(.1);
    return look();
}

// Goes back to a screen where much is left to try. He remembers the way to each screen.
void RestlessPlayer::returnToTheUntried() {
    std::vector<std::string> screens;
    std::vector<double> appeals;
    for (const auto& [screen, keys] : _untried) {
        if (keys.empty() || !_ways.count(screen)) continue;
        screens.push_back(screen);
        appeals.push_back(double(keys.size()) / (1 + _returns[screen]));
    }
    if (screens.empty()) return followAHint();
    const std::string screen = screens[std::discrete_distribution<size_t>(appeals.begin(), appeals.end())(_random)];
    _returns[screen]++;
    note("returns to " + screen);
    for (const Door& door : _ways[screen]) {
        const std::optional<Point> at = find(door);
        if (!at) return note("finds no " + door.first + door.second);
        tap(*at);
        pass(1);
    }
    constexpr int VISIT = 50;
    _staysUntil = _step + VISIT;
}

// Goes to a place as a "go" button would. Random taps seldom reach places that are many screens away.
void RestlessPlayer::followAHint() {
    const auto sources = g_tabSrc<TAB_Source>();
    std::vector<double> appeals;
    for (const TAB_Source& one : sources) {
        const bool fights = one.FightGround && !fought.count(one.FightGround), known = reached.count(goalOf(one.id));
        appeals.push_back((fights || !known ? 4 : 1) / (1. + _followed[one.id]));
    }
    const TAB_Source& source = sources[std::discrete_distribution<size_t>(appeals.begin(), appeals.end())(_random)];
    goTo(source);
}

bool RestlessPlayer::goTo(const TAB_Source& source) {
    _followed[source.id]++;
    note(Words{"goes to source ", source.id}.text);
    for (int seconds = 0; seconds < 30 && wayIn.at != Way::Playing; seconds++) pass(1);  // he can't tap before
    const std::vector<UIBase*> before = g_manager->uiTables();
    if (!goToPlace(source.id)) return false;
    constexpr int VISIT = 50;
    _staysUntil = _step + VISIT;
    pass(.4);
    if (source.s_Belong.empty()) return true;   // a popup, which opens above who asks
    if (wayIn.at != Way::Playing) return true;  // the line has just broken, and a cover hides everything
    const std::string goal = goalOf(source.id), wrong = whatCovers(goal);
    const std::vector<UIBase*> now = g_manager->uiTables();
    const bool hasNews = std::any_of(now.begin(), now.end(), [&](UIBase* screen) {  // popups of the place may cover it
        return screen->name() != goal && !std::count(before.begin(), before.end(), screen) &&
               wrong.find(screen->name()) != wrong.npos;
    });
    if (!wrong.empty() && !(g_manager->find(goal) && hasNews)) problem(goal + ", the goal of a way, is " + wrong);
    return true;
}

// The folder of a screen.
static std::string featureOf(const std::string& screen) {
    static const std::map<std::string, std::string> features = [] {
        std::map<std::string, std::string> found;
        for (const SourceFile& file : sourcesIn("src/app"))
            for (size_t at = 0; (at = file.text.find("\nSCREEN", at)) != file.text.npos;) {
                at = file.text.find('(', at) + 1;
                found[file.text.substr(at, file.text.find_first_of(",)", at) - at)] =
                    file.path.substr(0, file.path.rfind('/'));
            }
        return found;
    }();
    const auto feature = features.find(screen);
    return feature == features.end() ? "" : feature->second;
}

// Picks a screen that he has never reached and that needs a certain day, a team or a battle. `leadUp` prepares it. Then
// he goes to the place of the same feature whose screen has the most similar name.
bool RestlessPlayer::beLed() {
    if (!_options.leadUp || !ownRole() || !_client.session().role) return false;  // the line is lost just now
    std::vector<std::string> unseen;
    for (const std::string& screen : screenNames())
        if (!reached.count(screen) && !_led.count(screen)) unseen.push_back(screen);
    std::shuffle(unseen.begin(), unseen.end(), _random);
    for (const std::string& screen : unseen) {
        _led.insert(screen);
        try {
            if (!_options.leadUp(screen, _client)) continue;
        } catch (const std::out_of_range&) {  // his game no longer fits what `leadUp` expects
        }
        note("is led to " + screen);
        enter();
        // The main screen of a feature has the name of its folder: UIIsland in src/app/island.
        const std::string feature = featureOf(screen), hub = "UI" + feature.substr(feature.rfind('/') + 1);
        const auto alike = [&](const TAB_Source& source) {
            const std::string goal = goalOf(source.id);
            const auto same = std::mismatch(goal.begin(), goal.end(), screen.begin(), screen.end()).first;
            return std::tuple(featureOf(goal) == feature, same - goal.begin(),
                              strcasecmp(goal.c_str(), hub.c_str()) == 0);
        };
        const auto sources = g_tabSrc<TAB_Source>();
        const TAB_Source& place = *std::max_element(sources.begin(), sources.end(),
                                                    [&](auto& one, auto& other) { return alike(one) < alike(other); });
        if (!goTo(place)) touchMainBar(place.s_Belong);  // a player without a guild finds one there
        return true;
    }
    return false;
}

// --- the way home ----------------------------------------------------------------------------------------------------
bool RestlessPlayer::isHome() {
    const std::vector<Target> all = targets();
    return std::any_of(all.begin(), all.end(), [](const Target& target) { return target.screen == "UICity"; });
}

void RestlessPlayer::goHome() {
    std::map<std::string, int> used;
    const auto weight = [&](const Target& target) {
        const std::string& name = target.widget->name;
        const bool agrees = name == "Button_Sure" || name == "Button_sure" || name.find("skip") != name.npos;
        return (name == "Button_btn_func6" ? 1000. : isWayOut(name) ? 300 : agrees ? 50 : 1) / (1 + used[target.key]);
    };
    for (int attempt = 0; attempt < 300; attempt++) {
        if (g_manager->quit || g_manager->find("UILoginMain") || g_manager->find("Logo")) enter();
        if (isHome()) return;
        if (const std::vector<Target> all = targets(); !all.empty()) {
            const Target& target = choose(all, weight);
            note("leaves by " + target.key);
            used[target.key]++;
            tap(target.at);
        }
        pass(attempt < 20 ? .5 : 2);
    }
    problem("no way to the city from" + openScreens());
    enter();
}
