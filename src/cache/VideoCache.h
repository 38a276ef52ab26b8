#pragma once
#include <map>

#include "frame/state.h"
#include "proto/warreport.h"

using VideoPtr = std::shared_ptr<warreport::Record>;

// The library of battle reports. Several lists can share one report, so a change shows in all of them.
struct VideoState : Listener {
    using Videos = std::vector<VideoPtr>;
    static constexpr int64_t MOST_COLLECTED = 20;

    std::map<int64_t, Videos> info;  // by category
    Videos collect;                  // the collection as last listed, without reports removed since
    Videos myVideo;                  // the player's own battles
    int64_t praise = 0;              // praises that the player has given today
    int64_t collectTimes = 0;        // reports in the collection

    VideoState();
    static int64_t praiseLimit();
    void change(int64_t id, const std::function<void(warreport::Record&)>&);  // in all lists
    void collected(int64_t id, bool added);  // call after the answer, which doesn't say `added`
};

extern Module<VideoState> VideoCache;

VideoState::Videos newestFirst(VideoState::Videos);
