#include "frame/ui_base.h"

#include <algorithm>
#include <climits>

#include "frame/opening.h"
#include "frame/pending_request.h"
#include "frame/placeholder.h"
#include "frame/requests.h"
#include "platform/widgets/stage.h"
#include "platform/widgets/window_exit.h"

UIBase::UIBase() : _args(DlgManager::_opening->args), _root(DlgManager::_opening->root) {
    for (const char* closer : CLOSERS)
        if (Node* widget = _root.find(closer)) widget->onTap([this] { closeUI(); });
}

UIBase::~UIBase() = default;
static constexpr double FADING = .12;

void UIBase::close() {
    if (_open) g_manager->close(*this);
}

void UIBase::delayClose() {
    _root.run(fadeTo(0, FADING));
    delayFunc([this] { close(); }, FADING);
}

bool UIBase::isSeen() const { return _root.visible() && g_manager->stage->now() - _hidden >= UnderFinger::SEEN; }

void UIBase::playOpening() {
    if (!needPlayUIAction || play("window_open")) return;
    _root.setOpacity(0);
    _root.run(fadeTo(1, FADING));
    for (auto& part : _root.children) {  // the window grows, but not the backdrop
        const Arrangement& place = part->arrangement();
        if (place.fill || place.moved || part->scale().x != 1) continue;
        comeForward(*part);
    }
}

bool UIBase::play(std::string_view timeline, bool loop) {
    return _root.play(
        timeline, [this](const std::string& name) { onEvent(name); }, loop);
}

void UIBase::delayFunc(Fn run, double seconds) { _root.after(seconds, std::move(run)); }

void UIBase::request(const std::string& url, std::function<void(const std::string&)> answer) {
    g_requestHttpServer(url, bound(std::move(answer)));
}

// --- questions -----------------------------------------------------------------------------------------------------
// Returns a function that is true when a question must close. It closes with its screen. If a purchase was pending when
// the question opened, it also closes with the answer, because the next purchase may cost more. That holds for all
// purchases if the question is about a price, and otherwise for those of its own screen.
static std::function<bool()> outdated(const Words& question, bool fixedPrice, const ScreenRef& asker) {
    const bool tellsPrice = question.text.find("#I(") != std::string::npos;  // it shows a picture of the currency
    const auto purchases = [asker, tellsPrice] {
        return std::count_if(PendingRequest::all.begin(), PendingRequest::all.end(), [&](const PendingRequest& one) {
            return one.how.costs && !one.onlySent && (tellsPrice || (asker && one.asker.is(asker.get())));
        });
    };
    return [asker, purchases, fixedPrice, before = purchases()] {
        return asker.isClosed() || (!fixedPrice && purchases() < before);
    };
}

static constexpr int FOREMOST = INT_MAX;  // the z of questions that the client asks by itself

// The client asks by itself if neither a tap nor a message to a screen has led to the question. Such a question opens
// above everything that blocks the player. It replaces no other question, and no other question replaces it.
static void ask(const Words& question, Fn ok, Confirm how, const ScreenRef& asker) {
    const bool byItself = !g_manager->cause.screen && !g_manager->cause.button;
    if (byItself) how.layer = DlgManager::_study;
    UIBase* const open = g_manager->find("UISureAgain");
    const bool beside = open && (byItself || open->root().z() == FOREMOST);
    const Words key = how.key.text.empty() && beside ? question : how.key;
    const Because because(byItself ? Cause() : g_manager->cause);  // after a late answer the dialog might not open
    UIBase& dialog =
        g_manager->open("UISureAgain", how.layer, {}, byItself ? FOREMOST : 0, !key.text.empty(), SourcePlace());
    dialog.moreUIType = key;
    dialog.setData({{"text", question.text},
                    {"ok", std::move(ok)},
                    {"isOutdated", std::make_shared<std::function<bool()>>(outdated(question, how.fixedPrice, asker))},
                    {"how", std::make_shared<Confirm>(std::move(how))}});
}

void UIBase::confirm(const Words& question, Fn ok, Confirm how) {
    if (how.cancel) how.cancel = bound(std::move(how.cancel));
    ask(question, bound(std::move(ok)), std::move(how), *this);
}

void g_confirm(const Words& question, Fn ok, Confirm how) { ask(question, std::move(ok), std::move(how), {}); }
