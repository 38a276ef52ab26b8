// What must hold for every screen and every message; nothing here lists one. A screen that needs arguments has a
// SAMPLE.
#include "client.h"
#include "platform/paint/canvas.h"
#include "platform/widgets/theme.h"

// All screens, in parts that are tested side by side.
class Screens : public testing::TestWithParam<std::tuple<const char*, int>> {
protected:
    static constexpr int PARTS = 8;
    Client client{std::get<0>(GetParam())};

    std::vector<std::string> names() {
        std::vector<std::string> all = screenNames(), part;
        for (size_t i = size_t(std::get<1>(GetParam())); i < all.size(); i += PARTS) part.push_back(all[i]);
        return part;
    }
};
INSTANTIATE_TEST_SUITE_P(All, Screens, testing::Combine(testing::Values("", "marlo"), testing::Range(0, 8)));

static bool isPartOf(const Node* node, const Node& whole) {
    while (node && node != &whole) node = node->parent;
    return node;
}
// The drawn box that it was arranged into; null where it sticks out on purpose or scrolls.
static const Node* boxAround(const Node& node) {
    for (const Node* at = &node; at->parent; at = at->parent) {
        const Arrangement& place = at->arrangement();
        if (at != &node && !at->look()["box"].empty()) return at;
        if (at->clips() || place.moved || place.x != 0 || place.y != 0) return nullptr;
    }
    return nullptr;
}
static void checkPlaces(const std::string& screen, Node& node, bool scrolls) {
    if (!node.visible()) return;
    const bool text = node.kind == Node::Kind::Text, button = node.kind == Node::Kind::Button;
    if (text || button) {
        const Stage& stage = *Stage::current();
        const Size all = stage.size(), own = node.size();
        const Point low = node.toStage({0, 0}), high = node.toStage({own.width, own.height});
        const bool inside = low.x >= -1 && low.y >= -1 && high.x <= all.width + 1 && high.y <= all.height + 1;
        EXPECT_TRUE(inside || scrolls) << screen << ": " << node.name << " leaves the screen";
        if (const Node* box = text && !node.text().empty() ? boxAround(node) : nullptr) {
            const Point foot = box->fromStage(low), head = box->fromStage(high);
            EXPECT_TRUE(foot.x > -4 && foot.y > -4 && head.x < box->size().width + 4 && head.y < box->size().height + 4)
                << screen << ": " << node.name << " (" << node.text() << ") is too large for " << box->name;
        }
        EXPECT_FALSE(node.cut()) << screen << ": " << node.name << " is too small for " << node.text();
        if (button && inside && !scrolls && node.touchable() && own.width > 0) {
            const Node* hit = Stage::current()->hit(node.centre());
            EXPECT_TRUE(isPartOf(hit, node)) << screen << ": " << node.name << " lies under " << (hit ? hit->name : "");
        }
    }
    for (auto& child : node.children) checkPlaces(screen, *child, scrolls || node.clips());
}
TEST_P(Screens, OpenFitDrawAndClose) {
    client.logIn();
    for (const std::string& name : names()) {
        client.openSample(name);
        ASSERT_TRUE(client.isOpen(name)) << name << " closes at once: does it need a SAMPLE?";
        client.advance(.3);
        if (UIBase* screen = g_manager->find(name)) {
            for (UIBase* other : g_manager->uiTables())
                if (other != screen) other->close();  // it has opened them over itself
            checkPlaces(name, screen->root(), false);
            Canvas canvas;
            canvas.begin(client.stage().size(), .1f);
            draw(client.stage().root, canvas);
            canvas.end();
        }
        g_manager->cleanAll();
        g_openDlgWithName(name, DlgManager::_window, sampleOf(name).offered())
            .close();                          // in the frame in which it opened
        client.openSample(name).advance(.05);  // and in the middle of its animation
        g_manager->cleanAll();
        client.advance(.3);
    }
}

