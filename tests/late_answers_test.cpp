// Checks for all sample screens while their answers are on their way. The player opens a screen on a slow line, and
// looks at it before and after the answers.
#include <cmath>
#include <map>
#include <optional>
#include <regex>
#include <set>

#include "chosen_screens.h"
#include "platform/clips/clip_player.h"
#include "platform/widgets/theme.h"
#include "platform/widgets/unsaid.h"

namespace {
constexpr size_t PARTS = 8;
constexpr double LATE = 2.5;
constexpr float UNNOTICED = 10;

using Said = std::pair<std::string, std::pair<float, float>>;  // a text and its position

struct Shown {
    std::string what;  // a picture, a figure, how full a bar is
    std::string in;    // the widget around it
};

struct Sight {                             // what a screen shows; the keys are paths of widgets
    std::map<std::string, Point> buttons;  // whatever takes taps
    std::map<std::string, Said> says;      // what the player reads
    std::map<std::string, Shown> shows;
    std::set<std::string> widgets;
};

class LateAnswers : public testing::TestWithParam<std::tuple<std::string, size_t>> {  // in both editions
protected:
    const bool sparse = std::exchange(Client::sparse, true);  // a server that says no more than it must
    Client client{std::get<0>(GetParam()).c_str()};
    const std::vector<std::string> names = screensOf(std::get<1>(GetParam()), PARTS);

    ~LateAnswers() override { Client::sparse = sparse; }

    static void pass(double seconds) {
        for (; seconds > .05; seconds -= .1) g_manager->frame(.1);
    }
};
}  // namespace

INSTANTIATE_TEST_SUITE_P(All, LateAnswers, testing::Combine(testing::Values("", "marlo"), screenParts(PARTS)));

static std::string shownBy(const Node& node) {
    if (&node.look() == &lookOf("Text", "heading") && node.text().empty()) return "an empty title";
    if (node.kind == Node::Kind::LoadingBar) return std::to_string(int(node.percent())) + "%";
    const auto* const player = dynamic_cast<const ClipPlayer*>(node.painter());
    return player && player->kind() == ClipKind::Anim ? player->id() : node.picture();
}

static void look(const Node& node, const std::string& around, size_t index, Sight& sight) {
    if (!node.visible() || node.opacity() == 0) return;
    const std::string path = around + "/" + std::to_string(index) + node.name;
    sight.widgets.insert(path);
    if (const std::string shown = shownBy(node); !shown.empty()) sight.shows[path] = {shown, around};
    const bool takesTaps = node.taps() || node.field() || node.kind == Node::Kind::CheckBox;
    if (takesTaps && placeToTouch(node)) sight.buttons[path] = node.centre();
    const bool tells = node.kind == Node::Kind::Text || (node.kind == Node::Kind::ListView && !node.cells());
    if (tells && !isUnsaid(node)) sight.says[path] = {node.text(), {node.centre().x, node.centre().y}};
    for (size_t i = 0; i < node.children.size(); i++) look(*node.children[i], path, i, sight);
}

static Sight seen(const std::string& name) {
    Sight sight;  // stays empty if the screen has closed
    if (UIBase* const screen = g_manager->find(name)) look(screen->root(), "", 0, sight);
    return sight;
}

static bool isWindow(const Node& part) {
    return !part.look().corner.empty() ||
           std::any_of(part.children.begin(), part.children.end(), [](auto& child) { return isWindow(*child); });
}

static bool isInRow(const std::string& widget) { return widget.find("ListView") != widget.npos; }

static void expectNothingMoved(const Sight& before, const Sight& after) {
    for (const auto& [button, was] : before.buttons)
        if (const auto now = after.buttons.find(button); now != after.buttons.end()) {
            const float way = std::hypot(now->second.x - was.x, now->second.y - was.y);
            EXPECT_LE(way, UNNOTICED) << button << " moves under the finger when the answers come";
        }
}

// Texts that the player has read must still be right after the answers, in the same widget or elsewhere on the screen.
// Times are ignored, and so are widgets that had already changed before the answers. The same goes for pictures and
// bars.
static void expectNothingWasUntrue(const Sight& earlier, const Sight& before, const Sight& after) {
    static const std::regex time("[0-9]:[0-9][0-9]|秒|分钟|小时");
    std::set<std::string> stillSaid;
    for (const auto& [widget, said] : after.says) stillSaid.insert(said.first);
    for (const auto& [widget, said] : before.says) {
        const std::string& words = said.first;
        const auto same = earlier.says.find(widget), now = after.says.find(widget);
        if (words == "-" || same == earlier.says.end() || same->second != said) continue;
        const bool holds = now == after.says.end() ? stillSaid.count(words) : now->second.first == words;
        if (!holds && !words.empty() && !stillSaid.empty() && !std::regex_search(words, time))
            ADD_FAILURE() << widget << " says " << words << " until the answers come"
                          << (now == after.says.end() ? "" : ", then " + now->second.first);
    }
    std::set<std::string> stillShown;
    for (const auto& [widget, shown] : after.shows) stillShown.insert(shown.what);
    for (const auto& [widget, shown] : before.shows) {
        const auto same = earlier.shows.find(widget), now = after.shows.find(widget);
        if (same == earlier.shows.end() || same->second.what != shown.what || !after.widgets.count(shown.in)) continue;
        const std::string then = now == after.shows.end() ? "nothing" : now->second.what;
        if (then != shown.what && !stillShown.count(shown.what))
            ADD_FAILURE() << widget << " shows " << shown.what << " until the answers come, then " << then;
    }
}

