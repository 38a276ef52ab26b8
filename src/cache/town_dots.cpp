#include "cache/town_dots.h"

#include <algorithm>

static std::vector<const TownDot*>& registered() {
    static std::vector<const TownDot*> dots;
    return dots;
}

TownDot::TownDot(const char* door, int64_t type, DotQuestion question)
    : door(door), question(std::move(question)), type(type) {
    registered().push_back(this);
}

const std::vector<const TownDot*>& TownDot::all() { return registered(); }

const TownDot* TownDot::of(std::string_view door) {
    const auto& dots = registered();
    const auto dot = std::find_if(dots.begin(), dots.end(), [&](const TownDot* one) { return one->door == door; });
    return dot == dots.end() ? nullptr : *dot;
}
