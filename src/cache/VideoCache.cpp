#include "cache/VideoCache.h"

#include <algorithm>

#include "frame/numbers.h"
#include "tables/device.h"

Module<VideoState> VideoCache;

static VideoState::Videos shared(const std::vector<warreport::Record>& records) {
    VideoState::Videos videos;
    for (const warreport::Record& record : records) videos.push_back(std::make_shared<warreport::Record>(record));
    return videos;
}

VideoState::VideoState() {
    using namespace warreport;
    on([this](const MSG_WARREPORT_LIST_RESP& answer) {
        info[answer.fighttype] = shared(answer.recordlist);
        praise = answer.praisenum;
    });
    on([this](const MSG_WARREPORT_COLLECTION_LIST_RESP& answer) {
        collect = shared(answer.recordlist);
        collectTimes = int64_t(collect.size());
    });
    on([this](const MSG_WARREPORT_PERSONAL_RECORD_RESP& answer) { myVideo = shared(answer.recordlist); });
    on([this](const MSG_WARREPORT_COLLECTION_RESP& answer) {
        const auto named = [&answer](const VideoPtr& video) { return video->id == answer.id; };
        collect.erase(std::remove_if(collect.begin(), collect.end(), named), collect.end());
    });
    on([this](const MSG_WARREPORT_PRAISE_RESP& answer) {
        praise++;
        change(answer.id, [](Record& record) {
            record.praised = 1;
            record.praise++;
        });
    });
}

int64_t VideoState::praiseLimit() { return g_tab<TAB_ReVideo>(1)->time; }

void VideoState::change(int64_t id, const std::function<void(warreport::Record&)>& edit) {
    const auto changeIn = [&](const Videos& videos) {
        for (const VideoPtr& video : videos)
            if (video->id == id) edit(*video);
    };
    for (const auto& [category, videos] : info) changeIn(videos);
    changeIn(collect);
    changeIn(myVideo);
}

void VideoState::collected(int64_t id, bool added) {
    change(id, [added](warreport::Record& record) { record.collection = added; });
    collectTimes = std::max<int64_t>(collectTimes + (added ? 1 : -1), 0);
}

VideoState::Videos newestFirst(VideoState::Videos videos) {
    std::stable_sort(videos.begin(), videos.end(), g_sort_table_max(&warreport::Record::create_time));
    return videos;
}
