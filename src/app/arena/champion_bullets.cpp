// The bullet comments of the server's champion tournament. The tournament of all servers shows them, too.
#include "cache/ArenaHighCache.h"
#include "frame/frame.h"
#include "kit/bullets.h"
#include "tables/global_value.h"

// Writes a comment, for its price.
class UIArenaHighSorv : public BulletPopup {
    void post(const std::string& text) override { submit(arena::MSG_ARENA_CHAMP_SEND_BULLET_REQ{.context = text}); }

public:
    UIArenaHighSorv()
        : BulletPopup(ArenaHighCache->sorv, {.cost = globalValue(BULLET_PRICE),
                                             .longest = 40,
                                             .tooLong = 1073 /*弹幕需在1到40个字之间*/,
                                             .empty = 1073 /*弹幕需在1到40个字之间*/}) {}
};
SCREEN(UIArenaHighSorv)

// The comments as they fly over the tournament.
class UIArenaHighSorvShow : public BulletLayer {
public:
    UIArenaHighSorvShow() : BulletLayer(ArenaHighCache->sorv) {}
};
SCREEN(UIArenaHighSorvShow)
