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

// Where the player goes from here, see DlgManager::leave.
enum class Leave : uint8_t {
    ForPlace,   // elsewhere: everything closes
    ForReplay,  // to a battle of the past: the lists and results that it was asked from close
    ForNewDay,  // nowhere, but popups show what was true yesterday
    Scene,      // out of a battle: what belongs to it closes
    Guild       // out of his guild: what only members see closes
};

// All open screens, in eight layers. A popup never lies under the one that opens it, also where its layer is lower.
class DlgManager {
public:
    enum Layer { _bg, _view, _ui, _window, _border, _tips, _touchLayer, _study };  // bottom to top

    DlgManager();
    ~DlgManager();
    UIBase* find(std::string_view name);  // null when it is not open
    UIBase* findMore(std::string_view name, const Words& key);
    UIBase* findMoreAny(std::string_view name);  // one of those that were opened with g_openDlgWithNameMore
    template <class T>
    T* find(std::string_view name) {  // what it can do for others, by the small header beside it
        return dynamic_cast<T*>(find(name));
    }
    std::vector<UIBase*> uiTables();  // all that are open, in opening order
    void cleanUp(Layer);              // closes all that are open in it, but for the KIND Always
    void cleanAll();                  // closes everything; what a closing screen opens then does not open
    // Closes what must not lie over the goal or under it, by the KIND of each screen: call it before the goal opens.
    // What a closing screen opens does not open, but a Result waits until the player is there. `place` stays if it is
    // open, and what belongs to it.
    void leave(Leave, std::string_view place = "");
    void midnightRefresh();
    // These answers were lost with the line: the screens that need one of them open anew, and so ask again.
    void reopenWaiting(const std::set<int>& answers);
    void backLogin(const Value& args = {});  // to the login screen, with nothing left of the last player
    void after(double seconds, Fn run);      // for what outlives every screen
    bool quit = false;                       // true ends the client after this frame

    // The rest is for the frame and the tests.
    const std::unique_ptr<Stage> stage;
    Node& root;                    // on the stage; holds the layers
    std::vector<UIBase*> screens;  // in opening order
    Cause cause;                   // of what happens now
    int64_t taps = 0;              // so far
    int64_t results = 0;           // opened so far, also where one more reward joined those that are shown
    UnderFinger underFinger;
    // How the tap that is being handled came, see UnderFinger. The second tap of a double tap asks nothing and shows no
    // refusal; a hasty tap starts no battle; a blind tap doesn't pay, and the player is told why.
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
    struct Opening;  // what UIBase() takes over
    static Opening* _opening;
    bool _closingAll = false, _leaving = false;
    std::vector<std::shared_ptr<UIBase>> _ended;  // results that were left for the replay that runs
    bool staysOpen(const UIBase&, Leave, std::string_view place) const;
    void followUp(Leave);
    void closeFormerChoices();
    UIBase* screenAround(const Node& widget);
    UnderFinger::Widget widgetAt(Point finger);
    UIBase& standIn(std::string_view name);
    void postpone(UIBase& standIn, Fn open);
    UIBase* create(std::string_view name, Layer, const Value& args, int z);
    void enter(UIBase&);
};
extern DlgManager* g_manager;

// Opens a screen by name, or gives the one that is open, whatever its arguments. A name that no screen has is
// reported, and the player is told that the place is closed; what comes back then takes every call and shows nothing.
// The reference, like the pointers that `find` gives, is good until the frame ends: to keep it, put it in a ScreenRef.
UIBase& g_openDlgWithName(std::string_view name, DlgManager::Layer = DlgManager::_window, const Value& args = {},
                          int z = 0, SourcePlace = {});
UIBase& g_openDlgWithNameMore(std::string_view name, DlgManager::Layer = DlgManager::_window, const Value& args = {},
                              int z = 0, SourcePlace = {});  // always one more; tell them apart by moreUIType
void g_closeDlgWithName(std::string_view name);
void g_closeMoreDlgWithName(std::string_view name, const Words& key);

bool isScreen(std::string_view name);  // tables may name any
std::string layoutOf(std::string_view screen);
// What exists, for tests and tools.
std::vector<std::string> screenNames();  // without "UITest…", which tests make for themselves
Value sampleOf(std::string_view screen);
