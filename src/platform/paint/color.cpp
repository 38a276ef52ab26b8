#include "platform/paint/color.h"

#include <algorithm>
#include <cmath>

namespace {
struct Hsl {
    float hue, saturation, lightness;  // hue in degrees, the others 0 to 1
};

Hsl hslOf(Color c) {
    const float most = std::max({c.r, c.g, c.b}), least = std::min({c.r, c.g, c.b}), range = most - least;
    Hsl out{0, 0, (most + least) / 510};
    if (range == 0) return out;
    out.saturation = range / 255 / (1 - std::fabs(2 * out.lightness - 1));
    out.hue = most == c.r   ? 60 * (c.g - c.b) / range
              : most == c.g ? 120 + 60 * (c.b - c.r) / range
                            : 240 + 60 * (c.r - c.g) / range;
    if (out.hue < 0) out.hue += 360;
    return out;
}

Color rgbOf(Hsl c) {
    const float chroma = (1 - std::fabs(2 * c.lightness - 1)) * c.saturation;
    const auto part = [&](float turn) {
        const float sector = std::fmod(c.hue / 60 + turn, 6.f);
        const float level = std::clamp(std::min(sector, 4 - sector), 0.f, 1.f);
        return uint8_t(std::lround(255 * (c.lightness + chroma * (level - .5f))));
    };
    return {part(2), part(0), part(4)};
}

float luminance(Color c) {
    const auto linear = [](uint8_t v) {
        const float part = v / 255.f;
        return part < .04045f ? part / 12.92f : std::pow((part + .055f) / 1.055f, 2.4f);
    };
    return .2126f * linear(c.r) + .7152f * linear(c.g) + .0722f * linear(c.b);
}

// Screens and tables write in plain signal red what is missing, lost or too strong.
bool isAlarm(Hsl c) { return c.saturation > .8f && (c.hue > 338 || c.hue < 12); }

Color onPaper(Color chosen) {
    constexpr float BRIGHTEST = .16f;
    const Color ink{0x4A, 0x31, 0x22, chosen.a}, paleInk{0x6E, 0x55, 0x3C, chosen.a};
    Hsl hsl = hslOf(chosen);
    if (isAlarm(hsl)) return {0xB6, 0x36, 0x46, chosen.a};
    const float light = luminance(chosen);
    // There is one ink: dull dark colours, greys and browns are written in it, paler ones in that of captions.
    const bool grey = hsl.saturation < .12f, brown = hsl.saturation < .5f && hsl.hue > 10 && hsl.hue < 50;
    if (light < .07f && hsl.saturation < .4f) return ink;
    if (light <= BRIGHTEST) return !grey && !brown ? chosen : light < .11f ? ink : paleInk;
    if (grey) return ink;
    // Orange, gold and brown would all become the same brown.
    if (hsl.hue > 40 && hsl.hue < 75)
        hsl.hue = 41;
    else if (hsl.hue > 25 && hsl.hue <= 40)
        hsl.hue = 21;
    else if (hsl.hue > 250 && hsl.hue < 330)  // full violet glares even when it is darkened
        hsl.saturation = std::min(hsl.saturation, .5f);
    Color out = rgbOf(hsl);
    while (luminance(out) > BRIGHTEST && hsl.lightness > .1f) {
        hsl.lightness -= .02f;
        out = rgbOf(hsl);
    }
    out.a = chosen.a;
    return out;
}

Color onNight(Color chosen) {
    const Color pale{0xE4, 0xDC, 0xF5, chosen.a};
    const Hsl hsl = hslOf(chosen);
    if (isAlarm(hsl) && hsl.lightness <= .5f) return {0xFF, 0x9A, 0x80, chosen.a};
    // Violet and blue appear darker than their luminance says, and names have thin strokes.
    const bool vivid = hsl.saturation > .5f && hsl.hue > 200;
    const float light = luminance(chosen), enough = vivid ? .42f : .3f;
    Color out = chosen;
    for (float part = .05f; light < (vivid ? enough : .18f) && luminance(out) < enough && part <= 1; part += .05f)
        out = mix(chosen, pale, part);
    return out;
}
}  // namespace

std::optional<Color> hexColor(std::string_view digits) {
    if (digits.size() != 6) return {};
    uint32_t value = 0;
    for (const char c : digits) {
        const int digit = c >= '0' && c <= '9'   ? c - '0'
                          : c >= 'a' && c <= 'f' ? c - 'a' + 10
                          : c >= 'A' && c <= 'F' ? c - 'A' + 10
                                                 : -1;
        if (digit < 0) return {};
        value = value << 4 | uint32_t(digit);
    }
    return Color{uint8_t(value >> 16), uint8_t(value >> 8), uint8_t(value)};
}

Color mix(Color from, Color to, float part) {
    const auto between = [part](uint8_t a, uint8_t b) {
        return uint8_t(std::clamp<long>(std::lround(a + (b - a) * part), 0, 255));
    };
    return {between(from.r, to.r), between(from.g, to.g), between(from.b, to.b), between(from.a, to.a)};
}

Color shade(Color color, float by) {
    const uint8_t alpha = color.a;
    color.a = 255;
    if (by >= 0) {
        color = mix(color, {0xFF, 0xF6, 0xDC}, by);
    } else {
        const Hsl hsl = hslOf(color);
        const float dark = -by;
        const float warm = std::max(0.f, 1 - std::fabs(hsl.hue - 46) / 44) * std::min(1.f, hsl.saturation * 1.3f);
        const Color russet = mix({0x9A, 0x3D, 0x08}, {0x35, 0x12, 0x1E}, std::clamp((dark - .25f) * 1.8f, 0.f, 1.f));
        color = mix(color, mix({0x2A, 0x14, 0x40}, russet, warm), dark);
    }
    color.a = alpha;
    return color;
}

Color readable(Color chosen, Ground ground) {
    return ground == Ground::Paper ? onPaper(chosen) : ground == Ground::Night ? onNight(chosen) : chosen;
}
