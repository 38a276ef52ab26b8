#include "client.h"

#include <fstream>

#include "cache/PlayerCache.h"
#include "frame/state.h"
#include "tables/load.h"

static std::vector<std::string> requests, shownToasts;

static std::string take(std::vector<std::string>& lines) {
    std::string all;
    for (const std::string& line : lines) all += (all.empty() ? "" : "\n") + line;
    lines.clear();
    return all;
}

Client::Client(const char* edition) {
    static const std::vector<std::string> faults = loadTables({"src/data"});
    for (const std::string& fault : faults) ADD_FAILURE() << fault;
    onReport = [](const std::string& problem) { ADD_FAILURE() << problem; };
    setEdition(edition);
    g_manager = &manager;
    g_player = {};
    startClock(1700000000);
    setServerTime(1700000000);
    onSend = [](const MessageType& type, const void* message) { requests.push_back(print(type, message)); };
    onToast = [](const std::string& words) { shownToasts.push_back(words); };
    AnyModule::restart();
    requests.clear(), shownToasts.clear();
}
Client::~Client() {
    manager.cleanAll();
    onReport = nullptr, onSend = nullptr, onToast = nullptr;
}

Client& Client::open(std::string_view screen, const Value& args) {
    g_openDlgWithName(screen, DlgManager::_window, args);
    return advance(0);
}
Client& Client::advance(double seconds) {
    do manager.frame(std::min(seconds, 1 / 60.));
    while ((seconds -= 1 / 60.) > 0);
    return *this;
}
static bool shown(const Node* node) {
    for (; node; node = node->parent)
        if (!node->visible()) return false;
    return true;
}
static Node* below(Node& node, std::string_view name) {  // the visible one first
    if (node.name == name) return &node;
    Node* found = nullptr;
    for (auto& child : node.children)
        if (Node* other = below(*child, name); other && (!found || (!shown(found) && shown(other)))) found = other;
    return found;
}
Node* Client::look(std::string_view path) {
    for (auto screen = manager.screens.rbegin(); screen != manager.screens.rend(); ++screen) {
        Node* node = manager.root.find((*screen)->name());
        for (std::string_view rest = path; node && !rest.empty();) {
            const size_t slash = std::min(rest.find('/'), rest.size()), bracket = rest.substr(0, slash).find('[');
            node = below(*node, rest.substr(0, std::min(slash, bracket)));
            if (node && bracket < slash) node = node->cell(atoi(rest.data() + bracket + 1));
            rest.remove_prefix(std::min(slash + 1, rest.size()));
        }
        if (node) return node;
    }
    return nullptr;
}
Node& Client::widget(std::string_view path) {
    if (Node* node = look(path)) return *node;
    ADD_FAILURE() << "no open screen has " << path;
    static Node none;
    return none;
}
std::string Client::text(std::string_view path) { return widget(path).text(); }
bool Client::shows(std::string_view path) {
    Node* node = look(path);
    return node && shown(node);
}

static Node* under(DlgManager& manager, Node& node) {
    float x = node.width / 2, y = node.height / 2;
    for (Node* n = &node; n; n = n->parent) x += n->x, y += n->y;
    return manager.root.hit(x, y);
}
Client& Client::tap(std::string_view path) {
    Node& node = widget(path);
    Node* hit = under(manager, node);
    if (!shown(&node))
        ADD_FAILURE() << path << " is hidden";
    else if (hit != &node)
        ADD_FAILURE() << path << " is covered by " << (hit ? hit->kind + " " + hit->name : "nothing that takes taps");
    else if (const Fn run = node.tap)
        run();
    return advance(0);
}
Client& Client::type(std::string_view path, const std::string& text) {
    Node& node = widget(path);
    if (under(manager, node) != &node) ADD_FAILURE() << path << " cannot be tapped";
    node.setText(node.label.empty() ? text : "");
    if (node.typed) node.typed(text);
    return advance(0);
}
Client& Client::drag(std::string_view path, float dx) {
    Node& node = widget(path);
    if (under(manager, node) != &node) ADD_FAILURE() << path << " cannot be tapped";
    if (node.drag) node.drag(node.x + dx);
    return advance(0);
}
Client& Client::arrive(const MessageType& type, const void* message) {
    deliver(type.id, encode(type, message));
    return advance(0);
}
std::string Client::sent() { return take(requests); }
std::string Client::toasts() { return take(shownToasts); }

static void draw(const Node& n, float x, float y, std::string& out) {
    if (!n.visible()) return;
    x += n.x, y += n.y;
    const auto rect = [&](const char* fill, const char* more) {
        char line[300];
        snprintf(line, sizeof line, "<rect x='%g' y='%g' width='%g' height='%g' rx='10' fill='%s' %s/>\n", x,
                 1280 - y - n.height, n.width, n.height, fill, more);
        out += line;
    };
    if (n.look == "dim")
        rect("#000", "opacity='0.5'");
    else if (n.look == "window" || n.look == "page")
        rect("#f4e3c4", "stroke='#7b4b21' stroke-width='4'");
    else if (n.look == "card")
        rect("#e8cfa0", "");
    else if (n.look == "slot")
        rect("#c9a877", "");
    else if (n.kind == "Button")
        rect(n.look == "gold" ? "#d98e1f" : "#6b8f4e", n.grey() ? "opacity='0.4'" : "");
    else if (n.kind == "Image")
        rect("#8fb3d9", "opacity='0.8'");
    else if (n.kind == "LoadingBar")
        rect("#7aa", "");
    if (!n.text().empty()) {
        const int align = n.textAlign();
        std::vector<std::string> lines(1);
        float at = 0;
        for (size_t i = 0; i < n.text().size();) {  // break where the box ends
            const unsigned char c = n.text()[i];
            const size_t bytes = c < 0x80 ? 1 : c < 0xe0 ? 2 : c < 0xf0 ? 3 : 4;
            const float w = bytes == 1 ? n.fontSize / 2 : n.fontSize;
            if (n.wrap && at + w > n.width) lines.emplace_back(), at = 0;
            lines.back() += n.text().substr(i, bytes), at += w, i += bytes;
        }
        float line = 1280 - y - n.height / 2 + n.fontSize * .36f - float(lines.size() - 1) * n.fontSize * .7f;
        for (const std::string& words : lines) {
            char tag[900];
            snprintf(tag, sizeof tag, "<text x='%g' y='%g' font-size='%g' fill='%s' text-anchor='%s'>%s</text>\n",
                     x + n.width * float(align + 1) / 2, line, n.fontSize, n.kind == "Button" ? "#fff" : "#4a2a10",
                     align < 0 ? "start"
                     : align   ? "end"
                               : "middle",
                     words.c_str());
            out += tag, line += n.fontSize * 1.4f;
        }
    }
    for (auto& child : n.children) draw(*child, x, y, out);
}
void Client::svg(const std::string& file) {
    std::string out =
        "<svg xmlns='http://www.w3.org/2000/svg' width='720' height='1280' font-family='WenQuanYi Micro Hei'><rect "
        "width='720' height='1280' fill='#375'/>";
    draw(manager.root, 0, 0, out);
    std::ofstream(file) << out << "</svg>";
}
