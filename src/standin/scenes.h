#pragma once
#include "platform/paint/figures.h"
#include "standin/look_book.h"
#include "standin/scenery_pen.h"

// "scene/NAME" is the whole screen of a feature's hub, 720 x 1280: its landmark stands between 250 and 600 from the
// top, and the floor below is free for widgets. "header/NAME" is the same place in a strip of 700 x 190, with the
// landmark on the right. An empty Drawing for other paths.
Drawing drawnScene(std::string_view path, float density);
std::vector<Figures::Standing> sceneFigures(std::string_view path);
float sceneMiddle(std::string_view path);  // see Figures
float sceneAbove(std::string_view path);
bool onTablet();  // there headers are 940 wide, as the pages: a narrower picture would lose its head and its feet

void paintLand(SceneryPen&, const Land&);   // 720 x 1280
void paintFront(SceneryPen&, const Land&);  // the dark paper before it
