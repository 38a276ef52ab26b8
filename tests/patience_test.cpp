// The client must take in each answer, even if the screen that asked for it has been closed. A new player taps through
// every sample screen and leaves before the answers. Then the screen must look as after a new login. Widgets are
// ignored if they change by themselves, or if a login changes them for a patient player, too.
#include <map>
#include <set>

#include "chosen_screens.h"
#include "frame/game_user_default.h"
#include "frame/network.h"
#include "platform/device/store.h"
#include "practice/world.h"
#include "views.h"

using Views = std::map<std::string, View>;  // by screen and name of the widget

static void add(const View& view, const std::string& screen, Views& all) {
    for (const std::string& line : view) all[screen + "/" + line.substr(0, line.find_first_of("= "))].push_back(line);
}

static constexpr size_t PARTS = 16;

namespace {
class Player : public Client {
public:
    explicit Player(bool waits) : _waits(waits) {
        logInVeteran();
        settle();
    }

    void logInHome() {
        g_manager->quit = _loggedOut = false;
        logInAnew();
        settle();
    }

    void show(const std::string& name) {
        openSample(name);
        pass(5);
    }

    bool tapThrough(const std::string& name) {  // returns whether it has sent any requests
        std::set<std::string> tried;
        bool asked = false;
        while (true) {
            goHome();
            if (!g_manager->find(name)) show(name);
            UIBase* const screen = g_manager->find(name);
            if (!screen) break;
            for (UIBase* other : g_manager->uiTables())  // closes what it has opened over itself
                if (other != screen && other->isOpen() && !isHome(other)) other->close();
            const Node* const next = nextToTouch(screen->root(), tried);
            if (!next) break;
            sent();
            answersAfter(_waits ? 0 : .3);
            const Point finger = *placeToTouch(*next);
            for (const auto phase : {Touch::Began, Touch::Ended}) stage().touch(phase, finger);
            g_manager->frame(0);
            if (UIBase* question = g_manager->find("UISureAgain")) {
                if (const auto yes = placeToTouch(question->root()["Button_Sure"]))
                    for (const auto phase : {Touch::Began, Touch::Ended}) stage().touch(phase, *yes);
                g_manager->frame(0);
            }
            const std::string requests = sent();
            if (requests.empty()) continue;
            asked = true;
            _loggedOut |=
                requests.find("MSG_LOGIN_") != requests.npos || requests.find("CREATE_PLAYER") != requests.npos;
            if (_waits) pass(3);
            leave();
            pass(12);
            answersAfter(0);
        }
        answersAfter(0);
        leave();
        return asked;
    }

    Views know(const std::string& name) {
        look(name);  // opens it twice, as some screens show what they requested the time before
        return look(name);
    }

    Views look(const std::string& name) {
        Views all;
        store = std::make_unique<Store>();  // forgets what the player has already seen
        GameUserDefault::init();
        settle();
        show(name);
        for (UIBase* screen : g_manager->uiTables())
            if (!isHome(screen)) {
                View view;
                addView(screen->root(), view);
                add(view, name + (screen->name() == name ? "" : ", " + screen->name()), all);
            }
        leave();
        goHome();
        for (const ScreenRef& screen : _home) {
            View dots;  // only the dots, since the pictures move
            if (screen) addDots(screen->root(), dots);
            if (screen) add(dots, screen->name(), all);
        }
        return all;
    }

private:
    const bool _waits;
    bool _loggedOut = false;
    std::vector<ScreenRef> _home;

    bool isHome(UIBase* screen) const {
        return std::any_of(_home.begin(), _home.end(),
                           [=](const ScreenRef& one) { return one && one.operator->() == screen; });
    }

    void leave() {
        _loggedOut |= g_manager->find("UILoginMain") || g_manager->find("Logo");
        for (UIBase* screen : g_manager->uiTables())
            if (screen->isOpen() && !isHome(screen)) screen->close();
    }

    // The clock stands still, so that only the player's taps change anything.
    static void pass(int tenths) {
        const int64_t now = deviceTime();
        while (tenths-- > 0) {
            g_manager->frame(.1);
            startClock(now);
        }
    }

    // Some taps lead away from the main screens. Logs in again only if the player has left the game.
    void goHome() {
        if (_loggedOut || g_manager->quit || wayIn.at != Way::Playing) return logInHome();
        if (std::any_of(_home.begin(), _home.end(), [](const ScreenRef& one) { return !one; })) settle();
    }

    void settle() {
        g_manager->cleanAll();
        enterCity();
        pass(3);
        _home.clear();
        for (UIBase* screen : g_manager->uiTables()) _home.emplace_back(*screen);
    }
};

class Patience : public testing::TestWithParam<size_t> {};
}  // namespace

// What a new login changes on a screen after it has been tapped through, by widget.
static std::map<std::string, std::string> newsOfALogin(bool waits, const std::string& name) {
    std::map<std::string, std::string> news;
    Player player(waits);
    if (!player.tapThrough(name)) return news;
    Views known = player.know(name);
    player.logInHome();
    Views login = player.know(name);
    for (const Views& views : {known, login})
        for (const auto& [widget, view] : views)
            if (const std::string changed = difference(known[widget], login[widget]); !changed.empty())
                news[widget] = changed;
    // Looks again, since some widgets change by themselves, such as what a hero says.
    for (int looks = 0; looks < 20 && !news.empty(); looks++) {
        Views again = player.look(name);
        for (auto one = news.begin(); one != news.end();)
            one = again[one->first] == login[one->first] ? std::next(one) : news.erase(one);
    }
    return news;
}

INSTANTIATE_TEST_SUITE_P(Of, Patience, screenParts(PARTS));

TEST_P(Patience, ChangesNothingAboutWhatTheClientKnows) {
    for (const std::string& name : screensOf(GetParam(), PARTS)) {
        const auto news = newsOfALogin(false, name);
        if (news.empty()) continue;
        const auto forThePatient = newsOfALogin(true, name);  // for example by what was requested last
        for (const auto& [widget, changed] : news)
            if (!forThePatient.count(widget))
                ADD_FAILURE() << widget << " shows what is no longer true to whoever has left early: " << changed;
    }
}
