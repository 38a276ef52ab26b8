#pragma once

class Node;

// People on the lit way through the town, between the gate below the tower and its lower end. `way` lies over the
// town's picture, in its 720 x 1280.
void peopleTheWay(Node& way);
