#pragma once

void needContext();  // for drawing: the window's, or else one without a window
