#include <cmath>

#include "cache/ChatCahe.h"
#include "cache/player.h"
#include "frame/arrival.h"
#include "frame/frame.h"
#include "frame/game_user_default.h"
#include "kit/main_screens.h"
#include "platform/clips/clip_player.h"
#include "platform/widgets/stage.h"
#include "platform/widgets/theme.h"
#include "tables/source.h"

namespace {
constexpr float LARGEST = 260;  // anything higher is a background
constexpr float SEEN = .1f;

// Lists the visible large panels with their heights. The text changes when a tab or an answer changes the page.
void namePanels(const Node& node, std::string& to) {
    for (const auto& child : node.children) {
        const float high = child->size().height;
        const bool darkens = child->children.empty() && !child->look()["box"].empty();  // during an ultimate skill
        const bool seen = child->visible() && child->opacity() >= SEEN;                 // a folded menu fades out
        if (seen && high >= LARGEST && !darkens) {
            to += Words{child->name, " ", int64_t(high), " "}.text;
            namePanels(*child, to);
        }
    }
}

Rect onStage(const Node& node, const Rect& inside) {
    const Point low = node.toStage({inside.x, inside.y}),
                high = node.toStage({inside.x + inside.width, inside.y + inside.height});
    return {std::min(low.x, high.x), std::min(low.y, high.y), std::abs(high.x - low.x), std::abs(high.y - low.y)};
}

struct Taken {
    Rect place;
    float weight = 1;
    bool roomy = false;  // large enough to be tapped beside the button, as a house of the town
};

// Collects what can be read or tapped on a page, but no backgrounds. A banner is covered only as a last resort.
void collectWidgets(const Node& node, std::vector<Taken>& to, bool scrolling = true) {
    if (!node.visible() || node.opacity() < SEEN || node.name == "Panel_walkers") return;  // walkers only pass by
    if (!scrolling && node.kind >= Node::Kind::ListView) return;
    constexpr float PLATE = 160;
    const Size size = node.size();
    const bool plate = size.height < PLATE && !node.look()["box"].empty();
    const bool empty = node.text().empty() && node.picture().empty() && !node.taps() && !node.touchable() && !plate;
    constexpr Size ROOMY{130, 100};
    constexpr float BANNER = .05f;
    const bool banner = size.width >= 2 * LARGEST && node.text().empty();
    const bool ground = size.height >= LARGEST && node.text().empty();
    if (!empty && !ground && size.width * size.height > 0)
        to.push_back({onStage(node, {0, 0, size.width, size.height}), banner ? BANNER : 1,
                      size.width > ROOMY.width && size.height > ROOMY.height && node.text().empty()});
    for (const auto& child : node.children) collectWidgets(*child, to, scrolling);
}

void collectFigures(const Node& node, std::vector<Taken>& to) {
    if (!node.visible()) return;
    constexpr float LEAST = 60;  // smaller figures belong to a button
    const auto* clip = dynamic_cast<const ClipPlayer*>(node.painter());
    if (clip && (clip->kind() == ClipKind::Anim || clip->kind() == ClipKind::Body || clip->kind() == ClipKind::Stay))
        if (const Rect box = onStage(node, clip->box()); box.width >= LEAST && box.height >= LEAST) to.push_back({box});
    for (const auto& child : node.children) collectFigures(*child, to);
}

// True if the screen hides everything below it. A category of activities only frames the page below.
bool isGround(const Node& screen) {
    return std::any_of(screen.children.begin(), screen.children.end(), [&](const auto& part) {
        return part->visible() && part->touchable() && part->size().height >= screen.size().height;
    });
}

// The place that a layout keeps free for the button, if it is visible. A line-up scene has one for editing and one for
// its battle. The town has only a default place, for players who haven't moved the button.
const Node* restIn(Node& screen, bool isPlayers) {
    const auto isSeen = [](const Node* part) {
        while (part && part->visible()) part = part->parent;
        return !part;
    };
    for (const char* role : {"chat", "chat.battle", "chat.usual"}) {
        if (isPlayers && role == std::string_view("chat.usual")) continue;
        const Node* const rest = screen.role(role);
        if (rest && isSeen(rest)) return rest;
    }
    return nullptr;
}

float overlap(const Rect& widget, Point middle, Size own) {
    const float wide = std::min(widget.x + widget.width, middle.x + own.width / 2) -
                       std::max(widget.x, middle.x - own.width / 2),
                high = std::min(widget.y + widget.height, middle.y + own.height / 2) -
                       std::max(widget.y, middle.y - own.height / 2);
    return wide > 0 && high > 0 ? wide * high : 0;
}
}  // namespace

