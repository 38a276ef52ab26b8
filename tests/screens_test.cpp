// Checks for all screens and messages. The tests find them by themselves, so none is listed here. A screen that needs
// arguments has a SAMPLE.
#include <cmath>
#include <cstring>
#include <map>

#include "chosen_screens.h"
#include "frame/network.h"
#include "platform/paint/canvas.h"
#include "platform/paint/color.h"
#include "platform/widgets/theme.h"
#include "practice/role.h"
#include "practice/world.h"
#include "proto/mail.h"
#include "proto/recharge.h"
#include "tables/common.h"
#include "views.h"

namespace {
constexpr size_t PARTS = 8;

class Screens : public testing::TestWithParam<std::tuple<std::string, size_t>> {  // in both editions
protected:
    Client client{std::get<0>(GetParam()).c_str()};
    const std::vector<std::string> names = screensOf(std::get<1>(GetParam()), PARTS);
};
}  // namespace

INSTANTIATE_TEST_SUITE_P(All, Screens, testing::Combine(testing::Values("", "marlo"), screenParts(PARTS)));

static bool isPartOf(const Node* node, const Node& whole) {
    while (node && node != &whole) node = node->parent;
    return node;
}

// The drawn box around a widget that is arranged in it. Null if the widget sticks out on purpose, or scrolls.
static const Node* boxAround(const Node& node) {
    for (const Node* at = &node; at->parent; at = at->parent) {
        const Arrangement& place = at->arrangement();
        if (at != &node && !at->look()["box"].empty()) return at;
        if (at->clips() || place.moved || place.x != 0 || place.y != 0) return nullptr;
    }
    return nullptr;
}

// The colour of the surface behind a text. None if there is a picture in between.
static std::optional<Color> surfaceUnder(const Node& words) {
    const Point middle = words.centre();
    for (const Node* at = &words; at; at = at->parent) {
        const Point within = at->fromStage(middle);
        if (within.y < 0 || within.y > at->size().height) continue;  // a hint below its window
        if (!at->picture().empty() || at->painter() || at->kind == Node::Kind::LoadingBar) return std::nullopt;
        const Look& look = at->look();
        const Box& box = !at->bright() ? look.dull : at->checked() ? look.checked : look.box;
        const auto covers = [&](const BoxLayer& layer) {
            return !layer.soft && within.x >= layer.left && within.x <= at->size().width - layer.right &&
                   within.y >= layer.bottom && within.y <= at->size().height - layer.top;
        };
        const auto top = std::find_if(box.rbegin(), box.rend(), covers);
        if (top == box.rend()) continue;
        const Color color = mix(top->from, top->to, .5f);
        return color.a == 255 ? std::optional(color) : std::nullopt;
    }
    return std::nullopt;
}

static double luminance(Color color) {
    const auto part = [](uint8_t value) { return std::pow(value / 255., 2.2); };
    return .2126 * part(color.r) + .7152 * part(color.g) + .0722 * part(color.b);
}

static void checkContrast(const std::string& screen, const Node& node) {
    constexpr double LEAST = 3;
    const TextLook words = wordsOf(node);
    const std::optional<Color> surface = surfaceUnder(node);
    if (!surface || words.outline.a || node.text().empty() || node.grey()) return;
    const auto contrast = [&words](Color to) {
        const double one = luminance(words.color) + .05, other = luminance(to) + .05;
        return std::max(one, other) / std::min(one, other);
    };
    EXPECT_GE(std::max(contrast(*surface), words.shadow.a ? contrast(words.shadow) : 0), LEAST)
        << screen << ": " << node.name << " (" << node.text() << ") is too faint";
}

// A list in a window must not be higher than its rows, or most of the window would be empty.
static void checkHeight(const std::string& screen, const Node& list) {
    constexpr float ROOM = 240;  // the minimum height of lists behind tabs
    const Node* window = &list;
    while (window && window->look().corner.empty()) window = window->parent;
    if (!window || list.arrangement().across || list.children.empty() || list.size().height <= ROOM) return;
    float foot = list.size().height;
    for (const auto& row : list.children)
        if (row->visible()) foot = std::min(foot, list.fromStage(row->toStage({0, 0})).y);
    EXPECT_LT(foot, 100) << screen << ": " << list.name << " is higher than its rows";
}

