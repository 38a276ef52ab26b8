#include "frame/placeholder.h"

#include <algorithm>
#include <map>
#include <utility>

#include "frame/content.h"
#include "frame/network.h"
#include "frame/pending_request.h"
#include "platform/widgets/scroller.h"
#include "platform/widgets/stage.h"
#include "platform/widgets/theme.h"

namespace {
struct Waiting {
    ScreenRef window;
    std::vector<Node*> papers;  // the parts that show the content, hidden until it has arrived
    float height = 0;           // expected height of the first part with its content
    Node* sheet = nullptr;      // the placeholder; null in the first moment
    bool lent = false;          // the content was requested by the page that has opened the window
};
}  // namespace

static std::vector<Waiting> waiting;
static std::map<std::string, float> heights;  // by window: its height when its content had arrived

void comeForward(Node& part) {
    const auto back = [&part, anchor = part.anchor()] { part.setAnchor(anchor.x, anchor.y); };
    part.setAnchor(.5f, .5f).setScale(.85f).run(sequence({eased(scaleTo(1, .18), Ease::Back), call(back)}));
}

void swing(Node& lantern) {
    lantern.setAnchor(.5f, 1).setRotation(-9).run(
        repeat(sequence({eased(rotateTo(9, .7), Ease::InOut), eased(rotateTo(-9, .7), Ease::InOut)})));
}

// --- what the window can show at once ------------------------------------------------------------------------------
// Finds the visible parts with the style "window". Only this style has pictures on its corners.
static void findPapers(Node& node, std::vector<Node*>& all) {
    if (!node.visible()) return;
    if (!node.look().corner.empty()) return all.push_back(&node);
    for (auto& child : node.children) findPapers(*child, all);
}

static bool has(const Node& node, bool (*what)(const Node&)) {
    return node.visible() && (what(node) || std::any_of(node.children.begin(), node.children.end(),
                                                        [what](const auto& child) { return has(*child, what); }));
}

// The player can use the window without the pending content: it has a text field, or all its lists have rows already.
static bool isOfUse(const Node& window) {
    const auto isField = [](const Node& node) { return bool(node.field()); };
    const auto isFilled = [](const Node& node) { return node.cells() > 0; };
    const auto isEmpty = [](const Node& node) { return node.kind == Node::Kind::ListView && node.cells() == 0; };
    return has(window, isField) || (has(window, isFilled) && !has(window, isEmpty));
}

// A list on the window would say that it is empty, while the page that has opened the window still waits for the data.
static bool isLentContentPending(UIBase& window) {
    const auto saysNone = [](const Node& node) {
        return node.kind == Node::Kind::ListView && node.cells() == 0 && !node.text().empty();
    };
    return isContentPending(window, true) && has(window.root(), saysNone);
}

// An estimate, unless the height is known from the last time. A ranking is expected to be full, any other list to be
// empty: a window that grows looks better than one that shrinks.
static float heightWithContent(const UIBase& window, Node& paper) {
    constexpr float AROUND = 200, LEAST = 360;
    if (const auto known = heights.find(window.name()); known != heights.end()) return known->second;
    Node* const ranking = paper.role("ranks");
    const float rows = ranking ? Scroller::roomFor(*ranking) : 0, most = g_manager->stage->size().height - AROUND;
    return std::clamp(paper.wanted(paper.size().width).height + rows, LEAST, most);
}

// --- the placeholder -----------------------------------------------------------------------------------------------
static void showSheet(Waiting& one) {
    const Node& paper = *one.papers[0];
    one.sheet = &one.window->root().add(widgetFrom("res/ccs/Placeholder.csb")).setFill();
    Node& sheet = (*one.sheet)["Panel_paper"].setSize(paper.arrangement().width, one.height);
    for (const auto& part : paper.children)
        if (part->look()["shape"] == "ribbon" && part->visible())
            sheet.add(part->clone(), -1);
        else if (const Node* hint = part->find("closing_hint"))
            sheet.add(std::make_unique<Node>()).setFill().add(hint->clone());
    swing(sheet["Image_wait"]);
    comeForward(sheet);
}

static void showContent(const Waiting& one) {
    for (Node* paper : one.papers) paper->setVisible(true);
    Node& paper = *one.papers[0];
    g_manager->stage->arrange();
    const float height = heights[one.window->name()] = paper.size().height;
    if (!one.sheet) return;  // the window's opening animation still runs
    if (height != one.height) comeForward(paper);
    one.sheet->remove();
}

void hideUntilFilled(UIBase& window) {
    constexpr double UNNOTICED = .15;
    const bool own = isOwnContentPending(window), lent = !own && isLentContentPending(window);
    if ((!own && !lent) || isOfUse(window.root())) return;
    Waiting one{.window = window, .lent = lent};
    findPapers(window.root(), one.papers);
    if (one.papers.empty()) return;
    one.height = heightWithContent(window, *one.papers[0]);
    for (Node* paper : one.papers) paper->setVisible(false);
    waiting.push_back(std::move(one));
    window.root().after(UNNOTICED, [still = ScreenRef(window)] {
        for (Waiting& one : waiting)
            if (one.window && one.window.get() == still.get()) showSheet(one);
    });
}

// Returns whether any window still waits.
static bool showArrivedContent() {
    for (const Waiting& one : waiting)  // only one lantern is visible at a time
        if (one.window && one.sheet)
            (*one.sheet)["Image_wait"].setVisible(&one == &waiting.back() && !isLoadingImgSeen());
    for (size_t i = waiting.size(); i-- > 0;) {
        UIBase* const window = waiting[i].window.get();
        if (window && (waiting[i].lent ? isContentPending(*window, true) : isOwnContentPending(*window))) continue;
        const Waiting one = std::move(waiting[i]);
        waiting.erase(waiting.begin() + ptrdiff_t(i));
        if (window && one.lent) guarded([window] { window->drawUI(); }, window->name());
        if (one.window) showContent(one);
    }
    return !waiting.empty();
}

// --- the lantern over everything -----------------------------------------------------------------------------------
// The lantern appears when a request has been pending for UNNOTICED seconds. AT_ONCE seconds are enough after a tap
// that opens no screen, and for a screen that opens hidden or with blanks.
static bool isNoticed(const PendingRequest& one) {
    constexpr double UNNOTICED = 1, AT_ONCE = .2;
    const bool isLeft = one.asker.isClosed() || one.contentOf.isClosed();
    if ((isLeft && !one.how.costs) || (one.onlySent && !one.cause.playerWaits)) return false;
    const double waited = g_manager->stage->now() - one.asked;
    if (waited < AT_ONCE || waited >= UNNOTICED) return waited >= UNNOTICED;
    return one.toOpen ? one.how.hide || (one.contentOf && hasBlanks(one.contentOf->root())) : one.cause.playerWaits;
}

// The lantern takes no taps, so the player can go on.
static void showLantern(bool on) {
    static std::weak_ptr<void> shown;  // expires with the widget
    static Node* sign = nullptr;
    if (on != shown.expired()) return;
    if (!on) return sign->remove();
    sign = &g_manager->root.add(widgetFrom("res/ccs/WaitingImg.csb"), 1).setFill();
    shown = sign->companion = std::make_shared<char>();
    sign->setOpacity(0).run(fadeTo(1, .3));
    swing((*sign)["Image_wait"]);
}

void updatePlaceholders() {
    const bool hangs = showArrivedContent() || isLoadingImgSeen();  // another lantern is visible
    showLantern(!hangs && std::any_of(PendingRequest::all.begin(), PendingRequest::all.end(), isNoticed));
}
