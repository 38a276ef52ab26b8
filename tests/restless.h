#pragma once
#include <map>
#include <random>
#include <set>

#include "app/login/start.h"
#include "driver.h"

// A player who taps, drags and types whatever he can reach, and prefers what he has not tried. Meanwhile the game's
// clock runs through its weeks, lines are lost and requests refused. The same seed plays the same game.
//
// A problem is: whatever the client reports, a place from which the city can't be reached, a success shown for a
// refusal, and a client that disagrees with the server on balances, bag or heroes.
class RestlessPlayer {
public:
    struct Options {
        uint64_t seed = 1;
        int steps = 1000, days = 28;
        bool veteran = false;
        std::string edition;
        Size stage{720, 1280};  // of a phone; see visibleSize
        bool trace = false;     // prints every step
        bool compares = false;  // logs in again now and then, and expects the red dots of home as they were
        // Brings the client to the day, the team or the battle that a screen needs. False where there is nothing to do.
        std::function<bool(std::string_view screen, Client&)> leadUp = nullptr;
    };
    explicit RestlessPlayer(Options);
    ~RestlessPlayer();
    void play();

    std::map<std::string, std::string> problems;  // each with the steps before its first time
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
    int _away = 0, _lastNew = 0;  // steps since he left the city; the last one with something new
    std::vector<std::string> _trail;
    std::map<std::string, int> _tried;                 // by key
    std::map<std::string, int> _spent;                 // steps, by screen
    std::map<std::string, std::string> _leadsTo;       // the screen that a key, or a widget of that name, has opened
    std::map<int64_t, int> _followed;                  // by source
    std::set<std::string> _led;                        // to these screens
    using Door = std::pair<std::string, std::string>;  // a key and its row
    std::map<std::string, std::vector<Door>> _ways;    // from the city to a screen
    std::map<std::string, std::set<std::string>> _untried;  // keys that were seen in a screen
    std::map<std::string, int> _returns;                    // to a screen
    std::map<std::string, double> _promise;                 // of a screen: how much was left to try there, or behind it
    bool _refusing = false;
    std::string _refused;  // the first request since `refusing`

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
