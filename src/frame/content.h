#pragma once

class Node;
class UIBase;

// What is asked for while a screen opens, or while it turns to another tab, is its content, whoever asks there: the
// screen, a shared piece or a module. Until it has come, nobody knows that there is none. So on that screen, and on
// whatever the player opens from it meanwhile, words that say so (暂无排名, 未上榜, a plain 0) are not drawn, wherever
// they come from. Then those other screens are drawn again: what they were opened with by a shared pointer is there by
// now.
bool awaitsContent(const UIBase&, bool toOpen = false);  // toOpen: no matter what its tabs have asked for
bool awaitsOwnContent(const UIBase&);                    // to open, and takes it itself
bool hasBlanks(const Node& screen);                      // words on it are not drawn for that reason
