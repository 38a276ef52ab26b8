#pragma once
#include "frame/listener.h"
#include "frame/value.h"
#include "platform/node.h"

// A screen, a popup or a widget with a layout of its own. The layout is loaded and the arguments are there before the
// first member is initialised. A tap on "Panel_touch" or "Button_back" closes it unless it gives them another task.
class UIBase : public Listener {
public:
    UIBase();
    virtual ~UIBase() = default;

    void close();  // gone at once, freed at the end of the frame
    void setVisible(bool on) { _root.setVisible(on); }
    const Node& root() const { return _root; }
    const std::string& name() const { return _root.name; }
    std::string moreUIType;  // tells the instances of one screen apart
    virtual void closeUI() { close(); }
    virtual void drawUI() {}  // draw again from the state; others may ask for it
    virtual void setData(const Value&) {}
    virtual void midnightRefresh() {}

protected:
    const Value _args;
    Node& _root;
    Node& nodes = _root;  // nodes["Text_coins"]

    virtual void onInit() {}
    virtual void onEnter() {}
    virtual void onExit() {}
    virtual void update() {}  // every frame, also while hidden

    void delayFunc(Fn run, double seconds = 0);  // once; without seconds in the next frame
    void confirm(const Words& question, Fn ok);  // "UISureAgain"; `ok` only while this is open
    Fn bound(Fn run);                            // for dialogs and HTTP: does nothing once this is closed

private:
    friend class DlgManager;
    struct Timer {
        double at;
        Fn run;
    };
    std::vector<Timer> timers;
    std::shared_ptr<char> alive = std::make_shared<char>();
    int layer = 0, z = 0;
    bool open = false;
};

class DlgManager {
public:
    enum Layer { _bg, _view, _ui, _window, _border, _tips, _touchLayer, _study };
    DlgManager();
    UIBase* find(std::string_view name);  // null when it is not open
    UIBase* findMore(std::string_view name, std::string_view key);
    void cleanUp(Layer);
    void cleanAll();

    // The rest is for the frame.
    Node root;
    double now = 0;
    std::vector<UIBase*> screens;  // in opening order
    void frame(double seconds);
    void deliver(int id, std::string_view bytes);
    UIBase& open(std::string_view name, Layer, const Value& args, int z, bool more);
    void close(UIBase&);

private:
    friend class UIBase;
    static Node* openingRoot;  // what UIBase() takes over
    static Value openingArgs;
    std::vector<std::unique_ptr<Node>> closed;
};
extern DlgManager* g_manager;

// Opens a screen by name, or gives the one that is open. A name that no screen has is reported; what comes back then
// takes every call and shows nothing.
UIBase& g_openDlgWithName(std::string_view name, DlgManager::Layer = DlgManager::_window, const Value& args = {},
                          int z = 0);
UIBase& g_openDlgWithNameMore(std::string_view name, DlgManager::Layer, const Value& args = {}, int z = 0);
void g_closeDlgWithName(std::string_view name);

struct ScreenName {
    ScreenName(const char* name, UIBase* (*make)());
};
#define SCREEN(Class) static const ScreenName screen##Class(#Class, [] { return static_cast<UIBase*>(new Class); });
