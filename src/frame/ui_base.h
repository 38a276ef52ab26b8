#pragma once
#include "frame/dlg_manager.h"
#include "frame/listener.h"
#include "frame/reddot.h"
#include "frame/submit.h"
#include "platform/widgets/node.h"

// How `confirm` asks: text, OK and Cancel.
struct Confirm {
    bool rich = false;   // the question is rich text
    double seconds = 0;  // until OK can be tapped
    Fn cancel;           // after Cancel or a tap beside the dialog
    Words key = "";      // a dialog of its own, beside one that is open
    bool hideCancel = false;
    bool keepOpen = false;        // only OK leaves the dialog, unless it has a key
    bool quit = false;            // Cancel ends the client
    bool fixedPrice = false;      // an earlier purchase doesn't change it: the question stays when that is answered
    Words sure = "", close = "";  // other words for OK and Cancel
    DlgManager::Layer layer = DlgManager::_window;
};

// What becomes of a screen when the player leaves for elsewhere, see DlgManager::leave. KIND(UIMainHome, Always) says
// it; without one a screen is a Place.
enum class ScreenKind : uint8_t {
    Place,    // closes, also every popup
    Always,   // stays: bars, toasts and guides, and what another screen closes with itself
    Scene,    // a battle, which runs on in the background
    Replay,   // of a battle that is over
    Result,   // tells what the player has won or lost; see followUp
    OfScene,  // closes, also when he leaves the battle over which it lies
    OfGuild,  // closes, also when he is no longer a member
};

// A screen or a popup. The layout is loaded and the arguments are there before the first member is initialised. A tap
// on one of the CLOSERS (window_exit.h), such as "Button_back", calls closeUI() unless the screen gives it another
// task. Handlers, timers, HTTP answers and dialog buttons that are registered here end with it: none of them asks
// whether it is still open.
class UIBase : public Listener {
public:
    UIBase();
    virtual ~UIBase();

    void close();       // gone at once, freed at the end of the frame: a handler may go on after it
    void delayClose();  // once it has faded out
    void hide() { _root.setVisible(false); }  // messages and update go on
    void show() { _root.setVisible(true); }
    void showReddot() { PushManager::push(name()); }
    bool isOpen() const { return _open; }
    bool isSeen() const;  // for so long that the player could look at it
    const std::string& name() const { return _root.name; }
    Node& root() { return _root; }
    Words moreUIType = "";  // tells the instances of one screen apart; may be set after opening

    virtual void closeUI() { close(); }  // what the player and the guide do
    virtual void drawUI() {}             // draw again from the state; others may ask for it
    virtual void setData(const Value&) {}
    // Somebody opens it while it is open: `args` are those of that call, `_args` stay as they are.
    virtual void openedAgain(DlgManager::Layer, const Value& args, int z) {}
    virtual void midnightRefresh() {}
    virtual bool belongsTo(std::string_view place) const { return false; }  // stays open when the player goes there

protected:
    const Value _args;  // read them into const members: one that is never read is reported
    Node& _root;
    Node& nodes = _root;  // nodes["Text_coins"]

    bool needPlayUIAction = true;  // false: no opening animation
    ScreenKind kind = ScreenKind::Place;

    virtual void onInit() {}
    virtual void onEnter() {}
    virtual void onExit() {}
    // Only of a Result, which has closed because the player went elsewhere: opens what he must still see. Where he went
    // to a replay, that is over by now. The widgets are gone.
    virtual void followUp(Leave) {}
    virtual void update() {}                          // every frame, also while hidden
    virtual void onEvent(const std::string& name) {}  // of a timeline in the layout

    bool play(std::string_view timeline, bool loop = false);  // of the layout; false when it has none of that name
    void delayFunc(Fn run, double seconds = 0);               // once; without seconds in the next frame
    void confirm(const Words& question, Fn ok, Confirm = {});
    void request(const std::string& url, std::function<void(const std::string& body)>, bool post = false);  // "" failed
    // Sends a request and acts on its own answer, see submit.h. False when it was dropped as a second tap.
    template <class M, class F>
    bool submit(const M& request, F handler, Submit how = {}) {
        return submitFrom(this, typeOf(&request), &request, std::move(handler), std::move(how));
    }
    template <class M>
    bool submit(const M& request, Submit how = {}) {
        return submitFrom(this, typeOf(&request), &request, {}, std::move(how));
    }
    template <class Request>
    bool isAwaiting() const {  // the answer to such a request that it has submitted
        return isAwaited(this, typeOf<Request>());
    }
    template <class... Messages>
    void drawOn() {  // drawOn<hero::MSG_HERO_UPDATE_RESP, …>(): draws again after each of these
        (on([this](const Messages&) { drawUI(); }), ...);
    }
    template <class F>
    auto bound(F run) {  // for other callbacks: does nothing once this is closed
        return [run = std::move(run), still = std::weak_ptr<char>(_alive)](auto&&... arguments) {
            if (!still.expired()) run(std::forward<decltype(arguments)>(arguments)...);
        };
    }

