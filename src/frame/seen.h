#pragma once

class UIBase;

void noteSeenScreens();      // once a frame
bool isSeen(const UIBase&);  // for so long that the player could look at it
