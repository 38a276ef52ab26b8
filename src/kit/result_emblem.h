#pragma once

class Node;

// Adds the crest above a result window to a panel of style "result.banner". A ResultScreen does this by itself.
void addResultEmblem(Node& banner, bool won);
