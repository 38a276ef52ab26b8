#pragma once
#include "platform/widgets/node.h"

void addChampFinalRedpak(Node& city);  // a red bag while the finals hold a share that the player has not taken

// The marlo edition's figures, which lead to activities.
void wireActivityPanels(Node& city);
void drawActivityPanels(Node& city);
