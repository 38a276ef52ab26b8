#pragma once

// Hides all open popups, because a battle opens on a layer below them. They return when the battle's scene closes.
void hidePopups();
void showHiddenPopups();
