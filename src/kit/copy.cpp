#include "kit/copy.h"

#include "frame/edition.h"
#include "frame/phone.h"
#include "frame/texts.h"
#include "platform/device/clipboard.h"

void copyForPlayer(const std::string& text) {
    if (platform != Platform::Desktop)
        sdk_copy(text);
    else if (!copyToClipboard || !copyToClipboard(text))
        return g_openTips("复制失败");
    g_showTipsById(1963 /*已复制*/);
}
