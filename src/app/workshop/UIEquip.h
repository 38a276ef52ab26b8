#pragma once
#include "cache/bag.h"
#include "kit/effect.h"
#include "kit/host_screen.h"

// What the pages and popups of the workshop call in UIEquip.
class Workshop : public HostScreen {
public:
    virtual void DrawRunes(const Items&) = 0;  // the runes to compose
    virtual void setNum() = 0;                 // draws the counters of the open page again
    virtual void setEquipPanel() = 0;          // lists the equipment anew

    virtual void setBusy(bool) = 0;  // while busy, only the way out takes taps

    // Plays an effect, then sends the request. The workshop is busy until the answer has come or has failed.
    template <class Answer, class Request>
    void forge(Node& place, int64_t effect, std::string_view clip, const Request& request,
               std::function<void(const Answer&)> done) {
        setBusy(true);
        const auto answered = [this, done](const Answer& answer) {
            setBusy(false);
            done(answer);
        };
        playEffect(place, effect, clip, [this, request, answered] {
            submit(request, answered, {.undo = [this] { setBusy(false); }, .alone = true, .costs = true});
        });
    }
};

inline Workshop* findWorkshop() { return g_manager->find<Workshop>("UIEquip"); }
