#include "frame/ui_base.h"

#include <algorithm>
#include <map>

#include "frame/state.h"

DlgManager* g_manager = nullptr;
Node* DlgManager::openingRoot;
Value DlgManager::openingArgs;
static std::map<std::string, UIBase* (*)(), std::less<>>& known() {
    static std::map<std::string, UIBase* (*)(), std::less<>> all;
    return all;
}
ScreenName::ScreenName(const char* name, UIBase* (*make)()) { known()[name] = make; }
std::vector<std::string> screenNames() {
    std::vector<std::string> names;
    for (auto& [name, make] : known()) names.push_back(name);
    return names;
}

std::function<void(const MessageType&, const void*)> onSend;
void sendMessage(const MessageType& type, const void* message) {
    if (onSend) onSend(type, message);
}
void Listener::take(const MessageType& type, const void* message) {
    for (size_t i = 0; i < handlers.size(); i++)
        if (handlers[i].type == &type && (!handlers[i].successOnly || returncode(type, message) == 0))
            handlers[i].run(message);
}

UIBase::UIBase() : _args(DlgManager::openingArgs), _root(*DlgManager::openingRoot) {
    for (const char* closer : {"Panel_touch", "Button_back"})
        if (Node* widget = _root.find(closer)) widget->onTap([this] { closeUI(); });
}
void UIBase::close() {
    if (open) g_manager->close(*this);
}
void UIBase::delayFunc(Fn run, double seconds) { timers.push_back({g_manager->now + seconds, std::move(run)}); }
Fn UIBase::bound(Fn run) {
    return [run = std::move(run), still = std::weak_ptr<char>(alive)] {
        if (!still.expired()) run();
    };
}
void UIBase::confirm(const Words& question, Fn ok) {
    g_openDlgWithNameMore("UISureAgain", DlgManager::_tips, {{"text", question.text}, {"ok", bound(std::move(ok))}});
}

DlgManager::DlgManager() {
    root.name = "g_manager";
    for (int i = _bg; i <= _study; i++) root.add(std::make_unique<Node>()).place.fill = true;
}
UIBase* DlgManager::find(std::string_view wanted) { return findMore(wanted, ""); }
UIBase* DlgManager::findMore(std::string_view wanted, std::string_view key) {
    for (UIBase* ui : screens)
        if (ui->name() == wanted && ui->moreUIType == key) return ui;
    return nullptr;
}
UIBase& DlgManager::open(std::string_view wanted, Layer layer, const Value& args, int z, bool more) {
    if (UIBase* open = more ? nullptr : find(wanted)) return *open;
    const auto maker = known().find(wanted);
    auto node = std::make_unique<Node>();
    Node& made = *node;
    made.name = wanted;
    if (maker == known().end()) {
        report({"no screen is called ", wanted});
        static std::vector<std::unique_ptr<Node>> inert;
        openingRoot = &made;
        auto nothing = std::make_shared<UIBase>();
        made.companion = nothing;
        inert.push_back(std::move(node));
        return *nothing;
    }
    loadLayoutInto(made, "res/ccs/" + made.name + ".csb");
    made.place.fill = true;
    made.layOut(720, 1280);
    openingRoot = &made, openingArgs = args;
    std::shared_ptr<UIBase> ui(maker->second());
    made.companion = ui;
    ui->layer = layer, ui->z = z, ui->open = true;
    auto& siblings = root.children[layer]->children;
    auto at = siblings.end();
    while (at != siblings.begin() && static_cast<UIBase*>((*(at - 1))->companion.get())->z > z) --at;
    made.parent = root.children[layer].get();
    siblings.insert(at, std::move(node));
    screens.push_back(ui.get());
    root.changed();
    ui->onInit();
    if (ui->open) ui->onEnter();
    return *ui;
}
void DlgManager::close(UIBase& ui) {
    ui.open = false;
    ui.alive.reset();
    screens.erase(std::find(screens.begin(), screens.end(), &ui));
    auto& siblings = ui._root.parent->children;
    const auto at = std::find_if(siblings.begin(), siblings.end(), [&](auto& node) { return node.get() == &ui._root; });
    closed.push_back(std::move(*at));
    siblings.erase(at);
    ui._root.parent = nullptr;
    root.changed();
    ui.onExit();
}
void DlgManager::cleanUp(Layer layer) {
    for (UIBase* ui : std::vector<UIBase*>(screens))
        if (ui->layer == layer) ui->close();
}
void DlgManager::cleanAll() {
    for (UIBase* ui : std::vector<UIBase*>(screens)) ui->close();
}
void DlgManager::frame(double seconds) {
    now += seconds;
    for (UIBase* ui : std::vector<UIBase*>(screens)) {
        auto due = std::stable_partition(ui->timers.begin(), ui->timers.end(), [&](auto& t) { return t.at > now; });
        std::vector<UIBase::Timer> ready(std::make_move_iterator(due), std::make_move_iterator(ui->timers.end()));
        ui->timers.erase(due, ui->timers.end());
        for (auto& timer : ready)
            if (ui->open) timer.run();
        if (ui->open) ui->update();
    }
    if (root.width < 0) root.layOut(720, 1280);
    closed.clear();
}
void DlgManager::deliver(int id, std::string_view bytes) {
    const MessageType* type = MessageType::find(id);
    if (!type) return report({"message ", id, " is unknown"});
    void* message = type->make();
    if (!decode(*type, bytes, message))
        report({type->name, " is broken, ", bytes.size(), " bytes"});
    else {
        for (AnyModule* module : AnyModule::all()) module->listener().take(*type, message);
        for (UIBase* ui : std::vector<UIBase*>(screens))
            if (ui->open) ui->take(*type, message);
    }
    type->free(message);
}
AnyModule::AnyModule() { all().push_back(this); }
std::vector<AnyModule*>& AnyModule::all() {
    static std::vector<AnyModule*> modules;
    return modules;
}
void AnyModule::restart() {
    for (AnyModule* module : all()) module->make();
}

UIBase& g_openDlgWithName(std::string_view name, DlgManager::Layer layer, const Value& args, int z) {
    return g_manager->open(name, layer, args, z, false);
}
UIBase& g_openDlgWithNameMore(std::string_view name, DlgManager::Layer layer, const Value& args, int z) {
    return g_manager->open(name, layer, args, z, true);
}
void g_closeDlgWithName(std::string_view name) {
    if (UIBase* open = g_manager->find(name)) open->close();
}
