#pragma once

class Node;
class UIBase;

// A window appears together with its content. While that is pending, the player sees a placeholder: a sheet with the
// window's title and a lantern. So no button moves when the answers arrive, and no list looks empty before the server
// has sent it.

// Call this when a window has opened. The placeholder stays until the window's data have arrived, whether
// the window has requested them or the page that has opened it.
void hideUntilFilled(UIBase& window);
// Call this once a frame. It shows the windows whose content has arrived. If the player waits for anything else, it
// shows a lantern over everything.
void updatePlaceholders();

void comeForward(Node& part);  // animates a part of a window that opens
void swing(Node& lantern);     // animates a lantern, which hangs from its upper end
