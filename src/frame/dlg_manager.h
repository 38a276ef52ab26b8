#pragma once
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "frame/cause.h"
#include "frame/under_finger.h"
#include "frame/value.h"
#include "platform/words.h"

class Node;
class Stage;
class UIBase;

// Why DlgManager::leave closes screens.
enum class Leave : uint8_t {
    ForPlace,   // the player goes to another place: everything closes
    ForReplay,  // he watches a replay: popups and results close
    ForNewDay,  // it is midnight: popups close, because they show yesterday's data
    Scene,      // he leaves a battle: the screens that belong to it close
    Guild       // he is no longer in a guild: the screens for members close
};

// All open screens, in eight layers. Pages are on `_view` and `_ui`, popups on `_window` to `_tips`, UILoading on
// `_touchLayer`, guides on `_study`. A popup is never below the screen that opens it, and a Result is never below any
// popup, even if its layer is lower.
class DlgManager {
public:
    enum Layer { _bg, _view, _ui, _window, _border, _tips, _touchLayer, _study };  // bottom to top

    DlgManager();
    ~DlgManager();
    UIBase* find(std::string_view name);  // null if it isn't open, or was opened with g_openDlgWithNameMore
    UIBase* findMore(std::string_view name, const Words& key);  // `key`: the screen's moreUIType
    UIBase* findMoreAny(std::string_view name);  // one of those that were opened with g_openDlgWithNameMore

    template <class T>
    T* find(std::string_view name) {  // T is an interface of the screen: find<ArtifactHub>("UIMagic")
        return dynamic_cast<T*>(find(name));
    }

    std::vector<UIBase*> uiTables();  // a copy of `screens`, for loops in which screens may close
    void cleanUp(Layer);              // for tests: closes this layer's screens, except those of KIND Always
    void cleanAll();                  // closes all screens; none can open another while it closes
    // Call this before you open the player's goal: it closes the screens that are in the way, depending on their KIND.
    // `place` is the screen of the goal. It stays if it is open, and so do the screens that belong to it.
    // While `leave` closes screens, no screen can open. Only a Result opens later: in the next frame, or after a
    // replay.
    void leave(Leave, std::string_view place = "");
    // Hides what lies over a battle's scene until that closes. A replay is closed.
    void bringToFront(UIBase& scene);
    void midnightRefresh();
    // These answers were lost with the connection. Screens that need one of them are closed and opened anew, so that
    // they send their requests again.
    void reopenWaiting(const std::set<int>& answers);
    void backLogin(const Value& args = {});  // to the login screen; forgets the data of the last player
    void after(double seconds, Fn run);      // a timer that runs on when screens close
    bool quit = false;                       // true ends the client after this frame

    // The rest is for src/frame and the tests.
    const std::unique_ptr<Stage> stage;
    Node& root;                    // on the stage; holds the layers
    std::vector<UIBase*> screens;  // in opening order
    Cause cause;                   // why code runs now; set it with Because
    int64_t taps = 0;              // number of taps so far
    int64_t results = 0;           // number of results so far, including rewards that joined an open popup
    UnderFinger underFinger;
    // About the tap that is being handled, see UnderFinger. The second tap of a double tap shows no refusal. A hasty
    // tap starts no battle. A blind tap doesn't pay, and the player is told why.
    bool isSecondTap() const { return cause.button && underFinger.isSecond(); }
    bool isHastyTap() const { return cause.button && underFinger.isHasty(); }
    bool refusesBlindTap() const;
    void frame(double seconds);
    UIBase& open(std::string_view name, Layer, const Value& args, int z, bool more, SourcePlace opener);
    void close(UIBase&);
    // Screens without a layout that a test has put in the place of real ones.
    static std::map<std::string, std::function<UIBase*()>, std::less<>> replaced;

private:
    friend class UIBase;
    friend class ScreenRef;
    struct Opening;  // what the constructor of UIBase gets
    static Opening* _opening;
    bool _closingAll = false, _leaving = false;
    // Results that wait, and what closed ones still have to do. They run in the next frame, or after a replay.
    std::vector<Fn> _postponed;
    bool staysOpen(const UIBase&, Leave, std::string_view place) const;
    bool isReplayOpen() const;
    void showBehindScenes();
    void closeFormerChoices();
    UIBase* screenAround(const Node& widget);
    UnderFinger::Widget widgetAt(Point finger);
    UIBase& closedScreen(std::string_view name);
    const UIBase* beneath(const UIBase& popup) const;
    void lift(UIBase& popup);  // above the screen that opens it, or a Result above every popup
    UIBase* create(std::string_view name, Layer, const Value& args, int z);
    void enter(UIBase&);
};

extern DlgManager* g_manager;

// Sets the cause until the end of the block.
struct Because {
    const Cause former = g_manager->cause;
    explicit Because(const Cause& now) { g_manager->cause = now; }
    ~Because() { g_manager->cause = former; }
};

// Opens a screen by name. If it is open already, that screen is returned, whatever its arguments. An unknown name is
// reported, and the player reads that the place isn't open yet.
// If no screen opens, the returned object accepts every call and does nothing.
// The reference is valid until the frame ends, like the pointers that `find` returns. To keep it, store a ScreenRef.
UIBase& g_openDlgWithName(std::string_view name, DlgManager::Layer = DlgManager::_window, const Value& args = {},
                          int z = 0, SourcePlace = {});
UIBase& g_openDlgWithNameMore(std::string_view name, DlgManager::Layer = DlgManager::_window, const Value& args = {},
                              int z = 0, SourcePlace = {});  // always one more; tell them apart by moreUIType
void g_closeDlgWithName(std::string_view name);
void g_closeMoreDlgWithName(std::string_view name, const Words& key);

bool isScreen(std::string_view name);  // tables may contain any name
std::string layoutOf(std::string_view screen);
// For tests and tools.
std::vector<std::string> screenNames();  // without "UITest…", which tests make for themselves
Value sampleOf(std::string_view screen);