// --- messages ------------------------------------------------------------------------------------------------------
// All that can be seen, drawn anew from the state.
static void describe(const Node& node, std::string& to) {
    if (!node.visible()) return;
    to += node.name + "=" + node.text() + node.picture() + std::to_string(int(node.percent())) +
          (node.grey() ? "g" : "") + (node.bright() ? "b\n" : "\n");
    for (auto& child : node.children) describe(*child, to);
}
// Where two of them differ first.
static std::string difference(const std::string& before, const std::string& after) {
    const auto [one, other] = std::mismatch(before.begin(), before.end(), after.begin(), after.end());
    if (one == before.end() && other == after.end()) return "";
    const size_t line = before.rfind('\n', size_t(one - before.begin())) + 1;
    return before.substr(line, before.find('\n', line) - line) + " -> " +
           after.substr(line, after.find('\n', line) - line);
}
static std::string seen(Client& client) {
    g_closeDlgWithName("UITipsList");  // toasts say why
    for (UIBase* screen : g_manager->uiTables()) screen->drawUI();
    client.stage().arrange();
    std::string all;
    for (UIBase* screen : g_manager->uiTables()) describe(screen->root(), all);
    return all;
}
// A message with something in every field.
static void fillFields(const MessageType& type, void* message, int64_t number, int depth = 0) {
    for (size_t i = 0; i < type.count; i++) {
        const MessageType::Field& field = type.fields[i];
        void* const place = static_cast<char*>(message) + field.offset;
        const bool deeper = depth < 4;
        if (field.kind == MessageType::Number) *static_cast<int64_t*>(place) = number++;
        if (field.kind == MessageType::Flag) *static_cast<bool*>(place) = true;
        if (field.kind == MessageType::Text) *static_cast<std::string*>(place) = std::to_string(number);
        if (field.kind == MessageType::Numbers) *static_cast<std::vector<int64_t>*>(place) = {number, 1};
        if (field.kind == MessageType::Texts) *static_cast<std::vector<std::string>*>(place) = {"1"};
        if (field.kind == MessageType::Record && deeper) fillFields(*field.record, place, number, depth + 1);
        if (field.kind == MessageType::Records && deeper)
            fillFields(*field.record, field.record->append(place), number, depth + 1);
    }
}

class Answers : public testing::TestWithParam<const char*> {
protected:
    Client client{GetParam()};
    std::vector<const MessageType*> fromServer;
    size_t open = 0;

    Answers() {
        for (int id : messageIds())
            if (const MessageType* type = MessageType::find(id);
                std::string_view(type->name).find("_REQ") == std::string_view::npos)
                fromServer.push_back(type);
    }
    void openAll() {  // and again what a message has closed
        if (open && g_manager->screens.size() >= open) return;
        for (const std::string& name : screenNames())
            g_openDlgWithName(name, DlgManager::_window, sampleOf(name).offered());
        open = g_manager->screens.size();
    }
    // With `number` and those after it in its fields, or empty; false when it has no returncode to carry the code.
    bool arrive(const MessageType& type, int64_t number, int64_t code) {
        const std::unique_ptr<void, void (*)(void*)> message(type.make(), type.free);
        if (number) fillFields(type, message.get(), number);
        const bool refusable = type.count && std::string_view(type.fields[0].name) == "returncode";
        if (refusable) *reinterpret_cast<int64_t*>(static_cast<char*>(message.get()) + type.fields[0].offset) = code;
        if (code && !refusable) return false;
        deliver(type.id, encode(type, message.get()));
        return true;
    }
};
INSTANTIATE_TEST_SUITE_P(All, Answers, testing::Values("", "marlo"));

TEST_P(Answers, ArriveWhileEverythingIsOpen) {
    openAll();
    for (const MessageType* type : fromServer) arrive(*type, 0, 0), openAll();
    client.advance(.1);
    onReport = nullptr;  // what follows is nonsense, and may be called so
    for (const MessageType* type : fromServer) arrive(*type, 3, 0), openAll();
    client.advance(.1);
}
TEST_P(Answers, ARefusalChangesNothing) {
    constexpr int64_t REFUSED = 1009;
    client.logIn();
    openAll();
    for (const char* road : {"UILoginMain", "UILoading", "UIRole"})
        g_closeDlgWithName(road);  // refusals lead back to these
    client.advance(.3);
    std::string before = seen(client);
    for (const MessageType* type : fromServer) arrive(*type, 3, REFUSED);
    const std::string changed = difference(before, seen(client));
    if (changed.empty()) return;
    for (const MessageType* type : fromServer) {  // which one was it?
        before = seen(client);
        if (arrive(*type, 1003, REFUSED)) EXPECT_EQ(difference(before, seen(client)), "") << type->name;
    }
    FAIL() << "a refused message has changed what is shown: " << changed;
}
