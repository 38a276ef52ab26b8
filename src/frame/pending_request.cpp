#include "frame/pending_request.h"

#include <algorithm>
#include <utility>

#include "frame/config.h"
#include "frame/content.h"
#include "frame/gains.h"
#include "frame/network.h"
#include "frame/texts.h"
#include "platform/schedule.h"
#include "platform/widgets/stage.h"
#include "proto/item.h"

std::list<PendingRequest> PendingRequest::all, PendingRequest::missed;
// When an answer is overdue, the client requests the bag. Every server answers this request, and in the order of the
// requests. So when the bag arrives, all older requests without an answer have failed. Other messages prove nothing:
// they also come unasked.
static const MessageType& bag = typeOf<item::MSG_ITEM_BAG_RESP>();

PendingRequest::PendingRequest(const MessageType& request, const MessageType& answer)
    : request(&request), answer(&answer), cause(g_manager->cause), asked(g_manager->stage->now()) {
    cause.overtaken = false;  // the player wants it now
}

void PendingRequest::bindToScreens() {
    const auto& screens = g_manager->screens;
    const auto opening = std::find_if(screens.rbegin(), screens.rend(), [](UIBase* one) { return !one->_entered; });
    toOpen = opening != screens.rend();
    contentOf = toOpen ? *opening : cause.turnsPage ? cause.screen : nullptr;
    UIBase* const screen = asker.get();
    opensAsker = screen && !screen->_entered;
    if (!screen || !how.hide) return;
    screen->hide();
    screen->_hiddenFor = opensAsker ? UIBase::HiddenFor::Content : UIBase::HiddenFor::Deed;
}

// --- an answer arrives ---------------------------------------------------------------------------------------------
static void drawWhatOpenedFrom(const ScreenRef& screen) {
    const std::vector<UIBase*> open = g_manager->uiTables();
    const auto from = std::find(open.begin(), open.end(), screen.get());
    for (auto one = from; one != open.end(); ++one)
        if (one != from && (*one)->isOpen()) guarded([one] { (*one)->drawUI(); }, (*one)->name());
}

static auto oldestFor(int answer) {
    return std::find_if(PendingRequest::all.begin(), PendingRequest::all.end(),
                        [answer](const PendingRequest& one) { return !answer || one.answer->id == answer; });
}

const PendingRequest* PendingRequest::first(int answer) {
    const auto oldest = oldestFor(answer);
    return oldest == all.end() ? nullptr : &*oldest;
}

static bool isOverdue(const PendingRequest& one) {
    return g_manager->stage->now() - one.asked >= PendingRequest::PATIENCE;
}

static auto bagInTime() {
    return std::find_if(PendingRequest::all.begin(), PendingRequest::all.end(),
                        [](const PendingRequest& one) { return one.answer == &bag && !isOverdue(one); });
}

std::optional<PendingRequest> PendingRequest::answeredBy(const MessageType& answer) {
    missed.remove_if([&](const PendingRequest& one) { return one.answer == &answer; });
    auto oldest = oldestFor(answer.id);
    if (oldest == all.end()) return {};
    if (&answer == &bag) {
        if (const auto next = bagInTime(); next != all.end()) oldest = next;  // an overdue bag request has failed
        for (auto one = all.begin(); one != oldest; ++one) one->passedOver = true;
    }
    PendingRequest taken = std::move(*oldest);
    all.erase(oldest);
    if (taken.contentOf && !isContentPending(*taken.contentOf.get()))
        g_manager->after(0, [filled = taken.contentOf] { drawWhatOpenedFrom(filled); });
    return taken;
}

static std::vector<item::Award> awardsIn(const MessageType& type, const void* answer) {
    const auto isAward = [](const MessageType::Field& field) {
        return std::string_view(field.name) == "award" && field.record == &typeOf<item::Award>() &&
               field.kind == MessageType::Records;
    };
    const auto* const field = std::find_if(type.fields, type.fields + type.count, isAward);
    if (field == type.fields + type.count) return {};
    return *reinterpret_cast<const std::vector<item::Award>*>(static_cast<const char*>(answer) + field->offset);
}

