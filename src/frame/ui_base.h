#pragma once
#include "frame/dlg_manager.h"
#include "frame/listener.h"
#include "frame/reddot.h"
#include "frame/submit.h"
#include "platform/widgets/node.h"

// Options of `confirm`, which asks a question with the buttons OK and Cancel.
struct Confirm {
    bool rich = false;   // the question is rich text
    double seconds = 0;  // until OK can be tapped
    Fn cancel;           // runs after Cancel or a tap beside the dialog
    Words key = "";      // with a key, the dialog doesn't replace an open one
    bool hideCancel = false;
    bool keepOpen = false;        // only OK closes the dialog, unless it has a key
    bool quit = false;            // Cancel ends the client
    bool fixedPrice = false;      // a pending purchase doesn't change the price, so its answer doesn't close the dialog
    Words sure = "", close = "";  // other words for OK and Cancel
    DlgManager::Layer layer = DlgManager::_window;
};

// Decides when DlgManager::leave closes a screen, for example when the player goes to another place. Declare it with
// KIND(UIMainHome, Always). The default is Place.
enum class ScreenKind : uint8_t {
    Place,    // closes: pages and most popups
    Always,   // stays open: bars, toasts, guides, and parts that close with another screen
    Scene,    // a battle: it closes, but the battle goes on in the background
    Replay,   // the replay of a battle that is over
    Result,   // shows what the player has won or lost, or who has won; see followUp
    OfScene,  // like Place, but also closes when the player leaves the battle below it
    OfGuild,  // like Place, but also closes when the player is no longer in a guild
};

// A screen or a popup.
// - Initialisers of members may already use the layout and the arguments.
// - A tap on one of the CLOSERS (window_exit.h), such as "Button_back", calls closeUI(), unless the screen sets another
//   handler.
// - Handlers, timers, HTTP answers and dialog buttons that a screen registers don't run once it is closed. So they need
//   no check.
class UIBase : public Listener {
public:
    UIBase();
    virtual ~UIBase();

    void close();       // removed at once, but freed at the end of the frame, so the calling handler may go on
    void delayClose();  // fades out first
    void hide() { _root.setVisible(false); }  // still gets messages and update()
    void show() { _root.setVisible(true); }
    void showReddot() { PushManager::push(name()); }
    bool isOpen() const { return _open; }
    bool isSeen() const;  // visible for so long that the player has noticed it
    const std::string& name() const { return _root.name; }
    Node& root() { return _root; }
    Words moreUIType = "";  // tells the instances of one screen apart; may be set after opening

    virtual void closeUI() { close(); }  // when the player or the guide closes it
    virtual void drawUI() {}             // shows the current data; anybody may call it at any time
    virtual void setData(const Value&) {}
    // Somebody opens the screen while it is open already. `args` are the new arguments; `_args` doesn't change.
    virtual void openedAgain(DlgManager::Layer, const Value& args, int z) {}
    virtual void midnightRefresh() {}
    // True: the screen stays open when the player goes to this place.
    virtual bool belongsTo(std::string_view place) const { return false; }

protected:
    const Value _args;  // read each one into a const member: unread arguments are reported
    Node& _root;
    Node& nodes = _root;  // nodes["Text_coins"]

    bool needPlayUIAction = true;  // false: no opening animation

    virtual void onInit() {}
    virtual void onEnter() {}
    virtual void onExit() {}
    // Only for a Result that was closed because the player went elsewhere: opens what he must still see, once he is
    // there or the replay has ended. Don't touch widgets here.
    virtual void followUp(Leave) {}
    virtual void update() {}                          // every frame, also while hidden
    virtual void onEvent(const std::string& name) {}  // an event of a timeline in the layout

    bool play(std::string_view timeline, bool loop = false);  // false if the layout has no such timeline
    void delayFunc(Fn run, double seconds = 0);               // runs once; with 0 seconds in the next frame
    void confirm(const Words& question, Fn ok, Confirm = {});
    // Sends an HTTP request. `body` is "" if it has failed.
    void request(const std::string& url, std::function<void(const std::string& body)>);

    // Sends a request and handles its answer, see submit.h. False: the request was dropped.
    template <class M, class F>
    bool submit(const M& request, F handler, Submit how = {}) {
        return submitFrom(this, typeOf(&request), &request, std::move(handler), std::move(how));
    }

