#pragma once
#include "platform/widgets/node.h"

// Shows the layout's scene, a panel of the role `stage`, on tall phones alone: elsewhere what stands before or above it
// leaves only scraps.
void showTallScene(Node& layout);
