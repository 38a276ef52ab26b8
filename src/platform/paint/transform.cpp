#include "platform/paint/transform.h"

#include <cmath>

Transform Transform::operator*(const Transform& inner) const {
    const Point at = (*this)({inner.x, inner.y});
    return {a * inner.a + c * inner.b,
            b * inner.a + d * inner.b,
            a * inner.c + c * inner.d,
            b * inner.c + d * inner.d,
            at.x,
            at.y};
}

Transform Transform::inverse() const {
    const float area = a * d - b * c;
    if (area == 0) return {};
    return {d / area, -b / area, -c / area, a / area, (c * y - d * x) / area, (b * x - a * y) / area};
}

Transform turned(float degrees) {
    const float angle = degrees * 3.14159265f / 180, sine = std::sin(angle), cosine = std::cos(angle);
    return {cosine, sine, -sine, cosine, 0, 0};
}