// How far the content of a cell reaches over its upper or lower edge. Widgets that were moved on purpose don't count.
static float overlapOf(const Node& cell, const Node& part) {
    float most = 0;
    if (!part.visible() || part.arrangement().moved || part.arrangement().y != 0) return most;
    if (&part != &cell && part.size().width > 0) {
        const float low = cell.fromStage(part.toStage({0, 0})).y;
        const float high = cell.fromStage(part.toStage({0, part.size().height})).y;
        most = std::max(-low, high - cell.size().height);
    }
    if (!part.clips() && part.scale().y == 1)
        for (const auto& child : part.children) most = std::max(most, overlapOf(cell, *child));
    return most;
}

// A tap on an icon with an amount must open the details or do something else, unless the icon is grey because the item
// has been taken. A slot around the icon must not take a tap that something else would answer.
static void checkIcon(const std::string& screen, Node& icon) {
    const Point finger = icon.centre();
    for (const Node* around = &icon; around; around = around->parent)
        if (around->clips() && !around->covers(finger)) return;  // scrolled away
    const Node* const hit = Stage::current()->hit(finger);
    const bool covered = hit && !isPartOf(&icon, *hit);
    if (covered || (hit && hit->taps())) return;
    const Node *const amount = icon.find("Text_num"), *const picture = icon.find("Image_icon");
    bool answers = amount && !amount->text().empty() && !(picture && picture->grey());
    for (const Node* around = hit; around; around = around->parent) answers |= around->taps();
    EXPECT_FALSE(answers) << screen << ": a tap on the icon in " << icon.parent->name << " ends at "
                          << (hit ? hit->name : "nothing");
}

