#include "kit/door.h"

void showDoor(Node& door, const Words& image, const Words& picture, bool open) {
    door.setPicture(picture);  // seen through the greyed one
    door[image].setPicture(picture).setGrey(!open).setOpacity(open ? 1 : .4f);
    door["ListView_item"].setOpacity(open ? 1 : .5f);
}