// The button that opens the chat. The player can drag it. If it would cover something, it stands aside while that page
// is open: in the place that the page keeps free for it, or else in the nearest free one.
class UIMainHomeChat : public UIBase {
    static constexpr float MARGIN = 100;   // from the upper and lower edge
    static constexpr double SETTLED = .4;  // seconds until a new page shows its content
    static constexpr int LOOKING = 1;
    Node& button = nodes["Button_chat"];
    const std::string xKey = Words{g_player.id, "_chat_x"}.text, yKey = Words{g_player.id, "_chat_y"}.text;
    Point start, chosen;                      // where a drag began, and where the player wants it
    bool dragged = false, isPlayers = false;  // isPlayers: he has chosen the place himself
    bool held = false;                        // a finger holds the button
    bool placed = false, rests = false;       // rests: in the place that the page keeps for it
    std::string screens, page;                // the screens below the button, and their visible panels
    int64_t news = 0;                         // number of taps and messages so far
    float covered = 0;  // area that the button covered when it was placed, without scrolling lists

    void onInit() override {
        button.onTouch([this](const Touch& touch) { follow(touch); });
        button.onTap([] {
            g_closeDlgWithName("UIVideoShareTips");
            if (!g_manager->find("UIGuildTask")) g_openDlgWithName("UIChat", DlgManager::_window, {}, 99999);
        });
        addReddot(button, [] { return ChatCahe->reddotUnreadAllNum(); },
                  {.pushType = RedDot::Number, .dx = -20, .dy = -12});
        const Size screen = _root.size(), own = button.size();
        const int64_t x = GameUserDefault::getInteger(xKey), y = GameUserDefault::getInteger(yKey);
        isPlayers = x || y;
        if (isPlayers)
            place({float(x), float(y)});
        else
            place({own.height / 2 + 100, screen.height / 2});
        chosen = button.position();
        _root.after(SETTLED, [this] {
            placed = true;
            standAside();
        });
    }

    Point within(Point at) const {
        const Size screen = _root.size(), own = button.size();
        return {std::clamp(at.x, own.width / 2, screen.width - own.width / 2),
                std::clamp(at.y, own.height / 2 + MARGIN, screen.height - own.height / 2 - MARGIN)};
    }

    void place(Point at) { button.setPosition(within(at)); }

    // The page that is open, and what stands on it below this button: a popup of the town, the line-up, a fight.
    static std::vector<Node*> screensBelow() {
        std::vector<Node*> all;
        Node* const open = topmostPage();
        bool reached = false;
        for (const int layer : {DlgManager::_ui, DlgManager::_view}) {
            const auto& screens = g_manager->root.children[size_t(layer)]->children;
            for (auto screen = screens.rbegin(); screen != screens.rend(); ++screen) {
                const bool passes = (*screen)->name == "UICityActivity" || (*screen)->name == "UIBigMove";
                if ((*screen)->visible() && !passes) all.push_back(screen->get());
                reached |= screen->get() == open;
                if (reached && isGround(**screen)) return all;
            }
        }
        return open && !reached ? std::vector{open} : all;  // the page is on this button's own layer
    }

    // The free place of the lowest screen, which is the page. Null if a screen above it covers that place.
    const Node* restBelow() const {
        std::vector<Node*> above = screensBelow();
        const Node* rest = nullptr;
        while (!rest && !above.empty()) {
            rest = restIn(*above.back(), isPlayers);
            above.pop_back();
        }
        std::vector<Taken> widgets;
        for (const Node* screen : above) collectWidgets(*screen, widgets);
        const auto isTaken = [&](const Taken& one) { return overlap(one.place, rest->centre(), button.size()) > 0; };
        return rest && std::none_of(widgets.begin(), widgets.end(), isTaken) ? rest : nullptr;
    }

    static bool isOffered() {
        UIBase* const chat = g_manager->find("UIChat");
        const bool isShown = chat && chat->root().visible();  // a battle hides an open chat
        return !isShown && !g_is_ios_check && g_player.lv >= g_tab<TAB_Source>(source::Chat)->NeedPlayerLv;
    }

    void update() override {
        button.setVisible(isOffered());
        const Size stage = _root.size();
        std::string open = Words{int64_t(stage.width), "x", int64_t(stage.height), " "}.text, now;
        for (const Node* screen : screensBelow()) {
            open += screen->name + " ";
            namePanels(*screen, now);
        }
        const bool isNew = std::exchange(screens, open) != open, hasChanged = std::exchange(page, now) != now || isNew;
        const int64_t before = std::exchange(news, g_manager->taps + arrivals);
        if (!placed) return;
        // Before the page is drawn for the first time: the button could cover what the player has come for.
        if (isNew)
            standAside();
        else if (hasChanged || news != before)
            uncover(hasChanged);
        if (hasChanged) {
            _root.stop(LOOKING);
            _root.after(
                SETTLED, [this] { uncover(true); }, LOOKING);
        }
        if (!rests || held) return;
        if (const Node* const rest = restBelow())
            button.setPosition(rest->centre());  // the free place may move with the page
        else
            standAside();
    }

