#include "frame/awaited_content.h"

#include <algorithm>
#include <map>
#include <utility>

#include "frame/ui_base.h"
#include "platform/widgets/scroller.h"
#include "platform/widgets/stage.h"
#include "platform/widgets/theme.h"

static AwaitedContent* opening = nullptr;

namespace {
struct Waiting {
    ScreenRef window;
    std::set<const MessageType*> requests;
    std::vector<Node*> papers;  // that hold the content, hidden until it is there
    float height = 0;           // that the first of them may have then
    Node* sheet = nullptr;      // in their place
};
}  // namespace
static std::vector<Waiting> waiting;
static std::map<std::string, float> heights;  // of the windows that have waited, with their content

AwaitedContent::AwaitedContent() : _around(std::exchange(opening, this)) {}
AwaitedContent::~AwaitedContent() { opening = _around; }
void AwaitedContent::asked(const MessageType& request) {
    if (opening) opening->_requests.insert(&request);
}

void comeForward(Node& part) {
    const auto back = [&part, anchor = part.anchor()] { part.setAnchor(anchor.x, anchor.y); };
    part.setAnchor(.5f, .5f).setScale(.85f).run(sequence({eased(scaleTo(1, .18), Ease::Back), call(back)}));
}
void swing(Node& lantern) {
    lantern.setAnchor(.5f, 1).setRotation(-9).run(
        repeat(sequence({eased(rotateTo(9, .7), Ease::InOut), eased(rotateTo(-9, .7), Ease::InOut)})));
}

// --- what is there already -----------------------------------------------------------------------------------------
static void findPapers(Node& node, std::vector<Node*>& all) {
    if (!node.visible()) return;
    if (!node.look().corner.empty()) return all.push_back(&node);
    for (auto& child : node.children) findPapers(*child, all);
}
static bool has(const Node& node, bool (*what)(const Node&)) {
    return node.visible() && (what(node) || std::any_of(node.children.begin(), node.children.end(),
                                                        [what](const auto& child) { return has(*child, what); }));
}
// The player can type, or it has rows that are known from before, and all of them.
static bool isOfUse(const Node& window) {
    const auto isField = [](const Node& node) { return bool(node.field()); };
    const auto isFilled = [](const Node& node) { return node.cells() > 0; };
    const auto isEmpty = [](const Node& node) { return node.kind == Node::Kind::ListView && node.cells() == 0; };
    return has(window, isField) || (has(window, isFilled) && !has(window, isEmpty));
}
static float roomForRows(Node& node) {
    if (!node.visible()) return 0;
    float room = Scroller::roomFor(node);
    for (auto& child : node.children) room += roomForRows(*child);
    return room;
}
static float fullHeight(const UIBase& window, Node& paper) {
    constexpr float AROUND = 200, LEAST = 440;
    if (const auto known = heights.find(window.name()); known != heights.end()) return known->second;
    const float most = g_manager->stage->size().height - AROUND;
    return std::clamp(paper.wanted(paper.size().width).height + roomForRows(paper), LEAST, most);
}

// --- the sheet -----------------------------------------------------------------------------------------------------
static void showSheet(Waiting& one) {
    const Node& paper = *one.papers[0];
    one.sheet = &one.window->root().add(widgetFrom("res/ccs/AwaitedContent.csb")).setFill();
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
    constexpr double REACTION = .2;
    for (Node* paper : one.papers) paper->setVisible(true);
    Node& paper = *one.papers[0];
    g_manager->stage->arrange();
    const float height = heights[one.window->name()] = paper.size().height;
    if (!one.sheet) return;  // it is still coming forward
    if (height != one.height) comeForward(paper);
    // Whoever taps in the very moment in which a button appears has not meant it.
    one.sheet->clear();
    one.sheet->setTouchable(true).after(REACTION, [sheet = one.sheet] { sheet->remove(); });
}

// The place of a window among those that wait; it may have closed, or have got its content.
static auto placeOf(const ScreenRef& window) {
    return std::find_if(waiting.begin(), waiting.end(), [&](const Waiting& one) {
        return window && one.window && one.window.operator->() == window.operator->();
    });
}
static void end(std::vector<Waiting>::iterator place) {
    const Waiting one = std::move(*place);
    waiting.erase(place);
    if (one.window) showContent(one);
}
void AwaitedContent::hide(UIBase& window) const {
    constexpr double UNNOTICED = .15, PATIENCE = 15;
    Waiting one{.window = window};
    for (const MessageType* request : _requests)
        if (window.waitsFor({request->id + 10000}) || Submitted::exists(&window, *request))
            one.requests.insert(request);
    if (one.requests.empty() || isOfUse(window.root())) return;
    findPapers(window.root(), one.papers);
    if (one.papers.empty()) return;
    one.height = fullHeight(window, *one.papers[0]);
    for (Node* paper : one.papers) paper->setVisible(false);
    waiting.push_back(std::move(one));
    const ScreenRef still = window;
    window.root().after(UNNOTICED, [still] {
        if (const auto place = placeOf(still); place != waiting.end()) showSheet(*place);
    });
    window.root().after(PATIENCE, [still] {
        if (const auto place = placeOf(still); place != waiting.end()) end(place);
    });
}
void AwaitedContent::came(const MessageType& answer) {
    for (size_t i = waiting.size(); i-- > 0;) {
        Waiting& one = waiting[i];
        for (auto request = one.requests.begin(); one.window && request != one.requests.end();) {
            const bool isIt =
                (*request)->id + 10000 == answer.id && !Submitted::exists(one.window.operator->(), **request);
            request = isIt ? one.requests.erase(request) : std::next(request);
        }
        if (!one.window || one.requests.empty()) end(waiting.begin() + ptrdiff_t(i));
    }
}
bool AwaitedContent::isAwaited() {
    return std::any_of(waiting.begin(), waiting.end(), [](const Waiting& one) { return bool(one.window); });
}
