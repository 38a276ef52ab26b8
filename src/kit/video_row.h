#pragma once
#include "cache/VideoCache.h"
#include "tables/ids.h"

class Node;

// The three lists of battle reports have one row; its buttons differ by the list.
enum class VideoList : uint8_t { Library, Collected, Personal };
// Fills "ListView_…" and shows `none` while it is empty. `category` is the one that the library shows.
void drawVideos(Node& list, Node& none, VideoState::Videos, VideoList, int64_t category = 0);

// What the library offers the screens over it.
struct VideoLibrary {
    virtual ~VideoLibrary() = default;
    virtual int64_t selectPageType() const = 0;  // its category
};

struct VideoCategory {
    TextId text;
    int64_t fighttype;
};
constexpr VideoCategory VIDEO_TABS[] = {{1001 /*全部战报*/, 0}, {9 /*格斗道场*/, 16},  {860 /*武道大会*/, 18},
                                        {749 /*跨服战报*/, 26}, {1003 /*公会战*/, 20}, {1004 /*勇者圣殿*/, 22}};

void redrawVideos();  // of the screens that are open