    // The widgets below the button. Figures are left out, since they run to and fro; only freePlace avoids them.
    static std::vector<Taken> widgetsBelow(bool scrolling) {
        std::vector<Taken> widgets;
        for (const Node* screen : screensBelow()) {
            collectWidgets(*screen, widgets, scrolling);
            UIBase* const bar = screen->name == "UICity" && scrolling ? g_manager->find("UICityActivity") : nullptr;
            if (!bar) continue;  // this bar becomes visible a frame after the town
            for (const auto& list : bar->root().children) collectWidgets(*list, widgets);
        }
        for (const char* bar : {"UIMainHome", "UIMainHomeTitle"})
            if (UIBase* const screen = g_manager->find(bar)) collectWidgets(screen->root(), widgets, scrolling);
        return widgets;
    }

    // Without an animation: a moving button would catch taps on the widgets that it passes.
    void standAside() {
        if (held) return;
        g_manager->stage->arrange();
        button.setPosition(freePlace());
        covered = coverage(false);
    }

    float coverage(bool scrolling) const {
        float sum = 0;
        for (const Taken& one : widgetsBelow(scrolling))
            if (one.weight == 1) sum += overlap(one.place, button.position(), button.size());
        return sum;
    }

    // Moves the button if an answer or a tap has brought something below it. List rows count only if the page itself
    // has changed: otherwise the button would hop while the player scrolls.
    void uncover(bool rows) {
        constexpr float LITTLE = 100;
        if (rests) return;
        g_manager->stage->arrange();
        if (rows ? coverage(true) > 0 : coverage(false) > covered + LITTLE) standAside();
    }

    // The nearest place where the button covers nothing, or as little as possible.
    Point freePlace() {
        constexpr float STEP = 24;
        const Size screen = _root.size(), own = button.size();
        std::vector<Taken> widgets = widgetsBelow(true);
        for (const Node* screen : screensBelow()) collectFigures(*screen, widgets);
        const auto way = [&](Point at) { return std::hypot(at.x - chosen.x, at.y - chosen.y); };
        constexpr float APART = 12;
        const Size room{own.width + APART, own.height + APART};
        const auto covering = [&](Point at) {
            float covered = 0;
            for (const Taken& widget : widgets) covered += widget.weight * overlap(widget.place, at, room);
            return 20 * covered;
        };
        const auto inwards = [&](Point at) {  // prefers the edges to the middle of the screen
            return (isPlayers ? 1 : 2) * std::min(at.x, screen.width - at.x);
        };
        Point best = within(chosen);
        const auto isInTheWay = [&](const Taken& one) {
            return !one.roomy && one.weight == 1 && overlap(one.place, best, own) > 0;
        };
        rests = false;
        if (isPlayers && std::none_of(widgets.begin(), widgets.end(), isInTheWay)) return best;
        if (const Node* const rest = restBelow()) {
            rests = true;
            return rest->centre();
        }
        float least = covering(best) + (isPlayers ? 0 : inwards(best));
        for (float x = 0; x < screen.width; x += STEP)
            for (float y = 0; y < screen.height; y += STEP) {
                const Point at = within({x, y});
                const float cost = way(at) + inwards(at);
                if (cost >= least) continue;  // too far away, whatever it covers
                if (const float now = covering(at) + cost; now < least) {
                    least = now;
                    best = at;
                }
            }
        return best;
    }

    void follow(const Touch& touch) {
        const Point by{touch.at.x - touch.started.x, touch.at.y - touch.started.y};
        held = touch.phase == Touch::Began || touch.phase == Touch::Moved;
        if (touch.phase == Touch::Began) {
            start = button.position();
            dragged = false;
        } else if (touch.phase == Touch::Moved && (std::abs(by.x) >= 5 || std::abs(by.y) >= 5)) {
            dragged = true;
            g_manager->stage->noTap();
            place({start.x + by.x, start.y + by.y});
        } else if (touch.phase == Touch::Ended && dragged) {
            chosen = button.position();
            isPlayers = true;
            rests = false;
            _root.stop(LOOKING);
            covered = coverage(false);
            GameUserDefault::setInteger(xKey, int64_t(button.position().x));
            GameUserDefault::setInteger(yKey, int64_t(button.position().y));
        }
    }
};
SCREEN(UIMainHomeChat)
KIND(UIMainHomeChat, Always)
