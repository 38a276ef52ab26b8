#pragma once
#include <map>

#include "frame/state.h"
#include "proto/warreport.h"

using VideoPtr = std::shared_ptr<warreport::Record>;

// The library of battle reports. One report may stand in several lists; what the player does to it shows in all.
struct VideoState : Listener {
    using Videos = std::vector<VideoPtr>;
    static constexpr int64_t MOST_COLLECTED = 20;

    std::map<int64_t, Videos> info;  // by category
    Videos collect;                  // as last listed, without those removed since
    Videos myVideo;                  // the player's own battles
    int64_t praise = 0;              // given today
    int64_t collectTimes = 0;        // reports in the collection

    VideoState();
    static int64_t praiseLimit();
    void change(int64_t id, const std::function<void(warreport::Record&)>&);  // wherever it is listed
    void collected(int64_t id, bool added);  // the server has agreed; its answer doesn't say to what
};
extern Module<VideoState> VideoCache;

VideoState::Videos newestFirst(VideoState::Videos);
