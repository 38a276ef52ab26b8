#pragma once
#include "platform/words.h"

// From one space to another: x' = a x + c y + x, y' = b x + d y + y. `outer * inner` applies `inner` first.
struct Transform {
    float a = 1, b = 0, c = 0, d = 1, x = 0, y = 0;
    Point operator()(Point p) const { return {a * p.x + c * p.y + x, b * p.x + d * p.y + y}; }
    Transform operator*(const Transform& inner) const;
    Transform inverse() const;  // of something scaled to nothing: the identity
};

inline Transform moved(float x, float y) { return {1, 0, 0, 1, x, y}; }
inline Transform scaled(float x, float y) { return {x, 0, 0, y, 0, 0}; }
Transform turned(float degrees);  // from the x axis towards the y axis: clockwise where y grows downwards
