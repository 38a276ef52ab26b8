#pragma once

class Node;
class UIBase;

// A window comes with its content. Where it asks the server for that while it opens, or shows what the page below still
// waits for, a sheet with its title and the lantern of waiting stands in its place until the answers are there: no
// button moves under the finger then, and nothing is said that the server hasn't said.
void hideUntilFilled(UIBase& window);  // it has opened
// Once a frame: shows the content that has come. A lantern over everything tells of whatever else is awaited.
void showWhatIsAwaited();

void comeForward(Node& part);  // as a part of a window that opens
void swing(Node& lantern);     // it hangs from its upper end
