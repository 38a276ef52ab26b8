#pragma once
#include "cache/bag.h"
#include "kit/effect.h"
#include "kit/host_screen.h"

// UIEquip as its pages and its popups see it.
class Workshop : public HostScreen {
public:
    virtual void DrawRunes(const Items&) = 0;  // these are to be composed
    virtual void setNum() = 0;                 // draws the counters of the open page again
    virtual void setEquipPanel() = 0;          // lists the equipment anew

    virtual void setBusy(bool) = 0;  // while it is, nothing takes taps but the way out
    // Plays an effect and then sends the request as it is now. The workshop is busy until that has ended.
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
