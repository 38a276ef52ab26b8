#pragma once

class Node;

// The crest above the window of a battle's end, into a panel of style "result.banner". A ResultScreen has it already.
void addResultEmblem(Node& banner, bool won);
