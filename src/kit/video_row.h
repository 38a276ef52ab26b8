#pragma once
#include "cache/VideoCache.h"
#include "tables/ids.h"

class Node;

// The three lists of battle reports. Their rows look the same, but the buttons differ.
enum class VideoList : uint8_t { Library, Collected, Personal };
// Fills `list`, and shows `none` if there are no reports. `category` is the one that is selected in the library.
void drawVideos(Node& list, Node& none, VideoState::Videos, VideoList, int64_t category = 0);

// The library (UIVideo), as the screens above it use it.
struct VideoLibrary {
    virtual ~VideoLibrary() = default;
    virtual int64_t selectPageType() const = 0;  // the selected category
};

struct VideoCategory {
    TextId text;
    int64_t fighttype;
};

constexpr VideoCategory VIDEO_TABS[] = {{1001 /*全部战报*/, 0}, {9 /*格斗道场*/, 16},  {860 /*武道大会*/, 18},
                                        {749 /*跨服战报*/, 26}, {1003 /*公会战*/, 20}, {1004 /*勇者圣殿*/, 22}};

void redrawVideos();  // in all open screens