    // The red dot of a widget: shown while `shown` gives more than 0. See reddot.h. One that always shows is setDot.
    void addReddot(Node& widget, DotQuestion shown, RedDot = {});
    void addReddot(Node& widget, std::function<int64_t(const RedDot&)> shown, RedDot = {});  // looks at its own markers
    void addReddot(Node& widget, std::nullptr_t, RedDot = {}) = delete;
    void setReddotLive(Node& widget);  // as if it had been tapped
    void remReddot(Node& widget);
    void lockReddot(Node& widget, bool locked);  // a locked entry shows none

private:
    friend class DlgManager;
    friend struct PushManager;
    friend class ScreenRef;
    friend struct Awaited;
    struct Dot;
    std::vector<std::weak_ptr<Dot>> _dots;  // they end with their widgets
    std::shared_ptr<char> _alive = std::make_shared<char>();
    int _layer = 0;
    SourcePlace _opener;
    bool _open = false, _more = false;
    bool _entered = false;  // onInit and onEnter have run
    int64_t _tap = 0;       // the one that has led to it, see Cause
    int64_t _lastTap = 0;   // when it opened
    double _hidden = 0;     // when it was so the last time, or not yet there
    // It hides until its content has come, or the answer to what the player has done there.
    enum class HiddenFor : uint8_t { Nothing, Content, Deed } _hiddenFor = HiddenFor::Nothing;
    bool _missedContent = false;  // the line was lost over it
    bool isOneOfMany() const { return _more || !moreUIType.text.empty(); }
    bool isHiddenFor(HiddenFor what) const { return _hiddenFor == what && !_root.visible(); }
    void playOpening();
};

// A screen that may be kept beyond the frame: ScreenRef hud = g_openDlgWithName("UICombat"). Once the screen is closed,
// or where it never opened, this is false and `hud->hide()` does nothing.
class ScreenRef {
public:
    ScreenRef() = default;
    ScreenRef(UIBase& screen) : ScreenRef(&screen) {}
    ScreenRef(UIBase* found) : _screen(found) {
        if (found) _alive = found->_alive;
    }
    explicit operator bool() const { return !_alive.expired(); }
    UIBase* operator->() const { return *this ? _screen : &g_manager->standIn(""); }
    UIBase* get() const { return *this ? _screen : nullptr; }
    bool isClosed() const { return _screen && !*this; }
    bool is(const UIBase* screen) const { return _screen == screen && !isClosed(); }
    template <class T>
    T* as() const {  // what it can do for others; null once it is closed
        return *this ? dynamic_cast<T*>(_screen) : nullptr;
    }

private:
    UIBase* _screen = nullptr;
    std::weak_ptr<char> _alive;
};

void g_confirm(const Words& question, Fn ok, Confirm = {});  // for modules: `ok` runs whatever has been closed

// SCREEN(UIMail) makes a class known under its name. SCREEN_AS(GoalPage, "UIActivityTitleExp", {4, 17}) makes the same
// class known under one more name, created with that data. SAMPLE(UIMailReward, {{"id", 7}}) gives the arguments with
// which the tests of all screens and the tools open it, and what setData is given then. LAYOUT(UITowerTarget,
// "UITowerPurTarget") stands above SCREEN where a screen has the layout of another one, or "" for none.
// KIND(UIGuildWar, OfGuild) tells when it closes by itself, see ScreenKind.
struct ScreenClass {
    using Make = UIBase* (*)();
    using Arguments = Value (*)();
    ScreenClass(const char* name, Make, SourcePlace = {});
    ScreenClass(const char* name, Arguments, SourcePlace = {});
    ScreenClass(const char* name, const char* layout, SourcePlace = {});
    ScreenClass(const char* name, ScreenKind, SourcePlace = {});
};
#define SCREEN(Class) static const ScreenClass screen##Class(#Class, []() -> UIBase* { return new Class; });
#define SCREEN_AS(Class, name, ...) SCREEN_AS_(Class, name, __COUNTER__, __VA_ARGS__)
#define SCREEN_AS_(Class, name, number, ...) SCREEN_AS__(Class, name, number, __VA_ARGS__)
#define SCREEN_AS__(Class, name, number, ...) \
    static const ScreenClass screen##Class##number(name, []() -> UIBase* { return new Class(__VA_ARGS__); });
#define SAMPLE(Class, ...) static const ScreenClass sample##Class(#Class, []() -> Value { return __VA_ARGS__; });
#define LAYOUT(Class, named) static const ScreenClass layout##Class(#Class, named);
#define KIND(Class, kind) static const ScreenClass kind##Class(#Class, ScreenKind::kind);