TEST_P(LateAnswers, LeaveTheScreenAsItIs) {
    const bool standard = std::get<0>(GetParam()).empty();
    client.logInVeteran().skipTo(standard ? "wed 21:04" : "sun 20:05").logInAnew();  // when other contests are held
    for (const std::string& name : names) {
        SCOPED_TRACE(name);
        client.answersAfter(LATE).openSample(name);
        pass(LATE - 1.2);
        const Sight earlier = seen(name);
        pass(1.1);
        const Sight before = seen(name);
        pass(LATE + .6);  // an answer may lead to another question
        const Sight after = seen(name);
        expectNothingMoved(before, after);
        expectNothingWasUntrue(earlier, before, after);
        g_manager->cleanAll();
        client.answersAfter(0);
        pass(.1);
    }
}

// The player taps each button of a window once, except those in rows. Neither the tap nor its answer may move this
// button up or down, and the answer may not move the others.
static std::optional<std::string> nextButton(const Sight& sight, std::set<std::string>& tried) {
    for (const auto& [button, at] : sight.buttons)
        if (!isInRow(button) && button.find("Panel_touch") == button.npos && tried.insert(button).second) return button;
    return {};
}

TEST_P(LateAnswers, LeaveWhatWasTappedUnderTheFinger) {
    const bool standard = std::get<0>(GetParam()).empty();
    client.logInVeteran().skipTo(standard ? "sun 20:05" : "wed 21:04").logInAnew();
    for (const std::string& name : names) {
        SCOPED_TRACE(name);
        std::optional<std::string> button;
        for (std::set<std::string> tried;;) {
            client.answersAfter(0).openSample(name);
            pass(.6);
            UIBase* const screen = g_manager->find(name);
            if (!screen || !isWindow(screen->root())) break;
            const Sight before = seen(name);
            if (!(button = nextButton(before, tried))) break;
            const Point at = before.buttons.at(*button);
            client.answersAfter(.5);
            for (const auto phase : {Touch::Began, Touch::Ended}) client.stage().touch(phase, at);
            pass(.4);
            const Sight waiting = seen(name);
            pass(.6);
            const bool stays = g_manager->find(name) == screen && g_manager->screens.back() == screen;
            const Sight after = stays ? seen(name) : Sight();
            SCOPED_TRACE(*button);
            for (const auto& [other, was] : waiting.buttons)
                if (const auto now = after.buttons.find(other); now != after.buttons.end() && !isInRow(other))
                    EXPECT_LE(std::fabs(now->second.y - was.y), UNNOTICED) << other << " slides away with the answer";
            if (const auto now = after.buttons.find(*button); now != after.buttons.end())
                EXPECT_LE(std::fabs(now->second.y - at.y), UNNOTICED) << *button << " slides away when it is tapped";
            g_manager->cleanAll();
            pass(.1);
        }
        g_manager->cleanAll();
        client.answersAfter(0);
        pass(.1);
    }
}

// A window must wait for its data, even if the page that opens it has requested the data, or if it opens among the
// pages.
TEST(LateContent, HoldsBackTheWindowsThatShowIt) {
    Client client;
    client.logInVeteran();
    for (const auto& [page, way, window, button] :
         {std::tuple{"UIAdventureTrial", "Text_look_hurt", "UIAdventureTrialRank", "Button_assist"},
          {"UIExpedition", "UIExpedition/Button_back", "UIExpedList", "Button_get"},
          {"UIGuildHall", "Button_hall", "UIGuildMain", "Button_main"}}) {  // requests its data with `send`
        SCOPED_TRACE(window);
        client.answersAfter(LATE).openSample(page).tap(way).advance(1);
        const std::string widget = std::string(window) + "/" + button;
        EXPECT_TRUE(client.isOpen(window));
        EXPECT_FALSE(client.shows(widget)) << "it would slide away";
        EXPECT_TRUE(client.advance(LATE + 1).shows(widget));
        g_manager->cleanAll();
        client.answersAfter(0).advance(.1);
    }
}

TEST(LateContent, IsPendingForNobodyOnceItsWindowHasClosed) {
    Client client;
    client.logInVeteran().enterCity().openSample("UIGuildHall").answersAfter(LATE).tap("Button_hall").advance(.5);
    EXPECT_TRUE(g_manager->root.find("Image_wait"));
    g_closeDlgWithName("UIGuildMain");
    client.advance(1.5);
    EXPECT_FALSE(g_manager->root.find("Image_wait"));
}