void PendingRequest::showGains(const void* message) const {
    if (returncode(*answer, message) == 0) g_award(awardsIn(*answer, message));
}

bool PendingRequest::isFollowedBy(const UIBase& screen) const {
    return screen._tap > cause.tap && screen._kind != ScreenKind::Always && screen._root.visible();
}

// Rewards, and answers that a module has requested, reach the player even if he has opened something else since.
Cause PendingRequest::leadsTo(const void* message) const {
    if (wayIn.at != Way::Playing) return {};
    Cause now{.playerWaits = bool(cause.button)};
    if (!awardsIn(*answer, message).empty() || (onlySent ? !cause.tap : !asker)) return now;
    now.asker = asker.get();
    now.tap = cause.tap;
    now.overtaken = cause.overtaken || (!onlySent && isPendingFor(now.asker, *request));
    for (const UIBase* screen : g_manager->screens) now.overtaken |= isFollowedBy(*screen);
    return now;
}

void PendingRequest::end(const void* message) {
    const bool granted = message && returncode(*answer, message) == 0;
    if (granted && how.toast) g_showTipsById(how.toast);
    if (onlySent || asker.isClosed()) return;
    UIBase* const screen = asker.get();
    const bool comesTooLate = screen && screen->_hiddenFor == UIBase::HiddenFor::Content && g_manager->cause.overtaken;
    if (screen && how.hide) screen->_hiddenFor = UIBase::HiddenFor::Nothing;
    const Because because(g_manager->cause.in(screen));
    guarded(
        [&] {
            if (granted && handler.run) handler.run(message);
            if (!granted && how.undo) how.undo();
            if (!granted && asker && !how.hide) screen->drawUI();
        },
        request->name);
    if (asker && how.hide && (comesTooLate || !screen->_root.visible())) screen->close();
    if (asker && lost && opensAsker) screen->_missedContent = true;
}

// --- no answer yet -------------------------------------------------------------------------------------------------
static void tellOnceIfOverdue(const PendingRequest& late) {
    if (!isOverdue(late) || late.told) return;
    logLine({late.request->name, " has had no answer for ", int(PendingRequest::PATIENCE), " seconds"});
    for (PendingRequest& one : PendingRequest::all) one.told |= one.request == late.request;
}

void PendingRequest::lineLost() {
    for (PendingRequest& one : all) {
        tellOnceIfOverdue(one);  // the client closes a connection on which answers are missing
        one.lost = true;
    }
}

static bool hasFailed(const PendingRequest& one) {
    if (one.lost || !isOverdue(one)) return one.lost;
    if (NetWorkManager::sharedInstance().isClosed()) return true;
    tellOnceIfOverdue(one);
    return one.passedOver;
}

void PendingRequest::endOverdue() {
    std::list<PendingRequest> failed;
    for (auto next = all.begin(); next != all.end();)
        if (const auto one = next++; hasFailed(*one)) failed.splice(failed.end(), all, one);
    if (wayIn.at == Way::Playing && !all.empty() && isOverdue(all.front()) && bagInTime() == all.end())
        send(item::MSG_ITEM_BAG_REQ{});
    if (std::any_of(failed.begin(), failed.end(),
                    [](const PendingRequest& one) { return !one.lost && !one.onlySent && !one.asker.isClosed(); }))
        g_openTips("服务器没有响应，请确认刚才的操作是否成功");
    for (PendingRequest& one : failed) one.end(nullptr);
    if (!wayIn.leadsBack()) return missed.clear();
    failed.remove_if([](const PendingRequest& one) { return !one.lost; });
    missed.splice(missed.end(), failed);
}

void PendingRequest::markOvertaken() {
    for (const UIBase* page : g_manager->screens)
        if (page->_layer < DlgManager::_window)
            for (PendingRequest& one : all) one.cause.overtaken |= one.isFollowedBy(*page);
}