    template <class M>
    bool submit(const M& request, Submit how = {}) {
        return submitFrom(this, typeOf(&request), &request, {}, std::move(how));
    }

    template <class Request>
    bool isPending() const {  // a request of this type that the screen has submitted is pending
        return isPendingFor(this, typeOf<Request>());
    }

    template <class... Messages>
    void drawOn() {  // drawOn<hero::MSG_HERO_UPDATE_RESP, …>(): calls drawUI() after each of these
        (on([this](const Messages&) { drawUI(); }), ...);
    }

    template <class F>
    auto bound(F run) {  // wraps any other callback, so that it does nothing once the screen is closed
        return [run = std::move(run), still = std::weak_ptr<char>(_alive)](auto&&... arguments) {
            if (!still.expired()) run(std::forward<decltype(arguments)>(arguments)...);
        };
    }

    // Gives a widget a red dot that is visible while `shown` returns more than 0, see reddot.h. For a dot that is
    // always visible, use Node::setDot.
    void addReddot(Node& widget, DotQuestion shown, RedDot = {});
    void addReddot(Node& widget, std::function<int64_t(const RedDot&)> shown, RedDot = {});  // may read the marker
    void setReddotLive(Node& widget);  // hides the dot, as a tap on the widget does
    void remReddot(Node& widget);
    void lockReddot(Node& widget, bool locked);  // while locked, no dot is visible

private:
    friend class DlgManager;
    friend struct PushManager;
    friend class ScreenRef;
    friend struct PendingRequest;
    friend class RestlessPlayer;  // of the tests
    struct Dot;
    std::vector<std::weak_ptr<Dot>> _dots;  // the widgets own them
    std::shared_ptr<char> _alive = std::make_shared<char>();
    int _layer = 0;
    ScreenKind _kind = ScreenKind::Place;
    SourcePlace _opener;
    bool _open = false, _more = false;
    bool _entered = false;  // onInit and onEnter have run
    int64_t _tap = 0;       // number of the tap that has led to this screen, see Cause
    int64_t _lastTap = 0;   // number of the last tap before it opened
    double _hidden = 0;     // when it was last hidden, or when it opened
    // Why the screen is hidden: until its content arrives, until the answer to what the player has done there, or until
    // a battle's scene closes.
    enum class HiddenFor : uint8_t { Nothing, Content, Deed, Scene } _hiddenFor = HiddenFor::Nothing;
    bool _missedContent = false;  // the connection was lost before the content arrived
    bool isOneOfMany() const { return _more || !moreUIType.text.empty(); }
    bool isHiddenFor(HiddenFor what) const { return _hiddenFor == what && !_root.visible(); }
    void playOpening();
};

// A reference to a screen that may be kept beyond the frame: ScreenRef hud = g_openDlgWithName("UICombat"). If the
// screen is closed or has never opened, the reference is false, and `hud->hide()` does nothing.
class ScreenRef {
public:
    ScreenRef() = default;
    ScreenRef(UIBase& screen) : ScreenRef(&screen) {}

    ScreenRef(UIBase* found) : _screen(found) {
        if (found) _alive = found->_alive;
    }

    explicit operator bool() const { return !_alive.expired(); }
    UIBase* operator->() const { return *this ? _screen : &g_manager->closedScreen(""); }
    UIBase* get() const { return *this ? _screen : nullptr; }
    bool isClosed() const { return _screen && !*this; }
    bool is(const UIBase* screen) const { return _screen == screen && !isClosed(); }

    template <class T>
    T* as() const {  // as T, an interface that it offers; null once it is closed
        return *this ? dynamic_cast<T*>(_screen) : nullptr;
    }

private:
    UIBase* _screen = nullptr;
    std::weak_ptr<char> _alive;
};

void g_confirm(const Words& question, Fn ok, Confirm = {});  // for modules: `ok` runs even if screens have been closed

// Macros that register a screen:
// - SCREEN(UIMail): a class under its own name.
// - SCREEN_AS(GoalPage, "UIActivityTitleExp", {4, 17}): a class under another name, with arguments of its constructor.
// - SAMPLE(UIMailReward, {{"id", 7}}): arguments with which tests and tools open the screen. setData gets them, too.
// - LAYOUT(UITowerTarget, "UITowerPurTarget"): the layout of another screen, or "" for none.
// - KIND(UIGuildWar, OfGuild): when the screen closes by itself, see ScreenKind.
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
