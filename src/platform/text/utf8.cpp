#include "platform/text/utf8.h"

#include <cstdint>

size_t brokenLetter(std::string_view text) {
    for (size_t at = 0; at < text.size();) {
        const size_t start = at;
        const auto first = uint8_t(text[at++]);
        if (first < 0x80) continue;
        const int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : 1;
        if (first < 0xC2 || first > 0xF4 || text.size() - at < size_t(more)) return start;
        uint32_t letter = first & (0x3F >> more);
        for (int i = 0; i < more; i++) {
            const auto next = uint8_t(text[at++]);
            if ((next & 0xC0) != 0x80) return start;
            letter = letter << 6 | (next & 0x3F);
        }
        static constexpr uint32_t LEAST[] = {0, 0x80, 0x800, 0x10000};
        if (letter < LEAST[more] || letter > 0x10FFFF || (letter >= 0xD800 && letter < 0xE000)) return start;
    }
    return text.npos;
}
