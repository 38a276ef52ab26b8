#include "kit/door.h"

void showDoor(Node& door, const Words& image, const Words& picture, bool open) {
    door.setPicture(picture);  // shines through the greyed picture above it
    door[image].setPicture(picture).setGrey(!open).setOpacity(open ? 1 : .4f);
    door["ListView_item"].setOpacity(open ? 1 : .5f);
}