static void checkPlaces(const std::string& screen, Node& node, bool scrolls) {
    if (!node.visible()) return;
    if (node.embedded && node.name == "Panel_root") checkIcon(screen, node);
    if (node.kind == Node::Kind::ListView && !scrolls) checkHeight(screen, node);
    constexpr float SLACK = 4;
    for (int i = 0; i < std::min(node.cells(), 2); i++)
        if (const Node* const cell = node.cell(i))
            EXPECT_LT(overlapOf(*cell, *cell), SLACK) << screen << ": the rows of " << node.name << " overlap";
    const bool text = node.kind == Node::Kind::Text, button = node.kind == Node::Kind::Button;
    if (text || button) {
        checkContrast(screen, node);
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

// --- words ---------------------------------------------------------------------------------------------------------
namespace {
struct Seen {  // words or a button that can be seen
    const Node* node;
    Rect room;       // its place on the stage; for a text only that of the letters
    float size = 0;  // of the letters
};
}  // namespace

static Rect common(const Rect& a, const Rect& b) {
    const float left = std::max(a.x, b.x), foot = std::max(a.y, b.y);
    return {left, foot, std::min(a.x + a.width, b.x + b.width) - left, std::min(a.y + a.height, b.y + b.height) - foot};
}

static Rect onStage(const Node& node, const Rect& own) {
    const Point a = node.toStage({own.x, own.y}), b = node.toStage({own.x + own.width, own.y + own.height});
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::fabs(a.x - b.x), std::fabs(a.y - b.y)};
}

static void collect(const Node& node, Rect view, float opacity, std::vector<Seen>& to) {
    opacity *= node.opacity();
    if (!node.visible() || opacity < .1f) return;
    const Rect all = onStage(node, {0, 0, node.size().width, node.size().height});
    if (node.clips()) view = common(view, all);
    if (view.width <= 0 || view.height <= 0) return;
    if (node.kind == Node::Kind::Button && !node.look()["box"].empty()) to.push_back({&node, common(all, view)});
    const bool turned = node.rotation() != 0;  // a turned text has a box that is larger than its words
    for (size_t i = 0; i < node.pieces().size() && !turned; i++) {
        const Piece& piece = node.pieces()[i];
        constexpr float BELOW = .08f, HIGH = .86f;  // how far a letter reaches down and up, in parts of its size
        const float size = piece.font.size;
        const Rect letters = onStage(node, {piece.at.x, piece.at.y - BELOW * size, piece.width, HIGH * size});
        if (!piece.text.empty()) to.push_back({&node, common(letters, view), letters.height / HIGH});
    }
    for (auto& child : node.children) collect(*child, view, opacity, to);
}

// A counter must stop at its goal: 登录3天(3/3).
static void checkProgress(const std::string& screen, const Node& words) {
    const std::string& text = words.text();
    for (size_t at = text.find('('); at != text.npos; at = text.find('(', at + 1)) {
        long long have = 0, need = 0;
        char end = 0;
        if (sscanf(text.c_str() + at, "(%lld/%lld%c", &have, &need, &end) == 3 && end == ')')
            EXPECT_LE(have, need) << screen << ": " << words.name << " (" << text << ")";
    }
}

// No text may be too small to read, or lie over another text or over a button that it doesn't belong to.
static void checkWords(const std::string& screen, const Node& root) {
    constexpr float SMALLEST = 16, TOUCH = 3;
    const Size all = Stage::current()->size();
    std::vector<Seen> seen;
    collect(root, {0, 0, all.width, all.height}, 1, seen);
    for (size_t i = 0; i < seen.size(); i++) {
        const Node& node = *seen[i].node;
        if (seen[i].size > 0) {
            EXPECT_GE(seen[i].size, SMALLEST - .1f) << screen << ": " << node.name << " (" << node.text() << ")";
            checkProgress(screen, node);
        }
        for (size_t k = i + 1; k < seen.size(); k++) {
            const Node& other = *seen[k].node;
            const Rect both = common(seen[i].room, seen[k].room);
            const bool twice = node.text() == other.text();  // the same text in two layers
            if (both.width > TOUCH && both.height > TOUCH && !twice && !isPartOf(&other, node))
                ADD_FAILURE() << screen << ": " << other.name << " (" << other.text() << ") lies over " << node.name
                              << " (" << node.text() << ")";
        }
    }
}

// Tries the shapes of a tablet, a long phone and a usual phone.
static void checkShapes(Client& client, const std::string& name, UIBase& screen) {
    for (const Size shape : {Size{960, 1280}, Size{720, 1600}, Size{720, 1280}}) {
        const Words called{int64_t(shape.width), " x ", int64_t(shape.height)};
        SCOPED_TRACE(called.text);
        client.stage().setSize(shape);
        client.stage().arrange();
        checkPlaces(name, screen.root(), false);
        checkWords(name, screen.root());
    }
}

static UIBase& openWithoutData(const std::string& name) {  // part of its sample may be meant for setData
    return g_openDlgWithName(name, DlgManager::_window, sampleOf(name).offered());
}

static void offerLimitedPack(Client& client) {  // a new role has no limited pack
    const recharge::Gift pack{.costtype = 1,
                              .costnum = "30",
                              .buymax = 1,
                              .surplustime = g_server_time + 3600,
                              .popid = 1,
                              .rechargetype = 6};
    client.world().answer(recharge::MSG_RECHARGE_LIMITGIFTPACK_RESP{.giftlist = {pack}});
}

static UIBase* leftAlone(Client& client, const std::string& name) {  // null when it closes by itself
    client.advance(.6);                                              // until it has opened completely
    UIBase* const screen = g_manager->find(name);
    if (screen)
        for (UIBase* other : g_manager->uiTables())
            if (other != screen) other->close();  // it has opened them over itself
    return screen;
}

TEST_P(Screens, OpenFitDrawAndClose) {
    client.logIn();
    for (const std::string& name : names) {
        SCOPED_TRACE(name);
        if (name == "UIActivityLimit") offerLimitedPack(client);
        client.openSample(name);
        if (marlo() && name == "UIHeroMessage") continue;  // that edition has no such preview
        EXPECT_TRUE(client.isOpen(name)) << name << " closes at once: does it need a SAMPLE?";
        if (UIBase* screen = leftAlone(client, name)) {
            checkShapes(client, name, *screen);
            Canvas canvas;
            canvas.begin(client.stage().size(), .1f);
            draw(client.stage().root, canvas);
            canvas.end();
        }
        g_manager->cleanAll();
        openWithoutData(name).close();         // in the frame in which it opened
        client.openSample(name).advance(.05);  // and in the middle of its animation
        g_manager->cleanAll();
        client.advance(.3);
    }
}

TEST_P(Screens, FitAVeteran) {
    client.logInVeteran();
    for (const std::string& name : names) {
        client.openSample(name);
        if (UIBase* screen = leftAlone(client, name)) checkShapes(client, name, *screen);
        g_manager->cleanAll();
        client.advance(.05);
    }
}

static View viewOf(UIBase& screen) {
    PushManager::push();
    PushManager::evaluate();
    Stage::current()->arrange();
    View view;
    addView(screen.root(), view);
    return view;
}

// When the window changes its shape or the line is back, all open screens are drawn again. They must not change,
// whatever the player has tapped before.
TEST_P(Screens, SayTheSameOnceTheyAreDrawnAnew) {
    client.logInVeteran();
    const auto settle = [] {
        startClock(deviceTime());  // a whole second: no countdown goes on
        for (int frames = 0; frames < 8; frames++) g_manager->frame(.1);
    };
    for (const std::string& name : names) {
        std::set<std::string> tried;
        std::string tapped = "opening";
        while (true) {
            if (!g_manager->find(name)) {
                client.openSample(name);
                settle();
            }
            UIBase* const screen = g_manager->find(name);
            if (!screen) break;
            const View before = viewOf(*screen);
            screen->drawUI();
            EXPECT_EQ(difference(before, viewOf(*screen)), "") << name << " after " << tapped;
            for (UIBase* other : g_manager->uiTables())
                if (other != screen) other->close();
            const Node* const next = nextToTouch(screen->root(), tried);
            if (!next) break;
            tapped = next->name;
            const Point finger = *placeToTouch(*next);
            for (const auto phase : {Touch::Began, Touch::Ended}) client.stage().touch(phase, finger);
            settle();
        }
        g_manager->cleanAll();
        client.advance(.05);
        if (std::exchange(g_manager->quit, false) || wayIn.at != Way::Playing) client.logInAnew();
    }
}

// The question must be visible over every screen.
TEST_P(Screens, HideNothingThatTheClientAsksByItself) {
    client.logIn();
    for (const std::string& name : names) {
        g_confirm("无法连接到服务器", [] {}, {.key = "line"});
        g_openDlgWithName(name, DlgManager::_study, sampleOf(name).offered());
        client.stage().arrange();
        UIBase* const asks = g_manager->findMoreAny("UISureAgain");
        EXPECT_TRUE(asks && placeToTouch(asks->root()["Button_Sure"])) << name << " lies over it";
        g_manager->cleanAll();
        client.advance(.05);
    }
}

// --- what the player has -------------------------------------------------------------------------------------------
using Texts = std::map<std::string, std::string>;  // by the path of the widget

static Texts textsWith(const std::string& number, const Node& node, const std::string& around = "") {
    Texts found;
    if (!node.visible()) return found;
    const std::string path = around + "/" + node.name;
    if (node.text().find(number) != std::string::npos) found[path] = node.text();
    for (size_t i = 0; i < node.children.size(); i++)
        found.merge(textsWith(number, *node.children[i], path + std::to_string(i)));
    return found;
}

static void setHoldings(practice::Role& role, int64_t count) {  // sets the count of every item and balance
    constexpr int64_t EXPERIENCE = 8004;
    for (const TAB_Item& row : g_tabSrc<TAB_Item>())
        if (const int64_t held = role.held(row.id); row.id >= 8001 && row.id < 8100 && row.id != EXPERIENCE) {
            if (held < count)
                role.give({{row.id, count - held}});
            else
                role.pay({{row.id, held - count}});
        }
    for (const item::Item& stack : std::vector(role.items)) {
        const int64_t kind = g_tab<TAB_Item>(stack.configid)->ButtonType;
        if (kind == BT_EQUIP || kind == BT_RUNE || kind == BT_TREASURE) continue;
        role.ownItem(stack.id).count = count;
        role.changed(role.ownItem(stack.id));
    }
}

// An open screen shows what it would show if it opened now.
TEST_P(Screens, FollowWhatThePlayerHas) {
    client.logInVeteran();
    int64_t count = 713;
    for (const std::string& name : names) {
        client.openSample(name);
        UIBase* const open = leftAlone(client, name);
        const std::string number = std::to_string(++count);
        setHoldings(client.role(), count);
        client.advance(.1);
        const bool stayed = open && g_manager->find(name) == open;
        const Texts shown = stayed ? textsWith(number, open->root()) : Texts();
        g_manager->cleanAll();
        client.openSample(name);
        if (UIBase* anew = leftAlone(client, name); anew && stayed)
            for (const auto& [place, text] : textsWith(number, anew->root()))
                EXPECT_TRUE(shown.count(place)) << name << " shows " << text << " only once it opens anew: " << place;
        g_manager->cleanAll();
        client.advance(.05);
    }
}

// --- what the level opens --------------------------------------------------------------------------------------------
static void addLocks(const Node& node, const std::string& around, std::set<std::string>& all) {
    if (!node.visible()) return;
    const std::string path = around + "/" + node.name;
    if (node.text().find("级开启") != std::string::npos) all.insert(path + " " + node.text());
    for (size_t i = 0; i < node.children.size(); i++) addLocks(*node.children[i], path + std::to_string(i), all);
}

static std::set<std::string> locksOf(UIBase* screen) {
    std::set<std::string> all;
    if (screen) addLocks(screen->root(), "", all);
    return all;
}

TEST_P(Screens, OpenTheirDoorsWhenTheLevelComes) {
    client.logIn();
    const auto reach = [this](int64_t level) {
        client.role().player.lv = level;
        client.advance(.6);
    };
    reach(3);
    for (const std::string& name : names) {
        if (name == "UILevelUp" || name == "UIPlayerLevelUp") continue;  // they tell what comes after a certain level
        client.openSample(name);
        UIBase* const open = leftAlone(client, name);
        const bool closed = !locksOf(open).empty();
        if (closed) reach(200);
        const std::set<std::string> shown = locksOf(g_manager->find(name));
        g_manager->cleanAll();
        if (!closed) continue;
        client.openSample(name);
        const std::set<std::string> left = locksOf(leftAlone(client, name));
        for (const std::string& lock : shown)
            EXPECT_TRUE(left.count(lock)) << name << " keeps a door closed until it opens anew: " << lock;
        g_manager->cleanAll();
        reach(3);
    }
}

// --- messages ------------------------------------------------------------------------------------------------------
using Views = std::map<std::string, View>;  // by screen

// Everything that can be seen, after all screens have been drawn again.
static Views seen(Client& client, const std::string& only = "") {
    g_closeDlgWithName("UITipsList");  // a refusal may show a toast
    for (UIBase* screen : g_manager->uiTables())
        if (screen->isOpen() && (only.empty() || screen->name() == only)) screen->drawUI();
    client.stage().arrange();
    Views views;
    for (UIBase* screen : g_manager->uiTables())
        if (only.empty() || screen->name() == only) {
            View& view = views[screen->name()];
            view.push_back("open");
            addView(screen->root(), view);
        }
    return views;
}

namespace {
struct Change {
    std::string screen, what;  // both empty for none
};
}  // namespace

static Change firstChange(Views before, Views after) {
    for (const auto& [screen, view] : after) before[screen];
    for (const auto& [screen, view] : before)
        if (view != after[screen]) return {screen, difference(view, after[screen])};
    return {};
}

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

static std::vector<const MessageType*> fromServer() {
    std::vector<const MessageType*> types;
    for (int id : messageIds())
        if (const MessageType* type = MessageType::find(id); !strstr(type->name, "_REQ")) types.push_back(type);
    return types;
}

// Delivers a message whose fields are `number` and the numbers after it, or empty for 0. With a `code` it is a refusal;
// then messages without a returncode are skipped, and pushes, which answer no request.
static void arrive(const MessageType& type, int64_t number, int64_t code) {
    const bool refusable = type.count && std::string_view(type.fields[0].name) == "returncode";
    if (code && !(refusable && MessageType::find(type.id - 10000))) return;
    const std::unique_ptr<void, void (*)(void*)> message(type.make(), type.free);
    if (number) fillFields(type, message.get(), number);
    if (refusable) *reinterpret_cast<int64_t*>(static_cast<char*>(message.get()) + type.fields[0].offset) = code;
    deliver(type.id, encode(type, message.get()));
}

TEST_P(Screens, TakeEveryMessage) {
    std::vector<ScreenRef> open(names.size());
    const auto countOpen = [&] {
        return std::count_if(open.begin(), open.end(), [](const ScreenRef& screen) { return bool(screen); });
    };
    const auto openAll = [&] {  // opens screens again that a message has closed, except those that always close at once
        for (size_t i = 0; i < names.size(); i++)
            if (!open[i]) open[i] = openWithoutData(names[i]);
        return countOpen();
    };
    auto standing = openAll();
    for (const int64_t number : {0, 3, -2}) {
        if (number) onReport = nullptr;  // these messages make no sense, so reports are allowed
        for (const MessageType* type : fromServer()) {
            SCOPED_TRACE(type->name);
            arrive(*type, number, 0);
            if (countOpen() < standing) standing = openAll();
        }
        client.advance(.1);
    }
}

// Finds out what refusals change in these screens. Reports the first change, then each message that changes this
// screen.
static void tellWhatRefusalsChange(Client& client, const std::vector<std::string>& names,
                                   const std::function<void(const std::string&)>& tell) {
    constexpr int64_t REFUSED = 1009;
    const auto openOnly = [&](const std::vector<std::string>& wanted) {
        g_manager->cleanAll();
        for (const std::string& name : wanted) openWithoutData(name);
        // A refusal on the way into the game takes the player back to the login, as it should.
        for (const char* entry : {"UILoginMain", "UILoading", "UIRole"}) g_closeDlgWithName(entry);
        client.advance(.3);
    };
    openOnly(names);
    Views before = seen(client);
    for (const MessageType* type : fromServer()) arrive(*type, 3, REFUSED);
    const Change change = firstChange(before, seen(client));
    if (change.screen.empty()) return;
    tell("a refusal has changed " + change.screen + ": " + change.what);

    const bool wasOpened = std::find(names.begin(), names.end(), change.screen) != names.end();
    openOnly(wasOpened ? std::vector{change.screen} : names);
    before = seen(client, change.screen);
    for (const MessageType* type : fromServer()) {
        arrive(*type, 1003, REFUSED);
        const Views after = seen(client, change.screen);
        if (after != before) tell(type->name + (": " + firstChange(before, after).what));
        before = after;
    }
}

TEST_P(Screens, ARefusalChangesNothing) {
    client.logIn();
    tellWhatRefusalsChange(client, names, [](const std::string& change) { ADD_FAILURE() << change; });
}

namespace {
class UITestCredulous : public UIBase {
    Node& gold = _root.add(std::make_unique<Node>(Node::Kind::Text));

    void onInit() override {
        gold.name = "Text_gold";
        onAny([this](const mail::MSG_MAIL_READ_RESP& answer) { gold.setText(answer.id ? "paid" : ""); });
    }
};
LAYOUT(UITestCredulous, "")
SCREEN(UITestCredulous)
}  // namespace

TEST(Refusals, AScreenThatBelievesOneIsNamedWithTheMessage) {
    Client client;
    std::vector<std::string> told;
    tellWhatRefusalsChange(client.logIn(), {"UIRule", "UITestCredulous"},
                           [&](const std::string& change) { told.push_back(change); });
    ASSERT_EQ(told.size(), 2u);
    EXPECT_EQ(told[0].find("a refusal has changed UITestCredulous: Text_gold="), 0u) << told[0];
    EXPECT_EQ(told[1].find("mail.MSG_MAIL_READ_RESP: Text_gold="), 0u) << told[1];
}
