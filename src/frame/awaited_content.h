#pragma once
#include <set>

#include "proto/message.h"

class Node;
class UIBase;

// A window comes with its content. Where it asks the server for that while it opens, a sheet with its title and the
// lantern of waiting stands in its place until the answers are there: no button moves under the finger then, and
// nothing is said that the server hasn't said.
class AwaitedContent {
public:
    AwaitedContent();  // a screen begins to open: what is asked from now on is for its content
    ~AwaitedContent();
    void hide(UIBase& window) const;  // it has opened

    static void asked(const MessageType& request);
    static void came(const MessageType& answer);  // after all who wait for it have taken it
    static bool isAwaited();                      // a sheet with the lantern is shown, or will be

private:
    AwaitedContent* const _around;  // the one whose opening opens this one
    std::set<const MessageType*> _requests;
};

void comeForward(Node& part);  // as a part of a window that opens
void swing(Node& lantern);     // it hangs from its upper end
