#pragma once

// The player's wish to see the skin recommendation no more today; the device keeps it.
void dismissSkinNotice(bool dismissed);
