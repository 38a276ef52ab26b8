#pragma once
#include "platform/widgets/node.h"

// Shows the decorative scene of a layout, its panel of role "stage", on tall phones only. On other screens the widgets
// above it would cover most of it.
void showTallScene(Node& layout);
