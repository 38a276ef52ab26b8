#include "practice/packing.h"

#include <algorithm>

namespace practice::packing {

// Each byte of the length has seven bits, the lowest first. The eighth bit is set if more bytes follow.
void addChunk(std::string& to, std::string_view chunk) {
    size_t length = chunk.size();
    for (; length >= 128; length >>= 7) to += char(length | 128);
    to += char(length);
    to += chunk;
}

std::string_view takeChunk(std::string_view& from) {
    size_t length = 0;
    for (int shift = 0; !from.empty() && shift < 35; shift += 7) {
        const uint8_t byte = uint8_t(from.front());
        from.remove_prefix(1);
        length |= size_t(byte & 127) << shift;
        if (byte < 128) break;
    }
    const std::string_view chunk = from.substr(0, length);
    from.remove_prefix(chunk.size());
    return chunk;
}

std::string_view takeName(std::string_view& names) {
    names.remove_prefix(std::min(names.find_first_not_of(", "), names.size()));
    const std::string_view name = names.substr(0, names.find_first_of(", "));
    names.remove_prefix(name.size());
    return name;
}

std::optional<std::string_view> chunkNamed(std::string_view bytes, std::string_view name) {
    while (!bytes.empty()) {
        const std::string_view found = takeChunk(bytes), value = takeChunk(bytes);
        if (found == name) return value;
    }
    return {};
}
}  // namespace practice::packing
