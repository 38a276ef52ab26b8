#pragma once

// Whether to hide the skin recommendation for the rest of the day. The device stores it.
void dismissSkinNotice(bool dismissed);
