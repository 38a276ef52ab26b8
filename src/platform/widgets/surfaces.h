#pragma once
#include "platform/paint/canvas.h"
#include "platform/widgets/theme.h"

class Node;

// Draws the background of a widget, below its text.
void drawBox(Canvas&, const Box&, const Rect& in);
void drawBar(Canvas&, const Look&, const Rect& in, double percent);
void drawRibbon(Canvas&, const Look&, Rect in, float words);  // in the middle, as wide as its words need
void drawToast(Canvas&, const Rect& in);  // a dark strip that fades out sideways, with a hairline above and below
void drawPicture(Canvas&, const Picture&, const Rect& in, Look::Fit, float middle = .5f,
                 float above = .5f);  // see Figures
// Also draws the moving parts of the widget's picture.
void drawWithFigures(Canvas&, const Node&, const Picture&, const Rect& in);

Color faded(Color, float by);
