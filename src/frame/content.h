#pragma once

class Node;
class UIBase;

// The content of a screen is all data that are requested while it opens or turns to another tab, whether by the screen,
// a shared part or a module. While content is pending, words like 暂无排名, 未上榜 and a plain 0 aren't drawn on the
// screen, because the server hasn't said that there is nothing.
//
// The same holds for screens that the player opens from there meanwhile. When the content has arrived, drawUI() is
// called on these: they may share the data with the first screen, through a pointer.

// True while content is pending for this screen, or for one that was opened before it. With `toOpen`, data that were
// requested for another tab don't count.
bool isContentPending(const UIBase&, bool toOpen = false);
bool isOwnContentPending(const UIBase&);  // the screen itself waits for data that were requested while it opened
bool hasBlanks(const Node& screen);       // words on this screen aren't drawn now, for the reason above
