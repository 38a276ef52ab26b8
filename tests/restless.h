#pragma once
#include <map>
#include <random>
#include <set>

#include "app/login/start.h"
#include "driver.h"

// Simulates a player who taps, drags and types at random, and prefers what he hasn't tried. Meanwhile the game's clock
// runs through weeks, the line breaks, and requests are refused. The same seed gives the same game.
//
// These count as problems: anything that the client reports, a place from which the city can't be reached, a screen
// that opens under another one, a success shown after a refusal, and a client whose balances, bag or heroes differ from
// the server's.
class RestlessPlayer {
public:
    struct Options {
        uint64_t seed = 1;
        int steps = 1000, days = 28;
        bool veteran = false;
        std::string edition;
        Size stage{720, 1280};  // of a phone; see visibleSize
        bool trace = false;     // prints every step
        bool compares = false;  // sometimes logs in again, and expects the same red dots on the main screens
        // Skips to the day or prepares the team or battle that a screen needs. Returns false if there is nothing to
        // prepare.
        std::function<bool(std::string_view screen, Client&)> leadUp = nullptr;
    };

    explicit RestlessPlayer(Options);
    ~RestlessPlayer();
    void play();

    std::map<std::string, std::string> problems;  // each with the steps that led to it the first time
    std::set<std::string> reached;                // screens
    std::map<int64_t, int> fought;                // battles by their ground

private:
    struct Target {
        Node* widget;
        std::string screen, key, row;  // the key is the same for the rows of a list
        Point at;
    };

    const Options _options;
    std::mt19937_64 _random;
    Client _client;
    MyApp _app;
    int _step = 0, _staysUntil = 0, _outside = 0;
    int _away = 0, _lastNew = 0;  // steps since he left the city; the last step that brought something new
    std::vector<std::string> _trail;
    std::map<std::string, int> _tried;                 // how often, by key
    std::map<std::string, int> _spent;                 // steps spent on each screen
    std::map<std::string, std::string> _leadsTo;       // the screen that a key, or a widget of that name, has opened
    std::map<int64_t, int> _followed;                  // how often he followed each row of TAB_Source
    std::set<std::string> _led;                        // screens for which `leadUp` was called
    using Door = std::pair<std::string, std::string>;  // a key and its row
    std::map<std::string, std::vector<Door>> _ways;    // the way from the city to each screen
    std::map<std::string, std::set<std::string>> _untried;  // keys that he has seen on each screen, but not tried
    std::map<std::string, int> _returns;                    // how often he has gone back to each screen
    std::map<std::string, double> _promise;                 // how much there is left to try on a screen, or behind it
    bool _refusing = false;
    std::string _refused;  // the first request that was refused since `_refusing` was set

    int any(int count) { return int(_random() % uint64_t(count)); }
    void note(const std::string& what);
    void problem(const std::string& what);
    void pass(double seconds);
    void look(class Canvas&);
    void enter();
    void listen();

    std::vector<Target> targets();
    void collect(Node&, const std::string& screen, std::vector<Target>&);
    double interestIn(const std::string& screen);
    double appealOf(const Target&);
    const Target& choose(const std::vector<Target>&, const std::function<double(const Target&)>& weight);
    void tap(Point);
    void drag(Point from);
    void scroll(const std::vector<Target>&);
    void typeSomething();
    void act();
    void tapAndBeRefused(const Target&);
    void findUnseen(int64_t tap);
    void skipAhead();
    void grow();
    void loseTheLine();

    bool isHome();
    void followAHint();
    bool goTo(const struct TAB_Source&);
    bool beLed();
    void setOut();
    void returnToTheUntried();
    std::optional<Point> find(const Door&);
    void learnWay(const Target& door, const std::string& screen);
    void goHome();
    practice::Role* ownRole();
    void compareWithServer();
    void compareWithLogin();
};

std::string openScreens();
